#include "base/Config.h"

#include <algorithm>
#include <array>
#include <cctype>

#include "base/Language.h"
#include "engine/Layout.h"
#include "engine/Stage.h"

namespace korvalt {

void SharedState::openScreen() {
    const std::array layers{&bottomLayer, &cloudLayer, &middleLayer, &upperLayer, &highestLayer, &topLayer};
    for (size_t z = 0; z < layers.size(); ++z) {
        engine::Node& layer = engine::stage().root().make<engine::Node>();
        layer.setAnchor({0, 0});
        layer.setZ(static_cast<int>(z));
        *layers[z] = layer;
    }
    const auto fit = [layers] {
        for (engine::Handle<>* layer : layers)
            if (*layer) (*layer)->setSize(engine::stage().size());
    };
    fit();
    engine::stage().layouts().text = [](std::string_view key) { return text(key); };
    resized_ = engine::stage().resized().subscribe(fit);
}

bool SharedState::setUid(std::string_view uid) {
    const auto allowed = [](unsigned char c) { return c < 128 && (std::isalnum(c) || c == '-' || c == '_'); };
    if (uid.empty() || uid.size() > 64 || !std::all_of(uid.begin(), uid.end(), allowed)) return false;
    uid_ = uid;
    return true;
}

void SharedState::restoreOriginal() {
    scene = SceneKind::City;
    mx = my = attackPx = attackPy = 0;
    attackUid.clear();
    attackTarget = TargetKind::City;
    dispather.clear();
}

}  // namespace korvalt
