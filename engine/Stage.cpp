#include "engine/Stage.h"

#include <SDL.h>
#include <SDL_image.h>

#include <algorithm>
#include <stdexcept>
#include <string_view>
#include <utility>

#include "engine/Audio.h"
#include "engine/Canvas.h"
#include "engine/Desktop.h"
#include "engine/Fonts.h"
#include "engine/Layout.h"
#include "engine/Picture.h"
#include "engine/TextInput.h"
#include "engine/Theme.h"
#include "engine/Touches.h"
#include "host/Clock.h"
#include "host/Log.h"
#include "host/MainThread.h"

namespace engine {
namespace {

Stage* current = nullptr;

// A device that can't keep up skips drawing for this long at most, then shows where things are.
constexpr double mostSecondsUndrawn = 0.25;
// A longer pause is no slow moment: a debugger has stopped the game, or the machine was suspended.
constexpr double mostSecondsOwed = 5;
constexpr double longestSleep = 60;

[[noreturn]] void fail(const std::string& what) { throw std::runtime_error(what + ": " + SDL_GetError()); }

host::ScreenSize windowSize(const StageSettings& settings) {
    const host::ScreenSize wanted{settings.width, settings.height};
    SDL_Rect screen, free;
    // Tests have a screen of their own, into which no window needs to fit.
    if (SDL_GetCurrentVideoDriver() == std::string_view("dummy") || SDL_GetDisplayBounds(0, &screen) != 0 ||
        SDL_GetDisplayUsableBounds(0, &free) != 0)
        return wanted;
    return fitWindow(wanted, settings.grows, screen.h, {free.w, free.h});
}

}  // namespace

Stage& stage() { return *current; }
bool hasStage() { return current != nullptr; }

// The window, or the memory that takes its place.
struct Stage::Device {
    SDL_Window* window = nullptr;
    SDL_Surface* memory = nullptr;
    SDL_Renderer* renderer = nullptr;
    Uint32 wakeUp = 0;

    explicit Device(const StageSettings& settings) {
        if (settings.headless) {
            SDL_SetHint(SDL_HINT_VIDEODRIVER, "dummy");
            SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");  // Ctrl+C still ends the program
        }
        SDL_SetHint(SDL_HINT_IME_SHOW_UI, "1");
        // The tap that brings the window to the front counts, too.
        SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1");
        // The desktop decides when its screen rests, and keeps its effects.
        SDL_SetHint(SDL_HINT_VIDEO_ALLOW_SCREENSAVER, "1");
        SDL_SetHint(SDL_HINT_VIDEO_X11_NET_WM_BYPASS_COMPOSITOR, "0");
        if (SDL_Init(SDL_INIT_VIDEO) != 0) fail("No video");
        // SDL falls back to this when no display answers. Nobody would see the game.
        if (SDL_GetCurrentVideoDriver() == std::string_view("offscreen"))
            throw std::runtime_error("no display answers (DISPLAY, WAYLAND_DISPLAY)");
        wakeUp = SDL_RegisterEvents(1);
        if (settings.headless) {
            memory = SDL_CreateRGBSurfaceWithFormat(0, settings.width, settings.height, 32,
                                                    SDL_PIXELFORMAT_RGBA32);
            renderer = memory ? SDL_CreateSoftwareRenderer(memory) : nullptr;
        } else {
            const host::ScreenSize size = windowSize(settings);
            window =
                SDL_CreateWindow(settings.title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED,
                                 size.width, size.height, SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
            if (!window) fail("No window");
            renderer = SDL_CreateRenderer(window, -1, SDL_RENDERER_PRESENTVSYNC);
            if (!renderer) renderer = SDL_CreateRenderer(window, -1, SDL_RENDERER_SOFTWARE);
        }
        if (!renderer) fail("Nothing to draw with");
    }

    ~Device() {
        if (renderer) SDL_DestroyRenderer(renderer);
        if (window) SDL_DestroyWindow(window);
        if (memory) SDL_FreeSurface(memory);
        SDL_Quit();
    }
};

Stage::Stage(StageSettings settings) {
    device_ = std::make_unique<Device>(settings);
    canvas_ = std::make_unique<Canvas>(device_->renderer);
    pictures_ = std::make_unique<Pictures>(*canvas_, !settings.headless);
    fonts_ = std::make_unique<Fonts>();
    theme_ = std::make_unique<Theme>();
    layouts_ = std::make_unique<Layouts>();
    touches_ = std::make_unique<Touches>();
    audio_ = std::make_unique<Audio>(settings.headless);
    textInput_ = std::make_unique<TextInput>();
    current = this;
    root_ = std::make_unique<Node>();
    root_->setName("stage");
    root_->setAnchor({0, 0});
    theme_->load("look.txt");
    resize();
    joinDesktop(settings.title, settings.headless);
    host::setWakeUp([type = device_->wakeUp] {
        SDL_Event event{};
        event.type = type;
        SDL_PushEvent(&event);
    });
}

Stage::~Stage() {
    host::setWakeUp(nullptr);
    root_->removeChildren();
    while (!buried_.empty()) std::exchange(buried_, {});
    root_.reset();
    current = nullptr;
}

void Stage::resize() {
    int width = 0, height = 0;
    SDL_GetRendererOutputSize(device_->renderer, &width, &height);
    const int shown = std::min(width, height * 3 / 4);
    if (shown <= 0) return;  // some systems make a minimised window so small
    const SDL_Rect area{(width - shown) / 2, 0, shown, height};
    SDL_RenderSetViewport(device_->renderer, &area);
    bars_ = static_cast<float>(area.x) / static_cast<float>(width);
    height_ = Stage::width * static_cast<float>(height) / static_cast<float>(shown);
    canvas_->resize(shown, height, Stage::width);
    fonts_->glyphs().clear();
    root_->setSize(size());
    dirty_ = drawAnew_ = true;
    resized_.emitInOrder();  // layers first, then what measures itself in them
}

Vec2 Stage::toWindow(Vec2 point) const {
    return {bars_ + point.x / width * (1 - 2 * bars_), 1 - point.y / height_};
}

Vec2 Stage::fromWindow(Vec2 part) const {
    // The uppermost pixels begin exactly at the screen's height, but still belong to the screen.
    constexpr float edge = 0.5f;
    return {(part.x - bars_) / (1 - 2 * bars_) * width, std::min((1 - part.y) * height_, height_ - edge)};
}

void Stage::step() {
    host::runPosted();
    scheduler_.advance();
    actions_.advance(Scheduler::step);
    touches_->step();
    std::exchange(buried_, {});  // what ends may remove others
}

void Stage::paint() {
    ++frames_;
    fonts_->glyphs().newFrame();
    canvas_->begin();
    root_->visit(*canvas_, {canvas_->screen(), white, std::exchange(drawAnew_, false)});
    canvas_->end();
}

bool Stage::draw() {
    if (!dirty_) return false;
    dirty_ = false;
    paint();
    SDL_RenderPresent(device_->renderer);
    return true;
}

bool Stage::savePicture(const std::string& path) {
    draw();
    if (device_->memory) return IMG_SavePNG(device_->memory, path.c_str()) == 0;
    SDL_Rect area;
    SDL_RenderGetViewport(device_->renderer, &area);
    SDL_Surface* shot = SDL_CreateRGBSurfaceWithFormat(0, area.w, area.h, 32, SDL_PIXELFORMAT_RGBA32);
    if (!shot) return false;
    // Some devices forget a frame when they have shown it. So it is drawn once more, and read before it is
    // shown.
    paint();
    const bool saved = SDL_RenderReadPixels(device_->renderer, nullptr, shot->format->format, shot->pixels,
                                            shot->pitch) == 0 &&
                       IMG_SavePNG(shot, path.c_str()) == 0;
    SDL_RenderPresent(device_->renderer);
    SDL_FreeSurface(shot);
    return saved;
}

void Stage::handleEvents() {
    SDL_Event event;
    while (SDL_PollEvent(&event)) {
        switch (event.type) {
            case SDL_QUIT:
                quit();
                break;
            case SDL_WINDOWEVENT:
                if (event.window.event == SDL_WINDOWEVENT_SIZE_CHANGED) {
                    resize();
                } else if (event.window.event == SDL_WINDOWEVENT_EXPOSED) {
                    mustDraw();
                } else if (event.window.event == SDL_WINDOWEVENT_MINIMIZED) {
                    setPaused(true);
                } else if (event.window.event == SDL_WINDOWEVENT_RESTORED) {
                    setPaused(false);
                }
                break;
            case SDL_RENDER_TARGETS_RESET:
                mustDraw();
                break;
            case SDL_RENDER_DEVICE_RESET:
                pictures_->restore();
                fonts_->glyphs().clear();
                mustDraw();
                break;
            default:
                touches_->take(event);
                textInput_->take(event);
                break;
        }
    }
}

void Stage::setPaused(bool paused) {
    if (paused == std::exchange(paused_, paused)) return;
    if (paused) touches_->cancel();
    audio_->restMusic(paused);
    backgrounded_.emit(paused);
}

void Stage::run() {
    running_ = true;
    centreWindow(device_->window);
    double last = host::getTimer(), owed = 0;
    while (running_) {
        const double idle = paused_  ? longestSleep
                            : dirty_ ? 0
                                     : actions_.idle(scheduler_.idle(longestSleep)) - owed;
        // A thousandth too late is better than turning the loop once more for nothing.
        if (idle > 0) SDL_WaitEventTimeout(nullptr, static_cast<int>(idle * 1000 + 0.999));
        ++turns_;
        const double now = host::getTimer();
        owed += (now - last) / 1000;
        last = now;
        if (paused_) owed = 0;
        // Time goes on before the new touches are handled, or else what they start would be over at once.
        owed = std::min(owed, std::max(idle, 0.0) + mostSecondsOwed);
        const double until = owed - std::max(idle, mostSecondsUndrawn);
        for (; owed >= Scheduler::step && owed > until && running_; owed -= Scheduler::step) step();
        host::runPosted();
        handleEvents();
        draw();
    }
}

}  // namespace engine
