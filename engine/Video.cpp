/*
 * Shows a film as a widget that covers the stage. Where there is a window, the file is opened on
 * another thread, and the widget asks at each step whether that is done. Then it creates the
 * texture and the speaker, and from there on each step moves the film's clock, uploads a new
 * picture if there is one and queues the sound. The end of the film, a failure to open it and a
 * late enough tap all lead to end().
 */
#include "engine/Video.h"

#include <SDL.h>

#include <algorithm>
#include <chrono>
#include <future>
#include <memory>
#include <utility>

#include "engine/Audio.h"
#include "engine/Backdrop.h"
#include "engine/Canvas.h"
#include "engine/Film.h"
#include "engine/Sprite.h"
#include "engine/Stage.h"
#include "engine/Widget.h"
#include "host/Files.h"
#include "host/Log.h"

namespace engine {
namespace {

constexpr int aboveAll = 1000;
// A second tap on the button that begins the film isn't meant for the film.
constexpr double untilTapsCount = 1;

Picture pictureOf(int width, int height) {
    SDL_Texture* texture = SDL_CreateTexture(stage().canvas().renderer(), SDL_PIXELFORMAT_RGBA32,
                                             SDL_TEXTUREACCESS_STREAMING, width, height);
    SDL_SetTextureScaleMode(texture, SDL_ScaleModeLinear);
    const Size size{static_cast<float>(width), static_cast<float>(height)};
    return {std::make_shared<Texture>(texture, width, height), {0, 0, size.width, size.height}, size};
}

// Plays the sound of a film, which comes in pieces.
class Speaker {
public:
    Speaker() {
        // The spec has no callback, so SDL plays what is queued. If no device can be opened,
        // device_ stays 0 and the film goes on without sound.
        SDL_AudioSpec spec{};
        spec.freq = Film::frequency;
        spec.format = AUDIO_S16SYS;
        spec.channels = 2;
        if (SDL_InitSubSystem(SDL_INIT_AUDIO) == 0)
            device_ = SDL_OpenAudioDevice(nullptr, 0, &spec, nullptr, 0);
        // SDL opens devices paused, so playing has to be switched on.
        rest(false);
    }
    ~Speaker() {
        SDL_CloseAudioDevice(device_);
        SDL_QuitSubSystem(SDL_INIT_AUDIO);
    }
    Speaker(const Speaker&) = delete;

    void rest(bool resting) { SDL_PauseAudioDevice(device_, resting); }
    void play(const std::vector<int16_t>& samples) {
        SDL_QueueAudio(device_, samples.data(), static_cast<Uint32>(samples.size() * sizeof(int16_t)));
    }

private:
    SDL_AudioDeviceID device_ = 0;
};

// Opens a film at its first picture; null when there is nothing to play.
std::unique_ptr<Film> read(const std::string& file) {
    // May run on another thread, so it must leave the stage and the renderer alone. The texture is
    // made later, in begin().
    auto data = host::readFile(file);
    if (!data) {
        host::log("There is no film ", file);
        return nullptr;
    }
    auto film = Film::open(std::move(*data));
    if (film)
        film->advance(0);
    else
        host::warn("The film ", file, " can't be played.");
    return film;
}

// Opens the film on another thread, since loading the libraries for the first one takes as long as several
// frames. Without a window, as in tests, the next step opens it.
std::future<std::unique_ptr<Film>> open(const std::string& file) {
    const bool beside = SDL_RenderGetWindow(stage().canvas().renderer()) != nullptr;
    return std::async(beside ? std::launch::async : std::launch::deferred, read, file);
}

class Video : public Widget {
public:
    Video(const std::string& file, std::function<void()> ended)
        : ended_(std::move(ended)), opening_(open(file)) {
        setName("video");
        setAnchor({0, 0});
        setSize(stage().size());
        onClick([this] {
            // This is the time of the film, so taps are also ignored while it is still being
            // opened.
            if (seconds_ >= untilTapsCount) end();
        });
        every([this] { step(); });
    }
    ~Video() override {
        // begin() turns the music down only if there is a film, so only then is it turned up
        // again.
        if (film_) stage().audio().setMusicVolume(1);
    }

    const char* kind() const override { return "Video"; }

protected:
    void draw(Canvas& canvas, const Placement& placement) override {
        canvas.fill(placement, {0, 0, size().width, size().height}, {0, 0, 0, 255});
        if (!picture_) return;
        canvas.quads(*picture_.texture,
                     corners(partOf(picture_, size()), {0, 0, size().width, size().height}, placement));
    }

private:
    void begin() {
        // get() leaves the future invalid, so step() comes here only once.
        film_ = opening_.get();
        if (!film_) return;
        picture_ = pictureOf(film_->width(), film_->height());
        showPicture();
        if (!stage().audio().silent()) speaker_ = std::make_unique<Speaker>();
        stage().audio().setMusicVolume(0);
    }

    void showPicture() {
        SDL_UpdateTexture(picture_.texture->handle(), nullptr, film_->pixels().data(), film_->width() * 4);
        changed();
    }

    void step() {
        if (opening_.valid()) {
            // A deferred future reports neither ready nor timeout, so it passes on to begin(),
            // where get() opens the film. Waiting for ready would never end without a window.
            if (opening_.wait_for(std::chrono::seconds(0)) == std::future_status::timeout) return;
            begin();
        }
        if (!film_ || film_->over()) return end();
        seconds_ += Scheduler::step;
        if (film_->advance(seconds_)) showPicture();
        const auto sound = film_->takeSound();
        if (speaker_) speaker_->play(sound);
    }

    void end() {
        // remove() may destroy this widget, so the callback is moved out first, and no member is
        // used afterwards.
        const auto ended = std::move(ended_);
        remove();
        if (ended) ended();
    }

    std::function<void()> ended_;
    // A future of a running std::async waits in its destructor, so a widget that goes early first
    // lets the other thread finish.
    std::future<std::unique_ptr<Film>> opening_;  // until it is open
    std::unique_ptr<Film> film_;
    std::unique_ptr<Speaker> speaker_;
    Picture picture_;
    double seconds_ = 0;
    Subscription resized_ = stage().resized().subscribe([this] { setSize(stage().size()); });
    Subscription backgrounded_ = stage().backgrounded().subscribe([this](bool away) {
        if (speaker_) speaker_->rest(away);
    });
};

}  // namespace

void playVideo(const std::string& file, std::function<void()> ended) {
    stage().root().add(std::make_unique<Video>(file, std::move(ended)), aboveAll);
}

}  // namespace engine
