#pragma once

#include <atomic>
#include <filesystem>
#include <memory>
#include <mutex>
#include <vector>

#include "tools/bake/Plan.h"

struct SDL_Surface;

namespace bake {

// A PNG file in the making, with one drawing or many. Several threads draw at the same time.
class Texture {
public:
    // Finds a place for every drawing. Throws when all of them together are larger than a texture can be on
    // every device.
    Texture(const Product& product, const std::filesystem::path& root);
    ~Texture();
    Texture(const Texture&) = delete;

    const Product& product() const { return product_; }
    int drawings() const { return static_cast<int>(product_.drawings.size()); }
    size_t pixels() const { return size_t(width_) * height_; }
    // Makes one of the drawings. The call that makes the last one also writes the files, and returns true.
    bool draw(int index);

private:
    struct Spot {
        int x, y;
    };
    void arrange();
    void place(const SDL_Surface& drawing, Spot spot);
    void write();

    const Product& product_;
    std::filesystem::path file_;  // without its ending
    std::vector<Spot> spots_;
    int width_ = 0, height_ = 0;
    std::once_flag begun_;
    SDL_Surface* surface_ = nullptr;
    std::atomic<int> left_;
};

}  // namespace bake
