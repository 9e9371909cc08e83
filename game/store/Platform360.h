/*
 * Declares an adapter that replaces the kit's login call, the credentials, the greeting and the
 * purchase, and leaves the course of the login to KitPlatform.
 */
#pragma once

#include "game/store/KitPlatform.h"

namespace korvalt {

class Platform360 : public KitPlatform {
public:
    // Waits twice as long as the default 500 milliseconds.
    Platform360() : KitPlatform({.kit = "com.quillmere.qihoo/QihooHelper", .beforeLogin = 1000}) {}

    void serverCharge(const PayPackage& package) override;

protected:
    bool openKit(const host::NativeCallback& answered) override;
    host::Query credentialsOf(const JsonRecord& answer) const override;
    std::string nameOf(const LoginAnswer& answer) const override;
    void identified(const LoginAnswer& answer) override;
};

}  // namespace korvalt
