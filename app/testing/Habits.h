#pragma once

#include <map>
#include <set>
#include <string>
#include <vector>

#include "base/Watcher.h"
#include "engine/Pilot.h"
#include "game/march/WarTarget.h"
#include "state/Buildings.h"
#include "state/ResourceData.h"
#include "state/TechnologyData.h"
#include "state/VipData.h"
#include "state/WorldData.h"

namespace korvalt {

// Plays like a sensible player who looks in now and then. He gives his orders to the models, as the windows
// do, and only those that the client offers at the moment. So if the server refuses one, client and server
// don't agree, which is a fault.
//     Habits habits(pilot);
//     habits.visit();
//     EXPECT_THAT(habits.refusals, IsEmpty());
class Habits : Watcher {
public:
    explicit Habits(engine::Pilot& pilot);

    // Does all there is to do, and sends his armies out at the end.
    void visit();

    // The strongest army that he can send out now.
    static double bestForce();
    // The resources that are missing for the next level of the castle, or of the barracks that it asks for.
    static std::vector<Resource> shortOf();

    std::map<std::string, int> deeds;    // what he has done, and how often
    std::map<std::string, double> gold;  // how much gold each has brought or cost
    std::vector<std::string> refusals;   // "SseCityUpgrade 201"

private:
    // Each does one kind of thing, as often as it can be done now.
    void collect();
    void doAffairs();
    void takeWhatTheDayGives();
    void takeWhatActivitiesGive();
    void emptyTheBag();
    void heal();
    void forge();
    void train();
    void build();
    void research();
    void trade();
    void recruit();
    void equip();
    void rise();
    void lightStars();
    void drawStarsAgain(int kept);
    void helpAllies();
    void spendGems();
    void fightTheCampaign();
    void fightInTheArena();
    void fightGhosts();
    void climbTheTower();
    void attackTheGiant();
    void callArmiesHome();
    void sendArmiesOut();

    // After an order: waits until the server has told all that follows from it. False when nothing was
    // ordered, or the server has refused.
    bool done(const char* deed, bool ordered);
    void settle();

    static double held(Resource resource);
    static bool hasPlace(Queue queue);
    // Whether this price leaves enough for the next level of the castle, and for the next research.
    static bool isSpare(const Row& row, const std::string& prefix = "", int times = 1);
    static bool isSpare(const Row& row, double keptGold, const std::string& prefix = "", int times = 1);
    static std::vector<Technology> openResearch();
    static double goldOfResearch();
    int nextToBuild() const;
    bool makesRoomForGeneral();

    // The strongest army that can be led by that general, out of these soldiers.
    static Formation muster(int general, const std::map<int, int>& soldiers);
    static double forceOf(int general, const Formation& army);
    static double forceOf(const Row& guard);
    struct Plan {
        Formation army;
        double odds = 0;
    };
    static Plan planAgainst(const Row& guard, int general);
    bool sends(const char* deed, const WarTarget& target, int general, const Formation& army);

    engine::Pilot& pilot_;
    double lostAt_ = 0.9;             // the odds at which a fight of the campaign was too much for him
    int arenaDefeats_ = 0, day_ = 0;  // his defeats on that day
    int giantDay_ = 0;
    std::int64_t affairSince_ = 0;
    std::map<int, double> stars_;  // the values of those that he has looked at
    int tooHard_ = 0;              // the affair that he has given up
};

}  // namespace korvalt
