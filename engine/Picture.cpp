#include "engine/Picture.h"

#include <SDL.h>
#include <SDL_image.h>

#include <charconv>

#include "engine/Canvas.h"
#include "host/Files.h"
#include "host/Log.h"

namespace engine {
namespace {

// Pictures are baked at twice their size on the screen.
constexpr float pixelsPerUnit = 2;

Picture cut(std::shared_ptr<Texture> texture, Rect pixels) {
    return {std::move(texture), pixels, {pixels.width / pixelsPerUnit, pixels.height / pixelsPerUnit}};
}

}  // namespace

Texture::~Texture() { SDL_DestroyTexture(handle_); }

std::shared_ptr<Texture> Pictures::load(const std::string& path) {
    const auto bytes = host::readFile(path);
    if (!bytes) return nullptr;
    SDL_Surface* pixels = IMG_Load_RW(SDL_RWFromConstMem(bytes->data(), static_cast<int>(bytes->size())), 1);
    if (!pixels) {
        host::warn("The picture ", path, " can't be read (", SDL_GetError(), "); nothing is shown for it.");
        return nullptr;
    }
    auto texture = canvas_.texture(pixels);
    SDL_FreeSurface(pixels);
    return texture;
}

Picture Pictures::get(std::string_view name) {
    if (name.empty()) return {};
    const std::string key(name);
    if (const auto frame = frames_.find(key); frame != frames_.end()) return frame->second.picture;
    const auto [file, isNew] = files_.try_emplace(key);
    if (isNew) {
        if (auto texture = load(key)) {
            const Rect whole{0, 0, static_cast<float>(texture->width()),
                             static_cast<float>(texture->height())};
            file->second = cut(std::move(texture), whole);
        } else if (!host::fileExists(key)) {
            host::warn("There is no picture ", key, "; nothing is shown for it.");
        }
    }
    return file->second;
}

bool Pictures::has(std::string_view name) const {
    return frames_.contains(std::string(name)) || host::fileExists(std::string(name));
}

bool Pictures::addSheet(std::string_view path) {
    const std::string sheet(path);
    const auto list = host::readFile(sheet + ".txt");
    auto texture = list ? load(sheet + ".png") : nullptr;
    if (!texture) {
        host::warn("The sheet ", sheet, " is missing or can't be read; its pictures stay empty.");
        return false;
    }
    std::string_view rest = *list;
    while (!rest.empty()) {
        std::string_view line = rest.substr(0, rest.find('\n'));
        rest.remove_prefix(std::min(rest.size(), line.size() + 1));
        // Four numbers from the end; names may hold blanks.
        float numbers[4];
        int read = 0;
        while (read < 4) {
            const size_t blank = line.rfind(' ');
            if (blank == std::string_view::npos) break;
            const char* end = line.data() + line.size();
            if (std::from_chars(line.data() + blank + 1, end, numbers[3 - read]).ptr != end) break;
            line = line.substr(0, blank);
            ++read;
        }
        if (read < 4 || line.empty() || line.front() == '#') continue;
        frames_[std::string(line)] = {cut(texture, {numbers[0], numbers[1], numbers[2], numbers[3]}), sheet};
    }
    return true;
}

void Pictures::removeSheet(std::string_view path) {
    std::erase_if(frames_, [&](const auto& frame) { return frame.second.sheet == path; });
}

void Pictures::trim() {
    std::erase_if(files_, [](const auto& file) { return file.second.texture.use_count() <= 1; });
}

}  // namespace engine
