#pragma once

#include <stdlib.h>

#include <cstdint>
#include <filesystem>
#include <string>
#include <system_error>

#include "host/Files.h"

namespace host {

// An empty writable folder, together with the packaged files of a given folder, for as long as it lives.
class TestFolders {
public:
    explicit TestFolders(const std::string& packaged = "build/assets") { openFolders(packaged, writable); }
    ~TestFolders() {
        closeFolders();
        std::filesystem::remove_all(writable);
    }
    TestFolders(const TestFolders&) = delete;
    TestFolders& operator=(const TestFolders&) = delete;

    const std::string writable = [] {
        std::string path = placeForFiles() / "korvalt-XXXXXX";
        return std::string(mkdtemp(path.data()));
    }();

private:
    // In memory if there is enough of it: files are saved against power cuts, which takes time on a disk.
    static std::filesystem::path placeForFiles() {
        constexpr const char* memory = "/dev/shm";
        constexpr std::uintmax_t plenty = 1 << 30;
        std::error_code missing;
        const auto room = std::filesystem::space(memory, missing);
        return !missing && room.available > plenty ? memory : std::filesystem::temp_directory_path();
    }
};

}  // namespace host
