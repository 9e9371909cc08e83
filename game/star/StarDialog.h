#pragma once

#include "base/Table.h"
#include "ui/Dialog.h"

namespace korvalt {

// A star of the map. The next star can be lit here. For a star that shines already, the player can have a new
// value drawn, and then takes it or keeps the old one.
class StarDialog : public Dialog {
public:
    explicit StarDialog(int star);

private:
    void refresh();
    void showNext();
    void showLast();
    void showLit();
    void showChoice(double now, double offered);
    void showValue(const View& line, double value) const;
    // Sets what the right button says and does. It always closes the dialog, too.
    void offer(const char* caption, int price, bool enabled, void (*act)(int star));

    const int star_;
    const Row row_;
};

// Says for a moment that a star shines.
class StarShines : public Dialog {
public:
    StarShines();

private:
    void postInit() override;
};

}  // namespace korvalt
