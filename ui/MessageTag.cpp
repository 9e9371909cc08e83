#include "ui/MessageTag.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/Action.h"
#include "engine/Label.h"
#include "engine/Stage.h"
#include "ui/DialogManager.h"

namespace korvalt {
namespace {

// Whether a line says the same as the last one of somebody else, such as that he has helped, too.
bool repeats(const std::string& line, const std::string& last) {
    const auto differs = std::mismatch(line.rbegin(), line.rend(), last.rbegin(), last.rend()).first;
    const auto same = static_cast<size_t>(differs - line.rbegin());
    return line != last && same > line.size() / 2;
}

// Where messages hide nothing of what is open now, counted from the upper edge of the screen.
float freePlace() {
    const auto* open =
        DialogManager->find<Dialog>([](const Dialog& dialog) { return dialog.style().messagesAt > 0; });
    return open ? open->style().messagesAt : belowBars;
}

}  // namespace

void MessageTag::answer(std::string_view text) {
    if (text.empty()) return;
    answers_ = true;
    show(text);
}

void MessageTag::tell(std::string_view text) {
    if (text.empty() || std::ranges::count(news_, text) > 0) return;
    news_.emplace_back(text);
    if (news_.size() == 1 && !answers_) show(text);
}

void MessageTag::forget() {
    news_.clear();
    answers_ = false;
    if (tag_) tag_->remove();
}

void MessageTag::show(std::string_view text) {
    using namespace engine;
    const std::string last = tag_ ? View(*tag_).textOf("message") : "";
    if (tag_) tag_->remove();
    tag_ = (*Layers)[Layer::Messages].add(loadLayout("sec_goumaichenggong"));
    tag_->setAnchor({0, 1});
    const auto hang = [tag = tag_] { tag->setPosition(0, stage().height() - freePlace()); };
    hang();
    tag_->everySeen(hang);

    const View view(*tag_);
    auto& label = view.get<Label>("message");
    label.setText(text);
    const auto& lines = label.layout().lines;
    const size_t end = lines.size() > 1 ? lines[1].at : label.text().size();
    rest_ = label.text().substr(end);
    std::string line = label.text().substr(0, end);
    line.erase(line.find_last_not_of(" \n") + 1);
    label.setText(line);
    Widget& plate = view.get("ImageView");
    const float unused = std::floor(label.size().width - label.textSize().width);
    plate.setSize({plate.size().width - unused, plate.size().height});

    // Players need a moment to notice it, and a little longer for each letter. A Chinese character counts as
    // three.
    constexpr float pop = 0.3f, second = 1 - pop;
    const float hold = repeats(line, last) ? second : 0.5f + 0.04f * static_cast<float>(line.size());
    plate.setScale(last.empty() ? 0 : 0.9f);
    plate.run(sequence(eased(backOut, scaleTo(pop, 1)), delay(hold), call([this] { goOn(); })));
}

void MessageTag::goOn() {
    if (!rest_.empty()) return show(std::exchange(rest_, {}));
    if (!std::exchange(answers_, false)) news_.pop_front();
    if (!news_.empty()) return show(news_.front());
    using namespace engine;
    constexpr float rise = 0.5f, fade = 0.8f, way = 20;
    tag_->run(sequence(delay(fade), removeSelf()));
    View(*tag_).get("ImageView").run(together(moveBy(rise, {0, way}), fadeOut(fade)));
}

}  // namespace korvalt
