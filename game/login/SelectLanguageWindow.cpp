/*
 * Lists the languages in two columns with the present one chosen, and applies the choice when
 * btnOK is pressed.
 */
#include "game/login/SelectLanguageWindow.h"
#include "ui/Windows.h"

namespace korvalt {

SelectLanguageWindow::SelectLanguageWindow() : BaseWindow(WindowTabs{}, phrase("KV_LANGUAGE_SELECT")) {
    const View content = page(1).fillWith("denglu_guojihua");
    languages_ = List<Language>(content.view("scrollPanel"), "denglu_xuanzeguojiaanniu", {.columns = 2});
    languages_.show(Languages::langs(), [](ListRow row, const Language& language) {
        row.icon("icon", language.icon);
        row.text("Label_Clone", phrase(language.name));
    });
    // The list counts from 1, so the third language, at offset 2, is chosen as 3. The subtraction
    // needs getLang() to point into the array of langs().
    if (const Language* current = LanguageManager->getLang())
        languages_.choose(static_cast<int>(current - Languages::langs().data()) + 1);
    onClick("btnOK", [this] {
        if (const Language* chosen = languages_.chosen()) LanguageManager->changeLang(chosen->id);
        close();
    });
}

const NamedWindow named("SelectLanguageWindow", opens<SelectLanguageWindow>);

}  // namespace korvalt
