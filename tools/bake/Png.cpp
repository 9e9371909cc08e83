/*
 * Encodes a surface as a PNG and writes it to disk. The head, the packed rows and an empty end
 * each become a chunk, framed by its length and checksum, and follow the signature in the order
 * that PNG demands. No state outlives a call, so threads can write different files at once.
 */
#include "tools/bake/Png.h"

#include <SDL.h>
#include <zlib.h>

#include <cstdint>
#include <fstream>
#include <stdexcept>
#include <string_view>

namespace bake {
namespace {

// Highest byte first, as PNG stores its numbers: 640 becomes 0, 0, 2, 128.
std::string bytesOf(uint32_t number) {
    std::string bytes;
    for (int shift = 24; shift >= 0; shift -= 8) bytes += static_cast<char>(number >> shift);
    return bytes;
}

const Bytef* asBytes(const std::string& text) { return reinterpret_cast<const Bytef*>(text.data()); }

// The length counts the data alone, while the checksum covers the type as well.
std::string chunk(std::string_view type, const std::string& data) {
    const std::string checked = std::string(type) + data;
    return bytesOf(static_cast<uint32_t>(data.size())) + checked +
           bytesOf(static_cast<uint32_t>(crc32_z(0, asBytes(checked), checked.size())));
}

std::string packed(const std::string& data) {
    uLongf size = compressBound(data.size());
    std::string smaller(size, '\0');
    if (compress2(reinterpret_cast<Bytef*>(smaller.data()), &size, asBytes(data), data.size(),
                  Z_BEST_COMPRESSION) != Z_OK)
        throw std::runtime_error("No memory to pack a picture");
    // compress2 has lowered size from the worst case to what it really used.
    smaller.resize(size);
    return smaller;
}

}  // namespace

void writePng(const SDL_Surface& pixels, const std::string& path) {
    constexpr char signature[] = "\x89PNG\r\n\x1a\n";
    constexpr char bits = 8, redGreenBlueOpacity = 6, asItIs = 0;
    const std::string head = bytesOf(static_cast<uint32_t>(pixels.w)) +
                             bytesOf(static_cast<uint32_t>(pixels.h)) +
                             std::string{bits, redGreenBlueOpacity, 0, 0, 0};
    std::string rows;
    for (int y = 0; y < pixels.h; ++y) {
        rows += asItIs;
        // Steps by pitch, since a row in memory may be longer than its pixels.
        rows.append(static_cast<const char*>(pixels.pixels) + size_t(y) * pixels.pitch, size_t(pixels.w) * 4);
    }
    std::ofstream file(path, std::ios::binary);
    file << signature << chunk("IHDR", head) << chunk("IDAT", packed(rows)) << chunk("IEND", "");
    if (!file.flush()) throw std::runtime_error(path + " can't be written");
}

}  // namespace bake
