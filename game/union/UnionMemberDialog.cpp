/*
 * Shows a member's card with buttons for writing to him, changing his job, handing over the
 * alliance and expelling him. Handing over and expelling are both changes of job, to Owner and to
 * None, and ask first. The card follows UnionData, which is looked up by uid_ on each refresh, and
 * describe() sets texts and buttons from what it finds.
 */
#include "game/union/UnionMemberDialog.h"

#include "base/Config.h"
#include "base/Format.h"
#include "base/IconsConfig.h"
#include "ui/AlertMsg.h"
#include "ui/Windows.h"

namespace korvalt {
namespace {

using pb::SseUnion;

constexpr const char *writeButton = "XieXin", *promoteButton = "ShengZhi", *demoteButton = "JianZhi",
                     *handOverButton = "ZhuanRang", *expelButton = "KaiChu";

}  // namespace

UnionMemberDialog::UnionMemberDialog(const UnionModel::Member& member)
    : Dialog("2ji_wanjia_xinxi"), uid_(member.uid()) {
    closeWith("close");
    onSafeClick(writeButton, [this] { write(); });
    onSafeClick(promoteButton, [this] { changeJob(1); });
    onSafeClick(demoteButton, [this] { changeJob(-1); });
    onClick(handOverButton, [this] { askForJob(handOverButton, "KV_TRANSFER_HINT", SseUnion::Owner); });
    onClick(expelButton, [this] { askForJob(expelButton, "KV_EXPEL_HINT", SseUnion::None); });
    watch(UnionData->membersChanged, [this] { refresh(); });
    watch(*UnionData, [this] { refresh(); });
    // Uses the member given rather than refresh(), which would close the card if UnionData didn't
    // know him.
    describe(member);
}

void UnionMemberDialog::refresh() {
    const auto* member = UnionData->member(uid_);
    // A member who has left or been expelled is no longer found, and his card goes with him.
    member ? describe(*member) : close();
}

void UnionMemberDialog::describe(const UnionModel::Member& member) const {
    text("nameText", member.name());
    icon("jueweiImage",
         IconsConfig::rankBadge(IconsConfig::rankOfLevel(member.level()), IconsConfig::Size::Large));
    text("jobText", jobName(member.job()));
    text("levelText", levelText(member.level()));
    text("zuobiao", phrase("KV_UnionMember_Coordinate", member.x(), member.y()));
    flow("facts", 16);
    text("powerText", shortNumber(member.power()));
    text("contributeText", shortNumber(member.weekcontribute()));

    const int own = UnionData->job(), his = member.job();
    // Nobody can change the owner's job, not even he himself. This flag covers that for the four
    // buttons below.
    const bool isFree = UnionData->orders.free(UnionModel::keyOf(uid_)) && his != SseUnion::Owner;
    const bool byOwner = isFree && own == SseUnion::Owner;
    show(writeButton, uid_ != Config->uid());
    enable(promoteButton, byOwner && his < SseUnion::Admin);
    enable(demoteButton, byOwner && his > SseUnion::Member);
    enable(handOverButton, byOwner);
    // The owner can expel all others, an Admin just those below Admin. So one Admin can't expel
    // another.
    enable(expelButton, byOwner || (isFree && own == SseUnion::Admin && his < SseUnion::Admin));
}

void UnionMemberDialog::changeJob(int steps) const {
    // Starts from the job known at the time of the tap. The disabled buttons keep the steps within
    // Member and Admin, as a step up from there isn't offered.
    if (const auto* member = UnionData->member(uid_)) UnionData->setJob(uid_, member->job() + steps);
}

void UnionMemberDialog::askForJob(const char* button, const char* question, int job) const {
    ask({question, textOf("nameText")}, {.ok = [this, job] { UnionData->setJob(uid_, job); },
                                         .stands = [this, button] { return get(button).enabled(); },
                                         .destroys = true});
}

void UnionMemberDialog::write() {
    // The name is read from the card and must be fetched before it closes.
    const WindowTarget about{.player = uid_, .name = textOf("nameText")};
    close();
    openWindow("SendMailWindow", about);
}

std::string jobName(int job) { return phrase("KV_UNION_JOB." + std::to_string(job)); }

}  // namespace korvalt
