/*
 * Shows members and applicants on two pages, each with its own list and pager. load() starts both
 * at their first page, shows what is known already and asks the server for news, which arrives
 * through the signals watched in the constructor. Rows lead on to a member's card, or accept and
 * refuse an applicant directly.
 */
#include "game/union/UnionMemberPanel.h"

#include <algorithm>
#include <functional>
#include <string>
#include <tuple>

#include "base/Format.h"
#include "game/union/UnionMemberDialog.h"
#include "ui/DialogManager.h"

namespace korvalt {
namespace {

using Member = UnionModel::Member;
using Applicant = UnionModel::Applicant;

enum Page { Members = 1, Applicants };

constexpr const char *detailButton = "opBtn", *acceptButton = "acceptBtn", *refuseButton = "rejectBtn";

// Compared from left to right: job first, then power, then contribution. A member with a higher
// job thus stands above a stronger one with a lower job.
auto placeOf(const Member& member) {
    return std::tuple(member.job(), member.power(), member.totalcontribute());
}

void showMember(const ListRow& row, const Member& member) {
    row.text("jobText", jobName(member.job()));
    row.text("nameText", member.name());
    row.text("contributeText", shortNumber(member.totalcontribute()));
    row.text("powerText", shortNumber(member.power()));
    row.onSafeClick(detailButton, [member] { open<UnionMemberDialog>(member); });
}

void showApplicant(const ListRow& row, const Applicant& lord) {
    row.text("powerText", shortNumber(lord.power()));
    row.text("nameText", lord.name());
    row.text("levelText", std::to_string(lord.level()));
    // Orders are kept apart by applicant, so deciding on one leaves the buttons of the others
    // enabled.
    const bool isFree = UnionData->orders.free(UnionModel::keyOf(lord.uid()));
    row.enable(acceptButton, isFree);
    row.enable(refuseButton, isFree);
    row.onClick(acceptButton, [uid = lord.uid()] { UnionData->accept(uid); });
    row.onClick(refuseButton, [uid = lord.uid()] { UnionData->refuse(uid); });
}

}  // namespace

UnionMemberPanel::UnionMemberPanel(const View& page)
    : pages_(page, {{phrase("KV_TEXTMARK_union_memberList"), "lianmeng_chengyuan"},
                    {phrase("KV_TEXTMARK_union_applyList"), "lianmeng_shenqing"}}),
      members_(pages_.page(Members).view("memberListContainer"), "d_lianmeng_chengyuan"),
      applicants_(pages_.page(Applicants).view("applyListContainer"), "d_lianmeng_shenqing"),
      memberPages_(pages_.page(Members), members_, [this] { showMembers(); }),
      applicantPages_(pages_.page(Applicants), applicants_, [this] { showApplicants(); }) {
    watch(UnionData->membersChanged, [this] { showMembers(); });
    watch(UnionData->applicantsChanged, [this] { showApplicants(); });
    // The buttons of the applicants depend on orders, those of the members don't. Hence just one
    // list is refreshed.
    watch(UnionData->orders.changed, [this] { applicants_.refresh(); });
    watch(UnionData->changed, [this] { refresh(); });
    members_.tells(UnionData->membersAsked, [] { UnionData->askForMembers(); });
    applicants_.leadsBy(acceptButton);
}

void UnionMemberPanel::load() {
    memberPages_.turnTo(1);
    applicantPages_.turnTo(1);
    // Known data is shown before the requests go out, so the pages aren't blank while the answers
    // are awaited.
    showMembers();
    showApplicants();
    UnionData->askForMembers();
    UnionData->askForApplicants();
}

void UnionMemberPanel::refresh() {
    // Without the check for membership, the change that tells of leaving would ask for members of
    // an alliance he is no longer in.
    if (UnionData->isMember() && !UnionData->knowsMembers()) UnionData->askForMembers();
    showApplicants();
}

void UnionMemberPanel::showMembers() {
    auto members = UnionData->members();
    // Sorts a local copy, from the highest down, and before the page is cut. Sorting afterwards
    // would order each page by itself and leave the strongest members scattered.
    std::ranges::sort(members, std::greater(), placeOf);
    memberPages_.setTotal(members.size());
    members_.show(memberPages_.cut(members), showMember, memberPages_.page());
}

void UnionMemberPanel::showApplicants() {
    const auto& applicants = UnionData->applicants();
    // The tip counts all applicants, not just those on the page shown.
    pages_.setTip(Applicants, static_cast<int>(applicants.size()));
    applicantPages_.setTotal(applicants.size());
    // From Assistant upwards the player may decide, so an empty list says that nobody has applied.
    // Below that it says that deciding isn't up to him. His job can change, so this is set anew
    // each time.
    if (UnionData->job() >= pb::SseUnion::Assistant) {
        applicants_.whenEmpty(phrase("KV_UNION_NO_APPLICATIONS"));
        applicants_.tells(UnionData->applicantsAsked, [] { UnionData->askForApplicants(); });
    } else
        applicants_.whenEmpty(phrase("KV_UNION_NOT_TO_DECIDE"), phrase("KV_UNION_NOT_TO_DECIDE_MORE"));
    applicants_.show(applicantPages_.cut(applicants), showApplicant, applicantPages_.page());
}

}  // namespace korvalt
