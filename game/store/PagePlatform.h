#pragma once

#include "game/store/KitPlatform.h"

namespace korvalt {

// For stores whose kit logs players in on a page of its own, and tells when that has closed: before or after
// it has said who the player is, or without. Who has been here before enters without it.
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
