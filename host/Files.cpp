#include "host/Files.h"

#include <fcntl.h>
#include <physfs.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <cstring>
#include <filesystem>
#include <fstream>
#include <map>
#include <memory>
#include <set>
#include <shared_mutex>
#include <utility>

#include "host/Log.h"

namespace host {

namespace {

constexpr PHYSFS_sint64 largestFile = 256 << 20;  // a pack that claims more than this is broken

std::string packagedFolder, writable;
int claim = -1;                            // the open lock file that reserves the writable folder
std::map<std::string, std::string> packs;  // key to the path it was mounted from
std::shared_mutex mounting;                // a pack that is being read can't be exchanged

std::string physfsError() { return PHYSFS_getErrorByCode(PHYSFS_getLastErrorCode()); }

bool isAbsolute(std::string_view path) { return path.starts_with('/'); }

// Where a path lies on the disk; nothing for one that would leave the writable folder.
std::optional<std::string> onDisk(const std::string& path) {
    if (isAbsolute(path)) return path;
    if (!isPathInside(path)) return std::nullopt;
    return writable + path;
}

std::optional<std::string> readFromDisk(const std::string& path, std::size_t most = std::string::npos) {
    std::error_code error;
    if (!std::filesystem::is_regular_file(path, error)) return std::nullopt;
    std::ifstream file(path, std::ios::binary);
    std::string content(std::min<std::size_t>(std::filesystem::file_size(path, error), most), '\0');
    if (error || !file.read(content.data(), content.size())) return std::nullopt;
    return content;
}

bool isPackaged(const std::string& path) {
    PHYSFS_Stat facts;
    return PHYSFS_isInit() && PHYSFS_stat(path.c_str(), &facts) && facts.filetype == PHYSFS_FILETYPE_REGULAR;
}

std::optional<std::string> readPackaged(const std::string& path, std::size_t most) {
    const std::shared_lock lock(mounting);
    if (!PHYSFS_isInit()) return std::nullopt;
    const std::unique_ptr<PHYSFS_File, decltype(&PHYSFS_close)> file(PHYSFS_openRead(path.c_str()),
                                                                     PHYSFS_close);
    if (!file) return std::nullopt;
    const PHYSFS_sint64 length = PHYSFS_fileLength(file.get());
    const bool sound = length >= 0 && length <= largestFile;
    std::string content(sound ? std::min<std::size_t>(length, most) : 0, '\0');
    if (!sound || PHYSFS_readBytes(file.get(), content.data(), content.size()) !=
                      static_cast<PHYSFS_sint64>(content.size())) {
        if (isPackaged(path)) warn(path, " is damaged, going on without it");  // else it is a folder
        return std::nullopt;
    }
    return content;
}

}  // namespace

bool openFolders(const std::string& packaged, const std::string& writableFolder) {
    std::error_code error;
    std::filesystem::create_directories(writableFolder, error);
    if (error || access(writableFolder.c_str(), W_OK) != 0) {
        warn("can't write to ", writableFolder, ", nothing will be kept");
        return false;
    }
    const std::lock_guard lock(mounting);
    writable = std::filesystem::canonical(writableFolder).string() + "/";
    packagedFolder = packaged + "/";
    if (PHYSFS_isInit()) PHYSFS_deinit();
    packs.clear();
    if (!PHYSFS_init(nullptr) || !PHYSFS_mount(packaged.c_str(), nullptr, 1)) {
        warn("no packaged files in ", packaged, " (", physfsError(), "), nothing can be shown");
        return false;
    }
    return true;
}

void closeFolders() {
    const std::lock_guard lock(mounting);
    if (PHYSFS_isInit()) PHYSFS_deinit();
    packs.clear();
    packagedFolder.clear();
    writable.clear();
    if (claim >= 0) close(std::exchange(claim, -1));
}

const std::string& writableFolder() { return writable; }

bool claimWritableFolder() {
    // The old handle is closed first: closing any handle of the file gives up the claim of the whole process.
    if (claim >= 0) close(claim);
    claim = open((writable + ".lock").c_str(), O_RDWR | O_CREAT | O_CLOEXEC | O_NOFOLLOW, 0600);
    flock whole{};
    whole.l_type = F_WRLCK;
    // Some file systems know no locks; those must do without.
    return claim < 0 || fcntl(claim, F_SETLK, &whole) == 0 || (errno != EACCES && errno != EAGAIN);
}

bool mountPack(const std::string& key, const std::string& name) {
    if (!isPathInside(name)) {
        warn("refused to mount a pack named ", name);
        return false;
    }
    const std::lock_guard lock(mounting);
    if (auto earlier = packs.find(key); earlier != packs.end()) {
        PHYSFS_unmount(earlier->second.c_str());
        packs.erase(earlier);
    }
    const std::string path = writable + name;
    if (!PHYSFS_mount(path.c_str(), nullptr, 0)) {
        warn("can't mount ", name, " (", physfsError(), "), the packaged files stay");
        return false;
    }
    packs[key] = path;
    return true;
}

std::optional<std::string> readFile(const std::string& path, std::size_t most) {
    if (isAbsolute(path)) return readFromDisk(path, most);
    if (!isPathInside(path)) return std::nullopt;
    if (auto content = readFromDisk(writable + path, most)) return content;
    return readPackaged(path, most);
}

std::optional<std::string> readPackagedFile(const std::string& path) {
    return isPathInside(path) ? readFromDisk(packagedFolder + path) : std::nullopt;
}

std::optional<std::string> readOwnFile(const std::string& path) {
    const auto place = onDisk(path);
    return place ? readFromDisk(*place) : std::nullopt;
}

bool fileExists(const std::string& path) {
    const auto place = onDisk(path);
    if (!place) return false;
    std::error_code error;
    return std::filesystem::is_regular_file(*place, error) || (!isAbsolute(path) && isPackaged(path));
}

std::string fullPath(const std::string& path) {
    std::error_code error;
    const auto own = onDisk(path);
    const bool isOwn = own && std::filesystem::is_regular_file(*own, error);
    return std::filesystem::absolute(isOwn ? *own : packagedFolder + path).string();
}

std::vector<std::string> listFolder(const std::string& path) {
    std::set<std::string> names;
    if (const auto place = path.empty() ? writable : onDisk(path)) {
        std::error_code error;
        for (std::filesystem::directory_iterator at(*place, error), end; !error && at != end;
             at.increment(error)) {
            names.insert(at->path().filename().string());
        }
    }
    if (!isAbsolute(path) && PHYSFS_isInit()) {
        char** packaged = PHYSFS_enumerateFiles(path.c_str());
        for (char** name = packaged; name && *name; ++name) names.insert(*name);
        PHYSFS_freeList(packaged);
    }
    return {names.begin(), names.end()};
}

bool writeFile(const std::string& path, std::string_view content, std::string_view keepOldAs,
               SafeFrom danger) {
    const auto place = onDisk(path);
    if (!place) {
        warn("refused to write to ", path, ", which lies outside the writable folder");
        return false;
    }
    NewFile file(*place);
    const std::string old =
        keepOldAs.empty() ? "" : std::filesystem::path(*place).replace_filename(keepOldAs).string();
    if (file.write(content) && file.putInPlace(old, danger)) return true;
    warn("can't write ", path, " (", file.problem(), "), the old file stays");
    return false;
}

bool removeFile(const std::string& path) {
    const auto place = onDisk(path);
    return place && (unlink(place->c_str()) == 0 || errno == ENOENT);
}

void setAside(const std::string& path) {
    const auto place = onDisk(path);
    if (!place) return;
    int number = 1;
    while (std::filesystem::exists(*place + ".unreadable" + std::to_string(number))) ++number;
    const std::string aside = ".unreadable" + std::to_string(number);
    if (std::rename(place->c_str(), (*place + aside).c_str()) == 0) {
        warn(path, " can't be understood, kept as ", path, aside);
    }
}

bool isPlainName(std::string_view name) {
    const auto unsafe = [](char c) { return static_cast<unsigned char>(c) < ' ' || std::strchr("/\\:", c); };
    return !name.empty() && name.size() <= 255 && name != "." && name != ".." &&
           std::ranges::none_of(name, unsafe);
}

bool isPathInside(std::string_view path) {
    while (true) {
        const std::size_t end = path.find('/');
        if (!isPlainName(path.substr(0, end))) return false;
        if (end == path.npos) return true;
        path.remove_prefix(end + 1);
    }
}

}  // namespace host
