/*
 * Joins folders, stems and endings into the names of picture files. Nothing here looks whether a
 * picture exists, so an unknown stem still gives a name. The size picks another folder for some
 * kinds of things and another ending for others. An empty result means that there is no picture to
 * show.
 */
#include "base/IconsConfig.h"

#include <algorithm>

namespace korvalt::IconsConfig {
namespace {

// Nothing is put between the parts, so a folder brings its own slash and may also bring the start
// of the file name: "icon/res/Icon_", "Barrack" and "_icon.png" give
// "icon/res/Icon_Barrack_icon.png".
std::string path(std::string_view folder, std::string_view stem, std::string_view ending = ".png") {
    return std::string(folder).append(stem).append(ending);
}

}  // namespace

std::string prop(std::string_view stem, Size size) {
    return path(size == Size::Small ? "icon/prop1/" : "icon/prop0/", stem);
}
std::string soldier(std::string_view stem, Size size) {
    return path(size == Size::Small ? "icon/tubiao_bingzhong/" : "icon/tubiao_bingzhong0/", stem);
}
std::string task(std::string_view stem, Size size) {
    return path(size == Size::Small ? "icon/task1/" : "icon/task0/", stem);
}
std::string equipment(std::string_view stem) { return path("icon/tubiao_zhuangbei/", stem); }
std::string technology(std::string_view stem) { return path("icon/technology0/", stem); }
std::string soldierSkill(std::string_view stem) { return path("icon/soldier_skills/", stem); }
std::string skill(std::string_view stem) { return path("icon/tubiao_jineng/", stem); }
std::string general(std::string_view stem) { return path("icon/tubiao_wujiang/", stem); }
std::string head(std::string_view stem) { return path("icon/tubiao_touxiang/", stem); }
std::string portrait(std::string_view stem) { return path("icon/tubiao_renwutouxiang/", stem); }

// Both sizes share a folder, so the ending tells them apart: "gem_small.png" beside "gem.png".
std::string resource(std::string_view name, Size size) {
    return path("icon/res/", name, size == Size::Small ? "_small.png" : ".png");
}

// Spirit and Energy have their pictures among the props, where the size changes the folder instead
// of the ending.
std::string reward(RewardType type, Size size) {
    switch (type) {
        case RewardType::Gem:
            return resource("gem", size);
        case RewardType::Prestige:
            return resource("prestige", size);
        case RewardType::Exp:
        case RewardType::GeneralExp:
            return resource("jianglingjingyan", size);
        case RewardType::StarStone:
            return resource("xingshi", size);
        case RewardType::Score:
            return resource("jifen", size);
        case RewardType::Spirit:
            return prop("jianghun", size);
        case RewardType::Energy:
            return prop("tilidan", size);
        default:
            return {};
    }
}

std::string building(std::string_view type, Size size) {
    if (type == "Union") return {};
    // Both barracks share one picture.
    return path("icon/res/Icon_", type == "Barrack2" ? "Barrack" : type,
                size == Size::Small ? "_icon.png" : ".png");
}

// A lord of level 12 has rank (12 - 1) / 5 + 1 = 3, whose small badge is
// "icon/juewei/juewei2_3.png".
std::string rankBadge(int number, Size size) {
    return path(size == Size::Small ? "icon/juewei/juewei2_" : "icon/juewei/juewei1_",
                std::to_string(number));
}

std::string vipBadge(int level) { return path("icon/juewei/liaotian_vip", std::to_string(level)); }

// The endings stand in the order of the qualities, and the stems in the order of QualityArt; a
// change to one needs the same change to the other. "SS" is at 4, so its Plate is
// "image/jiuguan/dibanss.png".
std::string generalQuality(std::string_view quality, QualityArt art) {
    constexpr std::string_view qualities[] = {"A", "B", "C", "S", "SS"};
    constexpr std::string_view endings[] = {"a.png", "b.png", "c.png", "s.png", "ss.png"};
    constexpr std::string_view stems[] = {"texiaojg", "diban", "pinzhi"};
    const auto found = std::find(std::begin(qualities), std::end(qualities), quality);
    // An unknown quality gets the glow of "A", whichever art was asked for.
    if (found == std::end(qualities)) return "image/jiuguan/texiaojga.png";
    return path("image/jiuguan/", stems[static_cast<int>(art)], endings[found - qualities]);
}

std::string generalState(int marchState) {
    switch (marchState) {
        case 0:
            return {};
        case 4:  // to a resource point, gathering there, back from it
        case 5:
        case 6:
            return "icon/common/wjcaiji.png";
        case 7:
            return "icon/common/wjzhushou.png";
        case 12:  // to help an ally defend, helping, back
        case 13:
        case 14:
            return "icon/common/wjxiefang.png";
        default:
            return "icon/common/wjgongji.png";
    }
}

}  // namespace korvalt::IconsConfig
