#pragma once

#include "engine/Button.h"

namespace engine {

// A button that stays pressed until it is touched again: a box to tick, or a tab.
class CheckBox : public Button {
public:
    const char* kind() const override { return "CheckBox"; }
    // The skin while it is selected. Otherwise it has that of the button.
    void setSelectedSkin(std::string_view skin);
    // A picture that is only there while it is selected.
    void setTick(std::string_view picture);

    bool selected() const { return selected_; }
    void setSelected(bool selected);
    // Called after a touch has changed it, not after setSelected().
    void onChange(std::function<void(bool selected)> handler) { change_ = std::move(handler); }

    void touched(TouchKind kind, const Touch& touch) override;

protected:
    Look& look() override;
    bool showsIcon() const override { return selected_ || !ticks_; }

private:
    std::optional<Look> selectedLook_;
    std::function<void(bool)> change_;
    bool selected_ = false;
    bool ticks_ = false;
};

}  // namespace engine
