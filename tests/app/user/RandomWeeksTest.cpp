// Random weeks: a family with three devices, a class with its tablet, and a member server between them.
// Networks and answers get lost, apps are killed, children come and go. Whatever happens, two sentences hold:
//
//     Progress goes back only if somebody chose so after it.
//     What one child did is never another's.
//
// A few weeks pass with all other tests. By hand there can be more, and the same ones again:
//
//     TMPDIR=/dev/shm WEEKS=2000 SEED=7 build/test/app_tests --gtest_filter='RandomWeeks*'
//
// A failure tells its seed, and the shortest story that still ends badly.
#include "app/user/PupilSharing.h"
#include "app/user/UnsyncedDataPersistence.h"
#include "tests/app/user/FamilyTest.h"

#include <atomic>
#include <climits>
#include <cstdlib>

namespace {

using namespace std::chrono_literals;

// --- What happens ---

enum class Deed {
    DoTask,
    FinishLesson,
    RestartLesson,
    PlaceAnew,
    WinStar,
    AddChild,
    DeleteChild,
    EnterClassCode,
    MeetAgain // all devices are online, and sync
};
enum class Trouble { None, NoNetwork, LostRequest, LostAnswer, LateAnswer, Kill, Count };

struct Moment {
    int hour = 0; // since the first week began
    int device = 0, child = 0, number = 0;
    Deed deed = Deed::DoTask;
    Trouble trouble = Trouble::None;
    bool startsApp = false; // otherwise it has stood open since somebody used it last
};
using Story = std::vector<Moment>;

const char* const devices[] = {"phone", "tablet", "laptop", "class's tablet"};
constexpr int ClassTablet = 3;
constexpr int TasksOfLesson = 6, LevelsOfGame = 8;

Deed InventDeed() {
    const int chance = Random::Range(0, 100);
    return chance < 30   ? Deed::DoTask
           : chance < 55 ? Deed::FinishLesson
           : chance < 63 ? Deed::RestartLesson
           : chance < 79 ? Deed::PlaceAnew
           : chance < 90 ? Deed::WinStar
           : chance < 92 ? Deed::AddChild
           : chance < 94 ? Deed::DeleteChild
           : chance < 97 ? Deed::EnterClassCode
                         : Deed::MeetAgain;
}

Story Invent(int weeks) {
    Story story;
    std::map<int, int> awayUntil; // of each device, the hour when it has a network again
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

// --- What a family expects ---

using Spot = std::pair<int, int>; // a lesson and the task in it, both from 0

std::string Say(Spot spot) {
    const std::string lesson = fmt::format("lesson {}", spot.first + 1);
    return spot.second > 0 ? fmt::format("{}, task {}", lesson, spot.second + 1) : lesson;
}

struct Change {
    int number = 0; // of the moment; 0: everybody knows of it
    int device = 0;
    Spot from, to;            // from where the device showed the child
    bool canBeMissed = false; // a change back that nobody insists on
    bool IsBack() const { return to < from; }
    bool IsRestart() const { return IsBack() && to.first == from.first; }
};

// Tells whether a device had heard of an earlier change when a later one was taken on it.
using Knowledge = std::function<bool(const Change& later, const Change& earlier)>;

class ExpectedChild {
public:
    std::string name;
    std::vector<std::string> ids; // the latest last: the class has known a child before the family
    std::string classCode;
    bool isAtHome = false, isPupil = false;
    std::set<int> stars; // levels of a game
    std::vector<Change> changes;

    // All devices know that place, and how the child has come there no longer matters.
    void BeginAt(Spot spot) { changes = {{.from = spot, .to = spot}}; }

    // The family enters the code under which the class has known the child.
    void Join(ExpectedChild& pupil) {
        ids.insert(ids.begin(), pupil.ids.begin(), pupil.ids.end());
        pupil.ids.clear(); // whoever plays as that pupil is this child by now
        classCode = pupil.classCode;
        isPupil = std::exchange(pupil.isPupil, false);
        stars.insert(pupil.stars.begin(), pupil.stars.end());
        changes.insert(changes.end(), pupil.changes.begin(), pupil.changes.end());
        std::ranges::sort(changes, {}, &Change::number);
        for (auto& change : changes) change.canBeMissed = true; // the better of both places counts
    }

    // What is wrong if the child is there in the end; "" if nothing is.
    std::string Judge(Spot spot, const Knowledge& knew) const {
        if (std::ranges::count(changes, spot, &Change::to) == 0) return "has never been there";
        for (auto& change : changes)
            if (!change.IsBack() && spot < LeastAfter(change, knew))
                return fmt::format("had come to {} on the {}", Say(change.to), devices[change.device]);
        for (auto& change : changes)
            if (change.IsBack() && !change.canBeMissed && spot > MostAfter(change, knew))
                return fmt::format("was taken back to {} on the {}", Say(change.to), devices[change.device]);
        return "";
    }

private:
    // Who takes a child back undoes what he sees, but no lesson that she has finished beyond.
    static bool Undoes(const Change& back, Spot spot) {
        return spot <= back.from || (spot.first == back.from.first && !back.IsRestart());
    }
    Spot LeastAfter(const Change& done, const Knowledge& knew) const {
        Spot least = done.to;
        for (auto& back : changes)
            if (back.IsBack() && Undoes(back, least) && (back.number > done.number || !knew(done, back)))
                least = std::min(least, back.to);
        return least;
    }
    // What nobody had heard of there, when she was taken back, may stand against it.
    Spot MostAfter(const Change& back, const Knowledge& knew) const {
        Spot most = back.to;
        for (auto& change : changes)
            if (change.number > back.number || !knew(back, change)) most = std::max(most, change.to);
        return most;
    }
};

} // namespace

class RandomWeeksTest : public FamilyTest {
protected:
    // Lives through the story in a world of its own. Gives what went wrong, or "".
    std::string Live(const Story& story);
    Story Shorten(Story story);

    std::string told; // the last story, in words
    Story lived;      // without the moments in which nothing happened

private:
    struct World {
        MemberServer server{{.now = Clock::UnixMilliseconds}};
        std::vector<ExpectedChild> children;
        std::map<int, std::vector<int>> syncs; // of each device, by the numbers of the moments
        int number = 0;
        int deviceInHand = -1;
    };

    ChildList ChildrenOnServer();
    void LogIn(int device);
    void TakeInHand(int device, bool startsApp);
    bool Sync();
    void Await(TaskHandle task, Trouble trouble);
    ExpectedChild* Find(const std::string& id);
    ChildHandle Choose(const ExpectedChild& child);
    ChildHandle ChooseInClass(const ExpectedChild& child);
    std::vector<TeacherChild> Pupils();

    std::string Happen(const Moment& moment);
    std::string Progress(const Moment& moment, ExpectedChild& child);
    void ChangeFamily(const Moment& moment, ExpectedChild& child);
    std::string MeetAgain();
    std::string Compare(ExpectedChild& child, const ChildModel& here, std::map<std::string, Spot>& spots);
    bool Knew(const Change& later, const Change& earlier) const;
    void Tell(const Moment& moment, const std::string& what);

    std::unique_ptr<World> world;
    int lives = 0;
};

// --- Devices ---

void RandomWeeksTest::TakeInHand(int device, bool startsApp) {
    world->server.Control("behave"); // an answer that is late comes now
    if (device == world->deviceInHand && !startsApp) return;
    StartOn(fmt::format("{}/{}", lives, devices[device]));
    world->deviceInHand = device;
}

void RandomWeeksTest::LogIn(int device) {
    TakeInHand(device, true);
    if (device == ClassTablet) {
        const auto login = Finish(QvApi::TeacherLogin("kim@school.example", "246810"));
        return LoginHelper::LogInTeacher(*login.data, "246810");
    }
    Finish(QvApi::GrownupLogin("robin@family.example"));
    world->server.Control("open-mail");
    LoginHelper::LogInGrownup(*Finish(QvApi::GrownupValidateDevice("robin@family.example")).data);
}

bool RandomWeeksTest::Sync() {
    if (!Users().CurrentChild() || Finish(Users().SyncUserWithServer()) != ResponseStatus::Success)
        return false;
    Frames(60); // what is sent in the background
    world->syncs[world->deviceInHand].push_back(world->number);
    return true;
}

void RandomWeeksTest::Await(TaskHandle task, Trouble trouble) {
    TaskHandle(task).Forget();
    const int patience = trouble == Trouble::Kill ? 1 : trouble == Trouble::LateAnswer ? 20 : 3600;
    for (int i = 0; i < patience && !task.IsOver(); ++i) Frames(1);
}

// As the page with the classes asks for them.
std::vector<TeacherChild> RandomWeeksTest::Pupils() {
    const auto reply = Finish(QvApi::TeacherAdminGetChildren());
    if (!reply.data) return {};
    PupilSharing::I().TellOfListed(reply.data->children).Forget();
    return reply.data->children;
}

// Has the child play on the device that is in hand. None if that isn't possible there.
ChildHandle RandomWeeksTest::Choose(const ExpectedChild& child) {
    for (auto& id : child.ids) {
        const auto here = Users().GetChildById(id);
        if (here && Users().CurrentChild() != here) Users().EquipChild(id);
        if (here) return here;
    }
    return Users().IsTeacher() ? ChooseInClass(child) : ChildHandle();
}

ChildHandle RandomWeeksTest::ChooseInClass(const ExpectedChild& child) {
    if (const auto here = Users().GetChildById(child.ids.back())) return here;
    for (auto& pupil : Pupils()) {
        if (pupil.childsId != child.ids.back()) continue;
        const auto reply = Finish(QvApi::TeacherSwitchChild(pupil.childsId, pupil.userId));
        if (!reply.data) return {};
        Users().LoginRemoteGrownup({.emailAddr = "kim@school.example",
                                    .children = {std::make_shared<ChildModel>(*reply.data)},
                                    .teacherId = 1003,
                                    .pin = "246810"});
        return Users().CurrentChild();
    }
    return {};
}

// --- What happens ---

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
    GoOffline(moment.trouble == Trouble::NoNetwork);
    if (moment.startsApp && moment.trouble != Trouble::NoNetwork) Sync();

    ExpectedChild& child = world->children[size_t(moment.child) % world->children.size()];
    const bool isOfFamily = moment.deed >= Deed::AddChild;
    if (isOfFamily) ChangeFamily(moment, child);
    const std::string wrong = isOfFamily ? "" : Progress(moment, child);
    if (moment.startsApp && (lived.empty() || lived.back().hour != moment.hour))
        Tell(moment, "the app is opened");
    GoOffline(false);
    if (moment.trouble == Trouble::Kill) world->deviceInHand = -1;
    return wrong;
}

std::string RandomWeeksTest::Progress(const Moment& moment, ExpectedChild& child) {
    const auto here = child.ids.empty() ? ChildHandle() : Choose(child);
    if (!here) return "";
    const Spot from = Place(*here);
    if (std::ranges::count(child.changes, from, &Change::to) == 0 && (child.isAtHome || child.isPupil))
        return fmt::format("The {} has {} at {}, where she has never been.", devices[moment.device],
                           child.name, Say(from));

    if (moment.trouble == Trouble::LostRequest)
        world->server.Control("misbehave", R"({"status": 503, "times": 2})");
    if (moment.trouble == Trouble::LostAnswer)
        world->server.Control("misbehave", R"({"cut": true, "times": 2})");
    if (moment.trouble == Trouble::LateAnswer)
        world->server.Control("misbehave", R"({"delay": 5000, "times": 2})");
    std::string what;
    Change change{.number = world->number, .device = moment.device, .from = from, .to = from};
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
            play({lesson, 0}, "begins anew with " + Say(from), [] { return Users().SetCurrentTaskIndex(0); });
        break;
    case Deed::PlaceAnew:
        play({moment.number, 0}, fmt::format("is placed from {} to {}", Say(from), Say({moment.number, 0})),
             [&] { return Users().PlaceChild(here->childsId, moment.number + 1); });
        break;
    default:
        const int level = moment.number % LevelsOfGame;
        Tell(moment, fmt::format("{} wins star {}", child.name, level + 1));
        UnsyncedDataPersistence::SetGameLevelCompleted(here->childsId, "WordBuilding", level);
        Frames(moment.trouble == Trouble::Kill ? 1 : 20);
        child.stars.insert(level);
    }
    return "";
}

bool RandomWeeksTest::Knew(const Change& later, const Change& earlier) const {
    if (later.device == earlier.device || earlier.number == 0) return true;
    const auto nextSync = [&](int device, int after) {
        const auto syncs = world->syncs.find(device);
        if (syncs == world->syncs.end()) return INT_MAX;
        const auto next = std::ranges::upper_bound(syncs->second, after);
        return next == syncs->second.end() ? INT_MAX : *next;
    };
    const int toldAt = nextSync(earlier.device, earlier.number);
    return toldAt < INT_MAX && nextSync(later.device, toldAt) <= later.number;
}

void RandomWeeksTest::ChangeFamily(const Moment& moment, ExpectedChild& child) {
    if (moment.device == ClassTablet || moment.trouble != Trouble::None) return;
    const auto here = child.isAtHome ? Users().GetChildById(child.ids.back()) : ChildHandle();
    if (moment.deed == Deed::AddChild) {
        if (Users().Children().size() > 3) return;
        ExpectedChild added;
        added.name = fmt::format("Child {}", world->children.size() + 1);
        Tell(moment, added.name + " joins the family");
        const auto reply = Finish(QvApi::AddChild(1, "4", "male", added.name, ""));
        if (!reply.data) return;
        Users().AddChild(std::make_shared<ChildModel>(*reply.data));
        Users().EquipChild(reply.data->childsId);
        added.ids = {reply.data->childsId};
        added.isAtHome = true;
        added.BeginAt({0, 0});
        world->children.push_back(added);
    } else if (moment.deed == Deed::DeleteChild) {
        if (!here) return;
        const auto reply = Finish(Users().DeleteChild(child.ids.back()));
        if (!reply || !reply->Successful()) return; // the last child stays
        Tell(moment, child.name + " leaves the family");
        child.isAtHome = child.isPupil = false;
    } else if (here && child.classCode.empty()) {
        const char* const codes[] = {"OTTERS01", "OTTERS02", "HERONS01"};
        const std::string code = codes[moment.number % 3];
        const auto reply = Finish(QvApi::UseClassCode(child.ids.back(), code));
        Tell(moment, fmt::format("{} enters class code {}{}", child.name, code,
                                 reply.Successful() ? "" : ", which is refused"));
        for (auto& pupil : world->children)
            if (reply.Successful() && pupil.isPupil && !pupil.isAtHome && pupil.classCode == code)
                child.Join(pupil);
    }
}

// --- What has come of it ---

std::string RandomWeeksTest::MeetAgain() {
    std::map<std::string, Spot> spots;
    for (int round : {1, 2}) {
        for (int device = 0; device < ClassTablet; ++device) {
            TakeInHand(device, true);
            if (!Sync()) return fmt::format("The {} can't sync.", devices[device]);
            if (round == 1) continue;
            size_t count = 0;
            for (auto& child : world->children) {
                if (!child.isAtHome) continue;
                ++count;
                const auto here = Users().GetChildById(child.ids.back());
                if (!here) return fmt::format("{} is missing on the {}.", child.name, devices[device]);
                if (auto wrong = Compare(child, *here, spots); !wrong.empty()) return wrong;
            }
            if (count != Users().Children().size())
                return fmt::format("The {} has too many children.", devices[device]);
        }
        TakeInHand(ClassTablet, true);
        Await(PupilSharing::I().TellOfListed(Pupils()), Trouble::None);
        for (auto& child : world->children) {
            if (!child.isPupil) continue;
            const auto here = ChooseInClass(child);
            if (!here || !Sync()) return fmt::format("{} can't be chosen in the class.", child.name);
            if (round == 1) continue;
            if (auto wrong = Compare(child, *here, spots); !wrong.empty()) return wrong;
        }
    }
    for (auto& child : world->children)
        if (spots.contains(child.name)) child.BeginAt(spots[child.name]);
    world->syncs.clear();
    return "";
}

std::string RandomWeeksTest::Compare(ExpectedChild& child, const ChildModel& here,
                                     std::map<std::string, Spot>& spots) {
    const char* device = devices[world->deviceInHand];
    const Spot spot = Place(here);
    const std::string wrong =
        child.Judge(spot, [this](auto& later, auto& earlier) { return Knew(later, earlier); });
    if (!wrong.empty())
        return fmt::format("In the end the {} has {} at {}, but she {}.", device, child.name, Say(spot),
                           wrong);
    if (const auto [other, isFirst] = spots.emplace(child.name, spot); !isFirst && other->second != spot)
        return fmt::format("In the end the {} has {} at {}, another device at {}.", device, child.name,
                           Say(spot), Say(other->second));
    for (int level = 0; level < LevelsOfGame; ++level) {
        const bool hasStar =
            UnsyncedDataPersistence::IsGameLevelCompleted(here.childsId, "WordBuilding", level);
        if (hasStar != child.stars.contains(level))
            return fmt::format("In the end the {} {} star {} of {}.", device,
                               hasStar ? "has a strange" : "lacks", level + 1, child.name);
    }
    return "";
}

// --- Lives ---

std::string RandomWeeksTest::Live(const Story& story) {
    const auto begin = Clock::Moment(std::chrono::sys_days(std::chrono::year(2026) / 1 / 5));
    ++lives;
    Random::Seed(1);
    told.clear();
    lived.clear();
    log.clear();
    world = std::make_unique<World>();
    QvApi::BaseAddress = world->server.Url();
    WebRequest::heldBack = [this] { return world->server.HeldBack(); };
    Clock::SetNow(begin);
    GoOffline(false);
    for (int device = 0; device < 4; ++device) LogIn(device);
    const auto add = [&](const char* name, const char* id, Spot spot, const char* code) {
        ExpectedChild& child = world->children.emplace_back();
        child.name = name;
        child.ids = {id};
        child.classCode = code;
        child.isPupil = *code, child.isAtHome = !*code;
        child.BeginAt(spot);
    };
    add("Mila", Mila, {12, 2}, "");
    add("Jonas", Jonas, {0, 0}, "");
    add("Aiko", "5d1f2f86-6f0a-4c39-9a53-0f3c5f1b7b01", {24, 0}, "OTTERS01");
    add("Ben", "5d1f2f86-6f0a-4c39-9a53-0f3c5f1b7b02", {3, 1}, "OTTERS02");
    add("Noor", "5d1f2f86-6f0a-4c39-9a53-0f3c5f1b7b03", {0, 0}, "HERONS01");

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

// Leaves out what doesn't matter.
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

TEST_F(RandomWeeksTest, ProgressGoesBackOnlyIfSomebodyChoseSoAndNobodyGetsAnothers) {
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
