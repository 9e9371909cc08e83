#pragma once

#include "base/Table.h"
#include "ui/BaseWindow.h"
#include "ui/List.h"

namespace korvalt {

// The gifts that the lord can give to his people once a day. They bring him prestige.
class JiaJiangWindow : public BaseWindow {
public:
    JiaJiangWindow();

private:
    void initPage(View page, int tab) override;

    void refresh();
    void give(const Row& award);

    List<Row> awards_;
};

}  // namespace korvalt
