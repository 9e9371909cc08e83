#pragma once

#include <functional>
#include <string>
#include <vector>

#include "base/Module.h"
#include "base/Table.h"
#include "base/Watcher.h"
#include "net/OneAtATime.h"
#include "net/Question.h"
#include "protocol/union.pb.h"

namespace pb {
inline const std::string& keyOf(const SseUnionMemberList::Member& member) { return member.uid(); }
inline const std::string& keyOf(const SseUnionApplyList::Apply& lord) { return lord.uid(); }
}  // namespace pb

namespace korvalt {

// The player's alliance and his place in it, and what the windows last asked to know of this and others.
class UnionModel : public Watcher {
public:
    using Job = pb::SseUnion::Job;
    using Summary = pb::SseUnionList::Union;
    using Member = pb::SseUnionMemberList::Member;
    using Applicant = pb::SseUnionApplyList::Apply;
    using Resource = pb::SceUnionContribute::ContributeType;

    UnionModel();

    bool isMember() const;
    // Without an alliance all of it is empty.
    const pb::SseUnionDetail& own() const { return told_.selfunion(); }
    // Whether a lord of the alliance so named is an ally.
    bool isAlly(std::string_view alliance) const { return !alliance.empty() && alliance == own().name(); }
    int level() const;  // at least 1
    Job job() const { return static_cast<Job>(told_.job()); }
    bool hasApplied(const std::string& alliance) const;
    // How often the player may still ask for help today.
    int helpRequestsLeft() const { return told_.helpsentnum(); }
    // What level the hall has, and so how many may join and ask for help.
    Row hallRow() const;

    // Everybody in the alliance, and who wants to join it; empty until they were asked for.
    const std::vector<Member>& members() const { return members_; }
    const std::vector<Applicant>& applicants() const { return applicants_; }
    // Null when he isn't among them.
    const Member* member(const std::string& uid) const;
    // False when somebody has come or gone since they were asked for, or the player has another job.
    bool knowsMembers() const;

    // The hall and the technologies, which the members raise by what they give. A technology is known by its
    // number, 1 to 8, the hall by 0. Until the server has told of them, all technologies are closed.
    bool knowsCity() const { return city_.level() > 0 || city_.tech_size() > 0; }
    static constexpr int hall = 0;
    struct Progress {
        int level = 0, done = 0, needed = 0;  // nothing is needed at the top
    };
    Progress progressOf(int building) const;
    // Whether it takes gifts: the hall below its top, a technology below the level that the hall allows.
    bool canRise(int building) const;
    // The hall's next level that lets a technology rise further; 0 when there is none.
    int openedBy(int technology) const;
    // What the next gift of the day costs and brings; of the last one when no more is taken today.
    Row gift(Resource resource) const;
    bool takesGift(Resource resource) const { return giftsToday(resource) < giftsADay(); }
    int giftsToday(Resource resource) const;
    static int giftsADay();

    // False when nothing was asked: `orders` has one under way for the same alliance or lord.
    bool apply(const std::string& alliance);
    bool withdraw(const std::string& alliance);
    bool found(const std::string& name);
    bool leave();
    bool setNotice(const std::string& notice);
    bool accept(const std::string& uid);
    bool refuse(const std::string& uid);
    bool setJob(const std::string& uid, int job);  // none expels
    bool give(Resource resource, bool asGems, int building);

    void askForAlliances(int start, int length);
    void search(const std::string& name);
    static void describe(const std::string& alliance);
    void askForMembers();
    void askForApplicants();
    void askForLog(int start, int length);
    void askForCity();
    Question alliancesAsked, searched, membersAsked, applicantsAsked, logAsked, cityAsked;

    // The player's own place is another one.
    Signal<> changed;
    // He is no longer in the alliance that he was in. Comes before `changed`.
    Signal<> left;
    // What has become of him while he plays: his own alliance stands, or others have decided.
    enum class News { Founded, LetIn, TurnedDown, OtherJob, Expelled };
    Signal<News> news;
    Signal<> membersChanged, applicantsChanged, cityChanged;
    // Answers that only the window keeps that has asked: a page with the number of all, what a search has
    // found, and an alliance, whose id is empty when it is gone.
    Signal<const std::vector<Summary>&, int> listed;
    Signal<const std::vector<Summary>&> foundByName;
    Signal<const pb::SseUnionDetail&> described;
    struct LogEntry {
        int time = 0;
        std::string text;
        bool isBad = false;
    };
    Signal<const std::vector<LogEntry>&, int> logged;

    // One for each alliance or lord; 0 is for the player's own.
    OneAtATime orders{changed};
    static int keyOf(const std::string& id) { return static_cast<int>(std::hash<std::string>()(id) | 1); }

    // The alliance has accepted a request for help, after which the player has no more than so many left.
    void limitHelpRequests(int left);

    void restoreOriginal();

private:
    // 0 while it is closed there.
    static int highestLevel(int technology, const Row& hall);

    void load(const pb::SseUnion& message);
    void tellNews(const pb::SseUnion& before);
    void settle(const std::string& applicant);
    void changeJob(const std::string& uid, int job);
    void countMembers();
    void countGifts(Resource resource, int gifts);
    void markApplied(const std::string& alliance, bool applied);
    void forgetAlliance();

    pb::SseUnion told_;
    bool isTold_ = false;  // since the login
    std::vector<Member> members_;
    std::vector<Applicant> applicants_;
    pb::SseUnionCity city_;
};

inline constinit Module<UnionModel> UnionData;

// What an alliance says of itself, or that it says nothing.
std::string noticeOf(const pb::SseUnionDetail& alliance);

inline std::string keyOf(const UnionModel::LogEntry& entry) {
    return std::to_string(entry.time) + entry.text;
}

}  // namespace korvalt
