/*
 * Shows one of several looks behind a text and an icon, and follows the finger. Setters and
 * touches store their state and then call refresh(), which passes on colours and visibility,
 * placeContents(), which sizes and places the children, or both. Both work from the current state,
 * so they can be repeated at any time. A touch goes through touched() to setDown(), and draw()
 * asks the virtual look() again for each picture.
 */
#include "engine/Button.h"

#include <algorithm>

#include "engine/Stage.h"
#include "engine/Theme.h"

namespace engine {
namespace {

constexpr float pressedFor = 0.08f;
constexpr float sinks = 2;  // how far the text and the icon go down when it is pressed
constexpr float sideRoom = 12;
constexpr float gap = 8;
constexpr float besideText = 0.6f;  // the height of an icon, as a part of the button's
constexpr float leastShrink = 0.6f;
constexpr Color pressedShade{215, 215, 220, 255};

}  // namespace

Button::Button() : type_("button") { setTouchable(true); }

Button::Look Button::lookOf(std::string_view skin) {
    return {Face(skin), skin.empty() ? std::nullopt : stage().theme().skins[skin].text, white};
}

void Button::setSkin(std::string_view skin) {
    // The shades only serve where the skin names no other. A look that it does name replaces the
    // shaded one as a whole and is drawn in white.
    normal_ = pressed_ = disabled_ = lookOf(skin);
    pressed_.shade = pressedShade;
    disabled_.shade = dimmed;
    if (!skin.empty()) {
        const SkinType& type = stage().theme().skins[skin];
        if (!type.down.empty()) pressed_ = lookOf(type.down);
        if (!type.disabled.empty()) disabled_ = lookOf(type.disabled);
    }
    refresh();
}

void Button::setPictures(std::string_view normal, std::string_view down, std::string_view disabled) {
    const auto lookOf = [](std::string_view picture, Color shade) {
        return Look{Face(Skin{stage().pictures().get(picture)}), std::nullopt, shade};
    };
    normal_ = lookOf(normal, white);
    pressed_ = down.empty() ? lookOf(normal, pressedShade) : lookOf(down, white);
    disabled_ = disabled.empty() ? lookOf(normal, dimmed) : lookOf(disabled, white);
    // Until setSize() is called, each new normal picture sets the size. The button's own setSize()
    // would set sized_ and end that.
    if (!sized_) {
        Widget::setSize(normal_.face.skin().picture.size);
        placeContents();
    }
    refresh();
}

void Button::setText(std::string_view text) {
    if (!label_) {
        // No label is made for an empty text, but one that exists stays and is emptied.
        if (text.empty()) return;
        label_ = make<Label>();
        label_->setWrap(Wrap::OneLine, leastShrink);
    }
    label_->setText(text);
    placeContents();
    refresh();
}

const std::string& Button::text() const {
    static const std::string none;
    return label_ ? label_->text() : none;
}

void Button::setType(std::string_view type) {
    type_ = type;
    // The label gets its new style first, since placeContents() reads the size of the text.
    refresh();
    placeContents();
}

void Button::setTextColor(std::optional<Color> color) {
    textColor_ = color;
    refresh();
}

void Button::setIcon(std::string_view picture) {
    if (icon_) icon_->remove();
    icon_ = {};
    if (!picture.empty()) icon_ = make<ImageView>(picture);
    placeContents();
    refresh();
}

void Button::setIconAbove(bool above) {
    iconAbove_ = above;
    placeContents();
}

void Button::setLift(float lift) {
    lift_ = lift;
    placeContents();
}

void Button::setSize(Size size) {
    sized_ = true;
    Widget::setSize(size);
    placeContents();
}

void Button::setBright(bool bright) {
    Widget::setBright(bright);
    refresh();
}

// Disabled goes before pressed, so a button that loses its brightness under the finger looks
// disabled.
Button::Look& Button::look() { return !bright() ? disabled_ : down_ ? pressed_ : normal_; }

void Button::refresh() {
    changed();
    if (icon_) {
        icon_->setVisible(showsIcon());
        icon_->setBright(bright());
    }
    if (!label_) return;
    const Theme& theme = stage().theme();
    const TextType* type = theme.types.find(type_);
    TextStyle style = type ? type->style : TextStyle{};
    // The colour comes from setTextColor(), else from the type, the look or the theme, in this
    // order. A disabled button skips the first.
    if (!type || !type->colored) style.color = look().text.value_or(theme.textColor());
    if (textColor_ && bright()) style.color = *textColor_;
    label_->setStyle(std::move(style));
}

void Button::placeContents() {
    const float width = size().width, middle = size().height / 2 + lift_ - (down_ ? sinks : 0);
    if (iconAbove_ && icon_ && label_) return placeAbove(middle);
    // The margin is 12 at each side, or an eighth of a narrow button: a width of 200 leaves 176,
    // one of 80 leaves 60.
    float room = std::max(1.f, width - 2 * std::min(sideRoom, width / 8));
    float left = width / 2;
    // A hidden icon still takes its room, so a text does not jump when the tick of a CheckBox
    // comes or goes.
    if (icon_) {
        const bool alone = text().empty();
        const Size own = icon_->picture().size;
        const float height = size().height * (alone ? 1 : besideText);
        // Icons shrink to fit but are never enlarged. A width of 0 would divide by zero.
        const float scale = own.width > 0 ? std::min({1.f, room / own.width, height / own.height}) : 1;
        icon_->setSize({own.width * scale, own.height * scale});
        icon_->setPosition(width / 2, middle);
        if (!alone) {
            const float taken = icon_->size().width + gap;
            label_->setBox({std::max(1.f, room - taken), size().height});
            // Centres icon, gap and text as one: in a width of 200, an icon of 40 and a text of 60
            // start at (200 - 48 - 60) / 2 = 46, and the text at 94.
            left = (width - taken - label_->textSize().width) / 2;
            icon_->setPosition(left + icon_->size().width / 2, middle);
            label_->setAnchor({0, 0.5f});
            label_->setAlign(Align::Start, Align::Middle);
            label_->setPosition(left + taken, middle);
            return;
        }
    }
    if (!label_) return;
    label_->setBox({room, size().height});
    label_->setAnchor({0.5f, 0.5f});
    label_->setAlign(Align::Middle, Align::Middle);
    label_->setPosition(width / 2, middle);
}

// The icon gets what a line of text leaves free. Such buttons stand in rows, so the text may use all the
// width.
void Button::placeAbove(float middle) {
    // Needs both icon and label. With a height of 100, a line of 20 and no lift, the icon is
    // centred at 60 in the upper 80, and the text at 10.
    const float width = size().width, line = label_->layout().lineHeight();
    const Size own = icon_->picture().size;
    const float height = size().height - line;
    const float scale = std::min({1.f, width / own.width, height / own.height});
    icon_->setSize({own.width * scale, own.height * scale});
    icon_->setPosition(width / 2, middle + line / 2);
    label_->setBox({width, line});
    label_->setAnchor({0.5f, 0.5f});
    label_->setAlign(Align::Middle, Align::Middle);
    label_->setPosition(width / 2, middle - height / 2);
}

void Button::setDown(bool down) {
    if (down == down_) return;
    down_ = down;
    placeContents();
    refresh();
}

void Button::touched(TouchKind kind, const Touch&) {
    // Counts every touch event, so that a release that is still waiting does nothing once another
    // event has come.
    ++presses_;
    if (kind != TouchKind::UpInside) return setDown(kind == TouchKind::Down || kind == TouchKind::DragInside);
    // The button may be removed before the time is up, so the handle is checked before anything
    // else.
    stage().scheduler().after(pressedFor, [self = Handle<Button>(*this), press = presses_] {
        if (self && self->presses_ == press) self->setDown(false);
    });
}

void Button::draw(Canvas& canvas, const Placement& placement) {
    Look& look = this->look();
    look.face.draw(canvas, placement, {0, 0, size().width, size().height}, look.shade);
}

}  // namespace engine
