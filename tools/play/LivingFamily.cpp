// A family that uses the whole app in any order, on screens of all kinds, while other devices, the network
// and the night interfere (Happenings.cpp). Whenever nothing moves, the statements in FamilyEyes.cpp must be
// true. After most deeds, the app is restarted, and the map and some pages must look the same as before.
//
// The journeys include a few of these lives. To run more, or to repeat some:
//
//     echo 'live-around 7 2000' | TMPDIR=/dev/shm build/app/play -
//
// A failure prints its seed and the shortest story that still fails.

#include "app/films/DownloadsManager.h"
#include "app/shell/App.h"
#include "app/shell/LoginHelper.h"
#include "app/user/QvApi.h"
#include "app/user/UserManager.h"
#include "engine/base/Clock.h"
#include "engine/base/MainLoop.h"
#include "engine/base/Random.h"
#include "engine/device/Screen.h"
#include "engine/device/SimulatedDevice.h"
#include "engine/draw/Display.h"
#include "engine/net/WebRequest.h"
#include "engine/store/Files.h"
#include "tools/member_server/MemberServer.h"
#include "tools/play/FamilyEyes.h"
#include "tools/play/FamilyHands.h"
#include "tools/play/Happenings.h"
#include "tools/play/Snapshot.h"
#include "tools/play/Steps.h"

#include <fmt/format.h>

#include <random>

namespace {

using namespace FamilyEyes;
using namespace std::chrono_literals;

// --- Deeds ---

// A deed starts on the map, and ends at the first step that fails. If the very first one fails, or once all
// are done, the family taps anything.
using StepList = std::vector<const char*>;
struct Deed {
    const char* name;
    int chance; // relative to the others'
    StepList steps;
};
const std::vector<Deed> deeds{
    {"looks around", 20, {"any", "any", "any", "any"}},
    {"looks at a lesson", 10, {"stone", "any", "gate", "any", "any"}},
    {"begins a lesson", 8, {"stone", "tap Start", "gate", "any", "any", "any"}},
    {"finishes a lesson", 5, {"complete"}},
    {"reads a book", 8, {"tap Books", "card", "gate", "any", "any"}},
    {"watches a film", 8, {"tap Videos", "card", "gate", "any"}},
    {"plays a game", 8, {"tap Games", "card", "gate", "any", "any"}},
    {"asks Ruzu", 8, {"tap RuzuButton", "any", "gate", "any"}},
    {"reads a guide", 5, {"tap GrownupGuideButton", "gate", "any", "any"}},
    {"visits the grown-ups' zone", 8, {"tap GrownupPortalButton", "any", "gate", "any", "any"}},
    {"visits its lower end",
     5,
     {"tap GrownupPortalButton", "scroll-to LogOutButton", "any", "gate", "any", "any"}},
    {"changes a profile",
     5,
     {"tap GrownupPortalButton", "child", "tap ChildDetailEditBtn", "gate", "any", "any", "any"}},
    {"lets another child play",
     5,
     {"tap GrownupPortalButton", "sibling", "tap ChildDetailSetActiveBtn", "gate", "any"}},
    {"adds a child", 3, {"tap GrownupPortalButton", "tap AddChildButton", "gate", "any", "any"}},
    {"finds the right lesson", 5, {"tap PlacementAssessmentButton", "any", "gate", "any", "any", "any"}},
};
const Deed onboarding{"answers questions", 0, StepList(40, "answer")};

// These only open pages, which must look the same after a restart. A restart locks any films that a grown-up
// has unlocked. So does leaving the map, so the path to a film does that first.
const std::vector<StepList> pathsToPages{
    {"stone", "tap Start", "gate"},
    {"tap Books", "card"},
    {"tap GrownupPortalButton", "tap BackButton", "tap Videos", "card"},
    {"tap Games", "card"},
    {"tap RuzuButton", "any"},
    {"tap GrownupGuideButton", "gate", "any"},
    {"tap PlacementAssessmentButton", "any"},
    {"tap GrownupPortalButton", "child", "tap ChildDetailEditBtn", "gate"},
    {"tap GrownupPortalButton", "sibling", "tap ChildDetailJoinCodeRow", "gate"},
    {"tap GrownupPortalButton", "sibling", "tap ChildDetailDeleteBtn"},
    {"tap GrownupPortalButton", "scroll-to GrownupProfileButton", "tap GrownupProfileButton", "gate"},
    {"tap GrownupPortalButton", "scroll-to ContactSupportButton", "tap ContactSupportButton", "gate"},
    {"tap GrownupPortalButton", "scroll-to ResourcesButton", "tap ResourcesButton"},
    {"tap GrownupPortalButton", "scroll-to LogOutButton", "tap LogOutButton"},
    {"tap TeacherAdminButton", "any", "any"},
};

// --- Stories ---

struct Moment {
    int deed = 0;      // its index in `deeds`
    int seed = 0;      // for everything that's left to chance in this moment
    int steps = 0;     // how many the family takes before it moves on to the next moment
    int happening = 0; // its index in Happening::All(); 0 for none
    int stepsBeforeHappening = 0;
    double secondsBeforeHappening = 0; // after those steps
    bool comparesAfter = false;        // whether pages are compared before and after a restart at the end
};

enum class Beginning { Family, Teacher, NewFamily };
struct Story {
    Beginning beginning = Beginning::Family;
    int screen = 0;
    std::vector<Moment> moments;
};

struct ScreenKind {
    Vector2 size;
    float dotsPerInch;
    Sides<float> edges;     // lost to cameras and corners
    double rate;            // in frames per second
    bool isHandheld = true; // desktop windows can't be rotated
};
const std::vector<ScreenKind> screens{
    {{2048, 1536}, 264, {}, 30},      {{1280, 800}, 190, {}, 60},
    {{1334, 750}, 326, {}, 30},       {{2532, 1170}, 460, {.top = 141, .bottom = 102}, 60},
    {{1024, 768}, 132, {}, 144},      {{1280, 800}, 96, {}, 30, false},
    {{800, 1000}, 96, {}, 60, false},
};

template <class T> int ChooseByChance(const std::vector<T>& options, std::mt19937& random) {
    std::vector<int> chances;
    for (auto& option : options) chances.push_back(option.chance);
    return std::discrete_distribution<int>(chances.begin(), chances.end())(random);
}

Story Invent(unsigned seed, int length) {
    std::mt19937 random(seed);
    const auto pick = [&random](int below) { return int(random() % unsigned(below)); };
    Story story;
    const int beginning = pick(10);
    if (beginning < 2)
        story.beginning = Beginning::NewFamily;
    else if (beginning < 4)
        story.beginning = Beginning::Teacher;
    story.screen = pick(int(screens.size()));
    for (int i = 0; i < length; ++i) {
        Moment moment{.deed = ChooseByChance(deeds, random), .seed = pick(1000)};
        // The family may stop partway through the deed, or tap up to three more things after it.
        moment.steps = 1 + pick(int(deeds[size_t(moment.deed)].steps.size()) + 3);
        moment.happening = ChooseByChance(Happening::All(), random);
        moment.stepsBeforeHappening = pick(moment.steps);
        moment.secondsBeforeHappening = 0.05 * pick(60);
        moment.comparesAfter = pick(3) > 0 || i == length - 1;
        story.moments.push_back(moment);
    }
    return story;
}

// --- The family ---

class Family {
public:
    explicit Family(App& playedApp) : app(playedApp) {}
    ~Family();

    std::string Live(const Story& story);                      // returns the error, or ""
    const std::string& Report() const { return hands.report; } // what happened in the last story
    size_t MomentsPlayed() const { return momentsPlayed; }     // in the last story
    int Comparisons() const { return comparisons; }

private:
    void Begin(const Story& story);
    void StartServer();
    void Reconnect();
    void Live(const Moment& moment);
    void ScheduleHappening(const Moment& moment);
    void LogInTeacher();
    std::vector<Snapshot> VisitPages(int seed);
    void CompareWithRestart(int seed);
    enum class Ending { Closed, Killed };
    void Restart(Ending ending);

    App& app;
    FamilyHands hands{app};
    std::unique_ptr<MemberServer> server;
    size_t momentsPlayed = 0;
    int comparisons = 0;

    // The app's original settings, restored when the family is done.
    const std::filesystem::path data = Files::DataFolder();
    const std::string address = QvApi::BaseAddress, films = DownloadsManager::QvVideosUrl;
    const decltype(WebRequest::countHeldBack) countHeldBack = WebRequest::countHeldBack;
    const Vector2 size = Display::Size();
    const double frameLength = Clock::SteppedFrameLength();
};

// Ends whatever happenings have done to the network and the server.
void Family::Reconnect() {
    SimulatedDevice::I().network = NetworkKind::LocalNetwork;
    server->Control("behave");
}

void Family::Live(const Moment& moment) {
    hands.random.seed(unsigned(moment.seed));
    Reconnect();
    if (!hands.IsNew()) {
        hands.GoHome();
        RunFor(1); // until the map's bar is back
        CheckStatements();
    }
    const Deed& deed = hands.IsNew() ? onboarding : deeds[size_t(moment.deed)];
    const auto child = Users().CurrentChild();
    ExpectPlayer(child && IsOnMap() ? child->childsId : "");
    hands.report += fmt::format("\n    She {}:", deed.name);
    const int pace = hands.IsNew() ? 4 : 1; // onboarding has many questions, so a new family takes more steps
    for (int i = 0; i < moment.steps * pace; ++i) {
        if (i == moment.stepsBeforeHappening * pace) ScheduleHappening(moment);
        const bool isHasty = hands.Pick(6) == 0;
        const char* const step = size_t(i) < deed.steps.size() ? deed.steps[size_t(i)] : "any";
        bool hasWorked = hands.Do(step, isHasty);
        if (!hasWorked && i == 0) hasWorked = hands.Do("any"); // the deed isn't possible right now
        if (!hasWorked) break;
        hands.Fidget();
        RunFor(1.5);
        if (hands.Pick(3) == 0) {
            hands.WaitUntilStill();
            CheckStatements();
        }
    }
    hands.report.back() = '.'; // instead of the last comma
    hands.WaitUntilStill();
    CheckStatements();
}

// Something outside the app interferes with the deed, such as a lost connection or a link.
void Family::ScheduleHappening(const Moment& moment) {
    if (moment.happening == 0) return;
    const Happening& happening = Happening::All()[size_t(moment.happening)];
    hands.report += fmt::format(" ({}, after {:.2f} s),", happening.name, moment.secondsBeforeHappening);
    Happening::Schedule(moment.secondsBeforeHappening,
                        [this, &happening, variant = moment.seed] { happening.begin(*server, variant); });
}

// Returns what the map and the pages along a random path look like. The same seed leads to the same pages.
// Not every family has all pages, so this tries up to five paths until one leads away from the map.
std::vector<Snapshot> Family::VisitPages(int seed) {
    hands.StayHome();
    CheckStatements();
    std::vector<Snapshot> pages{Snapshot::Take()};
    hands.random.seed(unsigned(seed));
    const auto hasLeftMap = [&] { return pages.size() > 1; };
    for (int tries = 0; tries < 5 && !hasLeftMap(); ++tries)
        for (const char* step : hands.Choose(pathsToPages)) {
            if (!hands.Do(step)) break;
            hands.WaitUntilStill();
            CheckStatements();
            pages.push_back(Snapshot::Take());
            // The gate's numbers are different each time.
            std::erase_if(pages.back().lines, [](auto& line) {
                return line.starts_with("WordNumberLabel") || line.starts_with("KeypadButton");
            });
        }
    return pages;
}

// If the app is killed, it only keeps what it had saved by then. If it's closed, it may still save something.
void Family::Restart(Ending ending) {
    const bool isKilled = ending == Ending::Killed;
    const auto folder = Files::DataFolder(), copy = data / "Copy";
    const SimulatedDevice device = SimulatedDevice::I();
    if (isKilled) std::filesystem::copy(folder, copy, std::filesystem::copy_options::recursive);
    MainLoop::Close();
    if (isKilled) { // drops whatever was saved while closing
        std::filesystem::remove_all(folder);
        std::filesystem::rename(copy, folder);
    }
    SimulatedDevice::I() = device;
    App::Begin("AppStart");
    Settle();
    hands.report += isKilled ? "\n    After the app was killed:" : "\n    After a restart:";
}

void Family::CompareWithRestart(int seed) {
    Reconnect(); // without the server, a teacher couldn't log in after the restart
    if (hands.IsNew()) {
        // The app doesn't have to remember a family that hasn't signed up, but it must start again.
        if (seed % 3 == 0) Restart(Ending::Killed);
        return;
    }
    ++comparisons;
    hands.StayHome();
    // If there's news from the server, the map shows it when somebody returns to the app, or after a restart.
    MainLoop::FocusChanged(false);
    MainLoop::FocusChanged(true);
    RunFor(2);
    if (Screen::Orientation() == ScreenOrientation::LandscapeRight)
        Screen::Turn(ScreenOrientation::LandscapeLeft); // the default after a restart
    // After the restart, a teacher has to choose the same pupil again.
    hands.pupil = Users().CurrentChild()->childsName;
    hands.report += "\n    She looks around:";
    const auto before = VisitPages(seed);
    Restart(seed % 2 == 0 ? Ending::Closed : Ending::Killed);
    const auto after = VisitPages(seed);
    for (size_t i = 0; i < std::min(before.size(), after.size()); ++i)
        if (const std::string differences = Snapshot::Differences(before[i], after[i]); !differences.empty())
            throw PlayError(
                fmt::format("A restart changes {}:{}", i == 0 ? "the map" : "a page", differences));
    if (before.size() != after.size())
        throw PlayError("A page can be opened only before a restart, or only after it");
}

// --- Running stories ---

void Family::LogInTeacher() {
    const auto login = QvApi::TeacherLogin("kim@school.example", "246810");
    WaitUntil([&] { return login.IsOver(); }, "the server doesn't answer a teacher");
    const auto reply = login.Result();
    if (!reply.data) throw PlayError("the teacher can't log in: " + reply.ListAllErrorTypes());
    LoginHelper::LogInTeacher(*reply.data, "246810");
    RunFor(1); // until onboarding has led to the classes
    Settle();
}

void SimulateScreen(const ScreenKind& screen) {
    SimulatedDevice::I() = {};
    SimulatedDevice::I().dotsPerInch = screen.dotsPerInch;
    SimulatedDevice::I().safeAreaInsets = screen.edges;
    SimulatedDevice::I().isHandheld = screen.isHandheld;
    SimulatedDevice::I().keyboardHeight =
        screen.isHandheld ? 0.45f * std::min(screen.size.x, screen.size.y) : 0;
    Display::Resize(screen.size);
    Clock::SetSteppedRate(screen.rate);
}

void Family::StartServer() {
    server = std::make_unique<MemberServer>(MemberServer::Options{.films = Resources::Folder() / "Videos",
                                                                  .content = Resources::Folder(),
                                                                  .now = Clock::UnixMilliseconds});
    QvApi::BaseAddress = server->Url();
    DownloadsManager::QvVideosUrl = QvApi::BaseAddress + "new/";
    WebRequest::countHeldBack = [this] { return server->HeldBack(); };
}

void Family::Begin(const Story& story) {
    MainLoop::Close();
    Happening::CancelScheduled();
    LoggedErrors::Remove(""); // all of them, since they're left over from the previous life
    hands.Begin(story.beginning == Beginning::NewFamily);
    SimulateScreen(screens[size_t(story.screen)]);
    std::filesystem::remove_all(data / "Life");
    Files::SetDataFolder(data / "Life");
    Clock::SetNow(Clock::Moment(std::chrono::sys_days(std::chrono::year(2026) / 1 / 5)) + 10h);
    Random::Seed(1);
    StartServer();
    App::Begin("AppStart");
    Settle();
    RunFor(1);
    if (story.beginning == Beginning::NewFamily) return;
    if (story.beginning == Beginning::Teacher) return LogInTeacher();
    FollowStep(app, "login");
    Settle();
    RunFor(2);
    FollowStep(app, "progress 12"); // the lesson that Mila is in, but from its first task
}

// Gives the app its original settings back, and starts it for the steps that follow.
Family::~Family() {
    MainLoop::Close();
    Happening::CancelScheduled();
    SimulatedDevice::I() = {};
    Display::Resize(size);
    Clock::SetSteppedRate(1 / frameLength);
    QvApi::BaseAddress = address;
    DownloadsManager::QvVideosUrl = films;
    WebRequest::countHeldBack = countHeldBack;
    Files::SetDataFolder(data);
    App::Begin("AppStart");
}

// Returns what went wrong, or "".
std::string Family::Live(const Story& story) {
    momentsPlayed = 0;
    try {
        Begin(story);
        for (auto& moment : story.moments) {
            ++momentsPlayed;
            Live(moment);
            if (moment.comparesAfter) CompareWithRestart(moment.seed);
        }
        if (!server->NotUnderstood().empty())
            throw PlayError("The member server doesn't understand " + server->NotUnderstood());
        return FindError();
    } catch (const std::exception& error) {
        const std::string logged = FindError();
        return error.what() + (logged.empty() ? "" : "\n    " + logged);
    }
}

// Drops everything that isn't needed to reproduce the error.
Story Shorten(Family& family, Story story) {
    const auto isAsBad = [&family](const Story& shorter) { return !family.Live(shorter).empty(); };
    for (size_t end = story.moments.size(); end > 0; --end) {
        Story shorter = story;
        shorter.moments.erase(shorter.moments.begin() + long(end - 1));
        if (isAsBad(shorter)) story = shorter;
    }
    for (size_t i = 0; i < story.moments.size(); ++i) {
        Story calmer = story;
        calmer.moments[i].happening = 0;
        if (isAsBad(calmer)) story = calmer;
        while (story.moments[i].steps > 0) {
            Story shorter = story;
            --shorter.moments[i].steps;
            if (!isAsBad(shorter)) break;
            story = shorter;
        }
    }
    return story;
}

std::string LiveAround(App& app, PlayWords& words) {
    const auto first = unsigned(words.Number("a seed"));
    const int count = int(words.Number("how many deeds"));
    Family family(app);
    int deedsDone = 0;
    for (unsigned seed = first; deedsDone < count; ++seed) {
        Story story = Invent(seed, std::min(5, count - deedsDone));
        std::string error = family.Live(story);
        std::string report = family.Report();
        deedsDone += int(family.MomentsPlayed());
        if (error.empty()) continue;
        story.moments.resize(family.MomentsPlayed()); // up to the error
        // A short story is easier to follow. But if the error doesn't come again, the first report counts.
        const std::string errorInShortStory = family.Live(Shorten(family, story));
        if (!errorInShortStory.empty()) {
            error = errorInShortStory;
            report = family.Report();
        }
        throw PlayError(fmt::format("seed {}, after {} deeds:{}\n    {}", seed, deedsDone, report, error));
    }
    return fmt::format("{} deeds done, {} comparisons with a restart.", deedsDone, family.Comparisons());
}

const PlaySteps steps{
    {"live-around",
     "SEED DEEDS - uses the app at random, as a family does, and fails if it isn't as it should be",
     &LiveAround}};

} // namespace
