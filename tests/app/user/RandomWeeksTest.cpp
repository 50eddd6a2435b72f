// Random weeks: a family with three devices, a class with its tablet, and a member server between them.
// Networks fail, answers get lost, apps are killed, children come and go. Any device may be passed on: a
// family logs in on the class's tablet, and a second parent has his own account. Whatever happens, these
// rules hold:
//
//     Progress is lost only if somebody later chose to go back.
//     Nothing one child does counts for another.
//     At home, the current child is the one chosen last.
//
// The tests include a few of these weeks. To run more, or to repeat some:
//
//     TMPDIR=/dev/shm WEEKS=2000 SEED=7 build/test/app_tests --gtest_filter='RandomWeeks*'
//
// A failure prints its seed and the shortest story that still fails. LOG=FILE saves the server's log for that
// story.
#include "app/user/AccountChanges.h"
#include "app/user/UnsyncedDataPersistence.h"
#include "tests/app/user/FamilyTest.h"

#include <atomic>
#include <climits>
#include <cstdlib>
#include <deque>

namespace {

using namespace std::chrono_literals;

// --- Events ---

enum class Deed {
    DoTask,
    FinishLesson,
    RestartLesson,
    PlaceAnew,
    AssessBrother, // a brother or sister takes the assessment, opened from the grown-ups' zone
    WinStar,
    AddChild,
    DeleteChild,
    EnterClassCode,
    SignUp, // the second parent signs up, on any device
    ChangeAccount,
    MovePupil, // a pupil moves to a teacher outside the test, or back
    MeetAgain  // all devices go online and sync
};
enum class Trouble { None, NoNetwork, LostRequest, LostAnswer, LateAnswer, Kill, Count };

struct Moment {
    int hour = 0; // since the start of the first week
    int device = 0, child = 0, number = 0;
    Deed deed = Deed::DoTask;
    Trouble trouble = Trouble::None;
    bool startsApp = false; // if not, the app is still open from the last use
};
using Story = std::vector<Moment>;

const char* const devices[] = {"phone", "tablet", "laptop", "class's tablet"};
constexpr int ClassTablet = 3;
constexpr int TasksOfLesson = 6, LevelsOfGame = 8;

enum Account { Nobody = 0, Robin = 1001, Sam = 1002, Kim = 1003 }; // the server's ids; Kim is a teacher
constexpr int TeacherElsewhere = 1004;
Account OwnerOf(int device) { return device == ClassTablet ? Kim : Robin; }
const char* NameOf(Account account) {
    return account == Robin ? "Robin" : account == Sam ? "Sam" : account == Kim ? "the teacher" : "nobody";
}

Deed InventDeed() {
    const int chance = Random::Range(0, 100);
    return chance < 20   ? Deed::DoTask
           : chance < 41 ? Deed::FinishLesson
           : chance < 45 ? Deed::RestartLesson
           : chance < 50 ? Deed::PlaceAnew
           : chance < 54 ? Deed::AssessBrother
           : chance < 63 ? Deed::WinStar
           : chance < 69 ? Deed::AddChild
           : chance < 74 ? Deed::DeleteChild
           : chance < 83 ? Deed::EnterClassCode
           : chance < 86 ? Deed::SignUp
           : chance < 95 ? Deed::ChangeAccount
           : chance < 97 ? Deed::MovePupil
                         : Deed::MeetAgain;
}

Story Invent(int weeks) {
    Story story;
    std::map<int, int> awayUntil; // by device, the hour when its network returns
    for (int hour = 0; hour < weeks * 7 * 24; hour += Random::Range(1, 6)) {
        const int device = Random::Range(0, int(std::size(devices)));
        if (Random::Range(0, 12) == 0) awayUntil[device] = hour + Random::Range(12, 120);
        const bool isInTrouble = Random::Range(0, 3) == 0;
        story.push_back({.hour = hour,
                         .device = device,
                         .child = Random::Range(0, 8),
                         .number = Random::Range(0, 40),
                         .deed = InventDeed(),
                         .trouble = hour < awayUntil[device] ? Trouble::NoNetwork
                                    : isInTrouble            ? Trouble(Random::Range(2, int(Trouble::Count)))
                                                             : Trouble::None,
                         .startsApp = Random::Range(0, 2) == 0});
    }
    return story;
}

// --- Expected results ---

using Spot = std::pair<int, int>; // a lesson and a task, both starting at 0

std::string Say(Spot spot) {
    const std::string lesson = fmt::format("lesson {}", spot.first + 1);
    return spot.second > 0 ? fmt::format("{}, task {}", lesson, spot.second + 1) : lesson;
}

struct Change {
    int number = 0; // of the moment, or 0 if everybody knows about it
    int joined = 0; // if not 0, only the class knew until this moment
    int device = 0;
    Spot from, to;             // `from` is what the device showed
    bool canBeMissed = false;  // a step back that may be ignored
    bool isAtHome = false;     // made in a family's account
    bool isBeforeJoin = false; // made when the device still had the child under an earlier id
    std::string id{};          // the id it was reported under
    bool canBeLost = false;    // the family deleted the child before the server was told
    bool IsBack() const { return to < from; }
    bool IsRestart() const { return IsBack() && to.first == from.first; }
};

// Whether the device on which the later change was made knew about the earlier one.
using Knowledge = std::function<bool(const Change& later, const Change& earlier)>;

class ExpectedChild {
public:
    std::string name;
    std::vector<std::string> ids;         // latest last; the class may have had the child first
    int userId = 0;                       // a pupil keeps hers
    int family = 0;                       // account, or 0 for none
    bool isPupil = false, isAway = false; // isAway: in another teacher's class
    bool mayLeaveHome = false;            // somebody has asked for this
    std::set<int> stars, starsOfClass;    // levels won in a game
    std::set<int> maybeStars;             // won at home, but the server may not know
    std::vector<Change> changes;
    int lastJoin = 0; // number of the moment

    bool IsThere() const { return !ids.empty() && (family > 0 || isPupil); }

    // All devices know this place, so how the child got there no longer matters. But if the family deleted
    // her, a device may still hold earlier changes until she comes back to it.
    void BeginAt(Spot spot) {
        std::erase_if(changes, [](auto& change) { return !change.canBeLost; });
        changes.push_back({.from = spot, .to = spot, .isAtHome = !isPupil});
    }

    // The family enters the class's code for this child, which its other devices don't know about yet.
    void Join(ExpectedChild& pupil, int number, int device) {
        for (auto& change : pupil.changes)
            if (change.number == 0 && change.joined == 0) change.joined = number, change.device = device;
        ids.insert(ids.begin(), pupil.ids.begin(), pupil.ids.end());
        lastJoin = number;
        pupil.ids.clear(); // from now on, that pupil is this child
        pupil.userId = 0;
        pupil.isPupil = false;
        stars.insert(pupil.stars.begin(), pupil.stars.end());
        starsOfClass.insert(pupil.stars.begin(), pupil.stars.end());
        maybeStars.insert(pupil.maybeStars.begin(), pupil.maybeStars.end());
        changes.insert(changes.end(), pupil.changes.begin(), pupil.changes.end());
        std::ranges::sort(changes, {}, &Change::number);
        for (auto& change : changes) change.canBeMissed = true; // the place that's further along counts
    }

    // The class continues with what the server knows at this point, and what was done in class.
    void LeaveHome(Spot onServer) {
        family = 0;
        maybeStars.insert(stars.begin(), stars.end());
        stars = starsOfClass;
        for (auto& change : changes) change.canBeLost |= change.isAtHome && change.to != onServer;
    }

    // Returns what's wrong if the child ends up there, or "".
    std::string Judge(Spot spot, const Knowledge& knew) const {
        if (std::ranges::count(changes, spot, &Change::to) == 0) return "has never been there";
        for (auto& change : changes)
            if (!change.IsBack() && !change.canBeLost && spot < LeastAfter(change, knew))
                return fmt::format("had come to {} on the {}", Say(change.to), devices[change.device]);
        for (auto& change : changes)
            if (change.IsBack() && !change.canBeMissed && !change.canBeLost && spot > MostAfter(change, knew))
                return fmt::format("was taken back to {} on the {}", Say(change.to), devices[change.device]);
        return "";
    }

private:
    // Moving a child back to an earlier lesson undoes everything. Restarting a lesson only undoes what that
    // device showed.
    static bool Undoes(const Change& back, Spot spot) { return spot <= back.from || !back.IsRestart(); }
    Spot LeastAfter(const Change& done, const Knowledge& knew) const {
        Spot least = done.to;
        for (auto& back : changes)
            if (back.IsBack() && Undoes(back, least) && (back.number > done.number || !knew(done, back)))
                least = std::min(least, back.to);
        return least;
    }
    // Changes that were unknown to the device that moved her back may still count.
    Spot MostAfter(const Change& back, const Knowledge& knew) const {
        Spot most = back.to;
        for (auto& change : changes)
            if (change.number > back.number || !knew(back, change)) most = std::max(most, change.to);
        return most;
    }
};

} // namespace

namespace {

// The member server's data. Only the server knows whether a request arrived if its answer was lost.
struct KeptChild {
    std::string childsId, childsName;
    int userId = 0, grownupId = 0, teacherId = 0, currentLessonIndex = 0, currentTaskIndex = 0;
    FIELDS(childsId, childsName, userId, grownupId, teacherId, currentLessonIndex, currentTaskIndex)
};
struct KeptData {
    std::vector<KeptChild> children;
    FIELDS(children)
};

} // namespace

class RandomWeeksTest : public FamilyTest {
protected:
    // Plays the story in a new world. Returns what went wrong, or "".
    std::string Live(const Story& story);
    Story Shorten(Story story);

    std::string told; // the last story as text
    Story lived;      // without moments in which nothing happened

private:
    struct World {
        std::ofstream log{std::getenv("LOG") ? std::getenv("LOG") : "/dev/null"};
        MemberServer server{{.log = &log, .now = Clock::UnixMilliseconds}};
        std::deque<ExpectedChild> children;
        // The numbers of the moments with a sync, by device, whether it was in a family's account, and child
        std::map<std::tuple<int, bool, std::string>, std::vector<int>> syncs;
        std::map<int, std::set<Account>> accounts; // the accounts opened on each device
        std::map<int, std::string> chosen;         // each device's current child, by id; none after a login
        int number = 0;
        int deviceInHand = -1;

        ~World() { EXPECT_EQ(server.NotUnderstood(), ""); }
    };

    void TakeInHand(int device, bool startsApp);
    static Account SignedIn();
    bool LogIn(Account account);
    void Cause(const Moment& moment);
    bool Sync();
    void Await(TaskHandle task, Trouble trouble);
    ExpectedChild* Find(const std::string& id);
    void LetPlay(const ChildModel& child);
    std::string CompareWhoPlays();
    static ChildHandle FindHere(const ExpectedChild& child);
    ChildHandle Choose(const ExpectedChild& child);
    ChildHandle ChooseInClass(const ExpectedChild& child);
    std::vector<TeacherChild> Pupils();

    std::string Happen(const Moment& moment);
    std::string Progress(const Moment& moment);
    void ChangeFamily(const Moment& moment, ExpectedChild& child);
    void AddChild(const Moment& moment);
    void SignUp(const Moment& moment);
    void MovePupil(const ExpectedChild& child, int teacherId);
    std::string LearnWhoIsWhere();
    std::string CompareFamily(Account account, std::map<std::string, Spot>& spots);
    std::string CompareClass(std::map<std::string, Spot>& spots);
    std::string MeetAgain();
    std::string Compare(ExpectedChild& child, const ChildModel& here, std::map<std::string, Spot>& spots);
    bool Knew(const ExpectedChild& child, const Change& later, const Change& earlier) const;
    void Tell(const Moment& moment, const std::string& what);

    std::unique_ptr<World> world;
    int lives = 0;
};

// --- Devices ---

void RandomWeeksTest::TakeInHand(int device, bool startsApp) {
    world->server.Control("behave"); // delivers late answers
    if (device == world->deviceInHand && !startsApp) return;
    StartOn(fmt::format("{}/{}", lives, devices[device]));
    world->deviceInHand = device;
}

Account RandomWeeksTest::SignedIn() {
    return Users().IsTeacher()          ? Kim
           : Users().HasServerAccount() ? Account(Users().Grownup().GrownupId())
                                        : Nobody;
}

// Returns false, with nobody logged in, if that isn't possible now or the account has no child yet.
bool RandomWeeksTest::LogIn(Account account) {
    if (SignedIn() == account) return true;
    world->chosen.erase(world->deviceInHand);
    if (SignedIn() != Nobody) Users().Logout();
    if (account == Kim) {
        const auto login = Finish(QvApi::TeacherLogin("kim@school.example", "246810"));
        if (login.data) LoginHelper::LogInTeacher(*login.data, "246810");
    } else {
        const char* address = account == Robin ? "robin@family.example" : "sam@web.example";
        auto login = Finish(QvApi::GrownupLogin(address));
        if (login.ContainsError(ResponseError::UnvalidatedDevice)) {
            world->server.Control("open-mail");
            login = Finish(QvApi::GrownupValidateDevice(address));
        }
        if (login.data) LoginHelper::LogInGrownup(*login.data);
    }
    if (SignedIn() == account) world->accounts[world->deviceInHand].insert(account);
    return SignedIn() == account;
}

bool RandomWeeksTest::Sync() {
    if (SignedIn() == Nobody || !Users().CurrentChild() ||
        Finish(Users().SyncUserWithServer()) != ResponseStatus::Success)
        return false;
    Frames(60); // lets background requests finish
    for (auto& child : Users().Children())
        world->syncs[{world->deviceInHand, SignedIn() != Kim, child->childsId}].push_back(world->number);
    return true;
}

// Every other hour, the trouble only affects progress reports.
void RandomWeeksTest::Cause(const Moment& moment) {
    const char* fault = moment.trouble == Trouble::LostRequest  ? R"("status": 503)"
                        : moment.trouble == Trouble::LostAnswer ? R"("cut": true)"
                        : moment.trouble == Trouble::LateAnswer ? R"("delay": 5000)"
                                                                : nullptr;
    const char* call = moment.hour % 2 == 0 ? "" : "lesson-complete";
    if (fault)
        world->server.Control("misbehave", fmt::format(R"({{"call": "{}", {}, "times": 2}})", call, fault));
}

void RandomWeeksTest::Await(TaskHandle task, Trouble trouble) {
    TaskHandle(task).Forget();
    const int patience = trouble == Trouble::Kill ? 1 : trouble == Trouble::LateAnswer ? 20 : 3600;
    for (int i = 0; i < patience && !task.IsOver(); ++i) Frames(1);
}

// As requested by the page with the classes.
std::vector<TeacherChild> RandomWeeksTest::Pupils() {
    Sync(); // sends the previous pupil's progress
    const auto reply = Finish(QvApi::TeacherAdminGetChildren());
    if (!reply.data) return {};
    Users().RecognizePupils(reply.data->children);
    return reply.data->children;
}

void RandomWeeksTest::LetPlay(const ChildModel& child) {
    if (Users().CurrentChild()->childsId != child.childsId) Users().EquipChild(child.childsId);
    world->chosen[world->deviceInHand] = child.childsId;
}

// If the chosen child has left the family, another one takes over.
std::string RandomWeeksTest::CompareWhoPlays() {
    const std::string& id = world->chosen[world->deviceInHand];
    const auto chosen = Users().IsTeacher() ? ChildHandle() : Users().GetChildById(id);
    if (!chosen) world->chosen.erase(world->deviceInHand);
    if (!chosen || chosen == Users().CurrentChild()) return "";
    return fmt::format("{} plays on the {}, though {} was chosen.", Users().CurrentChild()->childsName,
                       devices[world->deviceInHand], chosen->childsName);
}

ChildHandle RandomWeeksTest::FindHere(const ExpectedChild& child) {
    for (auto& id : child.ids)
        if (const auto here = Users().GetChildById(id)) return here;
    return {};
}

// Selects the child on the current device. Returns nothing if that's not possible.
ChildHandle RandomWeeksTest::Choose(const ExpectedChild& child) {
    const auto here = FindHere(child);
    if (here) LetPlay(*here);
    return here || !Users().IsTeacher() || !child.isPupil ? here : ChooseInClass(child);
}

ChildHandle RandomWeeksTest::ChooseInClass(const ExpectedChild& child) {
    if (const auto here = Users().GetChildById(child.ids.back())) return here;
    for (auto& pupil : Pupils())
        if (pupil.childsId == child.ids.back()) return LogInPupil(pupil);
    return {};
}

// --- Events ---

static std::string Say(Trouble trouble) {
    switch (trouble) {
    case Trouble::NoNetwork:
        return ", without a network";
    case Trouble::LostRequest:
        return ", though the server hears nothing";
    case Trouble::LostAnswer:
        return ", and the answer is lost";
    case Trouble::LateAnswer:
        return ", and the answer comes late";
    case Trouble::Kill:
        return ", and the app is killed";
    default:
        return "";
    }
}

ExpectedChild* RandomWeeksTest::Find(const std::string& id) {
    for (auto& child : world->children)
        if (std::ranges::count(child.ids, id) > 0) return &child;
    return nullptr;
}

// Asks the server who is in which family and class. Returns what's wrong with that, or "".
std::string RandomWeeksTest::LearnWhoIsWhere() {
    std::map<std::string, KeptChild> kept;
    for (auto& child : FromJson<KeptData>(world->server.Control("data"), Nulls::Skip).children)
        if (!kept.emplace(child.childsId, child).second) return child.childsName + " is there twice.";
    for (auto& [id, record] : kept) {
        if (Find(id)) continue;
        ExpectedChild& added = world->children.emplace_back(); // the server has finally heard about her
        added.name = fmt::format("{} ({})", record.childsName, world->children.size());
        added.ids = {id};
        added.family = record.grownupId;
        added.BeginAt({0, 0});
    }
    for (auto& [id, record] : kept) {
        ExpectedChild& child = *Find(id);
        for (auto& pupil : world->children) // the pupil whose place the child has taken
            if (pupil.userId == record.userId && &pupil != &child)
                child.Join(pupil, world->number, world->deviceInHand);
        child.userId = record.userId;
    }
    for (auto& child : world->children) {
        if (!child.IsThere()) continue;
        const auto found = kept.find(child.ids.back());
        const KeptChild record = found == kept.end() ? KeptChild() : found->second;
        if (child.isPupil && record.teacherId == 0)
            return child.name + " is in no class any more, though nobody has taken her out.";
        if (child.family > 0 && record.grownupId == 0) {
            if (!child.mayLeaveHome) return child.name + " is gone, though nobody has deleted her.";
            child.LeaveHome({record.currentLessonIndex, record.currentTaskIndex});
        }
        child.isPupil = record.teacherId > 0;
        child.isAway = record.teacherId == TeacherElsewhere;
    }
    return "";
}

void RandomWeeksTest::Tell(const Moment& moment, const std::string& what) {
    const std::string where =
        moment.deed == Deed::MeetAgain ? "everywhere" : devices[moment.device] + Say(moment.trouble);
    told += fmt::format("day {}, {}: {}\n", moment.hour / 24 + 1, where, what);
    lived.push_back(moment);
}

std::string RandomWeeksTest::Happen(const Moment& moment) {
    ++world->number;
    if (moment.deed == Deed::MeetAgain) {
        Tell(moment, "devices are online, and sync");
        return MeetAgain();
    }
    TakeInHand(moment.device, moment.startsApp);
    SetOffline(moment.trouble == Trouble::NoNetwork);
    if (SignedIn() == Nobody && moment.trouble == Trouble::None) LogIn(OwnerOf(moment.device));
    if (moment.startsApp && moment.trouble != Trouble::NoNetwork) Sync();

    std::string wrong = CompareWhoPlays();
    if (!wrong.empty()) return wrong;
    if (moment.deed >= Deed::AddChild)
        ChangeFamily(moment, world->children[size_t(moment.child) % world->children.size()]);
    else
        wrong = Progress(moment);
    if (moment.startsApp && (lived.empty() || lived.back().hour != moment.hour))
        Tell(moment, "the app is opened");
    SetOffline(false);
    if (moment.trouble == Trouble::Kill) world->deviceInHand = -1;
    return wrong.empty() ? LearnWhoIsWhere() : wrong;
}

std::string RandomWeeksTest::Progress(const Moment& moment) {
    if (SignedIn() == Nobody) return "";
    if (SignedIn() == Kim && moment.number % 4 == 0) Pupils(); // the teacher sometimes looks at the classes
    const size_t count = world->children.size();
    ExpectedChild* playing = nullptr;
    ChildHandle here;
    for (size_t i = 0; i < count && !here; ++i) { // finds the next child who can play on this device
        playing = &world->children[(size_t(moment.child) + i) % count];
        if (playing->ids.empty()) continue;
        here = moment.deed == Deed::AssessBrother ? FindHere(*playing) : Choose(*playing);
    }
    if (!here) return "";
    ExpectedChild& child = *playing;
    const Spot from = Place(*here);
    if (std::ranges::count(child.changes, from, &Change::to) == 0 && child.IsThere())
        return fmt::format("The {} has {} at {}, where she has never been.", devices[moment.device],
                           child.name, Say(from));

    const bool isAtHome = SignedIn() != Kim, isBeforeJoin = here->childsId != child.ids.back(),
               isDeleted = isAtHome && (child.family != SignedIn() || isBeforeJoin);
    Cause(moment);
    std::string what;
    Change change{.number = world->number,
                  .device = moment.device,
                  .from = from,
                  .to = from,
                  .isAtHome = isAtHome,
                  .isBeforeJoin = isBeforeJoin,
                  .id = here->childsId,
                  .canBeLost = isDeleted};
    const auto play = [&](Spot to, const std::string& says, auto start) {
        change.to = to;
        Tell(moment, child.name + " " + says);
        Await(start(), moment.trouble);
        child.changes.push_back(change);
    };
    const int lesson = from.first, task = from.second;
    switch (moment.deed) {
    case Deed::DoTask:
        if (task + 1 >= TasksOfLesson) break;
        play({lesson, task + 1}, "does a task of " + Say(from),
             [&] { return Users().SetCurrentTaskIndex(task + 1); });
        break;
    case Deed::FinishLesson:
        if (lesson >= 110) break;
        play({lesson + 1, 0}, "finishes " + Say({lesson, 0}),
             [&] { return Users().SetLessonComplete(lesson, here->childsId); });
        break;
    case Deed::RestartLesson:
        if (task > 0)
            play({lesson, 0}, "starts over at " + Say(from), [] { return Users().SetCurrentTaskIndex(0); });
        break;
    case Deed::PlaceAnew: {
        // Half of the time, she goes back to an earlier place
        const auto& earlier = child.changes[size_t(moment.number) % child.changes.size()];
        const Spot to{moment.number % 2 == 0 ? moment.number : earlier.to.first, 0};
        play(to, fmt::format("is placed from {} to {}", Say(from), Say(to)),
             [&] { return Users().PlaceChild(here->childsId, to.first + 1); });
        break;
    }
    case Deed::AssessBrother: {
        LetPlay(*here);
        if (moment.number % 3 == 0) { // nobody uses the result, or the app is killed first
            Tell(moment, "somebody looks for the right lesson for " + child.name);
            Frames(20);
            break;
        }
        const Spot to{moment.number, 0};
        play(to, fmt::format("is assessed, and led from {} to {}", Say(from), Say(to)), [&] {
            const auto placing = Users().PlaceChild(here->childsId, to.first + 1);
            Users().SaveUser();
            return placing;
        });
        break;
    }
    default:
        const int level = moment.number % LevelsOfGame;
        Tell(moment, fmt::format("{} wins star {}", child.name, level + 1));
        UnsyncedDataPersistence::SetGameLevelCompleted(here->childsId, "WordBuilding", level);
        Frames(moment.trouble == Trouble::Kill ? 1 : 20);
        (isDeleted ? child.maybeStars : child.stars).insert(level);
        if (!isAtHome) child.starsOfClass.insert(level);
    }
    return "";
}

bool RandomWeeksTest::Knew(const ExpectedChild& child, const Change& later, const Change& earlier) const {
    if (later.isBeforeJoin && earlier.isAtHome) return false;
    if (later.device == earlier.device && later.isAtHome == earlier.isAtHome) return true;
    if (earlier.number == 0 && (earlier.joined == 0 || !later.isAtHome)) return true;
    // Under the child's other ids, changes have only been reported since the family took over the class's
    // place.
    const auto nextSync = [&](const Change& change, int after) {
        int first = INT_MAX;
        for (auto& id : child.ids)
            if (const auto syncs = world->syncs.find({change.device, change.isAtHome, id});
                syncs != world->syncs.end())
                if (const auto next = std::ranges::upper_bound(
                        syncs->second, id == earlier.id ? after : std::max(after, child.lastJoin));
                    next != syncs->second.end())
                    first = std::min(first, *next);
        return first;
    };
    const int toldAt = earlier.number == 0 ? earlier.joined : nextSync(earlier, earlier.number);
    return toldAt < INT_MAX && nextSync(later, toldAt) <= later.number;
}

static const char* const codes[] = {"OTTERS01", "OTTERS02", "HERONS01"};

void RandomWeeksTest::ChangeFamily(const Moment& moment, ExpectedChild& child) {
    if (moment.deed == Deed::MovePupil) {
        if (!child.isPupil) return;
        Tell(moment, child.name + (child.isAway ? " comes back to the class" : " moves to another teacher"));
        MovePupil(child, child.isAway ? Kim : TeacherElsewhere);
    } else if (moment.deed == Deed::ChangeAccount) {
        const Account account = moment.number % 4 == 0 ? Sam : moment.number % 4 == 1 ? Kim : Robin;
        if (SignedIn() == account) return;
        const Account before = SignedIn();
        Cause(moment);
        const bool hasWorked = LogIn(account);
        Tell(moment,
             fmt::format("{} logs out, {} logs in", NameOf(before), NameOf(hasWorked ? account : Nobody)));
    } else if (moment.deed == Deed::SignUp) {
        SignUp(moment);
    } else if (SignedIn() == Nobody || SignedIn() == Kim || moment.trouble == Trouble::NoNetwork) {
        return;
    } else if (moment.deed == Deed::AddChild) {
        AddChild(moment);
    } else if (const auto here = child.IsThere() ? Users().GetChildById(child.ids.back()) : ChildHandle()) {
        if (moment.deed == Deed::DeleteChild && Users().Children().size() > 1) {
            Tell(moment, child.name + " is deleted");
            child.mayLeaveHome = true;
            Cause(moment);
            Await(Users().DeleteChild(here->childsId), moment.trouble);
        } else if (moment.deed == Deed::EnterClassCode && here->teacherId == 0) {
            const std::string code = codes[moment.number % 3];
            Tell(moment, fmt::format("{} enters class code {}", child.name, code));
            Cause(moment);
            // Nobody plays until a late answer has arrived, since progress reported before that would
            // overwrite the child's progress in class.
            Await(AccountChanges::JoinClass(here->childsId, code),
                  moment.trouble == Trouble::LateAnswer ? Trouble::None : moment.trouble);
        }
    }
}

// Sometimes adds a child who is already in a class, or who is also being added on another device.
void RandomWeeksTest::AddChild(const Moment& moment) {
    const char* const names[] = {"Mila", "Lea", "Tom", "Ole"};
    Sync();
    for (auto& child : Users().Children())
        if (child->childsName == names[moment.child % 4]) return;
    if (Users().Children().size() >= AccountChanges::ChildLimit) return;
    const std::string code = moment.number % 2 == 0 ? codes[moment.number / 2 % 3] : "";
    ChildModel added;
    added.childsName = names[moment.child % 4];
    added.childsAge = "4";
    added.childsGender = "female";
    added.childsClassCode = code;
    added.avatarNumber = 1;
    Tell(moment, fmt::format("{} adds {}{}", NameOf(SignedIn()), added.childsName,
                             code.empty() ? "" : " with code " + code));
    Cause(moment);
    const auto adding = AccountChanges::AddChild(added);
    Await(adding, moment.trouble);
    if (adding.IsDone() && adding.Result().data)
        if (const auto child = Users().GetChildById(adding.Result().data->childsId)) LetPlay(*child);
}

void RandomWeeksTest::SignUp(const Moment& moment) {
    if (moment.trouble == Trouble::NoNetwork) return;
    for (auto& child : world->children)
        if (child.family == Sam) return;
    const std::string code = moment.number % 3 > 0 ? codes[moment.number / 3 % 3] : "";
    Tell(moment, fmt::format("{} logs out, Sam signs up{}", NameOf(SignedIn()),
                             code.empty() ? "" : " with code " + code));
    world->chosen.erase(moment.device);
    if (SignedIn() != Nobody) Users().Logout();
    Cause(moment);
    for (int attempt = 0; attempt < 3; ++attempt) { // the page offers a retry
        const auto signup = QvApi::FtueSignup({.childsAge = "5",
                                               .childsGender = "female",
                                               .childsName = "Ida",
                                               .childsGuid = Users().Grownup().currentChildId,
                                               .email = "sam@web.example",
                                               .childsClassCode = code});
        Await(signup, moment.trouble);
        if (!signup.IsDone()) return;
        if (!signup.Result().data) continue;
        Users().LoginNewGrownup(*signup.Result().data);
        world->accounts[moment.device].insert(Sam);
        return;
    }
}

void RandomWeeksTest::MovePupil(const ExpectedChild& child, int teacherId) {
    world->server.Control(
        "move-pupil", fmt::format(R"({{"childsId": "{}", "teacherId": {}}})", child.ids.back(), teacherId));
}

// --- Results ---

// Everybody who has been logged in on a device returns to it.
std::string RandomWeeksTest::MeetAgain() {
    ++world->number; // anything heard from now on was unknown before
    for (auto& child : world->children)
        if (child.isPupil && child.isAway) MovePupil(child, Kim);
    std::map<std::string, Spot> spots;
    for (int round = 1, last = 2; round <= last; ++round) {
        for (int device = 0; device < int(std::size(devices)); ++device) {
            TakeInHand(device, true);
            std::vector<Account> accounts(world->accounts[device].begin(), world->accounts[device].end());
            std::ranges::sort(accounts, {}, [&](Account account) { return account == OwnerOf(device); });
            for (const Account account : accounts) {
                if (!LogIn(account))
                    return fmt::format("{} can't log in on the {}.", NameOf(account), devices[device]);
                if (!Sync() && account != Kim) return fmt::format("The {} can't sync.", devices[device]);
                // A pupil's offline progress is only sent when she plays on that device again.
                for (auto& child : world->children)
                    if (account == Kim && round < last && child.isPupil && ChooseInClass(child)) Sync();
                Frames(60); // lets background reports finish
                if (auto wrong = LearnWhoIsWhere(); !wrong.empty()) return wrong;
                if (round < last) continue;
                const std::string wrong =
                    account == Kim ? CompareClass(spots) : CompareFamily(account, spots);
                if (!wrong.empty()) return wrong;
            }
        }
        // If a family has only now taken over a pupil's place, other devices report what they have stored
        // about the pupil in the second round, so results are compared in a third.
        if (round == 1 && std::ranges::count(world->children, world->number, &ExpectedChild::lastJoin) > 0)
            last = 3;
    }
    for (auto& child : world->children)
        if (spots.contains(child.name)) child.BeginAt(spots[child.name]);
    world->syncs.clear();
    for (auto& [device, accounts] : world->accounts) accounts = {OwnerOf(device)};
    return "";
}

std::string RandomWeeksTest::CompareFamily(Account account, std::map<std::string, Spot>& spots) {
    const char* device = devices[world->deviceInHand];
    size_t count = 0;
    std::set<std::string> names;
    for (auto& child : Users().Children())
        if (!names.insert(child->childsName).second)
            return fmt::format("The {} has {} twice.", device, child->childsName);
    for (auto& child : world->children) {
        if (child.family != account) continue;
        ++count;
        const auto here = Users().GetChildById(child.ids.back());
        if (!here) return fmt::format("{} is missing on the {}.", child.name, device);
        if (auto wrong = Compare(child, *here, spots); !wrong.empty()) return wrong;
    }
    return count == Users().Children().size() ? "" : fmt::format("The {} has too many children.", device);
}

std::string RandomWeeksTest::CompareClass(std::map<std::string, Spot>& spots) {
    for (auto& child : world->children) {
        if (!child.isPupil) continue;
        const auto here = ChooseInClass(child);
        if (!here || !Sync()) return fmt::format("{} can't be chosen in the class.", child.name);
        if (auto wrong = Compare(child, *here, spots); !wrong.empty()) return wrong;
    }
    return "";
}

std::string RandomWeeksTest::Compare(ExpectedChild& child, const ChildModel& here,
                                     std::map<std::string, Spot>& spots) {
    const char* device = devices[world->deviceInHand];
    const Spot spot = Place(here);
    const std::string wrong =
        child.Judge(spot, [&](auto& later, auto& earlier) { return Knew(child, later, earlier); });
    if (!wrong.empty())
        return fmt::format("In the end the {} has {} at {}, but she {}.", device, child.name, Say(spot),
                           wrong);
    if (const auto [other, isFirst] = spots.emplace(child.name, spot); !isFirst && other->second != spot)
        return fmt::format("In the end the {} has {} at {}, another device at {}.", device, child.name,
                           Say(spot), Say(other->second));
    for (int level = 0; level < LevelsOfGame; ++level) {
        const bool hasStar =
            UnsyncedDataPersistence::IsGameLevelCompleted(here.childsId, "WordBuilding", level);
        if (hasStar != child.stars.contains(level) && !child.maybeStars.contains(level))
            return fmt::format("In the end the {} {} star {} of {}.", device,
                               hasStar ? "has a strange" : "lacks", level + 1, child.name);
    }
    return "";
}

// --- Running stories ---

std::string RandomWeeksTest::Live(const Story& story) {
    const auto begin = Clock::Moment(std::chrono::sys_days(std::chrono::year(2026) / 1 / 5));
    ++lives;
    Random::Seed(1);
    told.clear();
    lived.clear();
    log.clear();
    world = std::make_unique<World>();
    QvApi::BaseAddress = world->server.Url();
    WebRequest::countHeldBack = [this] { return world->server.HeldBack(); };
    Clock::SetNow(begin);
    SetOffline(false);
    for (int device = 0; device < int(std::size(devices)); ++device) {
        TakeInHand(device, true);
        LogIn(OwnerOf(device));
    }
    const auto add = [&](const char* name, const char* id, int userId, Spot spot, const char* code) {
        ExpectedChild& child = world->children.emplace_back();
        child.name = name;
        child.ids = {id};
        child.userId = userId;
        child.isPupil = *code;
        child.family = *code ? Nobody : Robin;
        child.BeginAt(spot);
    };
    add("Mila", Mila, 1101, {12, 2}, "");
    add("Jonas", Jonas, 1102, {0, 0}, "");
    add("Aiko", "5d1f2f86-6f0a-4c39-9a53-0f3c5f1b7b01", 1201, {24, 0}, "OTTERS01");
    add("Ben", "5d1f2f86-6f0a-4c39-9a53-0f3c5f1b7b02", 1202, {3, 1}, "OTTERS02");
    add("Noor", "5d1f2f86-6f0a-4c39-9a53-0f3c5f1b7b03", 1203, {0, 0}, "HERONS01");

    std::string wrong;
    for (auto& moment : story) {
        Clock::SetNow(begin + moment.hour * 1h);
        wrong = Happen(moment);
        if (!wrong.empty()) break;
    }
    if (wrong.empty()) wrong = MeetAgain();
    MainLoop::Close();
    world->server.Control("behave");
    std::filesystem::remove_all(folder / std::to_string(lives));
    return wrong;
}

// Drops everything that isn't needed to reproduce the error.
Story RandomWeeksTest::Shorten(Story story) {
    for (size_t piece = std::max<size_t>(story.size() / 2, 1); piece > 0; piece /= 2)
        for (size_t at = 0; at < story.size();) {
            Story shorter(story.begin(), story.begin() + long(at));
            shorter.insert(shorter.end(), story.begin() + long(std::min(at + piece, story.size())),
                           story.end());
            if (Live(shorter).empty())
                at += piece;
            else
                story = shorter;
        }
    return story;
}

TEST_F(RandomWeeksTest, ProgressGoesBackOnlyIfSomebodyChoseThatAndNobodyGetsAnothers) {
    const auto number = [](const char* name, int otherwise) {
        const char* text = std::getenv(name);
        return text ? std::atoi(text) : otherwise;
    };
    int weeks = number("WEEKS", 5);
    for (int seed = number("SEED", 1); weeks > 0; ++seed) {
        const int length = seed % 3 + 1;
        weeks -= length;
        Random::Seed(uint64_t(seed));
        const Story story = Invent(length);
        if (Live(story).empty()) continue;
        const Story eventful = lived;
        const Story shortest = Shorten(Live(eventful).empty() ? story : eventful);
        const std::string wrong = Live(shortest);
        FAIL() << "SEED=" << seed << "\n" << told << wrong;
    }
}

// Each of these stories failed at some point.
TEST_F(RandomWeeksTest, KnownStoriesEndWell) {
    using enum Deed;
    using enum Trouble;
    constexpr int Phone = 0, Tablet = 1, Laptop = 2;       // devices
    constexpr int Mila = 0, Jonas = 1, Aiko = 2, Noor = 4; // children
    constexpr int Added = 5;                               // the first child added later
    const std::pair<const char*, Story> stories[] = {
        {"A teacher logs out with unsent work, and a parent signs up on that tablet",
         {{.device = ClassTablet, .child = Aiko, .deed = FinishLesson, .trouble = NoNetwork},
          {.device = ClassTablet, .number = 1, .deed = SignUp}}},
        {"A family joins at home, while the class's tablet has unsent work",
         {{.device = ClassTablet, .child = Aiko, .deed = FinishLesson, .trouble = NoNetwork},
          {.device = Laptop, .child = Mila, .number = 0, .deed = EnterClassCode}}},
        {"It deletes that profile, and joins with another one",
         {{.device = ClassTablet, .child = Aiko, .deed = FinishLesson, .trouble = NoNetwork},
          {.device = Laptop, .child = Mila, .number = 0, .deed = EnterClassCode},
          {.device = Laptop, .child = Mila, .deed = DeleteChild},
          {.device = Laptop, .child = Jonas, .number = 0, .deed = EnterClassCode}}},
        {"The class's tablet takes a pupil back twice, and knows her under an earlier id",
         {{.device = ClassTablet, .child = Aiko, .deed = FinishLesson},
          {.device = Laptop, .child = Mila, .number = 0, .deed = EnterClassCode},
          {.device = ClassTablet, .child = Mila, .number = 20, .deed = PlaceAnew},
          {.device = ClassTablet, .child = Mila, .number = 16, .deed = PlaceAnew}}},
        {"A pupil has won a star, but has done no lesson yet, when the teacher logs out",
         {{.device = ClassTablet, .child = Noor, .deed = WinStar, .trouble = LostRequest},
          {.device = Laptop, .child = Mila, .number = 2, .deed = EnterClassCode},
          {.device = ClassTablet, .number = 2, .deed = ChangeAccount}}},
        {"The phone hasn't heard that a child was added, whom the tablet deletes",
         {{.device = Phone, .child = 2, .number = 1, .deed = AddChild, .trouble = LostAnswer},
          {.device = Phone, .child = 3, .number = 2, .deed = AddChild, .trouble = LostAnswer},
          {.device = Tablet, .child = Added + 1, .deed = DeleteChild, .startsApp = true}}},
        {"A child who has left the tablet once is placed back there, deleted, and joins again",
         {{.device = Tablet, .child = 3, .number = 2, .deed = AddChild},
          {.device = Tablet, .child = Added, .deed = FinishLesson, .trouble = NoNetwork},
          {.device = Tablet, .number = 0, .deed = ChangeAccount, .trouble = NoNetwork},
          {.device = Tablet, .child = Added, .number = 3, .deed = PlaceAnew},
          {.deed = MeetAgain},
          {.device = Tablet, .child = Added, .deed = DeleteChild},
          {.device = Phone, .child = Jonas, .number = 1, .deed = EnterClassCode}}},
        {"A child who was taken back once joins a class, while another device has an unsent task",
         {{.device = Laptop, .child = Mila, .number = 28, .deed = PlaceAnew},
          {.device = Tablet, .child = Mila, .number = 4, .deed = PlaceAnew, .startsApp = true},
          {.deed = MeetAgain},
          {.device = Phone, .child = Mila, .deed = DoTask, .trouble = LostRequest},
          {.device = Tablet, .child = Mila, .number = 2, .deed = EnterClassCode},
          {.device = Tablet, .child = Mila, .number = 26, .deed = PlaceAnew, .trouble = NoNetwork}}},
        {"A lesson begins again right after a sign-up with a class code, and the server doesn't hear of it",
         {{.device = Phone, .number = 4, .deed = SignUp},
          {.device = Phone, .child = Added, .deed = RestartLesson, .trouble = LostRequest}}},
        {"A child who was taken back joins a class, and another device knew her at a later place",
         {{.device = Tablet, .child = Mila, .number = 30, .deed = PlaceAnew},
          {.device = ClassTablet, .number = 2, .deed = ChangeAccount},
          {.deed = MeetAgain},
          {.device = Phone, .child = Mila, .number = 0, .deed = PlaceAnew},
          {.deed = MeetAgain},
          {.device = Phone, .child = Mila, .number = 0, .deed = EnterClassCode},
          {.device = ClassTablet, .number = 2, .deed = ChangeAccount}}},
        {"A deleted pupil is added again after a sync of the tablet, which has an unsent task of hers",
         {{.device = Laptop, .child = Mila, .number = 2, .deed = EnterClassCode},
          {.device = Laptop, .child = Mila, .deed = DeleteChild},
          {.device = Laptop, .child = 0, .number = 4, .deed = AddChild, .trouble = LostRequest},
          {.device = Tablet, .child = Mila, .deed = DoTask, .trouble = NoNetwork}}},
    };
    for (auto& [name, story] : stories) {
        const std::string wrong = Live(story);
        EXPECT_EQ(wrong, "") << name << "\n" << told;
    }
}
