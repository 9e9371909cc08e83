#pragma once

#include <functional>
#include <string>
#include <vector>

#include "host/Http.h"
#include "ui/DialogManager.h"

namespace korvalt {

// Opens a window whose pictures don't ship with the client: fetches them on first use, and those that have
// changed later, and shows how far it is.
//     open<ModuleBase>("lantern", [] { open<LanternWindow>(); });
// The update server has them in its folder "modules/", and there a list of them: lantern_md5.txt, with the
// name and the check sum of one file a line. That list isn't signed, so the files lie in a folder of their
// own: View::icon("lamp", ModuleBase::path("lantern", "lamp.png")).
class ModuleBase : public Dialog {
public:
    ModuleBase(std::string name, std::function<void()> entryInit);
    static std::string path(const std::string& module, const std::string& file);

private:
    struct File {
        std::string name, md5;
    };

    void postInit() override;
    void readList(bool isNew);
    void fetchNext();
    void showProgress(double part);
    void fail(const std::string& file, host::Fetched reason = host::Fetched::NoAnswer);

    std::string name_;
    std::function<void()> entryInit_;
    std::string list_;
    std::vector<File> missing_;
    size_t next_ = 0;
    host::Subscription download_;
};

}  // namespace korvalt
