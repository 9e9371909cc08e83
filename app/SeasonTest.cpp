// A lord plays for weeks, a few minutes at a time, with the real local server: a fortnight, or as long as
// KORVALT_DAYS says. Each day there is something to do, and in the evening the client knows what the server
// knows. The diary of it is build/season.tsv.
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <limits>
#include <numeric>
#include <vector>

#include "app/testing/AgreementTest.h"
#include "app/testing/Habits.h"
#include "base/testing/AtHour.h"
#include "game/challenge/PvpData.h"
#include "ui/DialogManager.h"

namespace korvalt {
namespace {

constexpr int minute = 60, hour = 60 * minute;

class SeasonTest : public AgreementTest {
protected:
    // Or else the client would count on resources that the server doesn't have yet.
    void keepServerInTime() {
        engine::stage().root().every(
            [this] {
                const auto behind = ServerTimeData->serverNowTimeS() - server->player(lord).now();
                if (behind > 0) server->pass(static_cast<int>(behind));
            },
            1);
    }
    // He plays, and puts the device away for a while.
    void playAndLeaveFor(int seconds) {
        habits.visit();
        engine::stage().backgrounded().emit(true);
        pilot.clock().advance(seconds * 1000.0);
        server->pass(seconds);
        engine::stage().backgrounded().emit(false);
        ASSERT_TRUE(entersAgain());
        DialogManager->closeAll(true);
        pilot.wait(0.5f);
    }
    // From 19:00 on.
    void playFirstEvening() {
        for (int time = 0; time < hour && !HasFailure(); time += 2 * minute) playAndLeaveFor(2 * minute);
        playAndLeaveFor(12 * hour);
    }
    // In the morning, at noon and in the evening.
    void playDay() {
        for (const int pause : {5 * hour, 7 * hour, 12 * hour}) {
            playAndLeaveFor(5 * minute);
            playAndLeaveFor(pause - 5 * minute);
        }
    }

    // What he has built, trained, learned and won.
    int progress() {
        int sum = 0;
        for (const char* deed : {"builds", "researches", "trains", "fights", "climbs the tower", "collects"})
            sum += habits.deeds[deed];
        return sum;
    }

    // Something that he works on for months. Its number grows until all of it is done.
    struct Strand {
        const char* name;
        double (*reached)();
        double (*all)() = [] { return std::numeric_limits<double>::infinity(); };
        double best = 0;
        int day = 0;  // of the last step
    };
    template <class All, class Number>
    static double sum(const All& all, Number number) {
        return std::transform_reduce(all.begin(), all.end(), 0.0, std::plus(), number);
    }
    static double fights() { return static_cast<double>(DBCManager->getAll("FightPoint").size()); }
    std::vector<Strand> strands{
        {"city", [] { return sum(CityData->built(), [](const Construction& some) { return some.level; }); }},
        {"research",
         [] {
             return sum(TechnologyData->all(), [](Technology some) { return TechnologyData->level(some); });
         }},
        {"skills",
         [] { return sum(RoleSkillData->levels(), [](const auto& skill) { return skill.second; }); }},
        {"fights",
         [] {
             const Row next = DBCManager->getAll("FightPoint").find(CampaignData->nextFight());
             return next ? static_cast<double>(next.index()) : fights();
         },
         fights},
        {"floors", [] { return 1.0 * bloodWarData->run().toplevel(); },
         [] { return 1.0 * BloodWarModel::tiers(); }},
        {"alliance",
         [] {
             double levels = UnionData->progressOf(UnionModel::hall).level;
             for (const Row technology : DBCManager->getAll("AllianceTechnology"))
                 levels += UnionData->progressOf(technology.integer("Id")).level;
             return levels;
         }},
    };
    // None of them may rest for longer than this.
    void expectSteps(int day) {
        constexpr int patience = 8;
        for (Strand& strand : strands) {
            if (const double now = strand.reached(); now > strand.best || now >= strand.all()) {
                strand.best = now;
                strand.day = day;
            }
            EXPECT_LE(day - strand.day, patience) << strand.name << " stand still at " << strand.best;
        }
    }

    void begin(std::ostream& diary) const {
        diary << "day\tcastle\tlord";
        for (const Strand& strand : strands) diary << '\t' << strand.name;
        diary << "\tforce\tarena\tsoldiers\twounded\tstar\tstones\tgems\tfood\twood\tstone\tiron\tgold"
                 "\twaits for\tdeeds\tgold for\n";
    }
    void note(std::ostream& diary, int day) const {
        const auto second = [](const auto& some) { return some.second; };
        diary << day << '\t' << CityData->level(Building::Castle) << '\t' << UserData->level();
        for (const Strand& strand : strands) diary << '\t' << strand.best;
        diary << '\t' << static_cast<int>(Habits::bestForce()) << '\t' << PvpData->place() << '\t'
              << static_cast<int>(sum(SoilderData->idle(), second)) << '\t'
              << static_cast<int>(sum(SoilderData->hurt(), second)) << '\t' << StarMapData->currentStar()
              << '\t' << StarMapData->starStones() << '\t' << UserData->gems();
        for (const Resource resource : allResources)
            diary << '\t' << 100 * ResourceData->value(resource) / (*ResourceData)[resource].full << '%';
        diary << '\t';
        for (const Resource resource : Habits::shortOf()) diary << static_cast<int>(resource) << ' ';
        diary << '\t';
        for (const auto& [deed, times] : habits.deeds) diary << deed << ' ' << times << ", ";
        diary << '\t';
        for (const auto& [deed, gold] : habits.gold)
            if (gold != 0) diary << deed << ' ' << static_cast<std::int64_t>(gold) << ", ";
        diary << std::endl;  // so that the diary can be read meanwhile
    }

    static int nodesBelow(const engine::Node& node) {
        return std::transform_reduce(node.children().begin(), node.children().end(), 1, std::plus(),
                                     [](const auto& child) { return nodesBelow(*child); });
    }
    std::uintmax_t bytesInFiles() const {
        std::uintmax_t bytes = 0;
        std::error_code gone;  // the mailbox may just be renaming one
        for (const auto& entry : std::filesystem::recursive_directory_iterator(folders_.writable))
            if (const auto size = entry.file_size(gone); !gone) bytes += size;
        return bytes;
    }

    const AtHour evening_{19, std::time(nullptr)};
    Habits habits{pilot};
};

TEST_F(SeasonTest, ALordFindsSomethingToDoEachDay) {
    const char* length = std::getenv("KORVALT_DAYS");
    const int days = length ? std::atoi(length) : 14;
    std::ofstream diary("build/season.tsv");
    begin(diary);
    road.enterAsNewPlayer(lord);
    openRegion(lord, 0);
    keepServerInTime();
    int nodes = 0;
    for (int day = 1; day <= days && !HasFailure(); ++day) {
        SCOPED_TRACE(day);
        day == 1 ? playFirstEvening() : playDay();
        expectTheSame("the next morning");
        EXPECT_THAT(habits.refusals, testing::IsEmpty());
        EXPECT_GT(progress(), 0);
        expectSteps(day);
        note(diary, day);
        habits.deeds.clear();
        habits.gold.clear();

        constexpr int settled = 3;
        const int nodesNow = nodesBelow(engine::stage().root());
        if (day <= settled) nodes = nodesNow;
        EXPECT_LT(nodesNow, 1.5 * nodes);
        constexpr std::uintmax_t most = 8 << 20;
        EXPECT_LT(bytesInFiles(), most);
    }
}

}  // namespace
}  // namespace korvalt
