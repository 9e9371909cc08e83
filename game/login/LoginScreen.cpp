#include "game/login/LoginScreen.h"

#include "base/Language.h"
#include "base/Sound.h"
#include "base/Timers.h"
#include "game/login/ChangeAccountWindow.h"
#include "game/login/Scenery.h"
#include "game/login/ServerListWindow.h"
#include "host/Settings.h"
#include "net/ConnectServerManager.h"
#include "net/Events.h"
#include "net/IODefines.h"
#include "net/LoginData.h"
#include "net/LoginServer.h"
#include "net/PlatformManager.h"
#include "net/PlatformUtils.h"
#include "net/ServerData.h"
#include "net/Transport.h"
#include "ui/AlertMsg.h"
#include "ui/DialogManager.h"

namespace korvalt {
namespace {

constexpr const char *enterButton = "TextButton_jinru", *regionButton = "TextButton_xuanze",
                     *accountButton = "TextButton_denglu", *registerButton = "TextButton_zhuce",
                     *storeButton = "Button_yyb", *otherAccountButton = "Button_facebook";

// Milliseconds. The player's whole state may take longer than one answer.
constexpr double longestAnswer = 6000, longestState = 25000;
// While the app store answers, the button for entering is disabled, but not for longer than this: the store
// may have to ask for a password, and its answer may get lost.
constexpr double untilNextTry = 10'000;

// Where messages hang: below the painted name of the game.
constexpr float belowName = 200;

}  // namespace

LoginScreen::LoginScreen(bool first)
    : Dialog("dengluloading_1", {.motion = Motion::None, .veil = false, .messagesAt = belowName}) {
    auto& scenery = root().add(std::make_unique<Scenery>(), -1);
    scenery.setSize(root().size());
    scenery.showTitle(first ? Scenery::Title::FliesIn : Scenery::Title::Stands);
    playBackgroundMusic("sound/piantou.mp3");
    playEffect("sound/logo.mp3");

    text("Label_banben", phrase("KV_VERSION", IODefines->scriptVersion));
    show(storeButton, PlatformManager->currentPlatform().buttons().storePage);
    onClick(storeButton, [] { PlatformManager->currentPlatform().openUrl(host::settings().storePage); });
    get(enterButton).onClick([this] { preLogin(); });
    get(regionButton).onClick([this] { chooseRegion(); });
    onClick(accountButton, [this] { changeAccount(); });
    onClick(registerButton, [this] { bindAccount(); });
    listenToTaps();

    watch(loginResult, [this](LoginResult result) {
        if (result.pass) return handleLoginTimeout(longestState);
        timeout_.reset();
        Login->showLoading(false);
    });
    // The login server has answered, or the game server is there: the next answer gets its own time.
    const auto goOn = [this] {
        if (timeout_) handleLoginTimeout(longestAnswer);
    };
    watch(connecting, goOn);
    watch(Transport->opened, goOn);
    requestLoginInfo();
}

void LoginScreen::closeCallback() {
    timeout_.reset();
    identityLate_.reset();
    entryLate_.reset();
    Login->showLoading(false);
    PlatformManager->clearLoginWindow();
}

void LoginScreen::showButtons(bool shown) {
    showsButtons_ = shown;
    show("layerBottom_jinru", shown);
    const auto offered = PlatformManager->currentPlatform().buttons();
    show(accountButton, shown && offered.accounts);
    const bool registers = registers_.value_or(offered.registers);
    show(registerButton, shown && registers);
    // A single button stands in the middle.
    const bool hasNeighbour = registers || offered.storePage;
    Widget& account = get(accountButton);
    const float width = account.size().width, left = 120, middle = (root().size().width - width) / 2;
    account.setPosition((hasNeighbour ? left : middle) + account.anchor().x * width, account.position().y);
}

void LoginScreen::adapt(const LoginLook& look) {
    if (look.registers) registers_ = look.registers;
    if (look.shines) show("shine", *look.shines);
    if (look.otherAccount) {
        show(otherAccountButton);
        onClick(otherAccountButton, look.otherAccount);
    }
    showButtons(showsButtons_);
}

// --- who the player is ---

void LoginScreen::requestLoginInfo() {
    showButtons(false);
    show("loadingPanel");
    text("loadingPanel/textField", phrase("KV_LOADING_TXT"));
    identityLate_ = setTimeout([this] { text("loadingPanel/textField", phrase("KV_LOGIN_STILL_TRYING")); },
                               longestAnswer);
    PlatformManager->getLoginInfo(whileOpen([this](const LoginAnswer& info) {
        identityLate_.reset();
        hide("loadingPanel");
        showButtons(true);
        takeIdentity(info);
    }));
}

void LoginScreen::takeIdentity(const LoginAnswer& info) {
    openid_ = info.text("openid");
    isBind_ = info.number("bind") == 1;
    account_ = LoginData->getAccount(openid_).value_or(Account());
    regionChosen_ = false;
    region_ = info.number("latest");
    if (region_ == 0) region_ = LoginData->getRegion(openid_);
    if (region_ == 0) region_ = info.number("region");
    if (!ServerData->hasRegion(region_)) region_ = ServerData->getDefaultRegion();
    updateView();
}

void LoginScreen::updateView() {
    const bool guest = account_.act.empty();
    text("Label_huanying", guest ? phrase("KV_LOGIN_GEUST_WECOME") : phrase("KV_LOGIN_WECOME", account_.act));
    text(accountButton, phrase(guest ? "KV_LOGIN_ACCOUNT" : "KV_LOGIN_CHG_ACCOUNT"));
    text(registerButton, phrase(isSaved() ? "KV_REGISTER_TITLE" : "KV_BIND_ACCOUNT"));
    text(regionButton, ServerData->getRegionName(region_));
}

void LoginScreen::changeAccount() {
    taps_ = 0;
    wrongTap_ = false;
    leaveCity([this] {
        PlatformManager->currentPlatform().switchAccount(
            whileOpen([this](const LoginAnswer& answer) { changeAccountCallback(answer); }));
    });
}

void LoginScreen::leaveCity(std::function<void()> leave) {
    const bool findsBack = !account_.act.empty() || !LoginData->hasCity(openid_);
    if (findsBack) return leave();
    ask(isSaved() ? "KV_LOGIN_LEAVES_SAVED" : "KV_LOGIN_LEAVES_CITY",
        {.ok = std::move(leave), .destroys = true});
}

void LoginScreen::changeAccountCallback(const LoginAnswer& answer) {
    if (answer.text("isSuperUser") == "true") {
        account_ = {answer.text("openid"), answer.text("act"), answer.text("pwd")};
        return doLogin(openid_, region_);
    }
    const int chosen = regionChosen_ ? region_ : 0;
    takeIdentity(answer);
    if (chosen == 0) return;
    region_ = chosen;
    updateView();
}

void LoginScreen::bindAccount() {
    const auto registerFor = [this](LoginScreens::Bind bind) {
        PlatformManager->currentPlatform().bindAccount(
            bind, openid_, whileOpen([this, bind](const Account& account) {
                if (bind == LoginScreens::Bind::NewIdentity) changeAccountCallback(LoginData->identity());
                if (openid_ != account.openid) return;  // the player has changed his identity meanwhile
                account_ = account;
                isBind_ = true;
                updateView();
            }));
    };
    if (!isSaved()) return registerFor(LoginScreens::Bind::ThisIdentity);
    leaveCity([registerFor] { registerFor(LoginScreens::Bind::NewIdentity); });
}

void LoginScreen::chooseRegion() {
    playEffect("sound/3.mp3");
    korvalt::open<ServerListWindow>(region_, whileOpen([this](int region) {
                                        region_ = region;
                                        regionChosen_ = true;
                                        updateView();
                                    }));
}

// --- the way in ---

void LoginScreen::preLogin() {
    if (isSuperUser()) return doLogin(openid_, region_);
    get(enterButton).setEnabled(false);
    entryLate_ = setTimeout([this] { get(enterButton).setEnabled(true); }, untilNextTry);
    PlatformManager->currentPlatform().preLogin(
        openid_, region_, whileOpen([this](const std::string& openid, int region, bool ok) {
            entryLate_.reset();
            get(enterButton).setEnabled(true);
            if (ok) doLogin(openid, region);
        }));
}

void LoginScreen::doLogin(const std::string& openid, int region) {
    playEffect("sound/3.mp3");
    Login->showLoading(true);
    const auto connect = [this, openid, region] {
        if (isSuperUser()) return ConnectServerManager->connectAsDeveloper(openid, region);
        handleLoginTimeout(longestAnswer);
        ConnectServerManager->connectLoginServer(openid, region);
    };
    // Connects only after the film, under which the player would see nothing of it.
    PlatformUtils->playMp4(openid, whileOpen(connect));
}

void LoginScreen::waitForEntry() {
    Login->showLoading(true);
    handleLoginTimeout(longestAnswer);
}

void LoginScreen::handleLoginTimeout(double milliseconds) {
    timeout_ = setTimeout(
        [] {
            ConnectServerManager->login();
            AlertMsg->showFloatMsg(phrase("SocketCloseReconnectFailedTip"));
        },
        milliseconds);
}

// --- developers ---

bool LoginScreen::isSuperUser() const { return LoginValues::isSuperUser(account_.act, account_.pwd); }

void LoginScreen::listenToTaps() {
    for (const char panel : host::settings().developerTaps)
        get(std::string("Panel") + panel).onClick([this, panel] { tapped(panel); });
}

void LoginScreen::tapped(char panel) {
    const std::string& order = host::settings().developerTaps;
    const size_t place = order.find(panel), last = order.size() - 1;
    if (place == 0)
        taps_ = std::max<size_t>(taps_, 1);
    else if (place < last && taps_ == place)
        ++taps_;
    else if (place < last)
        wrongTap_ = true;
    else if (!wrongTap_ && taps_ == last)
        korvalt::open<ChangeAccountWindow>(ChangeAccountWindow::forDevelopers);
}

}  // namespace korvalt
