/*
 * Keeps the newest two chat lines and writes them into a panel. New lines are gathered by a timer,
 * while removals and a new panel are written at once. Whole chat lines are stored and turned into
 * words at each writing, so after a change of language show() is enough. Whether a text fits is
 * measured in the widgets themselves, and this decides between two rows and one large one.
 */
#include "game/main/ChatPreview.h"

#include <algorithm>
#include <string>

#include "base/Language.h"
#include "base/Timers.h"
#include "engine/Label.h"
#include "engine/Text.h"

namespace korvalt {
namespace {

constexpr size_t rows = 2;
constexpr float gap = 10;          // behind a name
constexpr double patience = 1000;  // milliseconds between two changes, so that a busy chat can be read

struct PreviewLine {
    std::string sender;  // "" for the game itself
    std::string text;
};

PreviewLine previewOf(const ChatLine& line) {
    return {phrase("KV_Chat_Preview", nameOf(line.channel), speakerOf(line)), wordsOf(line)};
}

// Writes a line into a row. True when the text fits there.
bool write(const View& row, const PreviewLine& line) {
    row.text("sender", line.sender);
    auto& sender = row.get<engine::Label>("sender");
    auto& text = row.get<engine::Label>("text");
    // The name has to be written first, since its width sets the indent. In a row 400 wide, a name
    // of 90 gives 90 + 10 = 100 and leaves a box of 300 for the text.
    const engine::Size all = row.root().size();
    const float indent = line.sender.empty() ? 0 : sender.textSize().width + gap;
    text.setBox({all.width - indent, all.height});
    text.setWrap(engine::Wrap::Anywhere);
    text.setText(line.text);
    text.setPosition(text.position() + engine::Vec2{indent - text.frame().x, 0});
    return text.layout().lines.size() <= 1;
}

// Writes a line into both rows. If it is still too long, it ends in "…".
void writeWhole(const View& panel, const PreviewLine& line) {
    const bool oneRow = write(panel, line);
    auto& text = panel.get<engine::Label>("text");
    std::string_view said = line.text;
    while (text.layout().lines.size() > rows) {
        // The third row begins at lines[2].at, and the cut goes one character further back to make
        // room for the "…". After the first round the layout also holds that sign, so the place
        // may lie behind the end of said, hence the min().
        said = said.substr(
            0, engine::previousCharacter(said, std::min(said.size(), text.layout().lines[rows].at)));
        text.setText(std::string(said) + "…");
    }
    panel.get<engine::Label>("sender").setAlign(engine::Align::Start,
                                                oneRow ? engine::Align::Middle : engine::Align::Start);
}

}  // namespace

void ChatPreview::show(View panel) {
    panel_ = panel;
    write();
}

void ChatPreview::add(const ChatLine& line) {
    lines_.push_back(line);
    if (lines_.size() > rows) lines_.erase(lines_.begin());
    // The running timer will write this line too. Starting it anew each time would keep a busy
    // chat from being shown at all.
    if (writing_) return;
    writing_ = setTimeout(
        [this] {
            writing_.reset();
            write();
        },
        patience);
}

void ChatPreview::clear() {
    lines_.clear();
    writing_.reset();
    write();
}

void ChatPreview::forget(ChatChannel channel) {
    lines_.clear();
    // Lines that add() pushed out are still in the model, so the newest two are chosen there among
    // the remaining channels.
    for (const ChatChannel other : chatChannels)
        if (other != channel)
            for (const ChatLine& line : ChatModel->linesIn(other))
                if (line.kind != ChatLine::Kind::System) lines_.push_back(line);
    std::ranges::stable_sort(lines_, {}, &ChatLine::time);
    if (lines_.size() > rows) lines_.erase(lines_.begin(), lines_.end() - rows);
    write();
}

void ChatPreview::forget(const ChatLine& own) {
    std::erase_if(lines_, [&](const ChatLine& line) { return line.chatId == own.chatId; });
    write();
}

void ChatPreview::write() {
    if (!panel_) return;
    const View older = panel_.view("older"), newer = panel_.view("newer"), alone = panel_.view("alone");
    // Writing is also the measuring, even on hidden rows. If either text needs a second row, the
    // newest line stands alone.
    const bool both = lines_.size() == rows && korvalt::write(older, previewOf(lines_[0])) &&
                      korvalt::write(newer, previewOf(lines_[1]));
    for (const View& row : {older, newer}) row.root().setVisible(both);
    alone.root().setVisible(!both);
    if (!both)
        writeWhole(alone, lines_.empty() ? PreviewLine{"", phrase("KV_SYS_TIP")} : previewOf(lines_.back()));
}

}  // namespace korvalt
