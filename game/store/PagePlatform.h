#pragma once

#include "game/store/KitPlatform.h"

namespace korvalt {

// For stores whose kit logs players in on a page of its own. The kit tells when that page has closed; it may
// tell the player's identity before or after that, or not at all. Players who have logged in on this device
// before enter without the page.
class PagePlatform : public KitPlatform {
public:
    void preLogin(const std::string& openid, int region, PreLoginCallback done) override;

protected:
    using KitPlatform::KitPlatform;

    void pageClosed();

    void useLogin(const host::Query& credentials) override;
    void identified(const LoginAnswer& answer) override;
    void fail() override;
};

}  // namespace korvalt
