#pragma once

#include <array>

#include "engine/ListView.h"
#include "game/star/Stars.h"
#include "ui/Animation.h"
#include "ui/View.h"

namespace korvalt {

// The page of the star map. Its window tells it when to refresh.
class StarWindow : public View {
public:
    explicit StarWindow(const View& tab);

    void refresh();
    // Opens the star, for which a new value was drawn, so that the player can choose.
    void letChoose(int star) const;

private:
    enum class Shine { None, Locked, Waiting, Lit };
    struct Page {
        View picture;  // only made near the visible page
        std::array<engine::Handle<Animation>, Star::last> stars;
        std::array<Shine, Star::last> shines{};
    };

    int page() const { return pages_->page() + 1; }
    void turnTo(int page, float seconds) const;
    void showPages();
    void showStars(int constellation);
    void showStar(Star star, Shine shine);
    void showWhereWeAre() const;
    void twinkle();
    // Plays the burst of the star that was lit. False when it can't be seen.
    bool burst(Star star);
    void moveOn();

    const engine::Handle<engine::PageView> pages_;
    std::array<Page, Star::constellations> constellations_;
    Star next_;  // the next star to light, as the map shows it now
    bool mayLight_ = false, bursts_ = false;
    int seen_ = 0;                         // the visible page, from 1
    int brightness_ = 255, brighter_ = 5;  // of one layer of the sky, and by how much in a step
    engine::Subscription scrolled_;
};

}  // namespace korvalt
