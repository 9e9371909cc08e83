#pragma once

#include <cstdint>
#include <string>
#include <vector>

namespace host {

struct ZipEntry {
    enum Kind { File, Link };

    std::string name;
    std::string content;  // of a link: where it points
    Kind kind = File;
};

// A zip file with these entries as they are, also names that no zip program would write.
inline std::string makeZip(const std::vector<ZipEntry>& entries) {
    std::string zip, directory;
    const auto number = [](std::string& out, int bytes, std::uint32_t value) {
        for (; bytes > 0; --bytes, value >>= 8) out += static_cast<char>(value);
    };
    for (const ZipEntry& entry : entries) {
        std::uint32_t checksum = ~0u;
        for (const unsigned char byte : entry.content) {
            checksum ^= byte;
            for (int bit = 0; bit < 8; ++bit) checksum = checksum >> 1 ^ (checksum & 1 ? 0xEDB88320 : 0);
        }
        std::string facts;  // the part that both headers share
        number(facts, 2, 20);
        number(facts, 2, 0);
        number(facts, 2, 0);  // stored as it is
        number(facts, 4, 0x5D210000);
        number(facts, 4, ~checksum);
        number(facts, 4, entry.content.size());
        number(facts, 4, entry.content.size());
        number(facts, 2, entry.name.size());
        number(facts, 2, 0);

        directory += "PK\1\2";
        number(directory, 2, 3 << 8 | 20);  // made on Unix, so that the mode below counts
        directory += facts;
        number(directory, 2, 0);
        number(directory, 2, 0);
        number(directory, 2, 0);
        number(directory, 4, (entry.kind == ZipEntry::Link ? 0120777u : 0100644u) << 16);
        number(directory, 4, zip.size());
        directory += entry.name;

        zip += "PK\3\4" + facts + entry.name + entry.content;
    }
    const std::size_t start = zip.size();
    zip += directory + "PK\5\6";
    number(zip, 4, 0);
    number(zip, 2, entries.size());
    number(zip, 2, entries.size());
    number(zip, 4, directory.size());
    number(zip, 4, start);
    number(zip, 2, 0);
    return zip;
}

}  // namespace host
