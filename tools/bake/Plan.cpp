/*
 * Plans what is to be baked from folders of sources. planOf() collects the files by their relative
 * paths and makes each a product, except that SVG drawings become pictures or frames of a sheet,
 * as placeOf() decides from their path, their size and the atlases. Each product carries a key
 * hashed from the seed and its content, and the plan is sorted by path.
 */
#include "tools/bake/Plan.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <fstream>
#include <map>
#include <sstream>
#include <stdexcept>

namespace fs = std::filesystem;

namespace bake {
namespace {

constexpr int pixelsPerUnit = 2;
// The largest picture that goes into an atlas, in pixels. To show one picture of an atlas, the game loads all
// of it.
constexpr int largestInAtlas = 200'000;

// The length that an SVG file gives in its first tag.
int pixelsOf(const std::string& svg, const char* attribute) {
    const size_t start = svg.find(attribute);
    // An attribute that first occurs behind the first '>' counts as 0, so the svg tag must open
    // the file. atof() stops at the closing quote or at a unit.
    const double units =
        start > svg.find('>') ? 0 : std::atof(svg.c_str() + start + std::string(attribute).size());
    // Rounded up so that no edge is cut off: 12.3 units are 24.6 and become 25 pixels.
    return static_cast<int>(std::ceil(units * pixelsPerUnit));
}

struct Atlas {
    std::string path;
    std::vector<std::string> beginnings;
};

std::vector<Atlas> readAtlases(const fs::path& file) {
    std::vector<Atlas> atlases;
    std::ifstream lines(file);
    for (std::string line; std::getline(lines, line);) {
        if (line.starts_with('#')) continue;
        std::istringstream words(line);
        Atlas atlas;
        // The first word is the atlas, the others are beginnings of paths that belong to it. A
        // blank line leaves the path empty and is dropped below.
        words >> atlas.path;
        for (std::string word; words >> word;) atlas.beginnings.push_back(word);
        if (!atlas.path.empty()) atlases.push_back(std::move(atlas));
    }
    return atlases;
}

struct Place {
    std::string product, name;
    bool isSheet;
};

// "animation/gem.sheet/stone.png" is the frame "stone.png" of the sheet "animation/gem".
Place placeOf(const std::string& path, int pixels, const std::vector<Atlas>& atlases) {
    constexpr std::string_view ending = ".sheet/";
    // A sheet folder comes before any atlas, and its frames may have any size.
    if (const size_t end = path.find(ending); end != std::string::npos) {
        return {path.substr(0, end), path.substr(end + ending.size()), true};
    }
    // The first atlas that fits wins, so a narrower beginning has to stand above a wider one.
    for (const Atlas& atlas : atlases) {
        const auto fits = [&](const std::string& beginning) { return path.starts_with(beginning); };
        // 500 by 400 pixels is exactly the limit and still goes in.
        if (pixels <= largestInAtlas && std::ranges::any_of(atlas.beginnings, fits))
            return {atlas.path, path, true};
    }
    return {path, path, false};
}

}  // namespace

std::vector<std::string> Product::files() const {
    if (kind == Kind::Sheet) return {path + ".png", path + ".txt"};
    return {path};
}

std::string contentOf(const fs::path& file) {
    std::ifstream stream(file, std::ios::binary);
    if (!stream) throw std::runtime_error(file.string() + " can't be read");
    std::string content(fs::file_size(file), '\0');
    stream.read(content.data(), static_cast<std::streamsize>(content.size()));
    return content;
}

uint64_t hashOf(std::string_view bytes, uint64_t seed) {
    // As unsigned char, a byte above 127 isn't widened to a negative number, so the hash is the
    // same on each platform.
    for (const unsigned char byte : bytes) seed = (seed ^ byte) * 0x100000001b3;
    // The length marks where a piece ends. When hashes are chained, "ab" and "c" thus differ from
    // "a" and "bc".
    return (seed ^ bytes.size()) * 0x100000001b3;
}

std::vector<Product> planOf(const std::vector<fs::path>& folders, uint64_t seed) {
    // Sorted, because the order in which a directory is listed isn't fixed, while the keys of
    // sheets depend on the order of their drawings.
    std::map<std::string, fs::path> files;
    for (const fs::path& folder : folders) {
        for (const auto& entry : fs::recursive_directory_iterator(folder)) {
            // Only the file's own name counts here: files in a folder that starts with a dot are
            // still taken.
            if (!entry.is_regular_file() || entry.path().filename().string().starts_with('.')) continue;
            const std::string path = entry.path().lexically_relative(folder).generic_string();
            // The same relative path in two folders would make one product from two sources.
            if (const auto [other, isNew] = files.try_emplace(path, entry.path()); !isNew)
                throw std::runtime_error(entry.path().string() + " is also " + other->second.string());
        }
    }

    const std::vector<Atlas> atlases = readAtlases(files["atlases.txt"]);
    std::map<std::string, Product> products;
    std::map<std::string, std::string> sources;
    for (const auto& [path, file] : files) {
        std::string content = contentOf(file);
        if (!path.ends_with(".svg")) {
            products[path] = {.path = path, .source = file, .key = hashOf(content, seed)};
            continue;
        }
        // The space keeps "stroke-width" from being taken for the width.
        Drawing drawing{.width = pixelsOf(content, " width=\""), .height = pixelsOf(content, " height=\"")};
        if (drawing.width <= 0 || drawing.height <= 0)
            throw std::runtime_error(path + " doesn't tell its size");
        // Cuts off "svg" but keeps the dot: "gem.svg" becomes "gem.png".
        const std::string picture = path.substr(0, path.size() - 3) + "png";
        const Place place = placeOf(picture, drawing.width * drawing.height, atlases);
        // Names are compared across all products. A frame of a sheet folder has only its short
        // name, so two such sheets can't both have a "stone.png".
        if (const auto [other, isNew] = sources.try_emplace(place.name, path); !isNew) {
            throw std::runtime_error(path + " and " + other->second + " are both named " + place.name);
        }
        Product& product = products[place.product];
        product.path = place.product;
        product.kind = place.isSheet ? Product::Kind::Sheet : Product::Kind::Picture;
        // The first drawing starts from the seed, each later one from the key so far. A frame that
        // is renamed, changed or added thus changes the key of the whole sheet.
        product.key = hashOf(content, hashOf(place.name, product.drawings.empty() ? seed : product.key));
        drawing.name = place.name;
        // Moved only now, since the hash above still reads it.
        drawing.svg = std::move(content);
        product.drawings.push_back(std::move(drawing));
    }

    std::vector<Product> plan;
    for (auto& [path, product] : products) plan.push_back(std::move(product));
    return plan;
}

}  // namespace bake
