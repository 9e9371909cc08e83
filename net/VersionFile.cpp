/*
 * Reads lists of versions and packs, and compares version numbers. A signed list is cut at its
 * last "signature:", the text before that is checked against the public key, and only then does
 * the parser for unsigned lists see it. Lines that don't fit are passed over, so a list without
 * usable lines gives the default versions and no packs.
 */
#include "net/VersionFile.h"

#include <array>
#include <charconv>
#include <cstdint>
#include <vector>

#include "base/Strings.h"
#include "host/Crypto.h"
#include "host/Files.h"
#include "host/Log.h"

namespace korvalt {
namespace {

// Nothing for a part that is no number.
std::optional<std::uint64_t> numberOf(const std::string& part) {
    std::uint64_t number;
    const char* end = part.data() + part.size();
    const auto [stop, error] = std::from_chars(part.data(), end, number);
    // The whole part must be used up: "12a" stops at the "a" and gives nothing, as does an empty
    // part or a number that needs more than 64 bits.
    return error == std::errc() && stop == end ? std::optional(number) : std::nullopt;
}

}  // namespace

VersionFile load_version_file(std::string_view text) {
    VersionFile versions;
    for (const std::string& line : split(text, "\n")) {
        const std::vector<std::string> fields = split(line, ":");
        if (fields.size() > 1 && fields[0] == "verlua") {
            versions.verlua = fields[1];
        } else if (fields.size() > 1 && fields[0] == "vercpp") {
            versions.vercpp = fields[1];
        } else if (fields.size() == 4) {
            // The size in fields[2] isn't kept. When a key comes twice, the later line wins.
            if (host::isPlainName(fields[3]) && fields[3].ends_with(".zip"))
                versions.packs[fields[0]] = {fields[1], fields[3]};
            else
                host::warn("the pack ", fields[0],
                           " has a name that can't be kept, the game goes on without");
        }
    }
    return versions;
}

std::optional<VersionFile> readSignedVersionFile(std::string_view file, const std::string& publicKey) {
    constexpr std::string_view sign = "signature:";
    // Searched from the end, so that the same word may also occur within the signed text.
    const std::size_t place = file.rfind(sign);
    if (place == file.npos) return std::nullopt;
    const std::string_view text = file.substr(0, place);
    std::string_view signature = file.substr(place + sign.size());
    if (signature.ends_with('\n')) signature.remove_suffix(1);
    if (!host::isSigned(text, host::fromHex(signature).value_or(""), publicKey)) return std::nullopt;
    return load_version_file(text);
}

std::strong_ordering compareVersions(std::string_view x, std::string_view y) {
    // Must come before the checks of form, which would call x older even when both are the same
    // malformed text.
    if (x == y) return std::strong_ordering::equal;
    const std::vector<std::string> mine = split(x, "."), others = split(y, ".");
    if (mine.size() != 4) return std::strong_ordering::less;
    if (others.size() != 4) return std::strong_ordering::greater;
    for (std::size_t i = 0; i < 4; ++i) {
        const auto part = numberOf(mine[i]), other = numberOf(others[i]);
        if (!part) return std::strong_ordering::less;
        if (!other) return std::strong_ordering::greater;
        if (*part != *other) return *part <=> *other;
    }
    return std::strong_ordering::equal;
}

}  // namespace korvalt
