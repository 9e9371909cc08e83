#pragma once

#include "base/Table.h"
#include "ui/BaseWindow.h"
#include "ui/List.h"

namespace korvalt {

// What runs now, and the news of the game.
class NoticeWindow : public BaseWindow {
public:
    explicit NoticeWindow(DialogStyle style = slides);

private:
    enum Tab { Activities = 1, News };

    void initPage(View page, int tab) override;
    void refresh() const;

    List<Row> activities_;
};

}  // namespace korvalt
