/*
 * Turns the text of a model file into an AnimationModel and keeps the results by path. Both forms
 * become one pugixml tree first; Reader then walks it from actions through frames to tiles,
 * collecting the picture names and the reach of each action on the way. AnimationCache::load()
 * reads at once what it doesn't hold yet, while prepare() queues paths, of which readNext() takes
 * one at each call.
 */
#include "ui/AnimationModel.h"

#include <algorithm>
#include <cmath>
#include <cstring>
#include <pugixml.hpp>

#include "base/Timers.h"
#include "base/Value.h"
#include "engine/Node.h"
#include "host/Files.h"
#include "host/Log.h"

namespace korvalt {
namespace {

using engine::Rect;

// A serialised table holds the same tree: under each name a list of elements, and their attributes.
void append(pugi::xml_node element, const Value& record) {
    // Under "Attributes" the keys are attribute names. Elsewhere they only number the elements, so
    // a list "Frame" with the keys 1 and 2 adds two Frame elements.
    for (const auto& [name, list] : record.entries())
        for (const auto& [key, entry] : list.entries())
            if (name.text() == "Attributes")
                element.append_attribute(key.text().c_str()) = entry.text().c_str();
            else
                append(element.append_child(name.text().c_str()), entry);
}

// The tools that write the files put "NaN" or nothing where a number is of no importance.
float number(pugi::xml_node tile, const char* name) {
    const float value = tile.attribute(name).as_float();
    return std::isfinite(value) ? value : 0;
}

std::uint8_t opacityOf(pugi::xml_node tile) {
    const char* percent = tile.attribute("coloralpha").as_string("undefined");
    // Read as a number, "undefined" would give 0 and hide the tile.
    if (std::strcmp(percent, "undefined") == 0) return 255;
    // The result is cut off, not rounded: 50 percent gives 127.5 and so 127. The clamp must come
    // before the cast, which is undefined for a float out of range.
    return static_cast<std::uint8_t>(std::clamp(number(tile, "coloralpha") * 255 / 100, 0.f, 255.f));
}

Rect around(const Rect& a, const Rect& b) {
    // An empty box must not count, or the origin would become part of every reach.
    if (a == Rect{}) return b;
    const float left = std::min(a.x, b.x), low = std::min(a.y, b.y);
    return {left, low, std::max(a.right(), b.right()) - left, std::max(a.top(), b.top()) - low};
}

class Reader {
public:
    AnimationModel read(pugi::xml_node model) {
        for (const pugi::xml_node element : model.children("Action")) readAction(element);
        return std::move(model_);
    }

private:
    void readAction(pugi::xml_node element) {
        auto& action = model_.actions.emplace_back();
        action.name = element.attribute("name").as_string();
        int left = element.attribute("length").as_int();
        for (const pugi::xml_node frame : element.children("Frame")) {
            // Frames beyond the length are ignored and don't widen the reach. Without a length
            // there are none.
            if (left-- <= 0) break;
            AnimationModel::Tiles tiles;
            for (const pugi::xml_node tile : frame.children("Tile")) tiles.push_back(readTile(tile, action));
            // Only the frame just before is compared. Animation::advance() relies on this sharing,
            // since it compares the pointers.
            const bool held = !action.frames.empty() && *action.frames.back().tiles == tiles;
            action.frames.push_back({frame.attribute("timepos").as_int(),
                                     held ? action.frames.back().tiles
                                          : std::make_shared<const AnimationModel::Tiles>(std::move(tiles))});
        }
    }

    // In the files y points down, and a picture hangs by a point given from its upper left corner.
    AnimationModel::Tile readTile(pugi::xml_node tile, AnimationModel::Action& action) {
        const engine::Size size{number(tile, "width"), number(tile, "height")};
        // This node is never shown; it only does the arithmetic of anchor, turn and scale.
        engine::Node place;
        place.setSize(size);
        // In a picture of 40 by 60, bx -20 and by -30 give the anchor (0.5, 0.5), its middle;
        // zeros give (0, 1), its upper left corner. Without a size the division would yield no
        // usable number.
        if (size.width > 0 && size.height > 0)
            place.setAnchor({-number(tile, "bx") / size.width, 1 + number(tile, "by") / size.height});
        place.setPosition(number(tile, "x"), -number(tile, "y"));
        place.setRotation(number(tile, "rotate"));
        place.setScale({number(tile, "scalex"), number(tile, "scaley")});
        action.reach = around(action.reach, place.frame());
        return {picture(tile.attribute("src").as_string()), size, place.toParent(), opacityOf(tile)};
    }

    int picture(std::string_view name) {
        auto& names = model_.pictures;
        // For a new name this is the old size of the list, which is just where emplace_back() puts
        // it.
        const auto place = std::find(names.begin(), names.end(), name) - names.begin();
        if (place == std::ssize(names)) names.emplace_back(name);
        return static_cast<int>(place);
    }

    AnimationModel model_;
};

}  // namespace

const AnimationModel::Action& AnimationModel::action(std::string_view name) const {
    // It is static because Animation keeps a pointer to the action it gets.
    static const Action none;
    if (name.empty() && !actions.empty()) name = actions.front().name;
    // Of two with the same name the later one counts.
    const auto found =
        std::find_if(actions.rbegin(), actions.rend(), [&](auto& action) { return action.name == name; });
    return found == actions.rend() ? none : *found;
}

AnimationModel readAnimationModel(std::string_view text) {
    pugi::xml_document document;
    if (text.starts_with('{'))
        append(document, unserialize(text));
    else
        document.load_buffer(text.data(), text.size());
    return Reader().read(document.child("Resource").child("Model"));
}

std::shared_ptr<const AnimationModel> AnimationCache::load(std::string_view path) {
    // A file that can't be read is kept as a model without actions, so it is reported once and not
    // tried again until forget().
    auto& model = models_[std::string(path)];
    if (!model) {
        model = std::make_shared<AnimationModel>(
            readAnimationModel(host::readFile(std::string(path)).value_or("")));
        if (model->actions.empty())
            host::warn("The animation ", path, " is missing or can't be read; nothing is shown for it.");
    }
    return model;
}

void AnimationCache::prepare(std::string_view path) {
    prepared_.emplace(path);
    if (!reading_) reading_ = addEnterFrame([this] { readNext(); });
}

void AnimationCache::readNext() {
    const std::string path = std::move(prepared_.front());
    prepared_.pop();
    // The subscription ends with the queue, so front() has an element whenever this is called.
    if (prepared_.empty()) reading_.reset();
    load(path);
}

}  // namespace korvalt
