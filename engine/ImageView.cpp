#include "engine/ImageView.h"

#include "engine/Stage.h"

namespace engine {

void ImageView::setPicture(std::string_view name) { setPicture(stage().pictures().get(name)); }

void ImageView::setPicture(Picture picture) {
    if (picture == face_.skin().picture) return;
    setFace(Face(
        Skin{.picture = std::move(picture), .insets = face_.skin().insets, .round = face_.skin().round}));
}

void ImageView::setInsets(Insets insets) { setFace(Face(Skin{face_.skin().picture, insets})); }

void ImageView::setRound(bool round) { setFace(Face(Skin{.picture = face_.skin().picture, .round = round})); }

void ImageView::setSkin(std::string_view skin) { setFace(Face(skin)); }

void ImageView::setSize(Size size) {
    sized_ = true;
    Widget::setSize(size);
}

void ImageView::setFace(Face face) {
    face_ = std::move(face);
    if (!sized_) Widget::setSize(face_.skin().picture.size);
    changed();
}

void ImageView::draw(Canvas& canvas, const Placement& placement) {
    face_.draw(canvas, placement, {0, 0, size().width, size().height}, bright() ? white : dimmed);
}

}  // namespace engine
