#pragma once

#include <string>

#include "state/UnionData.h"
#include "ui/Dialog.h"

namespace korvalt {

// The card of a member of the player's alliance. Members with the right to do so can give him another job
// here, or expel him.
class UnionMemberDialog : public Dialog {
public:
    explicit UnionMemberDialog(const UnionModel::Member& member);

private:
    void refresh();
    void describe(const UnionModel::Member& member) const;
    void changeJob(int steps) const;
    void askForJob(const char* button, const char* question, int job) const;
    void write();

    const std::string uid_;
};

// "Assistant"
std::string jobName(int job);

}  // namespace korvalt
