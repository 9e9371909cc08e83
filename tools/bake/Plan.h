#pragma once

#include <cstdint>
#include <filesystem>
#include <string>
#include <vector>

namespace bake {

// An SVG file and the name under which the game knows the picture.
struct Drawing {
    std::string name;
    std::string svg;
    int width = 0, height = 0;  // in pixels of the texture
};

// What this tool makes: a file of the data root, or the two files of a sheet, and what they are made of.
struct Product {
    enum class Kind { Copy, Picture, Sheet };

    std::string path;  // without an ending for a sheet
    Kind kind = Kind::Copy;
    std::filesystem::path source;  // of a copy
    std::vector<Drawing> drawings;
    uint64_t key = 0;  // tells whether anything has changed that it is made of

    std::vector<std::string> files() const;
};

// Everything that the data root is made of: all files of these folders. The seed goes into every key. Throws
// when two files have the same name.
std::vector<Product> planOf(const std::vector<std::filesystem::path>& folders, uint64_t seed);

std::string contentOf(const std::filesystem::path& file);
uint64_t hashOf(std::string_view bytes, uint64_t seed);

}  // namespace bake
