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

const Pictures::Frame* Pictures::find(const std::string& name) const {
    if (const auto frame = frames_.find(name); frame != frames_.end()) return &frame->second;
    if (!shared_) {
        shared_.emplace();
        for (const std::string& file : host::listFolder("atlas"))
            if (file.ends_with(".txt"))
                if (const auto list = host::readFile("atlas/" + file))
                    readFrames("atlas/" + file.substr(0, file.size() - 4), *list, *shared_);
    }
    const auto frame = shared_->find(name);
    return frame == shared_->end() ? nullptr : &frame->second;
}

Picture Pictures::get(std::string_view name) {
    if (name.empty()) return {};
    const std::string key(name);
    if (const Frame* frame = find(key)) {
        std::shared_ptr<Texture>& texture = sheets_[frame->sheet];
        if (!texture) texture = load(frame->sheet + ".png");
        return texture ? cut(texture, frame->pixels) : Picture{};
    }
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
    const std::string key(name);
    return find(key) || host::fileExists(key);
}

bool Pictures::addSheet(std::string_view path) {
    const std::string sheet(path);
    const auto list = host::readFile(sheet + ".txt");
    auto texture = list ? load(sheet + ".png") : nullptr;
    if (!texture) {
        host::warn("The sheet ", sheet, " is missing or can't be read; its pictures stay empty.");
        return false;
    }
    sheets_[sheet] = std::move(texture);
    readFrames(sheet, *list, frames_);
    return true;
}

void Pictures::readFrames(const std::string& sheet, std::string_view list, Frames& frames) {
    while (!list.empty()) {
        std::string_view line = list.substr(0, list.find('\n'));
        list.remove_prefix(std::min(list.size(), line.size() + 1));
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
        frames[std::string(line)] = {{numbers[0], numbers[1], numbers[2], numbers[3]}, sheet};
    }
}

void Pictures::removeSheet(std::string_view path) {
    std::erase_if(frames_, [&](const auto& frame) { return frame.second.sheet == path; });
    sheets_.erase(std::string(path));
}

void Pictures::trim() {
    std::erase_if(sheets_, [](const auto& sheet) { return sheet.second.use_count() <= 1; });
    std::erase_if(files_, [](const auto& file) { return file.second.texture.use_count() <= 1; });
}

}  // namespace engine
