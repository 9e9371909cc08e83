#pragma once

#include <memory>
#include <type_traits>
#include <utility>
#include <vector>

#include "ui/Dialog.h"

namespace korvalt {

// Decides which dialogs are on the screen. Stacked ones show at once, one above the other. The others wait,
// and show one at a time while no stacked one is open.
class Dialogs {
public:
    Dialogs();
    ~Dialogs();

    template <class T>
    T& showPopUp(std::unique_ptr<T> dialog) {
        T& shown = *dialog;
        add(std::move(dialog));
        return shown;
    }

    // Closes every dialog and forgets those that wait, as at a login. Those that ask to stay are closed only
    // by force.
    void closeAll(bool force = false);

    // The one opened last of those still open; null without any.
    Dialog* topDialog() const;
    // The one that the node belongs to, also while it closes.
    Dialog* around(const engine::Node& node) const;
    // Whether any is moving; the city takes no taps meanwhile.
    bool isTweening() const;
    // The open dialog of a class, such as find<MailWindow>(); of several, the last one for which `fits` is
    // true.
    template <class T>
    T* find() const {
        return find<T>([](const T&) { return true; });
    }
    template <class T, class Fits>
    T* find(Fits fits) const {
        for (size_t i = dialogs_.size(); i-- > 0;)
            if (auto* found = dynamic_cast<T*>(dialogs_[i].get()); found && found->isOpened() && fits(*found))
                return found;
        return nullptr;
    }

    // Closes the open dialog of that class, if there is one; of several, the last one.
    template <class T>
    void close() const {
        if (T* shown = find<T>()) shown->close();
    }

    // If others of its layer lie above an open dialog, it comes in once more, above them.
    void raise(Dialog& dialog);

private:
    friend class Dialog;
    void add(std::unique_ptr<Dialog> dialog);
    void open(Dialog& dialog);
    void close(Dialog& dialog);
    void finish(Dialog& dialog);
    void openNext();
    void restWhatIsCovered() const;

    // In the order of their making.
    std::vector<std::unique_ptr<Dialog>> dialogs_;
    // These are closed, but one of their own functions may still be running, so they are deleted with the
    // next step.
    std::vector<std::unique_ptr<Dialog>> gone_;
    int burial_ = 0;
    int lastOrder_ = 0;
};

inline constinit Module<Dialogs> DialogManager;

class BaseWindow;

// Makes a dialog and shows it: open<BuildingInfoWindow>(row). For windows see ui/BaseWindow.h.
template <class T, class... Args>
requires(!std::is_base_of_v<BaseWindow, T>) T& open(Args&&... args) {
    return DialogManager->showPopUp(std::make_unique<T>(std::forward<Args>(args)...));
}

}  // namespace korvalt
