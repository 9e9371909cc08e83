#pragma once

#include <string>
#include <string_view>

namespace host {

// What a file is safe from once it is written. The disk takes milliseconds to save it from a power cut, and
// the caller waits for them.
enum class SafeFrom { PowerCut, Crash };

// A file that is being written. It lies beside the old one until it is complete, and is deleted if it never
// is. Its folder is made if need be.
class NewFile {
public:
    explicit NewFile(std::string path);
    ~NewFile();
    NewFile(const NewFile&) = delete;
    NewFile& operator=(const NewFile&) = delete;

    // write() and putInPlace() return false when the disk is full, a permission is missing or an earlier step
    // failed.
    bool write(std::string_view content);
    // Replaces the old file, which is deleted or kept under another name.
    bool putInPlace(const std::string& keepOldAs = "", SafeFrom danger = SafeFrom::PowerCut);

    // Why writing failed.
    std::string problem() const;

private:
    bool check(bool done);

    std::string path_, beside_;
    int file_;
    int error_ = 0;
};

}  // namespace host
