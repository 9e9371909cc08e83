#pragma once

#include "state/General.h"
#include "ui/Dialog.h"

namespace korvalt {

// Shows a general who has joined: a card that turns over, in the light of its quality. A tap closes it.
class ObtainGeneralPanel : public Dialog {
public:
    explicit ObtainGeneralPanel(const General& general);

    // Opens the card, and closes that of another general first.
    static void create(const General& general);
    static void closeShown();
    // The open card, for the guide to point at; null without any.
    static Widget* shownPicture();

private:
    void showAttributes(const General::Attributes& sum, std::string_view color) const;
    void showPromotion(const General& general) const;

    void openedCallback() override;
    void turnOver();
    void shine();

    const bool best_;
};

}  // namespace korvalt
