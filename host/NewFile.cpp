/*
 * Writes a file under path_ + ".new" and renames it to path_ once it is complete, so the old
 * content stays until then. Errors stick: check() keeps errno in error_, after which write() and
 * putInPlace() only return false.
 */
#include "host/NewFile.h"

#include <fcntl.h>
#include <unistd.h>

#include <cerrno>
#include <cstdio>
#include <filesystem>
#include <system_error>
#include <utility>

namespace host {

namespace {

// A power cut can undo the renaming of a file until its folder is saved as well.
void saveNamesIn(const std::filesystem::path& folder) {
    const int handle = open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    if (handle < 0) return;  // the file itself is safe
    fsync(handle);
    close(handle);
}

}  // namespace

NewFile::NewFile(std::string path) : path_(std::move(path)), beside_(path_ + ".new") {
    std::error_code ignored;  // when this fails, so does opening the file
    std::filesystem::create_directories(std::filesystem::path(path_).parent_path(), ignored);
    // O_TRUNC empties what a run that crashed may have left under this name.
    file_ = open(beside_.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_NOFOLLOW | O_CLOEXEC, 0600);
    check(file_ >= 0);
}

NewFile::~NewFile() {
    if (file_ < 0) return;
    close(file_);
    unlink(beside_.c_str());
}

bool NewFile::write(std::string_view content) {
    while (!content.empty() && error_ == 0) {
        // The system may take only a part, say 4096 of 10000 bytes; the loop then offers the other
        // 5904.
        const ssize_t count = ::write(file_, content.data(), content.size());
        if (count < 0 && errno == EINTR) continue;
        if (check(count >= 0)) content.remove_prefix(count);
    }
    return error_ == 0;
}

bool NewFile::putInPlace(const std::string& keepOldAs, SafeFrom danger) {
    const bool mustSave = danger == SafeFrom::PowerCut;
    // The content must reach the disk before the name does, or a power cut could leave the new
    // name on missing content.
    if (error_ != 0 || (mustSave && !check(fsync(file_) == 0))) return false;
    // Without an old file this rename fails, which is no error.
    const bool isKept = !keepOldAs.empty() && std::rename(path_.c_str(), keepOldAs.c_str()) == 0;
    if (!check(std::rename(beside_.c_str(), path_.c_str()) == 0)) {
        if (isKept) std::rename(keepOldAs.c_str(), path_.c_str());
        return false;
    }
    // With -1 the destructor neither closes nor deletes anything.
    close(std::exchange(file_, -1));
    if (mustSave) saveNamesIn(std::filesystem::path(path_).parent_path());
    return true;
}

std::string NewFile::problem() const { return std::generic_category().message(error_); }

bool NewFile::check(bool done) {
    if (!done) error_ = errno;
    return done;
}

}  // namespace host
