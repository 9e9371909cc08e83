#pragma once

#include <string_view>

#include "engine/Face.h"
#include "engine/Widget.h"

namespace engine {

// Shows a picture. Its size is the picture's until it is set; then every picture is stretched to that size.
class ImageView : public Widget {
public:
    ImageView() = default;
    explicit ImageView(std::string_view picture) { setPicture(picture); }

    const char* kind() const override { return "ImageView"; }
    // A frame of a sheet, or a file.
    void setPicture(std::string_view name);
    void setPicture(Picture picture);
    const Picture& picture() const { return face_.skin().picture; }
    // The corners of the picture keep their size.
    void setInsets(Insets insets);
    // Only the disc in the middle of the picture shows, as with portraits.
    void setRound(bool round);
    void setSkin(std::string_view skin);
    // The picture keeps its shape, as large as the widget allows.
    void setKeepsShape(bool keeps);
    void setSize(Size size) override;

protected:
    void draw(Canvas& canvas, const Placement& placement) override;

private:
    void setFace(Face face);

    Face face_;
    bool sized_ = false;
    bool keepsShape_ = false;
};

}  // namespace engine
