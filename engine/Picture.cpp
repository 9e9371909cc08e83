#include "engine/Picture.h"

#include <SDL.h>
#include <SDL_image.h>

#include <sstream>
#include <utility>

#include "engine/Canvas.h"
#include "host/Files.h"
#include "host/Log.h"

namespace engine {
namespace {

// Pictures are baked at twice their size on the screen.
constexpr float pixelsPerUnit = 2;

// Of pictures that nothing shows: 64 MB, as many as two or three screens need.
constexpr size_t mostUnusedPixels = 16 << 20;

// In a few bytes a file can promise gigabytes. No device draws a larger texture than this anyway.
constexpr uint32_t longestSide = 4096;

// A PNG file begins with its size.
bool isSmallEnough(std::string_view png) {
    const auto number = [&](size_t at) {
        uint32_t number = 0;
        for (size_t i = at; i < at + 4; ++i) number = number << 8 | static_cast<uint8_t>(png[i]);
        return number;
    };
    return png.starts_with("\x89PNG") && png.size() >= 24 && number(16) <= longestSide &&
           number(20) <= longestSide;
}

Picture cut(std::shared_ptr<Texture> texture, Rect pixels) {
    return {std::move(texture), pixels, {pixels.width / pixelsPerUnit, pixels.height / pixelsPerUnit}};
}

}  // namespace

Texture::~Texture() { SDL_DestroyTexture(handle_); }

void Texture::swap(Texture& other) {
    std::swap(handle_, other.handle_);
    std::swap(width_, other.width_);
    std::swap(height_, other.height_);
}

std::shared_ptr<Texture> Pictures::load(const std::string& path) {
    trim();
    auto texture = read(path);
    if (texture) loaded_.emplace_back(path, texture);
    return texture;
}

std::shared_ptr<Texture> Pictures::read(const std::string& path) {
    const auto bytes = host::readFile(path);
    if (!bytes) return nullptr;
    if (!isSmallEnough(*bytes)) {
        host::warn("The picture ", path, " is no PNG file of up to ", longestSide, " × ", longestSide,
                   " pixels; nothing is shown for it.");
        return nullptr;
    }
    SDL_Surface* pixels = IMG_Load_RW(SDL_RWFromConstMem(bytes->data(), static_cast<int>(bytes->size())), 1);
    if (!pixels) {
        host::warn("The picture ", path, " can't be read (", SDL_GetError(), "); nothing is shown for it.");
        return nullptr;
    }
    auto texture = canvas_.texture(pixels);
    SDL_FreeSurface(pixels);
    return texture;
}

void Pictures::findSheets() {
    if (std::exchange(sheetsFound_, true)) return;
    std::istringstream paths(host::readFile("sheets.txt").value_or(""));
    for (std::string path; std::getline(paths, path);) {
        sheets_.push_back({path});
        readFrames(sheets_.size() - 1);
    }
}

void Pictures::readFrames(size_t sheet) {
    std::istringstream lines(host::readFile(sheets_[sheet].path + ".txt").value_or(""));
    Rect pixels;
    for (std::string name; lines >> name >> pixels.x >> pixels.y >> pixels.width >> pixels.height;)
        frames_[name] = {sheet, pixels};
}

const std::shared_ptr<Texture>& Pictures::textureOf(Sheet& sheet) {
    if (!sheet.texture && !sheet.broken) {
        sheet.texture = load(sheet.path + ".png");
        sheet.broken = !sheet.texture;
        if (sheet.broken)
            host::warn("The sheet ", sheet.path, " is missing or can't be read; its pictures stay empty.");
    }
    return sheet.texture;
}

Picture Pictures::get(std::string_view name) {
    if (name.empty()) return {};
    findSheets();
    const std::string key(name);
    if (const auto found = frames_.find(key); found != frames_.end()) {
        const auto& texture = textureOf(sheets_[found->second.sheet]);
        return texture ? cut(texture, found->second.pixels) : Picture();
    }
    if (const auto found = files_.find(key); found != files_.end()) return found->second;
    Picture picture;
    if (auto texture = load(key)) {
        const Rect whole{0, 0, static_cast<float>(texture->width()), static_cast<float>(texture->height())};
        picture = cut(std::move(texture), whole);
    } else if (!host::fileExists(key)) {
        host::warn("There is no picture ", key, "; nothing is shown for it.");
    }
    return files_.emplace(key, std::move(picture)).first->second;
}

void Pictures::trim() {
    const auto unused = [](const std::shared_ptr<Texture>& texture) { return texture.use_count() == 1; };
    size_t pixels = 0;
    const auto count = [&](const std::shared_ptr<Texture>& texture) {
        if (unused(texture)) pixels += static_cast<size_t>(texture->width()) * texture->height();
    };
    for (const Sheet& sheet : sheets_) count(sheet.texture);
    for (const auto& [path, picture] : files_) count(picture.texture);
    if (pixels > mostUnusedPixels) {
        for (Sheet& sheet : sheets_)
            if (unused(sheet.texture)) sheet.texture = nullptr;
        std::erase_if(files_, [&](const auto& file) { return unused(file.second.texture); });
    }
    std::erase_if(loaded_, [](const auto& texture) { return texture.second.expired(); });
}

void Pictures::forget() {
    sheets_.clear();
    frames_.clear();
    files_.clear();
    sheetsFound_ = false;
}

void Pictures::restore() {
    for (const auto& [path, lost] : loaded_)
        if (const auto texture = lost.lock())
            if (const auto fresh = read(path)) texture->swap(*fresh);
}

}  // namespace engine
