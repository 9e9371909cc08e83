#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "host/NewFile.h"

namespace host {

// Three places hold files: the packaged ones that the client ships with, the packs mounted over them, and the
// one folder that the client may write. A relative path is looked up in the writable folder first, then in
// the packs, the latest first, then among the packaged files. An absolute path is taken as it stands.

// Called before anything else of this header. Makes the writable folder when it is missing; false when it
// can't.
bool openFolders(const std::string& packaged, const std::string& writable);
// From now on there are no files, as before.
void closeFolders();

// Reserves the writable folder for this process until the process ends, even by a crash. False while another
// process has it.
bool claimWritableFolder();

// With a "/" at its end.
const std::string& writableFolder();

// From now on the files of a pack (a zip file in the writable folder) take the place of the packaged files of
// the same path. Another pack mounted under the same key replaces the earlier one.
bool mountPack(const std::string& key, const std::string& path);

// Returns the whole file, or at most so many bytes from its beginning. Nothing when it can't be read. May be
// called from any thread.
std::optional<std::string> readFile(const std::string& path, std::size_t most = std::string::npos);
bool fileExists(const std::string& path);

// Where a file lies on the disk, for native classes that open it themselves. Such classes can't read packs,
// so files in packs are left out.
std::string fullPath(const std::string& path);

// These read a file from one place alone. The first reads what the client was shipped with, for files that
// decide which packs may be loaded. The second reads what the client has written itself, such as accounts,
// which no pack may replace.
std::optional<std::string> readPackagedFile(const std::string& path);
std::optional<std::string> readOwnFile(const std::string& path);

// The names of the files and folders in a folder, in order, "" being the uppermost.
std::vector<std::string> listFolder(const std::string& path);

// Writes the whole file or leaves the old one as it was. False when the disk is full or a permission is
// missing, which is also logged. A relative path lies in the writable folder, whose subfolders are made as
// needed. With keepOldAs, the old file stays beside the new one under that name, in case the new one gets
// damaged. May be called from any thread.
[[nodiscard]] bool writeFile(const std::string& path, std::string_view content,
                             std::string_view keepOldAs = {}, SafeFrom danger = SafeFrom::PowerCut);

// In the writable folder. True when the file is gone, also when it was never there.
bool removeFile(const std::string& path);

// Renames a file that can't be read or understood, if there is one, so that the next one doesn't overwrite
// it.
void setAside(const std::string& path);

// Whether a name from outside is the plain name of a file: no folder, no "..", no character that a path could
// use.
bool isPlainName(std::string_view name);

// Whether a relative path is made of plain names and so stays below where it starts.
bool isPathInside(std::string_view path);

}  // namespace host
