#pragma once

#include "base/Table.h"
#include "ui/Dialog.h"

namespace korvalt {

// A star of the map. The next one can be lit here; for others the player may have another value drawn, and
// then keeps the old one or takes the new one.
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
    // What the right button says and does; it closes the dialog too.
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
