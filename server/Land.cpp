#include "server/Land.h"

#include <algorithm>
#include <cctype>
#include <cstdint>
#include <cstdio>
#include <stdexcept>

#include "base/Language.h"
#include "base/Strings.h"
#include "host/Files.h"

namespace korvalt::server {

namespace {

using pb::SseBattleField;

// The land consists of squares of 2 x 2 tiles. A landscape or a gold mine fills a whole square, a city or
// another resource point takes one of its tiles, and the other squares are empty.
constexpr int squaresInRow = Land::size / 2;
constexpr int lowestLevel = 5, highestLevel = 70, levelStep = 5;
constexpr int goldMine = 5;

// The random numbers that decide what stands in a square. They are always the same for it.
class Fate {
public:
    Fate(int region, int square)
        : left_(static_cast<std::uint64_t>(region) << 32 | static_cast<unsigned>(square)) {
        for (int i = 0; i < 3; ++i) left_ = (left_ ^ left_ >> 31) * 0x9e37'79b9'7f4a'7c15u;
    }

    // A number from 0 to `sides` - 1.
    int roll(int sides) {
        const auto rolled = static_cast<int>(left_ % static_cast<unsigned>(sides));
        left_ /= static_cast<unsigned>(sides);
        return rolled;
    }
    // Low ones come most often.
    int level(int step) {
        const double share = roll(1000) / 1000.0;
        const int steps = (highestLevel - lowestLevel) / step + 1;
        return lowestLevel + step * static_cast<int>(share * share * steps);
    }

private:
    std::uint64_t left_;
};

struct Square {
    SseBattleField::Type type = SseBattleField::SPACE;
    int tile = 0;  // the one that is taken, from 1; 0 for all four
    int res = 0, level = 0;
    bool isShielded = false;
};

Square squareOf(int region, int number) {
    Fate fate(region, number);
    Square square;
    int kind = fate.roll(100);
    if ((kind -= 22) < 0) {
        square.type = SseBattleField::LANDSCAPE;
        square.res = 1 + fate.roll(2);
    } else if ((kind -= 8) < 0) {
        square.type = SseBattleField::RESOURCE;
        square.res = goldMine * 1000 + fate.level(levelStep);
    } else if ((kind -= 40) < 0) {
        square.type = SseBattleField::RESOURCE;
        square.tile = 1 + fate.roll(4);
        square.res = (1 + fate.roll(goldMine - 1)) * 1000 + fate.level(levelStep);
    } else if ((kind -= 18) < 0) {
        square.type = SseBattleField::CITY;
        square.tile = 1 + fate.roll(4);
        square.level = fate.level(1);
        square.isShielded = fate.roll(10) == 0;
    }
    return square;
}

const std::vector<std::string>& surnames() {
    static const auto names = [] {
        Texts texts;
        texts.add(host::readPackagedFile("locales/en/role_names.txt").value_or(""));
        const std::string* list = texts.find("strSurname");
        auto names = words(list ? *list : "");
        if (names.size() < 2) throw std::runtime_error("there are no names for neighbours");
        return names;
    }();
    return names;
}

// Two surnames in one word, such as Ravenmoor. The names that new players are offered contain a given name,
// so they differ from these.
std::string nameOfNeighbour(int number) {
    const int count = static_cast<int>(surnames().size());
    constexpr int stride = 7919;  // so that lords who live side by side seldom share a surname
    number = number * stride % (count * (count - 1));
    const int first = number % count, second = (first + 1 + number / count) % count;
    std::string end = surnames()[second];
    end[0] = static_cast<char>(std::tolower(static_cast<unsigned char>(end[0])));
    return surnames()[first] + end;
}

}  // namespace

Land::Land(int region) : region_(region) {
    for (int square = 0; square < squaresInRow * squaresInRow; ++square) {
        if (squareOf(region, square).type != SseBattleField::CITY) continue;
        names_[square] = nameOfNeighbour(static_cast<int>(names_.size()));
    }
}

bool Land::hasNeighbour(const std::string& name) const {
    return std::ranges::any_of(names_, [&](const auto& entry) { return isSameName(entry.second, name); });
}

Land::Tile Land::at(int x, int y) const {
    Tile tile;
    tile.set_x(x);
    tile.set_y(y);
    tile.set_type(SseBattleField::SPACE);
    if (!isInside(x, y)) return tile;
    const int number = y / 2 * squaresInRow + x / 2, part = 1 + x % 2 + y % 2 * 2;
    const Square square = squareOf(region_, number);
    if (square.type == SseBattleField::SPACE || (square.tile != 0 && square.tile != part)) return tile;
    tile.set_type(square.type);
    if (square.res > 0) tile.set_res(square.res);
    if (square.tile == 0) tile.set_respartialindex(part);
    if (square.type == SseBattleField::CITY) {
        char uid[16];
        std::snprintf(uid, sizeof uid, "2%03d%03d%03d", region_, y, x);
        tile.set_uid(uid);
        tile.set_name(names_.at(number));
        tile.set_level(square.level);
        tile.set_protect(square.isShielded);
    }
    return tile;
}

std::optional<Place> homeOfNeighbour(const std::string& uid) {
    Place home;
    if (uid.size() != 10 || std::sscanf(uid.c_str(), "2%3d%3d%3d", &home.region, &home.y, &home.x) != 3)
        return std::nullopt;
    return home.region >= 1 && home.region <= Land::regions ? std::optional(home) : std::nullopt;
}

}  // namespace korvalt::server
