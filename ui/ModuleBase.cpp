/*
 * Brings the files of a module up to date and then enters it. postInit() fetches the list of check
 * sums, readList() compares it with the files on the device, and fetchNext() downloads those that
 * differ, one after the other. Once none is left, the list is saved, the dialog closes and the
 * entry function runs. A failure on the way ends in fail(), which closes the dialog without
 * entering.
 */
#include "ui/ModuleBase.h"

#include <sstream>

#include "base/Language.h"
#include "engine/Picture.h"
#include "engine/Stage.h"
#include "host/Crypto.h"
#include "host/Files.h"
#include "host/Settings.h"
#include "ui/AlertMsg.h"

namespace korvalt {
namespace {

std::string addressOf(const std::string& file) { return host::settings().downloadUrl + "modules/" + file; }

}  // namespace

ModuleBase::ModuleBase(std::string name, std::function<void()> entryInit)
    : Dialog("res_loading", {.layer = Layer::Upper, .motion = Motion::None}),
      name_(std::move(name)),
      entryInit_(std::move(entryInit)) {
    showProgress(0);
}

std::string ModuleBase::path(const std::string& module, const std::string& file) {
    return host::downloads + module + "/" + file;
}

void ModuleBase::postInit() {
    // The new list is saved beside the old one, which describes the files on the device and is replaced last.
    const std::string fresh = name_ + "_md5S.txt";
    download_ = host::downloadText(addressOf(name_ + "_md5.txt"), fresh, [this](host::Fetched result) {
        readList(result == host::Fetched::Whole);
    });
    if (!download_) fail(fresh);
}

void ModuleBase::readList(bool isNew) {
    // Without a connection the files that are there will do.
    const std::string file = name_ + (isNew ? "_md5S.txt" : "_md5.txt");
    // A list that can't be read counts as empty, leaves `any` false and so ends in fail().
    list_ = host::readOwnFile(host::downloads + file).value_or("");
    std::istringstream lines(list_);
    bool any = false;
    for (File entry; lines >> entry.name >> entry.md5; any = true) {
        if (!host::isPlainName(entry.name)) return fail(file);
        if (host::md5OfFile(path(name_, entry.name)) != entry.md5) missing_.push_back(entry);
    }
    if (!any) return fail(file);
    fetchNext();
}

void ModuleBase::fetchNext() {
    if (next_ == missing_.size()) {
        // This comes only after each listed file has matched its sum, so a download that breaks
        // off leaves the old list in place.
        if (!host::writeFile(host::downloads + name_ + "_md5.txt", list_))
            return fail(name_, host::Fetched::CantBeKept);
        if (!missing_.empty()) engine::stage().pictures().forget();
        // Taken out of the member first, so that the call after close() needs nothing of this
        // dialog.
        const auto enter = std::move(entryInit_);
        close();
        return enter();
    }
    const File& file = missing_[next_];
    showProgress(0);
    download_ = host::download(
        addressOf(file.name), name_ + "/" + file.name,
        [this, file](host::Fetched result) {
            if (result != host::Fetched::Whole) return fail(file.name, result);
            const std::string here = path(name_, file.name);
            if (host::md5OfFile(here) != file.md5) {
                host::warn("The check sum of ", file.name, " is wrong; it is fetched anew next time.");
                host::removeFile(here);
                return fail(file.name);
            }
            ++next_;
            fetchNext();
        },
        [this](std::int64_t bytes, std::int64_t total) {
            showProgress(total > 0 ? static_cast<double>(bytes) / static_cast<double>(total) : 0);
        });
    if (!download_) fail(file.name);
}

// Each file has the same share of the bar, whatever its size: with four missing, one done and half
// of the second loaded, it stands at 1.5 / 4 = 0.375. The lower bound of one avoids a division by
// zero while nothing is known to be missing.
void ModuleBase::showProgress(double part) {
    const double files = static_cast<double>(std::max<size_t>(missing_.size(), 1));
    progress("loadingBar", std::min(1.0, (static_cast<double>(next_) + part) / files));
}

void ModuleBase::fail(const std::string& file, host::Fetched reason) {
    const bool full = reason == host::Fetched::CantBeKept;
    AlertMsg->showFloatMsg(phrase(full ? "KV_NO_ROOM.title" : "KV_LOAD_RES_FAILED", file));
    close();
}

}  // namespace korvalt
