/*
 * Hangs one bare widget for each Layer under the root of the stage, ordered by the value of the
 * enum, keeps them as large as the stage, and removes them when it ends.
 */
#include "ui/Layers.h"

#include "engine/Stage.h"
#include "engine/Widget.h"

namespace korvalt {

SceneLayers::SceneLayers() {
    for (size_t i = 0; i < layers_.size(); ++i) {
        auto& layer = engine::stage().root().add(std::make_unique<engine::Widget>(), static_cast<int>(i));
        layer.setAnchor({0, 0});
        layers_[i] = &layer;
    }
    fit();
    resized_ = engine::stage().resized().subscribe([this] { fit(); });
}

SceneLayers::~SceneLayers() {
    for (engine::Widget* layer : layers_) layer->remove();
}

void SceneLayers::fit() {
    for (engine::Widget* layer : layers_) layer->setSize(engine::stage().size());
}

}  // namespace korvalt
