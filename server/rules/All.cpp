#include "server/Rules.h"
#include "server/rules/Buildings.h"
#include "server/rules/Lord.h"
#include "server/rules/Resources.h"

namespace korvalt::server {

// Every feature of the server.
Rules::Rules() {
    addLordRules(*this);
    addBuildingRules(*this);
    addResourceRules(*this);
}

}  // namespace korvalt::server
