#pragma once

#include "base/Watcher.h"
#include "game/union/SubPages.h"
#include "state/UnionData.h"
#include "ui/List.h"
#include "ui/Pager.h"

namespace korvalt {

// Who belongs to the alliance, by job and power, and who would like to.
class UnionMemberPanel : Watcher {
public:
    explicit UnionMemberPanel(const View& page);

    // Each time its tab is chosen.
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
