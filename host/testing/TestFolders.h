#pragma once

#include <stdlib.h>

#include <filesystem>
#include <string>

#include "host/Files.h"

namespace host {

// An empty writable folder, and packaged files to choose, for as long as it lives.
class TestFolders {
public:
    explicit TestFolders(const std::string& packaged = "assets") { openFolders(packaged, writable); }
    ~TestFolders() { std::filesystem::remove_all(writable); }
    TestFolders(const TestFolders&) = delete;
    TestFolders& operator=(const TestFolders&) = delete;

    const std::string writable = [] {
        std::string path = std::filesystem::temp_directory_path() / "korvalt-XXXXXX";
        return std::string(mkdtemp(path.data()));
    }();
};

}  // namespace host
