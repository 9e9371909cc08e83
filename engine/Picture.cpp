/*
 * Turns names into pictures and loads their pixels only when they are wanted. get() reads just the
 * head of a file, which tells the size, and makes a Texture without pixels. The first use() starts
 * read(), which decodes the file, on the worker if there is one, and takePart() then passes the
 * rows to the renderer in pieces. Textures are shared with the pictures given out, and trim() goes
 * by the number of owners to find those it can drop.
 */
#include "engine/Picture.h"

#include <SDL.h>
#include <SDL_image.h>

#include <algorithm>
#include <sstream>
#include <utility>

#include "engine/Canvas.h"
#include "engine/Stage.h"
#include "host/Files.h"
#include "host/Log.h"
#include "host/MainThread.h"
#include "host/Worker.h"

namespace engine {
namespace {

// Pictures are baked at twice their size on the screen.
constexpr float pixelsPerUnit = 2;

// How many pixels are kept of pictures that nothing shows: 64 MB, as many as two or three screens need.
constexpr size_t mostUnusedPixels = 16 << 20;

// 8 MB. To hand over more at once would hold up the frame.
constexpr int mostPixelsAFrame = 2 << 20;

// A file of a few bytes can claim to have gigabytes of pixels. Some devices draw no larger textures than this
// anyway.
constexpr int longestSide = 4096;

// The size that a PNG file tells at its beginning. Empty for anything else.
constexpr size_t headLength = 24;
Size sizeOf(std::string_view head) {
    if (!head.starts_with("\x89PNG") || head.size() < headLength) return {};
    const auto side = [&](size_t at) {
        uint32_t number = 0;
        // PNG stores width and height with the highest byte first: 0, 0, 2, 0 makes 512. A side
        // above the limit becomes 0, which open() takes as broken.
        for (size_t i = at; i < at + 4; ++i) number = number << 8 | static_cast<uint8_t>(head[i]);
        return number <= longestSide ? static_cast<float>(number) : 0;
    };
    return {side(16), side(20)};
}

}  // namespace

// The pixels of a file. If it can't be read, one transparent pixel, and what is wrong.
struct Pictures::Pixels {
    explicit Pixels(const std::string& path) {
        // SDL reads straight from these bytes without copying them, so they must live until the
        // image is decoded. The 1 has SDL close the stream.
        if (const auto bytes = host::readFile(path))
            surface = IMG_Load_RW(SDL_RWFromConstMem(bytes->data(), static_cast<int>(bytes->size())), 1);
        if (surface && surface->format->format != SDL_PIXELFORMAT_RGBA32)  // as in some packs
            SDL_FreeSurface(
                std::exchange(surface, SDL_ConvertSurfaceFormat(surface, SDL_PIXELFORMAT_RGBA32, 0)));
        if (surface) return;
        fault = "The picture " + path + " can't be read (" + SDL_GetError() + "); nothing is shown for it.";
        SDL_TLSCleanup();  // SDL keeps the error for this thread, and can't know when that ends
        surface = SDL_CreateRGBSurfaceWithFormat(0, 1, 1, 32, SDL_PIXELFORMAT_RGBA32);
    }
    ~Pixels() { SDL_FreeSurface(surface); }
    Pixels(const Pixels&) = delete;

    SDL_Surface* surface = nullptr;
    std::string fault;
};

Texture::~Texture() { SDL_DestroyTexture(handle_); }

Pictures::Pictures(Canvas& canvas, bool beside)
    : canvas_(canvas), worker_(beside ? std::make_unique<host::Worker>() : nullptr) {}

Pictures::~Pictures() = default;

void Pictures::findSheets() {
    if (std::exchange(sheetsFound_, true)) return;
    std::istringstream paths(host::readFile("sheets.txt").value_or(""));
    for (std::string path; std::getline(paths, path);) {
        files_.push_back({path + ".png"});
        // The empty rectangle stands for the whole file, so a sheet can be asked for under its own
        // name, too.
        frames_[path + ".png"] = {files_.size() - 1, {}};
        std::istringstream lines(host::readFile(path + ".txt").value_or(""));
        Rect pixels;
        for (std::string name; lines >> name >> pixels.x >> pixels.y >> pixels.width >> pixels.height;)
            frames_[name] = {files_.size() - 1, pixels};
    }
}

Picture Pictures::get(std::string_view name) {
    if (name.empty()) return {};
    findSheets();
    // An unknown name is taken as the path of a file, with the index that the new entry is about
    // to get. For a known name the suggested frame is dropped.
    const auto [found, isFile] = frames_.try_emplace(std::string(name), Frame{files_.size(), {}});
    if (isFile) files_.push_back({found->first});
    const Frame& frame = found->second;
    File& file = files_[frame.file];
    // A broken file isn't tried again, so it warns once; one whose texture trim() has dropped is
    // opened anew.
    if (!file.texture && !file.broken) open(file);
    if (!file.texture) return {};
    Rect pixels = frame.pixels;
    if (pixels.width == 0) {
        pixels.width = static_cast<float>(file.texture->width());
        pixels.height = static_cast<float>(file.texture->height());
    }
    // 200 pixels become 100 units.
    return {file.texture, pixels, {pixels.width / pixelsPerUnit, pixels.height / pixelsPerUnit}};
}

std::string Pictures::nameOf(const Picture& picture) const {
    if (!picture) return {};
    const Rect all{0, 0, static_cast<float>(picture.texture->width()),
                   static_cast<float>(picture.texture->height())};
    for (const auto& [name, frame] : frames_)
        if (files_[frame.file].texture == picture.texture &&
            picture.pixels == (frame.pixels.width == 0 ? all : frame.pixels))
            return name;
    return {};
}

void Pictures::open(File& file) {
    const auto head = host::readFile(file.path, headLength);
    const Size size = sizeOf(head.value_or(""));
    // A missing file gives an empty size and so counts as broken as well.
    file.broken = size.width <= 0 || size.height <= 0;
    if (!head) return host::warn("There is no picture ", file.path, "; nothing is shown for it.");
    if (file.broken)
        return host::warn("The picture ", file.path, " is no PNG file of up to ", longestSide, " × ",
                          longestSide, " pixels; nothing is shown for it.");
    file.texture =
        std::make_shared<Texture>(file.path, static_cast<int>(size.width), static_cast<int>(size.height));
    // The list holds weak pointers for restore(); without this, it would grow with each file
    // opened again.
    std::erase_if(opened_, [](const auto& texture) { return texture.expired(); });
    opened_.push_back(file.texture);
}

Picture Pictures::prepare(std::string_view name) {
    const Picture picture = get(name);
    // Without a worker, use() would decode the file right here and hold up the caller, so the
    // reading waits for the drawing.
    if (picture && worker_) use(*picture.texture);
    return picture;
}

bool Pictures::use(Texture& texture) {
    texture.used_ = stage().frames();
    // asked_ keeps a picture that is drawn in several frames while loading from being read more
    // than once.
    if (!texture.complete_ && !std::exchange(texture.asked_, true)) read(texture);
    return texture.handle();
}

void Pictures::read(Texture& texture) {
    trim();
    if (!worker_) {
        Pixels pixels(texture.path_);
        // The first round makes the texture, the second passes all rows.
        while (!takePart(texture, pixels, longestSide * longestSide)) {
        }
        return;
    }
    // The job holds only a weak pointer, so a picture dropped while it waited isn't decoded.
    worker_->add([this, path = texture.path_, wanted = texture.weak_from_this()] {
        if (wanted.expired()) return;
        handOver(wanted, std::make_shared<Pixels>(path));
    });
}

void Pictures::handOver(const std::weak_ptr<Texture>& wanted, const std::shared_ptr<Pixels>& pixels) {
    host::post([=, this] {
        const auto texture = wanted.lock();
        if (!texture) return;
        // Each call passes one part and posts the next, which lets frames run in between. The
        // stage is asked to draw only after the last part.
        if (!takePart(*texture, *pixels, mostPixelsAFrame)) return handOver(wanted, pixels);
        stage().mustDraw();
    });
}

bool Pictures::takePart(Texture& texture, const Pixels& pixels, int most) {
    const SDL_Surface& all = *pixels.surface;
    if (!texture.handle_) {
        if (!pixels.fault.empty()) host::warn(pixels.fault);
        texture.handle_ =
            SDL_CreateTexture(canvas_.renderer(), all.format->format, SDL_TEXTUREACCESS_STATIC, all.w, all.h);
        SDL_SetTextureBlendMode(texture.handle_, SDL_BLENDMODE_BLEND);
        SDL_SetTextureScaleMode(texture.handle_, SDL_ScaleModeLinear);
        // If no texture can be made, it counts as complete; otherwise the callers would repeat
        // this forever.
        texture.complete_ = !texture.handle_;
    } else if (!texture.complete_) {
        // At least one row, so that it gets on. For 2048 × 3000 pixels and 2 << 20 at most, the
        // parts have 1024, 1024 and 952 rows.
        const SDL_Rect part{0, texture.rows_, all.w, std::clamp(most / all.w, 1, all.h - texture.rows_)};
        // Rows lie pitch bytes apart, which can be more than their pixels take.
        const auto* first = static_cast<const char*>(all.pixels) + size_t(part.y) * all.pitch;
        SDL_UpdateTexture(texture.handle_, &part, first, all.pitch);
        texture.rows_ += part.h;
        texture.complete_ = texture.rows_ == all.h;
    }
    return texture.complete_;
}

// Lets go of pictures that nothing shows if there are too many, the oldest first.
void Pictures::trim() {
    std::vector<File*> unused;
    size_t pixels = 0;
    const auto count = [](const File& file) {
        return static_cast<size_t>(file.texture->width()) * file.texture->height();
    };
    for (File& file : files_) {
        // One owner means that only files_ holds it. Textures not asked for have no pixels to
        // free.
        if (file.texture.use_count() != 1 || !file.texture->asked_) continue;
        unused.push_back(&file);
        pixels += count(file);
    }
    std::ranges::sort(unused, {}, [](const File* file) { return file->texture->used_; });
    for (File* file : unused) {
        // With two unused pictures of 4096 × 4096, the older goes; the other alone just meets the
        // limit and stays.
        if (pixels <= mostUnusedPixels) break;
        pixels -= count(*file);
        file->texture = nullptr;
    }
}

// Pictures already given out keep their textures, and opened_ stays, so that restore() still
// reaches them.
void Pictures::forget() {
    files_.clear();
    frames_.clear();
    sheetsFound_ = false;
}

void Pictures::restore() {
    for (const auto& opened : opened_)
        if (const auto texture = opened.lock()) {
            // Only the pixels go. The Texture objects remain, so pictures held elsewhere stay
            // valid and are read again from the first row at their next use().
            SDL_DestroyTexture(std::exchange(texture->handle_, nullptr));
            texture->asked_ = texture->complete_ = false;
            texture->rows_ = 0;
        }
}

}  // namespace engine
