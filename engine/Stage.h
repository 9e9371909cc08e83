#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/Actions.h"
#include "engine/Geometry.h"
#include "engine/Node.h"
#include "engine/Scheduler.h"
#include "engine/Signal.h"

namespace engine {

class Audio;
class Canvas;
class Fonts;
class Layouts;
class Pictures;
class TextInput;
class Theme;
class Touches;

struct StageSettings {
    std::string title;
    int width = 640, height = 960;  // of the window, in pixels
    bool headless = false;          // draws to memory, without screen, sound and clock
    bool grows = false;             // the window is larger on large screens
};

// The screen and everything on it: owns the tree, the clock and the caches, and turns the main loop. There is
// one at a time, reached as stage(). The screen is 640 units wide on every device; its height follows from
// its shape, and is never below 853: a wider window has bars beside it.
class Stage {
public:
    static constexpr float width = 640;

    explicit Stage(StageSettings settings);
    ~Stage();
    Stage(const Stage&) = delete;

    Node& root() { return *root_; }
    float height() const { return height_; }
    Size size() const { return {width, height_}; }
    // The window got another size.
    Signal<>& resized() { return resized_; }
    // From a point of the screen to a place in the window, and back. In the window, both numbers are parts of
    // its size, counted from the upper left corner.
    Vec2 toWindow(Vec2 point) const;
    Vec2 fromWindow(Vec2 part) const;

    Scheduler& scheduler() { return scheduler_; }
    Actions& actions() { return actions_; }
    Canvas& canvas() { return *canvas_; }
    Pictures& pictures() { return *pictures_; }
    Fonts& fonts() { return *fonts_; }
    Theme& theme() { return *theme_; }
    Layouts& layouts() { return *layouts_; }
    Touches& touches() { return *touches_; }
    Audio& audio() { return *audio_; }
    TextInput& textInput() { return *textInput_; }

    // Turns the loop until quit(). Sleeps while nothing is due, and draws only what has changed.
    void run();
    void quit() { running_ = false; }
    // The application went to the background, or came back.
    Signal<bool>& backgrounded() { return backgrounded_; }

    // Lets a sixtieth of a second pass: runs what other threads have handed over, then timers, then actions.
    // Tests call it themselves.
    void step();
    // Draws if something has changed; tells whether it did.
    bool draw();
    // Saves what the screen shows now. False when the file can't be written.
    bool savePicture(const std::string& path);

    // Handles the events of the device: touches, keys, another size. Tests send such events themselves.
    void handleEvents();

    // How many were drawn so far.
    int frames() const { return frames_; }
    // How often the loop has woken up.
    int turns() const { return turns_; }
    void mustDraw() { dirty_ = true; }
    bool dirty() const { return dirty_; }
    // Keeps a removed node until no callback of it can be running.
    void bury(std::unique_ptr<Node> node) { buried_.push_back(std::move(node)); }

private:
    struct Device;

    // Fits the screen to the window.
    void resize();
    void setPaused(bool paused);
    void paint();

    std::unique_ptr<Device> device_;
    float height_ = 960;
    float bars_ = 0;  // beside the screen in a wide window, each as a part of its width
    Scheduler scheduler_;
    Actions actions_;
    Signal<> resized_;
    Signal<bool> backgrounded_;
    std::vector<std::unique_ptr<Node>> buried_;
    std::unique_ptr<Canvas> canvas_;
    std::unique_ptr<Pictures> pictures_;
    std::unique_ptr<Fonts> fonts_;
    std::unique_ptr<Theme> theme_;
    std::unique_ptr<Layouts> layouts_;
    std::unique_ptr<Touches> touches_;
    std::unique_ptr<Audio> audio_;
    std::unique_ptr<TextInput> textInput_;
    std::unique_ptr<Node> root_;
    bool running_ = false;
    int frames_ = 0, turns_ = 0;
    bool dirty_ = true;
    bool drawAnew_ = true;  // the pixels of every node have moved
    bool paused_ = false;
};

Stage& stage();
// False before the first stage and after the last.
bool hasStage();

}  // namespace engine
