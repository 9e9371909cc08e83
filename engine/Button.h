#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "engine/Face.h"
#include "engine/ImageView.h"
#include "engine/Label.h"

namespace engine {

// Something to press, with an icon, a text or both in its middle. It looks pressed at once and for a moment
// longer than the finger stays, so that a quick tap is seen.
class Button : public Widget {
public:
    Button();

    const char* kind() const override { return "Button"; }
    // A skin of the look, together with those that it names for pressed and disabled buttons.
    void setSkin(std::string_view skin);
    // Plain pictures instead. Without one for pressed or disabled, the normal one is shaded.
    void setPictures(std::string_view normal, std::string_view down = {}, std::string_view disabled = {});

    void setText(std::string_view text);
    const std::string& text() const;
    // How the text looks: a type of the look. Its colour is that of the skin, unless the type or
    // setTextColor() gives another.
    void setType(std::string_view type);
    void setTextColor(std::optional<Color> color);
    void setIcon(std::string_view picture);
    // Whether the icon stands above the text, not beside it.
    void setIconAbove(bool above);
    // Text and icon stand higher by so much, to leave room for a second line below them.
    void setLift(float lift);
    // Whether the child is the button's own text or icon, which the button places by itself.
    bool places(const Node& child) const { return label_.get() == &child || icon_.get() == &child; }

    void setSize(Size size) override;
    void setBright(bool bright) override;
    bool pressable() const override { return true; }
    void touched(TouchKind kind, const Touch& touch) override;

protected:
    struct Look {
        Face face;
        std::optional<Color> text;
        Color shade;
    };
    static Look lookOf(std::string_view skin);
    // The look that fits the state; the button shows it after refresh().
    virtual Look& look();
    virtual bool showsIcon() const { return true; }
    void refresh();
    void draw(Canvas& canvas, const Placement& placement) override;

private:
    void setDown(bool down);
    void placeContents();
    void placeAbove(float middle);

    Look normal_, pressed_, disabled_;
    std::string type_;
    std::optional<Color> textColor_;
    Handle<Label> label_;
    Handle<ImageView> icon_;
    float lift_ = 0;
    bool sized_ = false;
    bool iconAbove_ = false;
    bool down_ = false;
    int presses_ = 0;
};

}  // namespace engine
