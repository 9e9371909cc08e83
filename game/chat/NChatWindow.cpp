#include "game/chat/NChatWindow.h"

#include "base/Dates.h"
#include "base/Strings.h"
#include "base/Timers.h"
#include "engine/TextField.h"
#include "game/chat/ChatAlertWindow.h"
#include "host/Clock.h"
#include "net/Transport.h"
#include "protocol/share.pb.h"
#include "state/UnionData.h"
#include "ui/AlertMsg.h"
#include "ui/Windows.h"

namespace korvalt {
namespace {

constexpr const char *bar = "liaotiananniu", *field = "ImageView_liaotianqu", *sendButton = "Button_fasong",
                     *listPlace = "ScrollView_xunlian", *recommendation = "liaotian_lianmeng_weijiaru",
                     *joinButton = "jiaru";

// Milliseconds after which a player has stopped typing, or has seen a line.
constexpr double pause = 1000;

const char* layoutOf(const ChatLine& line) {
    return line.kind == ChatLine::Kind::System ? "chat_system" : "chat_line";
}

const char* colorOf(ChatChannel channel) {
    return channel == ChatChannel::Union     ? "sky700"
           : channel == ChatChannel::Private ? "plum700"
                                             : "paper700";
}

std::string timeOfDay(int seconds) { return dateAndTime(seconds).substr(sizeof "2014/10/01"); }

}  // namespace

NChatWindow::NChatWindow()
    : BaseWindow(WindowTabs{{phrase("KV_World"), phrase("KV_MENU_UNION"), phrase("KV_Private")}},
                 phrase("KV_Chat")) {
    fillWith("liaotian_dibu");
    onClick(sendButton, [this] {
        typing_.reset();
        say();
    });
    onType(field, [this](const std::string& typed) {
        // He goes on with a line of his own, so the lost one waits for the next pause.
        if (isBackUnread() && typed.starts_with(back_.text))
            text(field, typed.substr(std::exchange(back_, {}).text.size()));
        type();
    });
    onEnter(field, [this] {
        const bool isUnread = isBackUnread();
        type();
        if (!isUnread && !trim(textOf(field)).empty()) say();
        if (isUnread || textOf(field).empty()) startTyping(field);  // for the next line
    });
    watch(ChatModel->arrived, [this](const ChatLine& line) { hear(line); });
    watch(ChatModel->changed, [this] { refresh(); });
    watch(UnionData->changed, [this] { refresh(); });
}

void NChatWindow::initPage(View page, int tab) {
    const auto channel = static_cast<ChatChannel>(tab);
    page.fillWith(channel == ChatChannel::Private ? "liaotian_siliao_0" : "liaotian_xitong_0");
    List<ChatLine>& lines = lines_[static_cast<size_t>(tab - 1)];
    lines = {page.view(listPlace), &layoutOf, {.newestLast = true}};
    if (channel == ChatChannel::Private)
        lines.whenEmpty(phrase("KV_Chat_No_Private"), phrase("KV_Chat_No_Private_More"));
    else
        lines.whenEmpty(phrase("KV_Chat_No_Lines"), phrase("KV_Chat_No_Lines_More"));
    if (channel != ChatChannel::Union) return;
    page.fillWith("liaotian_lianmeng_weijiaru");
    const std::vector<std::string> reasons = phrases("KV_Chat_Recommend_Text");
    for (size_t i = 0; i < reasons.size(); ++i)
        page.text("Panel" + std::to_string(i + 1) + "/TextArea", reasons[i]);
    page.onSafeClick(joinButton, [] { openWindow("UnionManager"); });
}

void NChatWindow::tabChosen(int tab, int) {
    unread_[static_cast<size_t>(tab - 1)] = 0;
    if (channel() == ChatChannel::Private && partner_.uid.empty())
        if (const auto lines = ChatModel->linesIn(channel()); !lines.empty())
            partner_ = {lines.back().uid, lines.back().name, lines.back().vip};
    refresh();
}

bool NChatWindow::canTalk() const { return channel() != ChatChannel::Union || UnionData->isMember(); }

void NChatWindow::refresh() {
    for (size_t i = 0; i < unread_.size(); ++i) setTabTip(static_cast<int>(i + 1), unread_[i]);
    show(bar, canTalk());
    if (channel() == ChatChannel::Union) {
        page(tab()).show(listPlace, canTalk());
        page(tab()).show(recommendation, !canTalk());
    }
    if (channel() == ChatChannel::Private) showPartner();
    if (canTalk()) showLines();
    giveBack();
}

// A line that didn't reach the server comes back into the field, unless the player has typed something new
// there. If it turns out that the server heard it after all, it leaves the field again. Of several lines,
// each comes when the player is done with the one before.
void NChatWindow::giveBack() {
    if (typing_ || get<engine::TextField>(field).composing()) return;
    const std::vector<ChatLine> unheard = ChatModel->unheard(channel(), partner_.uid);
    const ChatLine next = unheard.empty() ? ChatLine() : unheard.front();
    const std::string typed = textOf(field);
    if (next.chatId == back_.chatId || (!typed.empty() && typed != back_.text)) return;
    text(field, next.text);
    back_ = next;
    backSince_ = host::getTimer();
    if (!next.text.empty()) get(sendButton).comeAnew();
}

// Neither a tap nor a key can mean a line that has come back just now.
bool NChatWindow::isBackUnread() const {
    return !back_.text.empty() && host::getTimer() - backSince_ < pause;
}

// Lost lines don't get between those that he types one after the other.
void NChatWindow::type() {
    typing_ = setTimeout(
        [this] {
            typing_.reset();
            giveBack();
        },
        pause);
}

void NChatWindow::showLines() {
    lines_[static_cast<size_t>(tab() - 1)].show(
        ChatModel->linesIn(channel()), [this](ListRow row, const ChatLine& line) {
            if (line.kind == ChatLine::Kind::System) {
                row.text("text", phrase("KV_Chat_Said", speakerOf(line), wordsOf(line)));
                return row.growWith("text");
            }
            row.text("channel", nameOf(line.channel));
            row.textColor("channel", colorOf(line.channel));
            // A private line names two lords ("Me to Ann"), and the sign could belong to either.
            showVip(row, channel() == ChatChannel::Private ? 0 : line.vip);
            row.text("name", speakerOf(line));
            row.flow("head", 8);
            row.text("time", timeOfDay(line.time));
            row.text("text", wordsOf(line));
            if (line.kind == ChatLine::Kind::Share) row.textColor("text", "leaf700");
            row.growWith("text");
            const bool leadsOn = !line.isMine || line.kind == ChatLine::Kind::Share;
            row.root().setTouchable(leadsOn);
            if (leadsOn) row.onClick("", [this, line] { tap(line); });
        });
}

void NChatWindow::showPartner() const {
    const View row = page(tab()).view("partner");
    row.root().setVisible(!partner_.uid.empty());
    showVip(row, partner_.vip);
    row.text("name", partner_.name);
    page(tab()).flow("partner", 8);
}

void NChatWindow::chatWith(const ChatPartner& partner) {
    partner_ = partner;
    changeTabWithIndex(static_cast<int>(ChatChannel::Private));
    refresh();
}

void NChatWindow::hear(const ChatLine& line) {
    if (line.channel != channel() && line.isNews && !line.isMine)
        ++unread_[static_cast<size_t>(line.channel) - 1];
    // The first lord who writes becomes the partner; after that only the player chooses another. A partner's
    // own line may bring his new name.
    const bool isPartner = partner_.uid.empty() || partner_.uid == line.uid;
    if (line.channel == ChatChannel::Private && !line.isMine && isPartner)
        partner_ = {line.uid, line.name, line.vip};
}

void NChatWindow::say() {
    const std::string said = textOf(field);
    // The empty field needs no explanation once the player has sent a line: he has probably tapped twice.
    if (trim(said).empty()) return hasSaid_ ? void() : void(AlertMsg->showDialog("liaotian_null"));
    if (channel() == ChatChannel::Private && partner_.uid.empty())
        return void(AlertMsg->showDialog("liaotian_no_target"));
    // Nor does the second tap mean the line that has come back into the field after the first.
    const double now = host::getTimer(), before = std::exchange(lastTap_, now);
    if (said == back_.text && now - before < doubleTap) return;
    if (!ChatModel->say(channel(), said, partner_)) return;
    hasSaid_ = true;
    ChatModel->forget(std::exchange(back_, {}).chatId);
    text(field, "");
    giveBack();
}

void NChatWindow::tap(const ChatLine& line) {
    if (channel() == ChatChannel::Private && line.uid == partner_.uid) return;
    if (line.kind == ChatLine::Kind::Share) {
        pb::SceLoadShareData request;
        request.set_infotype(line.infoType);
        request.set_shareid(line.shareId);
        questions_.send(request);
        return;
    }
    pb::SceLoadUserInfo request;
    request.set_uid(line.uid);
    questions_.send(request, 0, [uid = line.uid](const pb::SseLoadUserInfo& told) {
        pb::SseLoadUserInfo lord = told;
        lord.set_uid(uid);
        open<ChatAlertWindow>(lord);
    });
}

const NamedWindow named("NChatWindow", opens<NChatWindow>);

}  // namespace korvalt
