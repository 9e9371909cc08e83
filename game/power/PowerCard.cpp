/*
 * Builds the player's power card, sends it to a channel, and draws any card, his own or a shared
 * one. card() gathers the values from the models into a message, and showPowerCard() reads nothing
 * but such a message and the tables, so both kinds take the same path. A shared card comes from
 * the server through the listener, which opens the dialog at the end. What the tables don't know
 * is hidden when drawn.
 */
#include "game/power/PowerCard.h"

#include <algorithm>
#include <string>

#include "base/DBCManager.h"
#include "base/Format.h"
#include "base/IconsConfig.h"
#include "game/Listener.h"
#include "game/general/GeneralCard.h"
#include "net/Transport.h"
#include "state/CityData.h"
#include "state/GeneralData.h"
#include "state/RoleSkillData.h"
#include "state/SoilderData.h"
#include "state/TechnologyData.h"
#include "state/ToldGeneral.h"
#include "state/UserData.h"
#include "ui/DialogManager.h"

namespace korvalt {
namespace {

using SoldierTech = pb::SceShareInfo::SoilderTech;

// The order is part of the message: card() adds the arms in this order and showPowerCard() pairs
// them by position. Changing it would put the soldiers of cards from other players into the wrong
// rows.
constexpr struct Arm {
    const char* row;
    int number;  // first digit of its soldiers' ids
    Technology life, attack;
} arms[] = {{"gongbing", 1, Technology::ArcherHp, Technology::ArcherAttack},
            {"bubing", 2, Technology::InfantryHp, Technology::InfantryAttack},
            {"qibing", 3, Technology::CavalryHp, Technology::CavalryAttack},
            {"qixie", 4, Technology::MachineHp, Technology::MachineAttack}};
// The tier forms the end of a soldier's id: arm 2 has the ids 20001 to 20006.
constexpr int tiers = 6;

// The best soldiers that the barracks could train.
SoldierTech bestOf(const Arm& arm) {
    SoldierTech best;
    // Starts with the first tier, still locked, so that a row has something to show even without
    // barracks.
    best.set_index(arm.number * 10000 + 1);
    for (int tier = 1; tier <= tiers; ++tier) {
        const Row soldier = DBCManager->get("Soilder", arm.number * 10000 + tier);
        // Tiers that are missing or need higher barracks are passed over. Each one that fits
        // replaces the one before, so the highest remains: if 10005 fits and 10006 doesn't, the
        // result is 10005, unlocked.
        if (!soldier || soldier.integer("BarrackLevel") > CityData->barracks()) continue;
        best.set_index(arm.number * 10000 + tier);
        best.set_unlock(true);
    }
    best.set_techone(static_cast<int>(arm.life));
    best.set_levelone(TechnologyData->level(arm.life));
    best.set_techtwo(static_cast<int>(arm.attack));
    best.set_leveltwo(TechnologyData->level(arm.attack));
    return best;
}

// The counterpart of showBestGeneral(), which turns these fields back into a General. A field
// added to one is needed in the other.
void describe(const General& general, pb::SceShareInfo::General& told) {
    // The underscore at the end comes from protobuf, since typeid is a C++ keyword.
    told.set_typeid_(general.typeId);
    told.set_nameid(general.nameId);
    told.set_level(general.level);
    told.set_slevel(general.stars);
    told.set_scombine(general.doubles);
    for (const WornEquipment& worn : general.worn) {
        auto& item = *told.add_equipment();
        item.set_uniqid(worn.item.id);
        item.set_index(worn.place);
        item.set_cfgid(worn.item.kind);
        item.set_level(worn.item.level);
    }
}

// Hides the image when the table has no such row.
void showPicture(const View& view, const char* image, const Row& row, const std::string& picture) {
    view.show(image, bool(row));
    if (row) view.icon(image, picture);
}

void showBestGeneral(const View& card, const pb::SceShareInfo::General& told) {
    General general{.typeId = told.typeid_(),
                    .nameId = told.nameid(),
                    .level = told.level(),
                    .stars = told.slevel(),
                    .doubles = told.scombine(),
                    .worn = toldEquipment(told.equipment())};
    // Items without a row in the table go before drawing, as the equipment is drawn from what is
    // left.
    std::erase_if(general.worn, [](const WornEquipment& worn) { return !worn.item.row(); });
    // Both the type and the name must be in the tables. A card without a general reads as zeros
    // here and ends in the panel for those who have none.
    const bool isKnown = general.type() && DBCManager->get("GeneralName", general.nameId);
    card.show("simplePanel", isKnown);
    card.show("simplePanel_no", !isKnown);
    if (!isKnown) return;
    showGeneral(card.view("simplePanel"), general);
    showEquipment(card.view("simplePanel/equipment"), general);
}

void showSkill(const View& panel, const PowerData& card) {
    const std::string& icon = card.skill().id();
    // The icon's name comes from the message, so it is used only if some skill in the table has
    // it. An empty name never matches, not even a row whose own icon is empty. The levels are
    // shown in either case.
    const bool isKnown = std::ranges::any_of(DBCManager->getAll("PersonalSkill"), [&](const Row& row) {
        return !icon.empty() && row.text("SkillIcon") == icon;
    });
    panel.show("icon_jineng", isKnown);
    if (isKnown) panel.icon("icon_jineng", IconsConfig::skill(icon));
    panel.text("shuliang", levelText(card.skill().level()));
    panel.text("Label_dengji", std::to_string(card.totallevel()));
}

void showTechnology(const View& slot, int type, int level) {
    // The type may be a number that the enum doesn't have; then no row is found, and picture, name
    // and level all stay empty.
    const Row technology = TechnologyData->row(static_cast<Technology>(type), level);
    showPicture(slot, "icon", technology, IconsConfig::technology(technology.text("Icon")));
    slot.text("ming", technology ? phrase(technology.text("Name")) : "");
    slot.text("dengji", technology && level > 0 ? levelText(level) : "");
    // A known technology at level 0 keeps its name and picture but shows this label in place of a
    // level.
    slot.show("dengji_no", technology && level <= 0);
}

void showArm(const View& row, const SoldierTech& best) {
    const Row soldier = DBCManager->get("Soilder", best.index());
    showPicture(row, "sicon", soldier, IconsConfig::soldier(soldier.text("Icon"), IconsConfig::Size::Small));
    // Locked soldiers keep their picture, while the other label replaces their name.
    row.text("nameText", best.unlock() && soldier ? phrase(soldier.text("Name")) : "");
    row.show("nameText_no", !best.unlock());
    showTechnology(row.view("keji1"), best.techone(), best.levelone());
    showTechnology(row.view("keji2"), best.techtwo(), best.leveltwo());
}

}  // namespace

// Registered once for the whole program, so a shared card opens whether or not the power window is
// there. Failed answers and shares of another type are passed over.
const Listener sharers([] {
    return Transport->on([](const pb::SseLoadShareData& shared) {
        if (shared.result() == 0 && shared.infotype() == pb::SceShareInfo::Power)
            open<BattleCapacityShare>(shared.powerdata());
    });
});

// Made anew from the models at each call, so it has no state that could grow old.
PowerData PowerCardModel::card() const {
    PowerData card;
    card.set_power(UserData->power());
    card.set_level(UserData->level());
    card.set_name(UserData->name());
    card.set_snum(UserData->mostSoldiers());
    // Without generals the field stays unset, and has_general() is false for the receiver.
    if (const auto generals = GeneralData->strongest(); !generals.empty())
        describe(generals.front(), *card.mutable_general());
    for (const Arm& arm : arms) *card.add_soildertech() = bestOf(arm);
    card.set_totallevel(RoleSkillData->totalLevel());
    const int skill = RoleSkillData->highest();
    // The skill travels as the name of its icon and not as its number, which is why showSkill()
    // searches the table by icon.
    card.mutable_skill()->set_id(DBCManager->get("PersonalSkill", skill).text("SkillIcon"));
    card.mutable_skill()->set_level(RoleSkillData->level(skill));
    return card;
}

bool PowerCardModel::share(pb::SceShareInfo::ShareType channel) {
    pb::SceShareInfo request;
    request.set_infotype(pb::SceShareInfo::Power);
    request.set_sharetype(channel);
    *request.mutable_pwoerdata() = card();
    // The card is a snapshot: what changes after sending doesn't reach those who get it.
    return orders.send(request);
}

void showPowerCard(const View& card, const PowerData& told) {
    card.text("topPanel/LabelAtlas", whole(told.power()));
    card.text("myQueueTxt", told.name());
    card.text("mylvTxt", levelText(told.level()));
    showBestGeneral(card.view("Panel2"), told.general());
    showSkill(card.view("Panel1"), told);
    // Runs over the known arms, not over the message. A card with one arm hides the other three
    // rows, and entries beyond the fourth are ignored.
    for (int i = 0; i < static_cast<int>(std::size(arms)); ++i) {
        card.show(arms[i].row, i < told.soildertech_size());
        if (i < told.soildertech_size()) showArm(card.view(arms[i].row), told.soildertech(i));
    }
}

BattleCapacityShare::BattleCapacityShare(const PowerData& card)
    : Dialog("sec_zhandouli_fenxiang", {.layer = Layer::Top, .tapCloses = true, .messagesAt = aboveBoxes}) {
    closeWith("close");
    // The layouts must be in place before showPowerCard(), which finds its labels and rows by
    // their names in them.
    const View shown = view("card").fillWith("power_card");
    shown.view("equipment").fillWith("general_equipment");
    shown.hide("simplePanel_no/TextButton");
    showPowerCard(shown, card);
}

}  // namespace korvalt
