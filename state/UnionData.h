#pragma once

#include <functional>
#include <optional>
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

// The player's alliance and his place in it, and what windows have last asked about this and other alliances.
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
    // Whether the lords of the alliance with this name are allies.
    bool isAlly(std::string_view alliance) const { return !alliance.empty() && alliance == own().name(); }
    int level() const;  // at least 1
    Job job() const { return static_cast<Job>(told_.job()); }
    bool hasApplied(const std::string& alliance) const;
    // How often the player may still ask for help today.
    int helpRequestsLeft() const { return told_.helpsentnum(); }
    // The row of the hall's level, which says how many may join and ask for help.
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
    bool knowsCity() const { return city_.has_value(); }
    static constexpr int hall = 0;
    struct Progress {
        int level = 0, done = 0, needed = 0;  // nothing is needed at the top
    };
    Progress progressOf(int building) const;
    // Whether it takes gifts: the hall below its top, a technology below the level that the hall allows.
    bool canRise(int building) const;
    // The hall's next level that lets a technology rise further; 0 when there is none.
    int openedBy(int technology) const;
    // What the next gift of the day costs and brings, or the last gift when no more are taken today.
    Row gift(Resource resource) const;
    bool takesGift(Resource resource) const { return giftsToday(resource) < giftsADay(); }
    int giftsToday(Resource resource) const;
    static int giftsADay();

    // False when nothing was sent, since an order about the same alliance or lord is under way or there is no
    // connection.
    bool apply(const std::string& alliance);
    bool withdraw(const std::string& alliance);
    bool found(const std::string& name);
    bool leave();
    bool setNotice(const std::string& notice);
    bool accept(const std::string& uid);
    bool refuse(const std::string& uid);
    bool setJob(const std::string& uid, int job);  // the job None expels him
    bool give(Resource resource, bool asGems, int building);

    void askForAlliances(int start, int length);
    void search(const std::string& name);
    static void describe(const std::string& alliance);
    void askForMembers();
    void askForApplicants();
    void askForLog(int start, int length);
    void askForCity();
    Question alliancesAsked, searched, membersAsked, applicantsAsked, logAsked, cityAsked;

    // The player's alliance or his place in it has changed.
    Signal<> changed;
    // He is no longer in the alliance that he was in. Comes before `changed`.
    Signal<> left;
    // What has happened to the player during the game: he has founded an alliance, or others have decided
    // about him.
    enum class News { Founded, LetIn, TurnedDown, OtherJob, Expelled };
    Signal<News> news;
    Signal<> membersChanged, applicantsChanged, cityChanged;
    // Answers that this model doesn't keep, only the window that has asked: a page of alliances with the
    // number of all, the result of a search, and one alliance, whose id is empty when it no longer exists.
    Signal<const std::vector<Summary>&, int> listed;
    Signal<const std::vector<Summary>&> foundByName;
    Signal<const pb::SseUnionDetail&> described;
    struct LogEntry {
        int time = 0;
        std::string text;
        bool isBad = false;
    };
    Signal<const std::vector<LogEntry>&, int> logged;

    // Keys are made of the ids of alliances and lords; 0 is for the player's own alliance.
    OneAtATime orders{changed};
    static int keyOf(const std::string& id) { return static_cast<int>(std::hash<std::string>()(id) | 1); }

    // Called when a request for help was accepted, after which the player has at most so many left.
    void limitHelpRequests(int left);

    void restoreOriginal();

private:
    // 0 while the technology is closed at that level of the hall.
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
    std::optional<pb::SseUnionCity> city_;
};

inline constinit Module<UnionModel> UnionData;

// The notice of an alliance, or a text that says that there is none.
std::string noticeOf(const pb::SseUnionDetail& alliance);

inline std::string keyOf(const UnionModel::LogEntry& entry) {
    return std::to_string(entry.time) + entry.text;
}

}  // namespace korvalt
