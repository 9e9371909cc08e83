#pragma once

#include <array>
#include <map>
#include <vector>

#include "base/Module.h"
#include "base/Table.h"
#include "base/Watcher.h"
#include "net/OneAtATime.h"

namespace google::protobuf {
template <class T>
class RepeatedPtrField;
}
namespace pb {
class SseProp_Prop;
}

namespace korvalt {

// Where the shop and the bag list an item.
enum class ItemTab { All, Gain, Chests, Other };

// The player's items. Each kind is a row of "Prop".
class BagModel : public Watcher {
public:
    // Items that give generals experience.
    static constexpr std::array lessons{20005, 20006, 20007};

    BagModel();

    // How many the player has.
    int count(int item) const;
    struct Held {
        Row prop;
        int count;
    };
    std::vector<Held> tab(ItemTab tab) const;

    // Uses an item, which is bought first if `buy` says so.
    bool use(int item, bool buy = false);
    // Makes something else out of an item. The player must have enough of it.
    bool make(int item);
    Signal<int> made;  // from this item
    // Buys an item in the shop.
    bool buy(int item, int number = 1);
    static constexpr int fromShop = 100;  // the buyType of such a purchase

    // The content of the bag has changed.
    Signal<> changed;
    // The player has used this item. Comes after `changed`.
    Signal<int> used;

    // Keys are the ids of items.
    OneAtATime orders{changed};

    void restoreOriginal() { counts_.clear(); }

private:
    void keep(const google::protobuf::RepeatedPtrField<pb::SseProp_Prop>& items);
    void keep(int item, int number);

    std::map<int, int> counts_;
};

inline int keyOf(const BagModel::Held& held) { return held.prop.integer("Id"); }

inline constinit Module<BagModel> StorageData;

}  // namespace korvalt
