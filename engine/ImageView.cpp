/*
 * Shows a picture through a single Face. The setters for picture, insets, disc and skin build
 * another face and pass it to setFace(), which also takes over the picture's size as long as
 * setSize() was never called. draw() fits the face into the widget.
 */
#include "engine/ImageView.h"

#include <algorithm>

#include "engine/Stage.h"

namespace engine {

void ImageView::setPicture(std::string_view name) { setPicture(stage().pictures().get(name)); }

void ImageView::setPicture(Picture picture) {
    if (picture == face_.skin().picture) return;
    setFace(Face(
        Skin{.picture = std::move(picture), .insets = face_.skin().insets, .round = face_.skin().round}));
}

// Built from picture and insets alone: what setRound() chose isn't carried over.
void ImageView::setInsets(Insets insets) { setFace(Face(Skin{face_.skin().picture, insets})); }

void ImageView::setRound(bool round) { setFace(Face(Skin{.picture = face_.skin().picture, .round = round})); }

void ImageView::setSkin(std::string_view skin) { setFace(Face(skin)); }

void ImageView::setKeepsShape(bool keeps) {
    keepsShape_ = keeps;
    changed();
}

void ImageView::setSize(Size size) {
    sized_ = true;
    Widget::setSize(size);
}

void ImageView::setFace(Face face) {
    face_ = std::move(face);
    // Not this class's own setSize(), which would set sized_ and so end the following of the
    // picture.
    if (!sized_) Widget::setSize(face_.skin().picture.size);
    changed();
}

void ImageView::draw(Canvas& canvas, const Placement& placement) {
    Rect where{0, 0, size().width, size().height};
    if (const Size own = picture().size; keepsShape_ && own.width > 0 && own.height > 0) {
        // A picture of 200 by 100 in a widget of 100 by 100 gets scale 0.5 and starts 25 above the
        // lower edge.
        const float scale = std::min(where.width / own.width, where.height / own.height);
        const Size shown{own.width * scale, own.height * scale};
        where = {(where.width - shown.width) / 2, (where.height - shown.height) / 2, shown.width,
                 shown.height};
    }
    face_.draw(canvas, placement, where, bright() ? white : dimmed);
}

}  // namespace engine
