#pragma once

#include <cstdint>
#include <memory>
#include <queue>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "base/Module.h"
#include "base/Observer.h"
#include "engine/Geometry.h"

namespace korvalt {

// What a file under animation/ holds: actions by name, each a row of frames, each made of pictures.
struct AnimationModel {
    struct Tile {
        int picture;           // in the list below
        engine::Size size;     // of the picture, in units
        engine::Affine space;  // from the picture's lower left corner to the model's origin
        std::uint8_t opacity;

        bool operator==(const Tile&) const = default;
    };
    using Tiles = std::vector<Tile>;  // from back to front

    struct Frame {
        int time;                            // the number by which gotoAndStop() finds it, from 0
        std::shared_ptr<const Tiles> tiles;  // frames that look alike share them
    };
    struct Action {
        std::string name;
        std::vector<Frame> frames;
        engine::Rect reach;  // what all its frames cover together
    };

    std::vector<std::string> pictures;
    std::vector<Action> actions;

    // The first one without a name; one without frames when there is none of that name.
    const Action& action(std::string_view name) const;
};

// Reads both forms of a model file, XML and serialised-table text. Without any action if it is neither.
AnimationModel readAnimationModel(std::string_view text);

// Keeps every model that was read, for all animations that show it.
class AnimationCache {
public:
    // Reads the file the first time.
    std::shared_ptr<const AnimationModel> load(std::string_view path);
    // To be called when something will soon play it. One model is read at each step, since many at once would
    // hold up the frame.
    void prepare(std::string_view path);
    // Reads the files anew from now on, as after a pack was mounted.
    void forget() { models_.clear(); }

private:
    void readNext();

    std::unordered_map<std::string, std::shared_ptr<const AnimationModel>> models_;
    std::queue<std::string> prepared_;  // and not read yet
    Subscription reading_;
};

inline constinit Module<AnimationCache> Animations;

}  // namespace korvalt
