#pragma once

namespace korvalt {

// The items that the code knows: rows of "Prop".
struct ItemId {
    enum : int {
        WarHorn = 10016,
        FirstTreat = 20001,  // what a lord may give his people
        LastTreat = 20004,
        BlindMap = 30001,
        TrueMap = 30002,
        NewSeal = 30003,
        SkillMedal = 40001,
    };
};

}  // namespace korvalt
