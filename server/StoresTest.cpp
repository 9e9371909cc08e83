/*
 * Plays the part of the app stores against a local server, with tokens, receipts and reports made
 * by the helpers for tests. The tests follow a store's account from its login, through the binding
 * of a guest, to payments by report, receipt or order. They check the codes that come back and
 * also the state behind them, such as gems, so that a refusal with a side effect is noticed. Some
 * stop and start the server in between, to show that bindings and orders outlast it.
 */
#include "server/testing/Stores.h"

#include <gmock/gmock.h>

#include "host/Files.h"
#include "host/testing/TestFolders.h"
#include "protocol/pay.pb.h"
#include "server/testing/Client.h"
#include "server/testing/LocalServer.h"

namespace korvalt::server {
namespace {

using nlohmann::json;

// Members are constructed in the order written and destroyed in reverse: the client needs the
// address of the server, and the folders outlive both.
class StoresTest : public testing::Test {
protected:
    json identify(const host::Query& query) { return client.ask("index.game", query); }
    // Gives only the code in "ret": 0 when the account is bound, another number for each kind of
    // refusal.
    int bind(const std::string& openid, const std::string& account, const std::string& token) {
        return client.ask(
            "GOOGLE/bind.game",
            {{"platform", "GOOGLE"}, {"openid", openid}, {"act", account}, {"token", token}})["ret"];
    }
    // The uid of a new lord.
    std::string found(const std::string& name) {
        client.logIn(name);
        // Skips the "a," in front and takes the 17 characters of the id; the last test in this
        // file builds the same text from its pieces.
        return client.authentication.substr(2, 17);
    }
    int gemsOf(const std::string& name) { return server->player(name).user().gem(); }

    const host::TestFolders folders;
    LocalServer server;
    Client client{server.address()};
};

TEST_F(StoresTest, EachStoreAccountIsOnePlayerWhomOnlyTheStoreLetsIn) {
    // What a login at each store sends and gets back: "more" goes along with the credential,
    // "details" must be in the answer. Where "more" is empty, the token alone tells whose account
    // it is.
    const struct {
        const char *build, *store;
        std::string credential;
        host::Query more;
        json details;
    } cases[] = {
        {"GOOGLE_ZOQ", "GOOGLE", "token", {{"uid", "7"}}, {}},
        {"91", "91", "sessionid", {{"uin", "7"}, {"mac", "91_7"}}, {}},
        {"91android", "91A", "sessionId", {{"uin", "7"}}, {}},
        {"KY", "KY", "tokenkey", {}, {{"username", "7"}}},
        {"PP", "PP", "token", {}, {}},
        {"DK", "DK", "session", {{"uid", "7"}}, {}},
        {"360", "360", "authorizationCode", {}, {{"mac", "360_7"}, {"name", "7"}}},
        {"HW", "HW", "access_token", {}, {}},
        {"TX", "TX", "access_token", {{"mac", "7"}}, {}},
        {"MI", "MI", "session", {{"uid", "7"}}, {}},
        {"UC", "UC", "sid", {}, {{"mac", "UC_7"}}},
        {"WDJ", "WDJ", "token", {{"uid", "7"}, {"mac", "WDJ_7"}}, {}},
    };
    std::set<std::string> players;
    for (const auto& [build, store, credential, more, details] : cases) {
        SCOPED_TRACE(build);
        const auto enter = [&](const std::string& token) {
            host::Query query = more;
            // Platform and credential differ by store, so they are put in front of the parameters
            // that the case adds.
            query.insert(query.begin(), {{"platform", store}, {credential, token}});
            return identify(query);
        };
        const json answer = enter(storeToken(build, "7"));
        ASSERT_EQ(answer["ret"], 0);
        EXPECT_EQ(enter(storeToken(build, "7"))["openid"], answer["openid"]);
        // The account is called "7" at every store, so a repeated openid would mean that two
        // stores share a player.
        EXPECT_TRUE(players.insert(answer["openid"]).second);
        for (const auto& [name, value] : details.items()) EXPECT_EQ(answer[name], value);

        const std::string forged = storeToken(build, "7") + "0";
        // Refused are a token with a character too many, a bare id without a signature, an empty
        // token, and one that another store has issued.
        for (const std::string& token :
             {forged, std::string("7"), std::string(), storeToken("APPSTORE", "7")})
            EXPECT_EQ(enter(token)["ret"], 20) << token;
        // The query still names account 7 while the token is for 8. Stores without such a
        // parameter have nothing that could contradict the token, so they are left out.
        if (!more.empty()) {
            EXPECT_EQ(enter(storeToken(build, "8"))["ret"], 20) << "another's token";
        }
    }
    // DK wants a credential even if a device is named, while the next test enters GOOGLE as a
    // guest with the device alone.
    EXPECT_EQ(identify({{"platform", "DK"}, {"mac", "7"}})["ret"], 20);
    // These names have appeared above as ids or devices of store accounts. Sent without a
    // platform, they must lead to new players.
    for (const char* account : {"7", "91_7", "WDJ_7"})
        EXPECT_TRUE(players.insert(identify({{"mac", account}})["openid"]).second)
            << "a guest, not the owner";
}

TEST_F(StoresTest, AGuestTakesHisCityAlongToAnOutsideAccount) {
    const auto guestOf = [&](const std::string& device) {
        return identify({{"platform", "GOOGLE"}, {"mac", device}})["openid"].get<std::string>();
    };
    const std::string token = storeToken("GOOGLE", "7");
    // Enters with the store account each time, so that the openid shows who owns it at that
    // moment.
    const auto outside = [&] { return identify({{"platform", "GOOGLE"}, {"uid", "7"}, {"token", token}}); };
    found("Ann");  // on the device of that name
    found("Bell");
    const std::string ann = guestOf("Ann"), bell = guestOf("Bell");

    EXPECT_NE(outside()["openid"], ann) << "has only looked in, and founded nothing";
    // The codes tell the reasons apart: 10 for credentials that are missing or belong to another
    // account, 11 for an unknown player.
    EXPECT_EQ(bind(ann, "", ""), 10);
    EXPECT_EQ(bind(ann, "7", storeToken("GOOGLE", "8")), 10);
    EXPECT_EQ(bind("nobody", "7", token), 11);
    EXPECT_EQ(bind(ann, "7", token), 0);
    EXPECT_EQ(outside()["openid"], ann);
    EXPECT_EQ(outside()["bind"], 1);
    // These two need the binding above: 14 is for a player who already has another account, 15 for
    // an account that already has another player.
    EXPECT_EQ(bind(ann, "8", storeToken("GOOGLE", "8")), 14);
    EXPECT_EQ(bind(bell, "7", token), 15);

    // The binding has to be read back after a restart, and the device must still lead to the same
    // city.
    server.stop();
    server.start();
    EXPECT_EQ(outside()["openid"], ann);
    EXPECT_EQ(guestOf("Ann"), ann);
}

TEST_F(StoresTest, EachPaymentArrivesOnceWithTheOneWhoHasPaid) {
    const std::string ann = found("Ann"), bell = found("Bell");
    const int begin = gemsOf("Ann");
    const auto report = [&](const std::string& build, const StorePurchase& purchase) {
        return client.ask(reportPath(build), reportOf(build, purchase));
    };
    // APPSTORE, PP and TX are paid by receipts or orders, which the next test covers.
    for (const char* build :
         {"GOOGLE_TOLVANER", "91", "91android", "KY", "DK", "360", "HW", "MI", "UC", "WDJ"}) {
        SCOPED_TRACE(build);
        const int before = gemsOf("Ann");
        // Each store reports the same order "1" and each succeeds the first time, so orders are
        // told apart by store as well.
        const StorePurchase purchase{"1", "10004", ann, "60"};
        EXPECT_EQ(report(build, purchase), (json{{"msg", "SUCCESS"}, {"id", "1"}}));
        EXPECT_GT(gemsOf("Ann"), before);
        EXPECT_EQ(report(build, purchase), (json{{"msg", "ERROR_REPEAT"}, {"id", "1"}}));
        // An order that is used up stays so even when it names another player; Bell's gems are
        // compared after the loop.
        EXPECT_EQ(report(build, {"1", "10004", bell, "60"})["msg"], "ERROR_REPEAT");
    }
    EXPECT_EQ(gemsOf("Bell"), begin);

    const int before = gemsOf("Ann");
    // One thing is wrong in each: the price, the product, the player, and the missing order. Order
    // "2" hasn't been paid before, so none of them can fail as a repeat.
    for (const StorePurchase& wrong : {StorePurchase{"2", "10004", ann, "0.6"},
                                       {"2", "1", ann, ""},
                                       {"2", "10004", "nobody", "60"},
                                       {"", "10004", ann, "60"}})
        EXPECT_EQ(report("DK", wrong)["msg"], "ERROR_INVALID") << purchaseData(wrong);
    // A report signed for HW is sent to DK, and after it one without any signature.
    host::Query forged = reportOf("HW", {"2", "10004", ann, "60"});
    EXPECT_EQ(client.ask("DK/payCallback.game", forged)["msg"], "ERROR_INVALID");
    EXPECT_EQ(client.ask("DK/payCallback.game", {{"uid", ann}, {"itemid", "10004"}})["msg"], "ERROR_INVALID");
    EXPECT_EQ(gemsOf("Ann"), before);
}

TEST_F(StoresTest, ReceiptsAndOrdersToo) {
    const std::string ann = found("Ann"), bell = found("Bell");
    const int begin = gemsOf("Ann");
    // The price is "1" throughout and still one call succeeds, so here it is the receipt that
    // counts.
    const auto send = [&](const std::string& uid, const std::string& product, const std::string& receipt) {
        const host::Query query = {{"uid", uid}, {"itemid", product}, {"receipt", receipt}, {"price", "1"}};
        return client.ask("APPSTORE/payCallback.game", query)["msg"];
    };
    // The store's name for 40002.
    EXPECT_EQ(send(ann, "40005", storeReceipt("40005", "t1")), "SUCCESS");
    EXPECT_EQ(server->player("Ann").bundles().shoppingcar().at(0), 40002);
    // The receipt "t1" is used up, whoever sends it.
    EXPECT_EQ(send(bell, "40005", storeReceipt("40005", "t1")), "ERROR_REPEAT");
    // The receipt is for 10001 and can't buy 10005; the next one is no receipt at all, but a bare
    // name.
    EXPECT_EQ(send(ann, "10005", storeReceipt("10001", "t2")), "ERROR_INVALID");
    EXPECT_EQ(send(ann, "10001", "t2"), "ERROR_INVALID");

    const std::string token = storeToken("TX", "7");
    const host::Query pp = {{"uid", ann}, {"itemId", "10004"}, {"amount", "1"}};
    const host::Query tx = {
        {"uid", ann}, {"itemId", "10004"}, {"price", "1"}, {"mac", "7"}, {"openkey", token}};
    // The query for PP lacks "mac" and "openkey", which TX needs.
    EXPECT_EQ(client.ask("TX/payOrder.game", pp)["ret"], 1018) << "not logged in at the store";
    EXPECT_EQ(client.ask("PP/payOrder.game", {{"uid", ann}, {"itemId", "1"}})["ret"], 10);
    const json forTx = client.ask("TX/payOrder.game", tx), forPp = client.ask("PP/payOrder.game", pp);
    const std::string params = forTx["url_params"];
    // The query said price 1, but the order carries the server's own price of 60.
    ASSERT_THAT(params, testing::MatchesRegex("order=[0-9a-f]+&price=60"));
    // Orders have to outlast a restart between the order and its payment.
    server.stop();
    server.start();
    // "order=" has 6 characters: in "order=ab12&price=60" the '&' is at 10, so 10 - 6 = 4
    // characters are taken.
    for (const auto& [build, order] : {std::pair<std::string, std::string>("PP", forPp["billno"]),
                                       {"TX", params.substr(6, params.find('&') - 6)}}) {
        // Names neither player nor product, so the server must know both from the order.
        const auto pay = [&](const std::string& price) {
            return client.ask(reportPath(build), reportOf(build, {.order = order, .price = price}))["msg"];
        };
        const int before = gemsOf("Ann");
        // A wrong price must leave the order open, or else the right one couldn't succeed after
        // it.
        EXPECT_EQ(pay("1"), "ERROR_INVALID");
        EXPECT_EQ(pay("60"), "SUCCESS");
        EXPECT_GT(gemsOf("Ann"), before);
        EXPECT_EQ(pay("60"), "ERROR_REPEAT");
    }
    EXPECT_EQ(gemsOf("Bell"), begin);

    const auto sizeOfFile = [] { return host::readFile("server/payments.txt").value().size(); };
    std::size_t size = 0;
    for (int i = 0; i < 40; ++i) {
        client.ask("PP/payOrder.game", pp);
        // Measured after 21 orders; the 19 that follow must not make the file longer.
        if (i == 20) size = sizeOfFile();
    }
    EXPECT_EQ(sizeOfFile(), size) << "orders that nobody pays don't pile up";
}

TEST_F(StoresTest, OnlyWithoutAStoreThePayCheckCountsAsPaid) {
    client.logIn("Ann");
    // Builds for which storeOfBuild gives "".
    const std::vector<std::string> own = {"", "local", "ZOQ"};
    for (const std::string build : {"", "local", "ZOQ", "GOOGLE_ZOQ", "GOOGLE_QYX", "APPSTORE", "91",
                                    "91android", "KY", "PP", "DK", "360", "HW", "TX", "MI", "UC", "WDJ"}) {
        // The build is told at the login, so each one needs a new login, a new secret and a new
        // connection.
        const json role =
            client.ask("login.game", {{"openid", client.openid}, {"region", "1"}, {"platform", build}});
        client.authentication =
            "a," + std::string(role["id"]) + "," + std::string(role["secret"]) + ",1.0.0.0";
        client.connect();
        const int before = gemsOf("Ann");
        pb::SceClientUserPayCheck check;
        check.set_payid(10002);
        client.send(check);
        // The result is 0 for every build; only the gems show whether it counted as paid.
        EXPECT_EQ(client.next<pb::SseClientUserPayCheck>().result(), 0);
        EXPECT_EQ(gemsOf("Ann") > before, std::ranges::count(own, build) > 0) << build;
    }
}

}  // namespace
}  // namespace korvalt::server
