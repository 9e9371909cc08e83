/*
 * Shows the reports of scouts and of returning armies. The base class finds the mail, closes the
 * window when the mail is gone, and wires the attack and delete buttons through fill(). Each
 * derived initPage() first fills its layout that way, then writes the place, the resources and the
 * army, and removes the panels that have nothing to tell. Whether DBCManager has a "Resource" row
 * for the report's type decides most of the wording, since without one the report has to describe
 * the place itself.
 */
#include "game/mail/ReportWindow.h"

#include <algorithm>
#include <utility>

#include "base/DBCManager.h"
#include "base/Format.h"
#include "base/GameData.h"
#include "base/IconsConfig.h"
#include "engine/Painting.h"
#include "game/march/ArmyCard.h"
#include "game/world/Raid.h"
#include "state/BattleData.h"
#include "state/CityRes.h"
#include "state/GeneralData.h"
#include "state/ToldGeneral.h"
#include "state/UserData.h"
#include "ui/AlertMsg.h"
#include "ui/Windows.h"

namespace korvalt {
namespace {

constexpr const char *attackButton = "TextButton_jingong", *removeButton = "TextButton_shanchu";

// Shows the resources of a report on "ziyuan_1" and so on.
template <class Resources>
void showResources(const View& page, const Resources& resources) {
    // The loop runs over the rows of the page and not over the resources, so that rows without a
    // resource get hidden. With two known resources, ziyuan_1 and ziyuan_2 are shown and the rest
    // disappear.
    for (int i = 0; i < static_cast<int>(std::size(cityRes)); ++i) {
        const std::string name = "ziyuan_" + std::to_string(i + 1);
        // The size is tested first, since resources[i] must not be read past the end. A type that
        // cityRes doesn't list also ends up as std::end and hides its row.
        const auto row = i < resources.size() ? std::ranges::find(cityRes, Resource{resources[i].type()},
                                                                  &ResourceRow::resource)
                                              : std::end(cityRes);
        const bool known = row != std::end(cityRes);
        page.show(name, known);
        if (!known) continue;
        page.icon(name + "/ImageView", IconsConfig::resource(row->icon, IconsConfig::Size::Small));
        page.text(name + "/Label", shortNumber(static_cast<double>(resources[i].num())));
    }
}

// The guards of a resource point that nobody holds.
void showGuards(const View& page, const Row& point) {
    for (int i = 0; i < Formation::places; ++i) {
        const std::string number = std::to_string(i);
        // The columns count from 0 and the places on the page from 1: MonsterType0 and MonsterNum0
        // go to place 1.
        showPlace(page, i + 1, point.integer("MonsterType" + number), point.integer("MonsterNum" + number));
    }
}

}  // namespace

ReportWindow::ReportWindow(const WindowTarget& about, std::string_view title)
    : ReportWindow(MailData->find(about.letter), title) {
    // The id is captured by value, because the lookup has to work after the mail itself has left
    // the mailbox. The other constructor sets up no such watch, as its report isn't in the mailbox
    // to begin with.
    watch(MailData->changed, [this, id = about.letter] {
        if (!MailData->find(id)) close();
    });
}

ReportWindow::ReportWindow(Mail mail, std::string_view title)
    : BaseWindow(WindowTabs(), title), mail_(std::move(mail)) {}

// The derived initPage() methods dereference mail_ without a check and rely on this test.
void ReportWindow::postInit() { mail_ ? BaseWindow::postInit() : close(); }

View ReportWindow::fill(const View& page, std::string_view layout, const WorldTarget& target) {
    const View report = page.fillWith(layout);
    report.onClick(attackButton, [this, target] { attack(target); });
    // No attack can be started on a tile where BattleData already reports gathering.
    report.enable(attackButton, !BattleData->gatheringAt(target.tile.x, target.tile.y));
    report.onClick(removeButton, [this, id = mail_->id()] {
        // Captures only the id, so it needs nothing of the window when the player confirms later.
        // It doesn't close the window either: removing the mail changes MailData, and the watch
        // from the constructor closes it.
        const auto remove = [id] { MailData->remove(id); };
        mail_->has_detectreport() ? ask("KV_DEL_SCOUT_ASK", {.ok = remove, .destroys = true}) : remove();
    });
    return report;
}

void ReportWindow::attack(const WorldTarget& target) {
    // The report may be out of date, so the target is looked up again before any army is sent. The
    // raid uses what that lookup returned, not what the report says.
    lookAgain(*this, target, [this](const WorldTarget& now, const pb::SseBattleGrid& lord) {
        close();
        raid(now, lord);
    });
}

DetectReportWindow::DetectReportWindow(const WindowTarget& about)
    : ReportWindow(about, phrase("KV_DetectReport")) {}

void DetectReportWindow::initPage(View page, int) {
    const auto& seen = mail_->detectreport();
    const Row point = DBCManager->get("Resource", seen.restype());
    // A uid of "0" means that no lord holds the place, and a general type of 0 that no general
    // leads an army there.
    const bool held = seen.uid() != "0", led = seen.generaltypeid() > 0;
    const View report = fill(page, "junqing_zhencha",
                             {{seen.x(), seen.y()}, seen.uid(), seen.name(), seen.level(), seen.restype()});

    const std::string place = point ? phrase(worldResource(point.integer("Type"))) : seen.name();
    // The level of a point comes from the table, that of a city from the report.
    const int level = point ? point.integer("Level") : seen.level();
    report.text("battleInfoTxt", phrase("KV_REPORT_PLACE", place, level, seen.x(), seen.y()));
    if (!point)
        report.text("resourceInfo", phrase("KV_REPORT_HELPERS", seen.helpdefendnum()));
    else if (seen.name().empty())
        report.text("resourceInfo", phrase("KV_REPORT_FREE"));
    else
        report.text("resourceInfo", phrase("KV_REPORT_HELD", seen.name()));

    // A point without resources in its report shows what it yields; otherwise the same label
    // announces plunder.
    const bool tellsOutput = point && seen.resource().empty();
    report.text("Panel_2/TextButton_biaoqian",
                phrase(tellsOutput ? "KV_REPORT_OUTPUT" : "KV_REPORT_PLUNDER"));
    report.show("output", tellsOutput);
    if (point) {
        report.get<engine::Painting>("view").setPicture(pointPicture(point));
        const auto* row = std::ranges::find(cityRes, Resource{point.integer("Type")}, &ResourceRow::resource);
        // Speed is a rate per second: 2.54 * 3600 gives 9144 an hour. A type missing from cityRes
        // leaves the name empty.
        report.text("output", phrase("KV_Detect_Resource", shortNumber(point.number("Speed") * 3600),
                                     row == std::end(cityRes) ? "" : phrase(row->name)));
    }
    showResources(report, seen.resource());

    // Parts without contents are removed, so that they take up no room.
    const bool defended = led || point;
    if (!point && seen.resource().empty()) report.get("Panel_2").remove();
    // Panel_3 holds the army and Panel_4 the words that there is none, so exactly one of them
    // stays. A point counts as defended even without a general, because its guards come from the
    // table.
    report.get(defended ? "Panel_4" : "Panel_3").remove();
    if (!defended) return;
    const General general = toldGeneral(seen);
    // A lord's army is told by the report itself. Only a point that nobody holds takes its guards,
    // and the level of their general, from the table.
    if (held || !point) {
        showLeader(report, general, general.soldiers(), seen.level());
        showSoldiers(report, seen.soilder());
    } else {
        General guard = general;
        guard.level = point.integer("Generallevel");
        showGuard(report, guard, point);
        showGuards(report, point);
    }
}

ResourceReportWindow::ResourceReportWindow(const WindowTarget& about)
    : ReportWindow(about, phrase("KV_ResourceReport")) {}

void ResourceReportWindow::initPage(View page, int) {
    const auto& back = mail_->backcityreport();
    const Row point = DBCManager->get("Resource", back.restype());
    // A report without a resource type gives max(1, 0) = 1, so the target never carries a res of
    // 0.
    const View report =
        fill(page, "junqing_caiji", {.tile = {back.x(), back.y()}, .res = std::max(1, back.restype())});
    // Without a table row the first resource tells the kind of place, for example a sawmill for
    // wood. If there is no resource either, type 0 yields an empty name and only the coordinates
    // are shown.
    const int type = point                      ? point.integer("Type")
                     : back.resource_size() > 0 ? static_cast<int>(back.resource(0).type())
                                                : 0;
    const std::string place = phrase(worldResource(type));
    if (point)
        report.text("caijiTxt", phrase("KV_REPORT_PLACE", place, point.integer("Level"), back.x(), back.y()));
    else if (!place.empty())
        report.text("caijiTxt", phrase("KV_REPORT_PLACE.named", place, back.x(), back.y()));
    else
        report.text("caijiTxt", phrase("KV_Coordinate", back.x(), back.y()));
    if (point) report.get<engine::Painting>("view").setPicture(pointPicture(point));
    showResources(report, back.resource());
    // Some servers send nothing about the army: a report with an army always names a general.
    if (back.generaltypeid() == 0) return report.get("Panel_3").remove();
    const General general = toldGeneral(back);
    showLeader(report, general, GeneralData->soldiers(general));
    showSoldiers(report, back.soilder());
}

// These names have to match the strings that windowOf() in Mails.cpp returns, since openMail()
// opens the windows by name.
const NamedWindow scouted("DetectReportWindow", opens<DetectReportWindow>);
const NamedWindow gathered("ResourceReportWindow", opens<ResourceReportWindow>);

}  // namespace korvalt
