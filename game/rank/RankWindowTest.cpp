/*
 * Drives a real RankWindow and plays the server for it. A test reads from server.said what the
 * window asked for, sends a made-up page with answer(), and then checks the rows, the page number
 * and the next request. The number of rows depends on the screen, so the tests take it from
 * asked("length") and express ranks and totals in terms of it.
 */
#include "game/rank/RankWindow.h"

#include "game/challenge/CampaignData.h"
#include "game/rank/RankGeneralInfoWindow.h"
#include "game/testing/LordTest.h"
#include "protocol/rank.pb.h"
#include "state/UserData.h"

namespace korvalt {
namespace {

constexpr const char *firstButton = "Button_qianfan_zuiqian", *backButton = "Button_qianfan",
                     *nextButton = "Button_houfan", *lastButton = "Button_houfan_zuihou",
                     *number = "Label_yema", *frame = "icon_pinjie";

class RankWindowTest : public OnAllScreens<LordTest> {
protected:
    RankWindowTest() : OnAllScreens("rank") {
        // The game recognises the player's own row by this name, and answer() sends the same one.
        lord.mutable_user()->set_name("Aldous");
        tell(lord.user());
        window = open<RankWindow>();
        pilot.wait(0.5f);
    }

    void choose(int tab) {
        window->changeTabWithIndex(tab);
        pilot.wait(0.5f);
    }
    // The pages of all tabs have widgets of the same names, so a search must begin in the chosen
    // one.
    View page() const { return window->get("page_" + std::to_string(window->tab())); }
    ListPanel& list() const {
        // The list is expected as the first child of its place; if it weren't, the cast to a
        // reference would throw and fail the test.
        return dynamic_cast<ListPanel&>(*page().get("widgetPanel").children().front());
    }
    void tap(engine::Widget& widget) {
        pilot.tap(&widget);
        pilot.wait(1.5f);
    }
    void tap(const char* button) { tap(page().get(button)); }
    // Finds the first mention of the field in the request's text, skips two characters behind the
    // name and reads a number. A field that isn't there counts as 0.
    int asked(const char* field) const {
        const auto found = server.said.find(field);
        return found == std::string::npos ? 0 : std::stoi(server.said.substr(found + std::strlen(field) + 2));
    }

    // Answers with lords from that place on. The player's own row follows, if his rank isn't among theirs.
    template <class Ranking, class Fill>
    void answer(int start, int length, int num, int own, Fill fill) {
        // Names are the keys of the rows and must differ, so each further round of five adds an
        // "i": rank 7 gives "Thornefeld" and one "i".
        constexpr const char* names[] = {"Rowan", "Wilhelmina Blackwater", "Thornefeld", "Isolde",
                                         "Ravenmoor"};
        Ranking ranking;
        ranking.set_num(num);
        const auto add = [&](int rank, const std::string& name) {
            auto& item = *ranking.add_rankitem();
            item.set_rank(rank);
            item.set_name(name);
            fill(item);
        };
        // Ranks count from 0 here. The loop stops at num, so the last page may be short: from 9
        // with length 3 and 10 lords, only rank 9 is sent.
        for (int rank = start; rank < std::min(start + length, num); ++rank)
            add(rank, rank == own ? "Aldous" : names[rank % std::size(names)] + std::string(rank / 5, 'i'));
        // An own rank of -1 is outside too, so his row is added without a rank.
        if (own < start || own >= start + length) add(own, "Aldous");
        server.send(ranking);
        pilot.wait(0.2f);
    }
    void answerPower(int start, int num, int own) {
        answer<pb::SseRankPower>(start, asked("length"), num, own, [&](auto& item) {
            // Falls with the square of the rank, which gives numbers of different lengths:
            // 98,765,432, then 49,382,716, then 19,753,086.
            item.set_power(item.rank() < 0 ? 0 : 98'765'432 / (1 + item.rank() * item.rank()));
            // Every third lord, beginning with rank 1, has no alliance, so the words for that case
            // get shown as well.
            if (item.rank() % 3 != 1) item.set_unionname(item.rank() % 3 ? "Highkeep" : "The Thorn Pact");
        });
    }

    engine::Handle<RankWindow> window;
};

INSTANTIATE_TEST_SUITE_P(Screens, RankWindowTest, allScreens(), screenName);

TEST_P(RankWindowTest, TurnsPages) {
    const int size = asked("length");
    EXPECT_GE(size, 5);
    // Three full pages and one lord more make four pages. The own rank, counted from 0, is size +
    // 2 and thus the third row of the second page.
    answerPower(0, 3 * size + 1, size + 2);
    picture("power",
            "first Rowan The Thorn Pact 98.7M second Wilhelmina Blackwater No alliance 49.3M third "
            "Thornefeld Highkeep 19.7M 4 Isolde … 10 Aldous The Thorn Pact 1.2M … 1/4");
    EXPECT_EQ(list().count(), size + 1);
    EXPECT_EQ(page().textOf(number), "1/4");
    for (const char* button : {firstButton, backButton})
        EXPECT_FALSE(page().get(button).enabled()) << "there is nothing before the first page";

    tap(list().row(size + 1).get("ImageView_back"));
    EXPECT_EQ(asked("start"), size) << "his own row leads to its page";
    answerPower(size, 3 * size + 1, size + 2);
    // He is among the lords of this page now, so there is no extra row for him.
    EXPECT_EQ(list().count(), size);
    EXPECT_EQ(list().row(3).textOf("tx_name"), "Aldous");
    EXPECT_EQ(page().textOf(number), "2/4");
    picture("own_page", "8 Thornefeldi No alliance 1.97M … 10 Aldous … 2/4");

    tap(lastButton);
    EXPECT_EQ(asked("start"), 3 * size);
    // The answer begins where the ranking now ends, so it holds nobody but the player. The window
    // must step back to the second of two pages and ask again.
    answerPower(2 * size, 2 * size, 0);
    EXPECT_EQ(asked("start"), size) << "the last page no longer exists";
    EXPECT_EQ(page().textOf(number), "2/2");
    EXPECT_FALSE(page().get(nextButton).enabled());

    answerPower(size, 2 * size, 0);
    // In a higher window there is room for two lords more, and the first one stays in sight.
    engine::Widget& place = page().get("widgetPanel");
    // With 7 rows the second page begins at lord 7; with 9 rows that lord is on the first page,
    // hence the start of 0. Going back to 7 rows must lead to lord 7 again, although the page in
    // between began at 0.
    const engine::Size before = place.size();
    place.setSize({before.width, before.height + 160});
    EXPECT_EQ(asked("length"), size + 2);
    EXPECT_EQ(asked("start"), 0);
    place.setSize(before);
    EXPECT_EQ(asked("length"), size);
    EXPECT_EQ(asked("start"), size);
}

TEST_P(RankWindowTest, EachRankingCountsItsOwn) {
    // A total unlike that of the stars, so that a mix-up of the two rankings would show in the
    // page number at the end.
    answerPower(0, 128, 100);
    choose(3);
    EXPECT_EQ(asked("type"), 3);
    // The player's own item carries no stars, so the number in his row has to come from
    // CampaignData.
    answer<pb::SseRankStar>(0, asked("length"), 12, -1, [](auto& item) {
        if (item.rank() >= 0) item.set_star(360 - 7 * item.rank());
    });
    const View own = list().row(list().count());
    EXPECT_EQ(own.textOf("tx_rank"), "12+");
    EXPECT_EQ(own.textOf("tx_detailtype"), std::to_string(CampaignData->allStars()));
    picture("stars", "second Wilhelmina Blackwater No alliance 353 … 12+ Aldous No alliance 31");
    EXPECT_FALSE(own.get("ImageView_back").touchable()) << "without a rank he is on no page";
    choose(2);
    EXPECT_EQ(asked("type"), 1);
    choose(3);
    // 12 lords divided into pages, rounded up: with 7 to a page, (11 + 7) / 7 gives 2. The visit
    // to the second tab, which got no answer, mustn't change this.
    EXPECT_EQ(page().textOf(number), "1/" + std::to_string((11 + asked("length")) / asked("length")));
}

TEST_P(RankWindowTest, TellsOfTheBestGenerals) {
    choose(4);
    const int size = asked("length");
    answer<pb::SseRankGeneral>(0, size, 40, -1, [](auto& item) {
        constexpr int kinds[] = {20001, 30001, 20004, 40001, 20005};
        // The player's own item stays without a general, which the tap further down relies on.
        if (item.rank() < 0) return;
        auto& general = *item.mutable_general();
        general.set_typeid_(kinds[item.rank() % 5]);
        general.set_nameid(20001 + item.rank());
        general.set_level(56 - item.rank());
        general.set_slevel(item.rank() == 0 ? 8 : item.rank() == 1 ? 3 : 0);
        general.set_cmdsoilder(260);
        general.set_rankscore(1960 - 100 * item.rank());
        // The first lord's general wears four pieces, the fourth lord's one, and from the fifth on
        // none, so filled and empty places both appear.
        for (int place = 0; place < 4 - item.rank(); ++place) {
            auto& worn = *general.add_equipment();
            worn.set_cfgid(40001 + place);
            worn.set_level(8);
        }
    });
    picture("generals",
            "first yingxiong_1 ssdi … Garran Oakhart Rowan 1960 second yingxiong_3 Tobias Rook Wilhelmina "
            "Blackwater 1860 third … 40+ bailitiaoyizhaomuka Aldous 0");
    // The row behind the full page is the player's own.
    tap(list().row(size + 1).get(frame));
    EXPECT_FALSE(DialogManager->find<RankGeneralInfoWindow>()) << "he has none";
    for (const auto& [row, words] :
         {std::pair(4,
                    "pinzhib Emmet Harrow Level 53 Hero Squad bonus 260 zb_40001 +8 Equipment_kong "
                    "Equipment_suo … Strength 174 Agility 77"),
          std::pair(
              1, "pinzhiss Garran Oakhart Level 56 Hero star1 3 Squad bonus 260 zb_40001 +8 zb_40002 +8")}) {
        tap(list().row(row).get(frame));
        const auto* general = DialogManager->find<RankGeneralInfoWindow>();
        ASSERT_TRUE(general);
        picture("general_" + std::to_string(row), words);
        EXPECT_EQ(general->textOf("soldierCount/textField"), "260") << "without the player's own star map";
        tap(general->get("close"));
    }
}

}  // namespace
}  // namespace korvalt
