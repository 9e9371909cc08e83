#pragma once

#include "ui/Dialog.h"

namespace korvalt {

// Explains the souls that generals leave behind, and gives a new general for many of them.
class ExchangePanel : public Dialog {
public:
    ExchangePanel();

    // Opens the panel, unless it is open already.
    static void create();

private:
    void refresh() const;
};

}  // namespace korvalt
