/*
 * Adds a selected state to a button, which each touch that ends inside it flips.
 */
#include "engine/CheckBox.h"

namespace engine {

void CheckBox::setSelectedSkin(std::string_view skin) {
    selectedLook_ = lookOf(skin);
    refresh();
}

void CheckBox::setTick(std::string_view picture) {
    ticks_ = true;
    setIcon(picture);
}

void CheckBox::setSelected(bool selected) {
    selected_ = selected;
    refresh();
}

Button::Look& CheckBox::look() {
    // A disabled box shows the disabled look even if selected.
    return selected_ && bright() && selectedLook_ ? *selectedLook_ : Button::look();
}

void CheckBox::touched(TouchKind kind, const Touch& touch) {
    Button::touched(kind, touch);
    if (kind != TouchKind::UpInside) return;
    setSelected(!selected_);
    // Calls a copy, since the handler may remove the box or replace change_.
    if (const auto change = change_) change(selected_);
}

}  // namespace engine
