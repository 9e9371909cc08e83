#pragma once

#include <string>

#include "protocol/union.pb.h"
#include "ui/Dialog.h"

namespace korvalt {

// An alliance that the player may join. He can apply here, or withdraw his application.
class UnionDetail : public Dialog {
public:
    explicit UnionDetail(const pb::SseUnionDetail& alliance);

private:
    void postInit() override { refresh(); }
    void refresh();

    std::string id_;
    bool decides_ = false;  // his application or withdrawal is on its way
};

}  // namespace korvalt
