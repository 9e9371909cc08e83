#pragma once

#include "state/MailData.h"
#include "state/WorldData.h"
#include "ui/BaseWindow.h"

namespace korvalt {

// A report that came by mail: it can be deleted, which closes it, and answered with an army.
class ReportWindow : public BaseWindow {
protected:
    ReportWindow(const WindowTarget& about, std::string_view title);
    // For a report that isn't in the mailbox.
    ReportWindow(Mail mail, std::string_view title);

    void postInit() override;
    // Fills the page with a layout that has both buttons.
    View fill(const View& page, std::string_view layout, const WorldTarget& target);

    // Null when the mail no longer exists. Then the window closes before it is seen.
    const Mail mail_;

private:
    void attack(const WorldTarget& target);
};

// What a scout saw: a resource point with its guards, or a city with its army and what can be plundered
// there.
class DetectReportWindow : public ReportWindow {
public:
    explicit DetectReportWindow(const WindowTarget& about);

private:
    void initPage(View page, int) override;
};

// What an army has brought home from a resource point.
class ResourceReportWindow : public ReportWindow {
public:
    explicit ResourceReportWindow(const WindowTarget& about);

private:
    void initPage(View page, int) override;
};

}  // namespace korvalt
