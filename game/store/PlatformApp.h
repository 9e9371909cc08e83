#pragma once

#include <nlohmann/json_fwd.hpp>

#include "base/Watcher.h"
#include "game/store/KitUser.h"
#include "net/PlatformLocal.h"

namespace korvalt {

// Players have accounts of the game itself; the store only sells. Its receipts are kept until the login
// server has settled them, so that no paid purchase is lost.
class PlatformApp : public PlatformLocal, KitUser, Watcher {
public:
    PlatformApp() : KitUser("StoreHelper") {}
    Buttons buttons() const override { return {.registers = true}; }

    void execute() override;
    std::vector<ServerCountry> getServerList() const override { return PlatformBase::getServerList(); }
    void serverCharge(const PayPackage& package) override;

private:
    void report(const std::string& uid, const std::string& receipt, const nlohmann::json& purchase) const;
};

}  // namespace korvalt
