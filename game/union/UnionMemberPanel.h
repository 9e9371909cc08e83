#pragma once

#include "base/Watcher.h"
#include "game/union/SubPages.h"
#include "state/UnionData.h"
#include "ui/List.h"
#include "ui/Pager.h"

namespace korvalt {

// The members of the alliance, sorted by job and power, and the lords who have applied to it.
class UnionMemberPanel : Watcher {
public:
    explicit UnionMemberPanel(const View& page);

    // Call it each time the tab is chosen.
    void load();

private:
    void refresh();
    void showMembers();
    void showApplicants();

    SubPages pages_;
    List<UnionModel::Member> members_;
    List<UnionModel::Applicant> applicants_;
    Pager memberPages_, applicantPages_;
};

}  // namespace korvalt
