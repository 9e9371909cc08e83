/*
 * Plays the comparison of two generals on a timeline that the constructor lays out in full. Both
 * pictures slide in, compare() builds a strip for each attribute and side, and the winners' icons
 * appear, fly off through land() and leave a mark in the given widget. Then the duel fades out,
 * calls the function it was given and removes itself. The timed calls copy the Won records,
 * because the list of them ends with the constructor.
 */
#include "game/battle/Duel.h"

#include <algorithm>
#include <vector>

#include "base/Language.h"
#include "engine/Action.h"
#include "engine/Label.h"
#include "engine/Panel.h"
#include "engine/Sprite.h"
#include "engine/Stage.h"
#include "engine/Theme.h"
#include "ui/Animation.h"

namespace korvalt {

using namespace engine;

namespace {

constexpr struct {
    const char *name, *picture;
} attributes[] = {{"KV_Strength", "shuxing_li"},
                  {"KV_Brains", "shuxing_min"},
                  {"KV_Agile", "shuxing_zhi"},
                  {"KV_Endurance", "shuxing_nai"}};

constexpr Size strip{260, 38};
constexpr float rowHeight = 40;
// Distances from the inner end of a strip, which is the one nearer to the middle of the screen.
constexpr float textFrom = 12, textWidth = 134, iconsFrom = 164, iconGap = 23, winAt = 242;

Sprite& put(Node& parent, std::string_view picture, Vec2 place) {
    auto& sprite = parent.make<Sprite>(picture);
    sprite.setPosition(place);
    return sprite;
}

}  // namespace

// The first mark is for being better at all; each full 1.5 times the other value adds one, up to
// 3. Against 80, a value of 100 earns 1, 120 earns 2 and 240 earns 3. An other value of 0 can't be
// divided by, so 0 or less gives 3 at once.
int marksOf(int own, int other) {
    if (own <= other) return 0;
    return other <= 0 ? 3 : std::min(3, static_cast<int>(own / (other * 1.5)) + 1);
}

struct Duel::Side {
    const Leader& leader;
    bool left;

    // A distance from the middle of the screen, or from the inner end of a strip, outwards.
    float out(float middle, float distance) const { return left ? middle - distance : middle + distance; }
};

// An attribute that one side won: its strip with the icons that fly up from it.
struct Duel::Won {
    // The nodes belong to the duel's tree, so these pointers are good only while it exists. If the
    // attribute wasn't won, win stays null and icons empty.
    Node* strip = nullptr;
    Node* win = nullptr;
    std::vector<Node*> icons;
    std::string picture;  // of the mark that stays
    Vec2 place;           // of that mark on the screen
    bool left = false;
};

Duel::Duel(const Leader& left, const Leader& right, Widget& marks, std::function<void()> ended) {
    const Size screen = stage().size();
    setAnchor({0, 0});
    setSize(screen);
    setStick(Stick::Both, Stick::Both);
    // A plain colour, since fading a picture of this size takes three times as long.
    auto& veil = make<Panel>();
    Color dim = stage().theme().colors["ink900"];
    dim.a = 140;
    veil.setColor(dim);
    veil.setSize(screen);
    veil.setStick(Stick::Both, Stick::Both);

    const Side sides[] = {{left, true}, {right, false}};
    for (const Side& side : sides) slideIn(side);

    std::vector<Won> wins;
    for (size_t i = 0; i < std::size(attributes); ++i)
        for (const Side& side : sides) {
            const Leader& other = side.left ? right : left;
            Won won = compare(i, side, side.leader.attributes[i], other.attributes[i]);
            // An attribute has one winner at most, and none if the values are equal. Records
            // without icons must be dropped, since their win is null and is dereferenced below.
            if (!won.icons.empty()) wins.push_back(std::move(won));
        }

    // The icons appear one after the other, as soon as the last strip has stopped.
    float time = 0.65f;
    // Each call starts where the previous one ended, because time is shared. With wins of 2 and 1
    // marks the icons start at 0.65, 0.7 and 0.75, the win signs at 0.8 and 0.9, the flights at
    // 1.8, 1.9 and 2.05, and the fade at 2.3.
    const auto appear = [&](Node& node, float seconds, float size) {
        node.run(sequence(delay(time), together(fadeIn(seconds), scaleTo(seconds, size))));
        time += seconds;
    };
    for (const Won& won : wins)
        for (Node* icon : won.icons) appear(*icon, 0.05f, 0.5f);
    for (const Won& won : wins) appear(*won.win, 0.1f, 1);
    time += 0.8f;
    for (const Won& won : wins) {
        for (int i = 0; i < static_cast<int>(won.icons.size()); ++i) {
            after(time, [this, won, i, &marks] { land(won, i, marks); });
            time += 0.1f;
        }
        time += 0.05f;
    }
    after(time + 0.1f,
          [this, ended = std::move(ended)] { run(sequence(fadeOut(1), call(ended), removeSelf())); });
}

void Duel::slideIn(const Side& side) {
    const Size screen = stage().size();
    const float height = screen.height * 2 / 3;
    const auto arrive = [&](std::string_view picture, float distance) -> Sprite& {
        auto& sprite = put(*this, picture, {side.left ? -100 : screen.width + 100, height});
        const Vec2 place{side.out(screen.width / 2, distance), height};
        sprite.run(sequence(eased(backInOut, moveTo(0.2f, place)), call([this, place, &sprite] {
                                auto& echo = make<Sprite>(sprite.picture());
                                echo.setPosition(place);
                                echo.setOpacity(125);
                                echo.run(sequence(together(scaleTo(0.5f, 2), fadeOut(0.5f)), removeSelf()));
                            })));
        return sprite;
    };
    arrive(side.left ? "v.png" : "s.png", 50);
    auto& frame = arrive("generalBg.png", 150);
    if (side.leader.portrait.empty()) return;
    // A child of the frame, so that it travels along. It stays hidden for the 0.2 seconds of the
    // slide.
    auto& portrait = frame.make<Sprite>(side.leader.portrait);
    portrait.setSize({106, 106});
    portrait.setPosition(frame.size().width / 2, frame.size().height / 2);
    portrait.setOpacity(0);
    portrait.run(sequence(delay(0.2f), fadeIn(0.5f)));
}

// Builds the strip in any case, but adds icons only for the better side; the constructor tells a
// win by them.
Duel::Won Duel::compare(size_t attribute, const Side& side, int own, int other) {
    const Size screen = stage().size();
    const float height = screen.height * 2 / 3 - 100 - rowHeight * static_cast<float>(attribute);
    auto& row = make<Node>();
    row.setSize(strip);
    row.setPosition(side.left ? -200 : screen.width + 200, height);
    row.run(sequence(delay(0.1f * static_cast<float>(attribute)),
                     eased(backInOut, moveTo(0.05f, {side.out(screen.width / 2, 150), height}))));
    // Inside a strip x counts from its left end, so the inner end is at 260 on the left side and
    // at 0 on the right one. The first icon thus stands at 96 or at 164.
    const float inner = side.left ? strip.width : 0, middle = strip.height / 2;
    put(row, "pkPanel.png", {strip.width / 2, middle}).setScale({side.left ? -1.f : 1.f, 1});

    auto& words = row.make<Label>(phrase(attributes[attribute].name) + " " + std::to_string(own));
    TextStyle style = stage().theme().types["number"].style;
    style.color = stage().theme().colors["brass300"];
    words.setStyle(style);
    words.setWrap(Wrap::OneLine, 0.7f);
    words.setAlign(side.left ? Align::End : Align::Start, Align::Middle);
    words.setBox({textWidth, strip.height});
    words.setPosition(side.out(inner, textFrom + textWidth / 2), middle);

    Won won{.strip = &row, .left = side.left};
    const int marks = marksOf(own, other);
    if (marks == 0) return won;
    for (int i = 0; i < marks; ++i) {
        auto& icon = put(row, std::string(attributes[attribute].picture) + "1.png",
                         {side.out(inner, iconsFrom + iconGap * static_cast<float>(i)), middle});
        icon.setScale(0.65f);
        icon.setOpacity(0);
        won.icons.push_back(&icon);
    }
    auto& win = put(row, "win.png", {side.out(inner, winAt), middle});
    win.setScale(2);
    win.setOpacity(0);
    won.win = &win;
    won.picture = attributes[attribute].picture + std::to_string(marks) + ".png";
    // The marks line up from the edge inwards, at 23, 66, 109 and 152. The count rises only here,
    // past the return above, so attributes that weren't won leave no gap.
    const float fromEdge = 23 + 43 * static_cast<float>(won_[side.left ? 0 : 1]++);
    won.place = {side.left ? fromEdge : screen.width - fromEdge, screen.height - 160};
    return won;
}

void Duel::land(const Won& won, int icon, Widget& marks) {
    // An icon is a child of its strip, so its target on the screen has to be turned into the
    // strip's coordinates. The strip has stopped by now, so its frame no longer changes.
    const Vec2 end = won.place - Vec2{won.strip->frame().x, won.strip->frame().y};
    const float bend = won.left ? 30 : -30;
    // The icons of a win all fly to one place: the first puts up the mark, and the others just
    // vanish there. The record is copied, as this runs after land() has returned.
    const auto arrived = [won, icon, &marks] {
        if (icon > 0) return;
        auto& mark = put(marks, won.picture, won.place);
        mark.setScale(0.65f);
        mark.run(eased(backInOut, scaleTo(0.2f, 0.8f)));
        auto& star = marks.make<Animation>("animation/war/anim_pkStar.xml");
        star.setPosition(won.place);
        star.playOnce();
    };
    won.icons[icon]->run(sequence(bezierTo(0.1f, {end.x + bend, 50}, {end.x + bend, end.y - 30}, end),
                                  call(arrived), removeSelf()));
}

}  // namespace korvalt
