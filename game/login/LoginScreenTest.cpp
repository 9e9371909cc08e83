/*
 * Plays the login screen through its named widgets, by tapping and typing, and checks the texts
 * that it shows and the requests that the login server hears. Most tests begin with identify(),
 * which answers the question who the player is; later requests are answered by hand through
 * loginServer.answer(), whose result tells whether a request still took the answer. A test that
 * needs another player forgets the identity and logs in anew before it calls identify() again. The
 * expected texts are looked up by their keys, so they don't depend on the wording.
 */
#include "game/testing/LoginScreenTest.h"

#include "base/LocalStore.h"
#include "game/login/SelectLanguageWindow.h"
#include "net/IODefines.h"
#include "net/LoginData.h"

namespace korvalt {
namespace {

using testing::AllOf;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::Ne;
using testing::StartsWith;

// The cases go down the order of precedence. A latest region of 5 beats the proposed 4; with
// latest 0, the region 3 stored for this openid beats the proposed 4; with neither, the proposal
// counts; and a latest region of 99 with nothing else to go by ends at region 1.
TEST_F(LoginScreenTest, ProposesTheRegionPlayedLast) {
    const struct {
        const char* identity;
        const char* region;
    } cases[] = {
        {R"({"ret":0,"openid":"a","latest":5,"region":4})", "KV_CHINA_5"},
        {R"({"ret":0,"openid":"played","latest":0,"region":4})", "KV_CHINA_3"},
        {R"({"ret":0,"openid":"a","region":4})", "KV_CHINA_4"},
        {R"({"ret":0,"openid":"a","latest":99})", "KV_CHINA_1"},
    };
    // Only this openid gets a stored region, so the other cases can't end at 3 by way of it.
    LoginData->putRegion("played", 3);
    for (const auto& [identity, region] : cases) {
        LoginData->forgetIdentity();
        ConnectServerManager->login();
        identify(identity);
        EXPECT_EQ(textOf("TextButton_xuanze"), phrase(region)) << identity;
    }
    tap("TextButton_xuanze");
    tap("TextButton_1_Clone");  // the last one
    EXPECT_EQ(textOf("TextButton_xuanze"), phrase("KV_CHINA_7"));
    // Without this, the earlier questions for the identity would be in the list, and ElementsAre
    // accepts exactly one request.
    loginServer.heard.clear();
    enter();
    EXPECT_THAT(loginServer.heard, ElementsAre(StartsWith("login.game openid=a&region=7&")));
}

TEST_F(LoginScreenTest, AGuestGetsAnAccountForTheCity) {
    identify(R"({"ret":0,"openid":"guest"})");
    tap("TextButton_zhuce");
    // Each row fails at a later check than the one before. Two blanks are trimmed to an empty
    // name, the second name has thirteen letters where twelve are allowed, and the third has two
    // different passwords. In the last row " " and "" are equal once trimmed, so they pass the
    // comparison and fail as an empty password.
    const struct {
        const char *name, *password, *again, *told;
    } mistakes[] = {
        {"  ", "x", "x", "KV_SETTING_INVALID_EMAIL_TIP"},
        {"abcdefghijklm", "x", "x", "KV_MAX_ACCOUNT_NAME_LEN"},
        {"ada", "x", "y", "KV_LOGIN_PWD_ERROR"},
        {"ada", " ", "", "KV_LOGIN_PWD_ERROR_1"},
    };
    // A mistake is told before the button is disabled or anything is sent, so the same window
    // takes the next row.
    for (const auto& [name, password, again, told] : mistakes) {
        typeAccount(name, password, again);
        EXPECT_EQ(textOf("message"), phrase(told));
        tap("queding");
    }
    // Blanks are ignored, here as at the login.
    typeAccount("a da", "p w", "pw");
    // The openid is still "guest", because the window binds the account to the present identity
    // and asks for no new one.
    EXPECT_EQ(loginServer.heard.back(), "bind.game openid=guest&act=ada&pwd=pw&inviterId=");
    // A second request would make a slow server say that the account is taken.
    pilot.wait(2);
    EXPECT_FALSE(pilot.get<Widget>("TextButton_quedin").enabled());
    loginServer.answer(R"({"ret":0})");
    pilot.wait(0.5f);
    tap("queding");
    EXPECT_EQ(textOf("Label_huanying"), phrase("KV_LOGIN_WECOME", "ada"));
    EXPECT_EQ(LoginData->getAccount("guest")->pwd, "pw");

    // The next account gets a new guest, and only one however often its name is refused.
    tap("TextButton_zhuce");
    // The guest has an account now, so the window starts without an openid. It first asks
    // index.game for a new guest, which identify() answers, and only then sends bind.game.
    typeAccount("bo");
    identify(R"({"ret":0,"openid":"other"})");
    for (const char* name : {"bo", "bo2"}) {
        EXPECT_THAT(loginServer.heard.back(),
                    StartsWith("bind.game openid=other&act=" + std::string(name) + "&"));
        // After a refusal the window keeps the new guest's openid and enables its button. The
        // second name therefore goes straight to bind.game with "other", without another
        // index.game.
        loginServer.answer(R"({"ret":"14"})");
        pilot.wait(0.5f);
        tap("queding");
        typeAccount("bo2");
    }
}

TEST_F(LoginScreenTest, WarnsGuestsBeforeTheyLoseTheirCity) {
    identify(R"({"ret":0,"openid":"bound elsewhere","bind":1})");
    EXPECT_EQ(textOf("TextButton_zhuce"), phrase("KV_REGISTER_TITLE")) << "there is nothing left to save";
    // The first guest has a city and no account, so a login would leave the city behind. The
    // second one's city is bound, but this device knows no account for it, so a registration
    // brings the other warning.
    const struct {
        const char *identity, *button, *told, *opened;
    } cases[] = {
        {R"({"ret":0,"openid":"a","latest":1})", "TextButton_denglu", "KV_LOGIN_LEAVES_CITY",
         "denglu_zhanghao_1"},
        {R"({"ret":0,"openid":"b","latest":1,"bind":1})", "TextButton_zhuce", "KV_LOGIN_LEAVES_SAVED",
         "denglu_zhuce_1"},
    };
    for (const auto& [identity, button, told, opened] : cases) {
        LoginData->forgetIdentity();
        ConnectServerManager->login();
        identify(identity);
        tap(button);
        EXPECT_EQ(textOf("message"), phrase(told));
        // The window may open only after the question is confirmed, not behind it.
        EXPECT_FALSE(pilot.sees(opened));
        tap("queding");
        EXPECT_TRUE(pilot.sees(opened));
    }
}

TEST_F(LoginScreenTest, CancellingARegistrationKeepsThePlayersIdentity) {
    const auto isGuest = [this] {
        // Both are checked, since the stored openid and the greeting could come apart if an answer
        // changed only one of them.
        return LoginData->lastOpenid() == "guest" &&
               textOf("Label_huanying") == phrase("KV_LOGIN_GEUST_WECOME");
    };
    identify(R"({"ret":0,"openid":"guest"})");
    tap("TextButton_denglu");
    View(pilot.get<Widget>("denglu_zhanghao_1")).text("TextField_Clone", "a da");
    View(pilot.get<Widget>("denglu_zhanghao_1")).text("TextField", "pw");
    tap("TextButton_denglu");
    EXPECT_EQ(loginServer.heard.back(), "index.game act=ada&pwd=pw");
    tap("btnClose");
    // Closing the window dropped its request, so nobody takes the answer and the identity of "ada"
    // is never stored.
    EXPECT_FALSE(loginServer.answer(R"({"ret":0,"openid":"ada","latest":3})"));
    EXPECT_TRUE(isGuest());

    // Once the login server has been asked to save his city, it does so even if he cancels.
    tap("TextButton_zhuce");
    typeAccount("bo");
    tap("TextButton_quxiao");
    // For the present guest the window keeps the request alive beyond its own end, so this answer
    // is still taken.
    EXPECT_TRUE(loginServer.answer(R"({"ret":0})"));
    pilot.wait(0.5f);
    EXPECT_EQ(textOf("message"), phrase("KV_LOGIN_BIND_ACCOUNT_OK"));
    tap("queding");
    EXPECT_EQ(textOf("Label_huanying"), phrase("KV_LOGIN_WECOME", "bo"));

    // A new account that was refused, or not answered, changes nothing.
    for (const char* answer : {R"({"ret":14})", ""}) {
        // In the first round the name is refused with 14 and the window is cancelled afterwards;
        // in the second it is cancelled while bind.game is still waiting.
        tap("TextButton_zhuce");
        typeAccount("cy");
        // This answers index.game. The window sends bind.game from within the answer, so the next
        // answer belongs to that.
        EXPECT_TRUE(loginServer.answer(R"({"ret":0,"openid":"other"})"));
        if (*answer) loginServer.answer(answer);
        pilot.wait(0.5f);
        if (*answer) tap("queding");
        tap("TextButton_quxiao");
        // A success that comes after the window is closed. The request for a new guest ends with
        // the window, so "cy" must not replace "bo".
        loginServer.answer(R"({"ret":0})");
        EXPECT_EQ(textOf("Label_huanying"), phrase("KV_LOGIN_WECOME", "bo"));
        EXPECT_EQ(LoginData->lastOpenid(), "guest");
    }

    // The server may have made the cancelled account all the same. Then the next account needs another guest.
    tap("TextButton_zhuce");
    typeAccount("di");
    // Holds the whole index.game request with its mac, to compare it with the one that follows.
    const std::string guest = loginServer.heard.back();
    EXPECT_TRUE(loginServer.answer(R"({"ret":0,"openid":"other","bind":1})"));
    // Code 15 together with "bind":1 in the guest's own answer means that this guest already has
    // an account. The window then forgets the guest key and asks again, so the mac must differ,
    // and "di" is bound to "third".
    EXPECT_TRUE(loginServer.answer(R"({"ret":15})"));
    EXPECT_THAT(loginServer.heard.back(), AllOf(StartsWith("index.game mac="), Ne(guest)));
    EXPECT_TRUE(loginServer.answer(R"({"ret":0,"openid":"third"})"));
    EXPECT_THAT(loginServer.heard.back(), StartsWith("bind.game openid=third&act=di&"));
}

// The account was last in region 3. That region is proposed if the list was merely closed, but a
// region 7 that the player picked himself outlasts the change of account.
TEST_F(LoginScreenTest, OnlyAChoiceChoosesARegion) {
    for (const bool chooses : {false, true}) {
        LoginData->forgetIdentity();
        ConnectServerManager->login();
        identify(R"({"ret":0,"openid":"guest"})");
        tap("TextButton_xuanze");
        tap(chooses ? "TextButton_1_Clone" : "Button_guanbi");
        tap("TextButton_denglu");
        View(pilot.get<Widget>("denglu_zhanghao_1")).text("TextField_Clone", "ada");
        View(pilot.get<Widget>("denglu_zhanghao_1")).text("TextField", "pw");
        tap("TextButton_denglu");
        loginServer.answer(R"({"ret":0,"openid":"ada","latest":3})");
        pilot.wait(0.5f);
        EXPECT_EQ(textOf("TextButton_xuanze"), phrase(chooses ? "KV_CHINA_7" : "KV_CHINA_3"));
    }
}

TEST_F(LoginScreenTest, ButtonsWaitUntilThePlayerIsKnown) {
    identify(R"({"ret":0,"openid":"guest"})");
    enter();
    // Code 101 leads to the window where a new player types his name, and the buttons are hidden
    // meanwhile.
    loginServer.answer(R"({"ret":101})");
    pilot.wait(0.5f);
    pilot.type("tiName", "Ada");
    tap("TextButton_queren");
    pilot.wait(7);  // the login server takes too long, and all begins anew
    // The new login has to find out again who the player is. Until that is answered, the loading
    // panel is there and the buttons stay away, although the name window is gone.
    EXPECT_TRUE(pilot.sees("loadingPanel"));
    EXPECT_FALSE(pilot.sees("TextButton_jinru"));
    identify(R"({"ret":0,"openid":"guest"})");
    EXPECT_TRUE(pilot.sees("TextButton_jinru"));
}

TEST_F(LoginScreenTest, NothingHappensUnderTheFilm) {
    pilot.watchesFilms = true;
    identify(R"({"ret":0,"openid":"guest"})");
    for (const bool first : {true, false}) {
        loginServer.heard.clear();
        tap("TextButton_jinru");
        EXPECT_EQ(pilot.sees("video"), first);
        if (first) {
            // A tap that comes at once neither ends the film nor sends anything. Only the one
            // after half a second does, and login.game follows it.
            pilot.tap("video");  // a second tap on "Enter"
            EXPECT_THAT(loginServer.heard, IsEmpty());
            pilot.wait(0.5f);
            pilot.tap("video");
        }
        EXPECT_THAT(loginServer.heard, ElementsAre(StartsWith("login.game openid=guest&")));
        // The refusal ends this entry, so that the second round can log in anew and show that the
        // film isn't played again.
        loginServer.answer(R"({"ret":1})");
        ConnectServerManager->login();
        identify(R"({"ret":0,"openid":"guest"})");
    }
}

TEST_F(LoginScreenTest, ANewPlayerNeedsANameThatFits) {
    identify(R"({"ret":0,"openid":"guest"})");
    enter();
    loginServer.answer(R"({"ret":101})");
    pilot.wait(0.5f);
    // Thirteen characters are typed, but without the blank twelve remain, which just fit.
    pilot.type("tiName", "Ada Lovelace1");
    EXPECT_EQ(textOf("tiName"), "AdaLovelace1") << "names have no blanks";
    EXPECT_TRUE(pilot.get<Widget>("TextButton_queren").enabled());
    pilot.type("tiName", "2");
    EXPECT_FALSE(pilot.get<Widget>("TextButton_queren").enabled()) << "the name has thirteen letters";
    // Six Chinese characters and one letter are too long, although twelve Latin letters fit, so
    // the limit isn't a plain count of characters. Two of them and a letter are accepted below.
    View(pilot.get<Widget>("denglu_chuangjianjuese_1")).text("tiName", "阿达洛芙莱斯");
    pilot.type("tiName", "a");
    EXPECT_FALSE(pilot.get<Widget>("TextButton_queren").enabled());
    EXPECT_TRUE(pilot.sees("Label_tishi_len"));

    View(pilot.get<Widget>("denglu_chuangjianjuese_1")).text("tiName", "阿达");
    pilot.type("tiName", "a");
    tap("TextButton_queren");
    loginServer.answer(R"({"ret":204})");
    pilot.wait(3);
    EXPECT_TRUE(pilot.sees("Label_tishi")) << "the name is taken until another one is typed";
    pilot.type("tiName", "b");
    EXPECT_FALSE(pilot.sees("Label_tishi"));
}

TEST_F(LoginScreenTest, DevelopersEnterWithTheIdThatTheyType) {
    EXPECT_FALSE(LoginValues::isSuperUser("", "")) << "without settings nobody is a developer";
    host::settings().developerTaps = "3142";
    // Both orders tap the same four panels, so only the sequence can make the difference.
    for (const auto& [order, opens] : {std::pair("3412", false), std::pair("3142", true)}) {
        ConnectServerManager->login();
        identify(R"({"ret":0,"openid":"a"})");
        // Each digit names a panel: '3' taps Panel3.
        for (const char panel : std::string(order)) pilot.tap(std::string("Panel") + panel);
        pilot.wait(0.5f);
        EXPECT_EQ(pilot.sees("denglu_zhanghao_1"), opens) << order;
    }
    View(pilot.get<Widget>("denglu_zhanghao_1")).text("TextField_Clone", "42");
    View(pilot.get<Widget>("denglu_zhanghao_1")).text("TextField", "key");
    tap("TextButton_denglu");
    enter();
    loginServer.answer(R"({"ret":0,"id":"7","server":"localhost","port":"1","secret":"b","sid":"1"})");
    pilot.wait(0.8f);
    server.open();
    // The game server hears the typed id 42 and key, not the id 7 from the login server's answer.
    EXPECT_THAT(server.heard, testing::Contains(StartsWith("a,42,key,")));
}

class LoginGallery : public OnAllScreens<LoginScreenTest> {
protected:
    LoginGallery() : OnAllScreens("login") {}
};

TEST_P(LoginGallery, EveryWindow) {
    // The latest region gives the guest a city. Without it the login button would open the account
    // window at once, and there would be no warning to picture.
    identify(R"({"ret":0,"openid":"guest","latest":2})");
    pilot.tap("TextButton_xuanze");
    picture("regions", "server_china China (on) Region 1 Region 2 new Region 3 new");
    // No region has been played yet, so the window began at the tab of all regions. This goes to
    // the recent ones, whose list is empty.
    pilot.tap("Panel_biaoqian1/CheckBox_1");
    picture("regions_played", "You haven't entered a region yet");
    pilot.tap("Button_guanbi");
    pilot.wait(0.5f);
    pilot.tap("TextButton_denglu");
    picture("leaves");
    pilot.tap("queding");
    picture("account");
    pilot.tap("btnClose");
    pilot.wait(0.5f);
    pilot.tap("TextButton_zhuce");
    picture("register");
    pilot.tap("TextButton_quxiao");
    pilot.wait(0.5f);
    // Opened directly, since no button of the login is used to reach it here.
    open<SelectLanguageWindow>();
    picture("language", "server_britain English (on) server_china 简体中文");
}

INSTANTIATE_TEST_SUITE_P(Screens, LoginGallery, allScreens(), screenName);

}  // namespace
}  // namespace korvalt
