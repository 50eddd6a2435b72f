// A family that lives around, through the whole app and in no order, on screens of all kinds, while other
// devices, the network and the night have a say (Happenings.cpp). Whenever all rests, the sentences in
// FamilyEyes.cpp hold, and after most deeds the map and some page look as after a restart.
//
// A few lives pass with the journeys. By hand there can be more, and the same ones again:
//
//     echo 'live-around 7 2000' | TMPDIR=/dev/shm build/app/play -
//
// A failure tells its seed, and the shortest story that still ends badly.

#include "app/films/DownloadsManager.h"
#include "app/grownups/GrownupGateSpawner.h"
#include "app/map_pages/MapCover.h"
#include "app/shell/App.h"
#include "app/shell/LoadingScreenManager.h"
#include "app/shell/LoadingScreenSpawner.h"
#include "app/shell/LoginHelper.h"
#include "app/user/QvApi.h"
#include "app/user/UserManager.h"
#include "engine/base/Clock.h"
#include "engine/base/MainLoop.h"
#include "engine/base/Random.h"
#include "engine/device/PretendedDevice.h"
#include "engine/device/Screen.h"
#include "engine/input/TextEditor.h"
#include "engine/net/WebRequest.h"
#include "engine/store/Files.h"
#include "engine/ui/TextField.h"
#include "tools/member_server/MemberServer.h"
#include "tools/play/FamilyEyes.h"
#include "tools/play/Finger.h"
#include "tools/play/Happenings.h"
#include "tools/play/Shown.h"
#include "tools/play/Snapshot.h"
#include "tools/play/Steps.h"

#include <fmt/format.h>

#include <random>

namespace {

using namespace FamilyEyes;
using namespace std::chrono_literals;

// --- What a family does ---

// On the map each deed begins. "any" is anything in reach that hears taps, and a step that can't be done ends
// the deed. Who has done all steps may go on with anything.
using Way = std::vector<const char*>;
struct Deed {
    const char* name;
    int chance;
    Way steps;
};
const std::vector<Deed> deeds{
    {"looks around", 20, {"any", "any", "any", "any"}},
    {"looks at a lesson", 10, {"stone", "any", "gate", "any", "any"}},
    {"begins a lesson", 8, {"stone", "tap Start", "gate", "any", "any", "any"}},
    {"finishes a lesson", 5, {"complete"}},
    {"reads a book", 8, {"tap Books", "any", "gate", "any", "any"}},
    {"watches a film", 8, {"tap Videos", "card", "gate", "any"}},
    {"plays a game", 8, {"tap Games", "any", "any", "gate", "any"}},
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
const Deed onboarding{"answers questions", 0, Way(40, "answer")};

// These only open pages, which look the same after a restart.
const std::vector<Way> waysToPages{
    {"stone", "tap Start", "gate"},
    {"tap Books", "card"},
    {"tap Videos", "card"},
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
    int deed = 0, number = 0;
    int steps = 0;       // of the deed, before something else comes to mind
    int happening = 0;   // 0: none
    int stepsBefore = 0; // it happens,
    double secondsBefore = 0;
    bool comparesAfter = false; // with a restart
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
    Sides<float> edges;
    double rate;
    bool isHandheld = true; // a window on a desktop can't be turned
};
const std::vector<ScreenKind> screens{
    {{2048, 1536}, 264, {}, 30},      {{1280, 800}, 190, {}, 60},
    {{1334, 750}, 326, {}, 30},       {{2532, 1170}, 460, {.top = 141, .bottom = 102}, 60},
    {{1024, 768}, 132, {}, 144},      {{1280, 800}, 96, {}, 30, false},
    {{800, 1000}, 96, {}, 60, false},
};

template <class T> const T& Choose(const std::vector<T>& things, std::mt19937& random) {
    return things.at(random() % things.size());
}

template <class T> int ChooseByChance(const std::vector<T>& things, std::mt19937& random) {
    std::vector<int> chances;
    for (auto& thing : things) chances.push_back(thing.chance);
    return std::discrete_distribution<int>(chances.begin(), chances.end())(random);
}

Story Invent(unsigned seed, int length) {
    std::mt19937 random(seed);
    const auto pick = [&random](int below) { return int(random() % unsigned(below)); };
    Story story;
    const int beginning = pick(10);
    story.beginning = beginning < 2   ? Beginning::NewFamily
                      : beginning < 4 ? Beginning::Teacher
                                      : Beginning::Family;
    story.screen = pick(int(screens.size()));
    for (int i = 0; i < length; ++i) {
        Moment moment{.deed = ChooseByChance(deeds, random), .number = pick(1000)};
        moment.steps = 1 + pick(int(deeds[size_t(moment.deed)].steps.size()) + 3);
        moment.happening = ChooseByChance(Happening::All(), random);
        moment.stepsBefore = pick(moment.steps);
        moment.secondsBefore = 0.05 * pick(60);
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

    std::string Live(const Story& story); // what went wrong, or ""
    const std::string& Told() const { return told; }
    size_t Lived() const { return lived; } // moments of the last story
    int Comparisons() const { return comparisons; }

private:
    void Begin(const Story& story);
    void Reconnect();
    void Live(const Moment& moment);
    void BeginToHappen(const Moment& moment);
    bool Do(const std::string& step);
    bool Try(const std::string& step);
    bool TapAny();
    bool TapCard();
    bool TapStone();
    bool TapChild(bool whoPlays);
    bool Tap(const std::string& thing);
    void Fidget();
    bool Answer();
    void GoHome();
    void StayHome();
    bool TakeAWayOut();
    bool ChoosePupil();
    void OpenGift();
    void AnswerQuestions();
    void LogInTeacher();
    void Rest();
    std::vector<Snapshot> LookAround(int number);
    void CompareWithRestart(int number);
    void Restart(bool isKilled);
    int Pick(int below) { return int(random() % unsigned(below)); }
    // Nobody has an account yet, nor has asked for one.
    bool IsNew() const { return isNew && !Users().HasServerAccount(); }

    static constexpr int MostTries = 30; // to come home
    static constexpr int MostAnswers = 200;

    App& app;
    std::unique_ptr<MemberServer> server;
    std::mt19937 random;
    std::string told;
    std::string pupil; // by name, whom the teacher lets play
    bool isNew = false, isHasty = false;
    size_t lived = 0;
    int comparisons = 0;

    // To which the app returns when they have lived.
    const std::filesystem::path data = Files::DataFolder();
    const std::string address = QvApi::BaseAddress, films = DownloadsManager::QvVideosUrl;
    const decltype(WebRequest::heldBack) heldBack = WebRequest::heldBack;
    const Vector2 size = Display::Size();
    const double frame = Clock::SteppedFrame();
};

// --- Deeds ---

// Whether it could be done: something may come or go just then.
bool Family::Try(const std::string& step) {
    try {
        FollowStep(app, step);
        return true;
    } catch (const PlayError&) { return false; }
}

bool Family::Tap(const std::string& thing) {
    const double end = Clock::UnscaledTime() + 4;
    while (!CanReach(thing) && Clock::UnscaledTime() < end) MainLoop::RunFrame();
    if (!CanReach(thing) || !Try(fmt::format("tap \"{}\" {}", thing, isHasty ? 2 : 1))) return false;
    told += fmt::format(" {}{},", thing, isHasty ? " twice" : "");
    return true;
}

// Once, twice, or together with something else.
bool Family::TapAny() {
    const auto touchables = FindTouchables();
    if (touchables.empty()) return false;
    const auto &touched = Choose(touchables, random), &other = Choose(touchables, random);
    told += " " + touched.name;
    if (isHasty && Pick(2)) {
        told += " and " + other.name + " at once";
        for (const auto phase : {PointerPhase::Down, PointerPhase::Up, PointerPhase::Gone}) {
            Finger::Point(phase, touched.middle, 0);
            Finger::Point(phase, other.middle, 1);
        }
    } else {
        Finger::Tap(touched.middle);
        if (isHasty) Finger::Tap(touched.middle);
        if (isHasty) told += " twice";
    }
    told += ",";
    return true;
}

// Of a film or a game; the first tap only fetches what isn't there yet.
bool Family::TapCard() {
    const auto touchables = FindTouchables();
    if (touchables.empty()) return false;
    const auto& card = Choose(touchables, random);
    told += " " + card.name + ",";
    for (int taps = 0; taps < 2 && !MapCover::IsThere() && !GrownupGateSpawner::I().Gate(); ++taps) {
        Finger::Tap(card.middle);
        RunFor(3);
    }
    return true;
}

bool Family::TapStone() {
    const auto child = Users().CurrentChild();
    if (!child) return false;
    const int lesson = child->CurrentLessonIndex() + 1 - (Pick(3) ? 0 : 1);
    const std::string stone = fmt::format("Stone {}", lesson);
    if (!Scenes::FindObject(stone)) return false;
    if (!Try("poke \"" + stone + "\"")) return false;
    told += " " + stone + ",";
    return true;
}

bool Family::TapChild(bool whoPlays) {
    const auto player = Users().CurrentChild().Shared();
    for (auto child : Users().Children()) // it stays while she waits, even if it is deleted elsewhere
        if ((child == player) == whoPlays) return Tap(std::string(child->childsName));
    return false;
}

// Fills in what is asked for, and taps anything that doesn't lead back or to a login.
bool Family::Answer() {
    for (auto& field : Finger::FindAll<TextField>(""))
        if (field->Text().empty() && field->IsEditable() && Shown::Of(field).IsOnScreen()) {
            Finger::Tap(Finger::MiddleOf(field));
            const bool isForAddress = field->Name().find("mail") != std::string::npos;
            Try(isForAddress ? "type ole@family.example" : "type Ole");
        }
    auto touchables = FindTouchables();
    std::erase_if(touchables, [](auto& each) {
        return each.name == "BackButton" || each.name == "LoginButton" || each.name == "\"Log in\"";
    });
    if (touchables.empty()) return false;
    const auto& touched = Choose(touchables, random);
    told += " " + touched.name + ",";
    Finger::Tap(touched.middle);
    return true;
}

bool Family::Do(const std::string& step) {
    if (step == "any") return TapAny();
    if (step == "answer") return Scenes::Active()->name == "FTUE" && Answer();
    if (step == "card") return TapCard();
    if (step == "stone") return TapStone();
    if (step == "child" || step == "sibling") return TapChild(step == "child");
    if (step == "complete") {
        const auto child = Users().CurrentChild();
        return child && Try(fmt::format("complete {}", child->CurrentLessonIndex() + 1));
    }
    if (step == "gate") return !GrownupGateSpawner::I().Gate() || Try("gate");
    return step.starts_with("tap ") ? Tap(step.substr(4)) : Try(step);
}

// Back, while something opens perhaps.
void Family::Fidget() {
    if (Pick(8)) return;
    RunFor(0.05 * Pick(20));
    told += " Back,";
    FollowStep(app, "key Escape");
}

void Family::Reconnect() {
    PretendedDevice::I().network = NetworkKind::LocalNetwork;
    server->Control("behave");
}

void Family::Live(const Moment& moment) {
    random.seed(unsigned(moment.number));
    Reconnect();
    if (!IsNew()) {
        GoHome();
        RunFor(1); // the bar comes back
        Look();
    }
    const Deed& deed = IsNew() ? onboarding : deeds[size_t(moment.deed)];
    const auto child = Users().CurrentChild();
    ExpectPlayer(child && IsOnMap() ? child->childsId : "");
    told += fmt::format("\n    She {}:", deed.name);
    const int pace = IsNew() ? 4 : 1; // there are many questions
    for (int i = 0; i < moment.steps * pace; ++i) {
        if (i == moment.stepsBefore * pace) BeginToHappen(moment);
        isHasty = Pick(6) == 0;
        const bool isDone = Do(size_t(i) < deed.steps.size() ? deed.steps[size_t(i)] : "any");
        isHasty = false;
        if (!isDone) break;
        Fidget();
        RunFor(1.5);
        if (Pick(3)) continue;
        Rest();
        Look();
    }
    told.back() = '.';
    Rest();
    Look();
}

void Family::BeginToHappen(const Moment& moment) {
    if (moment.happening == 0) return;
    const Happening& happening = Happening::All()[size_t(moment.happening)];
    told += fmt::format(" ({}, after {:.2f} s)", happening.name, moment.secondsBefore);
    Happening::Later(moment.secondsBefore,
                     [this, &happening, number = moment.number] { happening.begin(*server, number); });
}

// --- Home ---

void Family::Rest() {
    Snapshot last = Snapshot::Take();
    for (int i = 0; i < 8; ++i) {
        RunFor(1);
        Snapshot now = Snapshot::Take();
        if (now == last && !Happening::IsAnyToCome() && !LoadingScreenSpawner::I().IsLoadingScreenActive())
            return;
        last = std::move(now);
    }
}

// Of the buttons that lead back or on, the first in reach.
constexpr const char* waysOut[] = {
    "Exit Assessment", "Skip Assessment", "Exit lesson now", "Skip Task",      "Go to Lesson Map",
    "LeaveButton",     "CloseButton",     "CloseActivity",   "ButtonIcon",     "InfoCloseButton",
    "TipsCloseButton", "ExitButton",      "BackButton",      "Back Button",    "Exit",
    "SkipButton",      "CancelButton",    "Cancel",          "ContinueButton", "OK, got it!",
    "Maybe later",     "Lessons",
};

// A teacher comes to the map by choosing who plays.
bool Family::ChoosePupil() {
    if (CanReach("EnterCodeForm")) {
        Try("poke EnterCodeForm");
        if (TextEditor::IsAnyTyping()) Try("type 246810");
        return true;
    }
    if (Scenes::Active()->name != "TeacherAdmin") return false;
    const std::string back = Users().CurrentChild() ? "TeacherAdminBackButton" : pupil;
    for (const std::string& way : {std::string("Set active"), back, pupil, std::string("Otters")})
        if (CanReach(way)) {
            Try("poke \"" + way + "\"");
            break;
        }
    return true;
}

bool Family::TakeAWayOut() {
    if (Users().IsTeacher() && ChoosePupil()) return true;
    for (const char* way : waysOut)
        if (CanReach(way)) {
            Try(std::string("poke \"") + way + "\"");
            return true;
        }
    return false;
}

void Family::GoHome() {
    for (int tries = 0; !IsHome(); ++tries) {
        if (tries == MostTries) throw PlayError("No way leads to the map; " + Shown::TellTexts());
        if (LoadingScreenManager::I()->IsLoading()) Settle();
        if (IsNew()) {
            AnswerQuestions();
        } else if (!Users().HasServerAccount()) {
            told += " She logs in again.";
            FollowStep(app, "login");
            Settle();
        } else if (IsOnMap() && Scenes::FindObject("Gift 1") && !Finger::ElementAt(Finger::At(0.5f, 0.5f))) {
            OpenGift();
        } else if (Scenes::Active()->name != "TeacherAdmin" && Pick(2)) {
            FollowStep(app, "key Escape");
        } else if (!TakeAWayOut()) {
            TapAny();
        }
        RunFor(1.5);
    }
}

// Until nothing more opens by itself.
void Family::StayHome() {
    for (int tries = 0; tries < MostTries; ++tries) {
        GoHome();
        Rest();
        if (IsHome()) return;
    }
    throw PlayError("something opens over the map again and again");
}

void Family::OpenGift() {
    for (const char* gift : {"Gift 1", "Gift 2", "Gift 3"})
        if (Try(std::string("poke \"") + gift + "\"")) return;
}

// The map, and a way to some page.
std::vector<Snapshot> Family::LookAround(int number) {
    StayHome();
    Look();
    std::vector<Snapshot> pages{Snapshot::Take()};
    random.seed(unsigned(number));
    for (const char* step : Choose(waysToPages, random)) {
        if (!Do(step)) break;
        Rest();
        Look();
        pages.push_back(Snapshot::Take());
        // A gate asks for other numbers each time.
        std::erase_if(pages.back().lines, [](auto& line) {
            return line.starts_with("WordNumberLabel") || line.starts_with("KeypadButton");
        });
    }
    return pages;
}

// An app that is killed keeps only what has reached the disk.
void Family::Restart(bool isKilled) {
    const auto life = Files::DataFolder(), left = data / "Left";
    const PretendedDevice device = PretendedDevice::I();
    if (isKilled) std::filesystem::copy(life, left, std::filesystem::copy_options::recursive);
    MainLoop::Close();
    if (isKilled) {
        std::filesystem::remove_all(life);
        std::filesystem::rename(left, life);
    }
    PretendedDevice::I() = device;
    App::Begin("AppStart");
    Settle();
    told += isKilled ? "\n    After the app was killed:" : "\n    After a restart:";
}

void Family::CompareWithRestart(int number) {
    Reconnect();                                             // a teacher logs in again after a restart
    if (IsNew()) return number % 3 ? void() : Restart(true); // nothing has to last
    ++comparisons;
    StayHome();
    if (Screen::Orientation() == ScreenOrientation::LandscapeRight)
        Screen::Turn(ScreenOrientation::LandscapeLeft); // so it is held after a restart
    pupil = Users().CurrentChild()->childsName;
    told += "\n    She looks around:";
    const auto before = LookAround(number);
    Restart(number % 2);
    const auto after = LookAround(number);
    for (size_t i = 0; i < std::min(before.size(), after.size()); ++i)
        if (const std::string differences = Snapshot::Differences(before[i], after[i]); !differences.empty())
            throw PlayError(
                fmt::format("A restart changes {}:{}", i == 0 ? "the map" : "a page", differences));
    if (before.size() != after.size())
        throw PlayError("After a restart a page can't be opened, or only then");
}

// --- Lives ---

// A new family answers whatever it is asked.
void Family::AnswerQuestions() {
    for (int tries = 0; Scenes::Active()->name == "FTUE"; ++tries) {
        if (tries == MostAnswers) throw PlayError("The questions never end; " + Shown::TellTexts());
        Answer();
        RunFor(1.5);
    }
    Settle();
}

void Family::LogInTeacher() {
    const auto login = QvApi::TeacherLogin("kim@school.example", "246810");
    WaitUntil([&] { return login.IsOver(); }, "the server doesn't answer a teacher");
    const auto reply = login.Result();
    if (!reply.data) throw PlayError("the teacher can't log in: " + reply.ListAllErrorTypes());
    LoginHelper::LogInTeacher(*reply.data, "246810");
    Settle();
}

void Family::Begin(const Story& story) {
    MainLoop::Close();
    Happening::Forget();
    LoggedErrors::Take(""); // of the life before
    told.clear();
    pupil = "Ben";
    const ScreenKind& screen = screens[size_t(story.screen)];
    PretendedDevice::I() = {};
    PretendedDevice::I().dotsPerInch = screen.dotsPerInch;
    PretendedDevice::I().unsafeEdges = screen.edges;
    PretendedDevice::I().isHandheld = screen.isHandheld;
    PretendedDevice::I().keyboardHeight =
        screen.isHandheld ? 0.45f * std::min(screen.size.x, screen.size.y) : 0;
    Display::Resize(screen.size);
    Clock::SetSteppedRate(screen.rate);
    std::filesystem::remove_all(data / "Life");
    Files::SetDataFolder(data / "Life");
    Clock::SetNow(Clock::Moment(std::chrono::sys_days(std::chrono::year(2026) / 1 / 5)) + 10h);
    Random::Seed(1);
    server = std::make_unique<MemberServer>(MemberServer::Options{.films = Resources::Folder() / "Videos",
                                                                  .content = Resources::Folder(),
                                                                  .now = Clock::UnixMilliseconds});
    QvApi::BaseAddress = server->Url();
    DownloadsManager::QvVideosUrl = QvApi::BaseAddress + "new/";
    WebRequest::heldBack = [this] { return server->HeldBack(); };
    App::Begin("AppStart");
    Settle();
    RunFor(1);
    isNew = story.beginning == Beginning::NewFamily;
    if (isNew) return;
    if (story.beginning == Beginning::Teacher) return LogInTeacher();
    FollowStep(app, "login");
    Settle();
    RunFor(2);
    FollowStep(app, "progress 12");
}

Family::~Family() {
    MainLoop::Close();
    Happening::Forget();
    PretendedDevice::I() = {};
    Display::Resize(size);
    Clock::SetSteppedRate(1 / frame);
    QvApi::BaseAddress = address;
    DownloadsManager::QvVideosUrl = films;
    WebRequest::heldBack = heldBack;
    Files::SetDataFolder(data);
    App::Begin("AppStart");
}

std::string Family::Live(const Story& story) {
    lived = 0;
    try {
        Begin(story);
        for (auto& moment : story.moments) {
            ++lived;
            Live(moment);
            if (moment.comparesAfter) CompareWithRestart(moment.number);
        }
        return FindError();
    } catch (const std::exception& error) {
        const std::string logged = FindError();
        return error.what() + (logged.empty() ? "" : "\n    " + logged);
    }
}

// Leaves out what doesn't matter.
Story Shorten(Family& family, Story story) {
    const auto isAsBad = [&family](const Story& shorter) { return !family.Live(shorter).empty(); };
    for (size_t at = story.moments.size(); at-- > 0;) {
        Story shorter = story;
        shorter.moments.erase(shorter.moments.begin() + long(at));
        if (isAsBad(shorter)) story = shorter;
    }
    for (size_t at = 0; at < story.moments.size(); ++at) {
        Story calmer = story;
        calmer.moments[at].happening = 0;
        if (isAsBad(calmer)) story = calmer;
        while (story.moments[at].steps > 0) {
            Story shorter = story;
            --shorter.moments[at].steps;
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
        std::string wrong = family.Live(story), told = family.Told();
        deedsDone += int(family.Lived());
        if (wrong.empty()) continue;
        const int lived = deedsDone;
        story.moments.resize(family.Lived());
        if (const std::string again = family.Live(Shorten(family, story)); !again.empty()) {
            wrong = again;
            told = family.Told();
        }
        throw PlayError(fmt::format("seed {}, after {} deeds:{}\n    {}", seed, lived, told, wrong));
    }
    return fmt::format("{} deeds done, {} comparisons with a restart.", deedsDone, family.Comparisons());
}

const PlaySteps steps{
    {"live-around", "SEED DEEDS - lives around as a family does, and fails if the app isn't as it should be",
     &LiveAround}};

} // namespace
