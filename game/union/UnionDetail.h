#pragma once

#include <string>

#include "protocol/union.pb.h"
#include "ui/Dialog.h"

namespace korvalt {

// An alliance that the player may join. He applies here, or thinks better of it.
class UnionDetail : public Dialog {
public:
    explicit UnionDetail(const pb::SseUnionDetail& alliance);

private:
    void postInit() override { refresh(); }
    void refresh();

    std::string id_;
    bool decides_ = false;  // his order is under way
};

}  // namespace korvalt
