// A family that lives around, through the whole app and in no order, while other devices, the network and the
// night have a say. Whenever all rests, the sentences below hold, and in the end the map and the pages of the
// last deed look as after a restart.
//
// A few lives pass with the journeys. By hand there can be more, and the same ones again:
//
//     echo 'live-around 7 2000' | TMPDIR=/dev/shm build/app/play -
//
// A failure tells its seed, and the shortest story that still ends badly.

#include "app/films/DownloadsManager.h"
#include "app/grownups/GrownupGateSpawner.h"
#include "app/map/MapInputReceiver.h"
#include "app/map_pages/MapCover.h"
#include "app/map_pages/MapTabsManager.h"
#include "app/shell/App.h"
#include "app/shell/LoadingScreenManager.h"
#include "app/shell/LoadingScreenSpawner.h"
#include "app/shell/LoginHelper.h"
#include "app/user/QvApi.h"
#include "app/user/QvApiManager.h"
#include "app/user/UnsyncedDataPersistence.h"
#include "app/user/UserManager.h"
#include "engine/base/Clock.h"
#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include "engine/base/MainLoop.h"
#include "engine/base/Random.h"
#include "engine/base/Text.h"
#include "engine/canvas/Canvas.h"
#include "engine/device/PretendedDevice.h"
#include "engine/device/Screen.h"
#include "engine/draw/WorldHits.h"
#include "engine/input/PointerHandler.h"
#include "engine/input/TextEditor.h"
#include "engine/net/WebRequest.h"
#include "engine/physics/Collider.h"
#include "engine/sound/SoundSource.h"
#include "engine/store/Files.h"
#include "engine/ui/Button.h"
#include "engine/ui/Pointers.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/TextField.h"
#include "engine/video/VideoPlayer.h"
#include "tools/member_server/MemberServer.h"
#include "tools/play/Finger.h"
#include "tools/play/Hands.h"
#include "tools/play/Shown.h"
#include "tools/play/Snapshot.h"
#include "tools/play/Steps.h"

#include <fmt/format.h>

#include <random>

namespace {

using namespace std::chrono_literals;

// --- What a family does ---

// On the map each deed begins. "any" is anything in reach that hears taps, and a step that can't be done ends
// the deed.
struct Deed {
    const char* name;
    int chance;
    // So many steps only open pages, which look the same after a restart. Films that a grown-up let a child
    // see are locked again by then.
    int opening;
    std::vector<const char*> steps;
};
const std::vector<Deed> deeds{
    {"looks around", 20, 0, {"any", "any", "any", "any"}},
    {"looks at a lesson", 10, 1, {"stone", "any", "gate", "any", "any"}},
    {"begins a lesson", 8, 3, {"stone", "tap Start", "gate", "any", "any", "any"}},
    {"finishes a lesson", 5, 0, {"complete"}},
    {"reads a book", 8, 3, {"tap Books", "any", "gate", "any", "any"}},
    {"watches a film", 8, 0, {"tap Videos", "any", "gate", "any"}},
    {"plays a game", 8, 2, {"tap Games", "any", "any", "gate", "any"}},
    {"asks Ruzu", 8, 3, {"tap RuzuButton", "any", "gate", "any"}},
    {"reads a guide", 5, 3, {"tap GrownupGuideButton", "gate", "any", "any"}},
    {"visits the grown-ups' zone", 8, 1, {"tap GrownupPortalButton", "any", "gate", "any", "any"}},
    {"lets another child play",
     5,
     2,
     {"tap GrownupPortalButton", "sibling", "tap ChildDetailSetActiveBtn", "gate", "any"}},
    {"adds a child", 3, 3, {"tap GrownupPortalButton", "tap AddChildButton", "gate", "any", "any"}},
    {"finds the right lesson", 5, 2, {"tap PlacementAssessmentButton", "any", "gate", "any", "any", "any"}},
};

class Family;

// --- What happens meanwhile ---

struct Happening {
    const char* name;
    void (*begin)(Family& family, int number);
};
extern const std::vector<Happening> happenings;

struct Moment {
    int deed = 0, number = 0;
    int steps = 0;     // of the deed, before something else comes to mind
    int happening = 0; // 0: none
    int frame = 0;     // of the deed, in which that begins
};

enum class Beginning { Family, Teacher, NewFamily };
struct Story {
    Beginning beginning = Beginning::Family;
    std::vector<Moment> moments;
};

template <class T> const T& Choose(const std::vector<T>& things, std::mt19937& random) {
    return things.at(random() % things.size());
}

Story Invent(unsigned seed, int length) {
    std::mt19937 random(seed);
    const auto pick = [&random](int below) { return int(random() % unsigned(below)); };
    Story story;
    const int beginning = pick(10);
    story.beginning = beginning == 0  ? Beginning::NewFamily
                      : beginning < 3 ? Beginning::Teacher
                                      : Beginning::Family;
    std::vector<int> byChance;
    for (size_t i = 0; i < deeds.size(); ++i)
        byChance.insert(byChance.end(), size_t(deeds[i].chance), int(i));
    for (int i = 0; i < length; ++i) {
        Moment moment{.deed = Choose(byChance, random), .number = pick(1000), .frame = pick(360)};
        moment.steps = 1 + pick(int(deeds[size_t(moment.deed)].steps.size()));
        if (pick(2)) moment.happening = pick(int(happenings.size()));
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

    MemberServer& Server() { return *server; }
    void Later(int frames, std::function<void()> happens);

private:
    void Begin(Beginning beginning);
    void Reconnect();
    void Live(const Moment& moment);
    bool Do(const std::string& step);
    bool Try(const std::string& step);
    bool TapAny();
    bool TapStone();
    bool TapSibling();
    bool Tap(const std::string& thing);
    void Answer();
    void GoHome();
    void StayHome();
    bool TakeAWayOut();
    bool ChoosePupil();
    void OpenGift();
    void AnswerQuestions();
    void LogInTeacher();
    void Rest();
    void Look();
    std::vector<Snapshot> LookAround(const Moment& moment);
    void CompareWithRestart(const Moment& last);
    int Pick(int below) { return int(random() % unsigned(below)); }

    static constexpr int MostTries = 30; // to come home
    static constexpr int MostAnswers = 200;

    App& app;
    std::unique_ptr<MemberServer> server;
    std::mt19937 random;
    std::string told;
    std::string pupil; // by name, whom the teacher lets play

    // To which the app returns when they have lived.
    const std::filesystem::path data = Files::DataFolder();
    const std::string address = QvApi::BaseAddress, films = DownloadsManager::QvVideosUrl;
    const decltype(WebRequest::heldBack) heldBack = WebRequest::heldBack;
};

// What happens meanwhile, by the frame.
std::multimap<int64_t, std::function<void()>> later;
const StepHook happen(Step::Input, [] {
    while (!later.empty() && later.begin()->first <= Clock::FrameNumber()) {
        const auto happens = later.begin()->second;
        later.erase(later.begin());
        happens();
    }
});
void Family::Later(int frames, std::function<void()> happens) {
    later.emplace(Clock::FrameNumber() + frames, std::move(happens));
}

ChildHandle AnyChild(int number) {
    const auto& children = Users().Children();
    return children.empty() ? ChildHandle() : ChildHandle(children[size_t(number) % children.size()]);
}
Task<> Rename(ChildModel child) {
    co_await QvApiManager::UpdateChild(QvApiManager::ChangeNameRequest(child, child.childsName + "a"));
    co_await Users().SyncUserWithServer();
}
Task<> GetOnElsewhere(std::shared_ptr<ChildModel> child) {
    co_await QvApi::UpdateLessonProgress(child);
    co_await Users().SyncUserWithServer();
}
Task<> DeleteElsewhere(std::string id) {
    co_await QvApi::ArchiveChild(id);
    co_await Users().SyncUserWithServer();
}

void Leave(Family& family, std::chrono::seconds length) {
    MainLoop::FocusChanged(false);
    family.Later(6, [length] {
        Clock::SetNow(Clock::Now() + length);
        MainLoop::FocusChanged(true);
    });
}

const std::vector<Happening> happenings{
    {"", [](Family&, int) {}},
    {"another device gets on",
     [](Family&, int number) {
         const auto child = AnyChild(number);
         if (!child) return;
         const auto copy = std::make_shared<ChildModel>(*child);
         copy->MoveTo({child->CurrentLessonIndex() + number % 5, number % 3});
         GetOnElsewhere(copy).Forget();
     }},
    {"a child gets another name elsewhere",
     [](Family&, int number) {
         if (const auto child = AnyChild(number); child && !Users().IsTeacher()) Rename(*child).Forget();
     }},
    {"a child is deleted elsewhere",
     [](Family&, int number) {
         if (Users().Children().size() > 1 && !Users().IsTeacher())
             DeleteElsewhere(AnyChild(number)->childsId).Forget();
     }},
    {"a link is opened",
     [](Family&, int number) {
         static constexpr const char* places[] = {"lessonsmap", "bookstab",     "videostab",
                                                  "gamestab",   "grownuppanel", "placementassessment",
                                                  "vavorovazur"};
         Device::OpenLink(std::string("quorvel://open?qvdest=") + places[size_t(number) % std::size(places)]);
     }},
    {"a night passes", [](Family& family, int) { Leave(family, 20h); }},
    {"the app is left for ten minutes", [](Family& family, int) { Leave(family, 10min); }},
    {"the app is left for a moment", [](Family& family, int) { Leave(family, 2s); }},
    {"the screen is turned",
     [](Family&, int number) {
         Screen::Turn(number % 2 ? ScreenOrientation::Portrait : ScreenOrientation::LandscapeRight);
     }},
    {"the network goes", [](Family&, int) { PretendedDevice::I().network = NetworkKind::None; }},
    {"the server refuses",
     [](Family& family, int) { family.Server().Control("misbehave", R"({"status": 503, "times": 2})"); }},
    {"the server is slow",
     [](Family& family, int) { family.Server().Control("misbehave", R"({"delay": 4000, "times": 2})"); }},
};

// --- Eyes ---

bool IsOnMap() { return Scenes::Active()->name == "LessonsMap" && !LoadingScreenManager::I()->IsLoading(); }

bool CanReach(const Shown& thing) {
    return thing.element ? thing.element->IsEnabledInTree() && Finger::CanReach(thing.element)
                         : Finger::CanReach(thing.object);
}
bool CanReach(const std::string& word) {
    const auto found = Shown::Find(word);
    return found && CanReach(*found);
}

// Nothing is open over the map, and no shelf beside it.
bool IsHome() {
    if (!IsOnMap() || GrownupGateSpawner::I().Gate()) return false;
    const auto tabs = Scenes::Find<MapTabsManager>();
    return tabs && tabs->CurrentTab() == MapTab::Lessons && !MapCover::IsThere() && CanReach("Lessons") &&
           !Scenes::FindObject("Gift 1");
}

std::string NameOf(const Ref<Element>& element) {
    for (auto& label : element->QAll<TextElement>())
        if (!label->Text().empty()) return "\"" + label->Text() + "\"";
    return element->Name().empty() ? "-" : element->Name();
}

struct Touchable {
    std::string name;
    Vector2 middle;
};

// On pages: buttons, cards, fields. A list would hear taps, too, but only to scroll.
void AddTouchablesOfPages(std::vector<Touchable>& all) {
    for (auto& panel : Panels::InOrder())
        for (auto& element : panel->Root()->QAll<Element>()) {
            if (Pointers::HearerOfTaps(element) != element || dynamic_cast<ScrollView*>(element.Get()))
                continue;
            if (!element->IsDisplayed() || !element->IsEnabledInTree()) continue;
            const Vector2 middle = Finger::MiddleOf(element);
            if (Pointers::HearerOfTaps(Finger::ElementAt(middle)) == element)
                all.push_back({NameOf(element), middle});
        }
}

// In games: parts of canvases, and things of the world.
void AddTouchablesOfWorld(std::vector<Touchable>& all) {
    for (auto& handler : Scenes::FindAll<PointerHandler>()) {
        const auto object = dynamic_cast<Component&>(*handler).GetObject();
        const auto collider = object->GetBelow<Collider>();
        const bool isOnCanvas = bool(object->GetInParents<Canvas>());
        if (!Camera::Main() || (!isOnCanvas && !collider)) continue;
        const Vector2 middle =
            isOnCanvas ? Finger::MiddleOf(object) : Finger::PlaceOf(collider->Bounds().Center());
        const auto hit = Finger::ElementAt(middle) ? nullptr : WorldHits::Topmost(Hands::Flipped(middle));
        if (hit && (hit == object || hit->IsBelow(*object))) all.push_back({object->name, middle});
    }
}

std::vector<Touchable> FindTouchables() {
    std::vector<Touchable> all;
    AddTouchablesOfPages(all);
    AddTouchablesOfWorld(all);
    std::erase_if(all, [](auto& each) { return !Shown::Screen().Contains(each.middle); });
    return all;
}

// --- Sentences ---

std::string FindError() {
    try {
        LoggedErrors::ExpectNone();
        return "";
    } catch (const PlayError& error) { return error.what(); }
}

std::string FindCut() { return Shown::FindCutText().value_or(""); }

Ref<Element> ButtonAt(Vector2 place) {
    auto at = Finger::ElementAt(place);
    while (at && !dynamic_cast<Button*>(at.Get())) at = at->Parent();
    return at;
}

// A button that can be touched somewhere can be touched in its middle. Others lie below a page.
std::string FindButtonUnderAnother() {
    for (auto& panel : Panels::InOrder())
        for (auto& button : panel->Root()->QAll<Button>()) {
            if (!button->IsDisplayed() || !button->IsEnabledInTree() || Finger::CanReach(button)) continue;
            const auto other = ButtonAt(Finger::MiddleOf(button));
            const Rect box = Shown::Of(button).Box();
            for (const Vector2 share : {Vector2{0.1f, 0.5f}, {0.9f, 0.5f}, {0.5f, 0.1f}, {0.5f, 0.9f}})
                if (other && ButtonAt(box.Position() + box.Size() * share) == Ref<Element>(button))
                    return NameOf(button) + " lies under " + NameOf(other);
        }
    return "";
}

std::string FindOtherChild() {
    const auto child = Users().CurrentChild();
    if (!IsOnMap() || !child) return "";
    for (auto& text : Shown::Texts())
        for (auto& other : Users().Children())
            if (other->childsName != child->childsName && text.find(other->childsName) != std::string::npos &&
                text.find(child->childsName) == std::string::npos)
                return fmt::format("{} plays, but the screen says '{}'", child->childsName, text);
    return "";
}

// Until somebody comes where another child can be chosen.
std::string player;
const HandlerId watching = Scenes::SceneLoaded.Add([](const Scene& scene) {
    if (scene.name == "GrownupZone" || scene.name == "FTUE" || scene.name == "TeacherAdmin") player.clear();
});

std::string FindOtherPlayer() {
    const auto child = Users().CurrentChild(), before = Users().GetChildById(player);
    return !before || before == child ? "" : before->childsName + " has played, and now " + child->childsName;
}

std::string FindOtherPlace() {
    const auto child = Users().CurrentChild();
    if (!child) return "";
    const auto stored = FromJson<GrownupModel>(Files::Read(UserManager::FilePath()));
    for (auto& other : stored.children)
        if (other->childsId == child->childsId && other->Place() == child->Place()) return "";
    return "the saved file has " + child->childsName + " elsewhere, or doesn't know her";
}

std::string FindDeafMap() {
    if (!IsHome()) return "";
    const char* const bar = Users().IsTeacher() ? "TeacherAdminButton" : "GrownupPortalButton";
    for (const char* name : {bar, "GrownupGuideButton", "Lessons", "Videos", "Games", "Books"}) {
        const auto thing = Shown::Find(name);
        if (!thing || !CanReach(*thing)) return std::string(name) + " doesn't";
        const Rect box = thing->Box();
        for (const Vector2 share : {Vector2{0.2f, 0.5f}, {0.8f, 0.5f}, {0.5f, 0.2f}, {0.5f, 0.8f}})
            if (const auto hit = Finger::ElementAt(box.Position() + box.Size() * share);
                hit && Pointers::HearerOfTaps(hit) != Pointers::HearerOfTaps(thing->element))
                return Shown::Of(hit).Describe() + " lies over " + name;
    }
    return "";
}

// Short effects may end after what they belonged to.
std::string FindWrongSound() {
    if (!IsHome()) return "";
    bool hasMusic = false;
    for (auto& source : Scenes::FindAll<SoundSource>()) {
        const bool isHeard = source->IsPlaying() && source->volume > 0;
        if (isHeard && source->group == SoundGroup::Music && source->loop)
            hasMusic = true;
        else if (isHeard && (source->loop || source->group == SoundGroup::Voice))
            return source->GetObject()->name + " still sounds";
    }
    for (auto& film : Scenes::FindAll<VideoPlayer>())
        if (film->IsPlaying()) return "the film of " + film->GetObject()->name + " goes on";
    if (hasMusic == UnsyncedDataPersistence::BackgroundMusicEnabled()) return "";
    return hasMusic ? "its music plays, which is switched off" : "its music has stayed off";
}

struct Sentence {
    const char* text;
    std::string (*findFault)();
};
const Sentence sentences[] = {
    {"No error is logged", &FindError},
    {"On the map the bar and all tabs answer, and nothing lies over them", &FindDeafMap},
    {"On the map its music sounds, and nothing that was closed", &FindWrongSound},
    {"No text is cut", &FindCut},
    {"No button lies under another", &FindButtonUnderAnother},
    {"Over the map only the child who plays is named", &FindOtherChild},
    {"Nobody else plays unless somebody chooses so", &FindOtherPlayer},
    {"The saved file and the app agree on the child's place", &FindOtherPlace},
};

void Family::Look() {
    for (auto& sentence : sentences)
        if (const std::string fault = sentence.findFault(); !fault.empty())
            throw PlayError(fmt::format("{}, but: {}", sentence.text, fault));
}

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
    if (!CanReach(thing) || !Try("tap \"" + thing + "\"")) return false;
    told += " " + thing + ",";
    return true;
}

bool Family::TapAny() {
    const auto touchables = FindTouchables();
    if (touchables.empty()) return false;
    const auto& touched = Choose(touchables, random);
    told += " " + touched.name + ",";
    Finger::Tap(touched.middle);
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

bool Family::TapSibling() {
    for (auto& child : Users().Children())
        if (child != Users().CurrentChild().Shared()) return Tap(child->childsName);
    return false;
}

bool Family::Do(const std::string& step) {
    if (step == "any") return TapAny();
    if (step == "stone") return TapStone();
    if (step == "sibling") return TapSibling();
    if (step == "complete") {
        const auto child = Users().CurrentChild();
        return child && Try(fmt::format("complete {}", child->CurrentLessonIndex() + 1));
    }
    if (step == "gate") return !GrownupGateSpawner::I().Gate() || Try("gate");
    return Tap(step.substr(4));
}

void Family::Reconnect() {
    PretendedDevice::I().network = NetworkKind::LocalNetwork;
    server->Control("behave");
}

void Family::Live(const Moment& moment) {
    random.seed(unsigned(moment.number));
    const Deed& deed = deeds[size_t(moment.deed)];
    Reconnect();
    if (moment.deed > 0) {
        GoHome();
        RunFor(1); // the bar comes back
        Look();
    }
    const auto child = Users().CurrentChild();
    player = child && IsOnMap() ? child->childsId : "";
    told += fmt::format("\n    She {}", deed.name);
    if (moment.happening > 0) {
        const Happening& happening = happenings[size_t(moment.happening)];
        told += fmt::format(", and after {:.1f} s {}", double(moment.frame) / 60, happening.name);
        Later(moment.frame, [this, &happening, &moment] { happening.begin(*this, moment.number); });
    }
    told += ":";
    for (int i = 0; i < moment.steps; ++i) {
        if (!Do(deed.steps[size_t(i)])) break;
        RunFor(1.5);
    }
    told.back() = '.';
    Rest();
    Look();
}

// --- Home ---

void Family::Rest() {
    Snapshot last = Snapshot::Take();
    for (int i = 0; i < 8; ++i) {
        RunFor(1);
        Snapshot now = Snapshot::Take();
        if (now == last && later.empty() && !LoadingScreenSpawner::I().IsLoadingScreenActive()) return;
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
        if (!Users().HasServerAccount()) {
            told += " She logs in again.";
            FollowStep(app, "login");
            Settle();
        } else if (IsOnMap() && Scenes::FindObject("Gift 1") && !Finger::ElementAt(Finger::At(0.5f, 0.5f))) {
            OpenGift();
        } else if (Pick(2)) {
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

// The map, and the pages that a deed opens before it changes anything.
std::vector<Snapshot> Family::LookAround(const Moment& moment) {
    StayHome();
    std::vector<Snapshot> pages{Snapshot::Take()};
    random.seed(unsigned(moment.number));
    const Deed& deed = deeds[size_t(moment.deed)];
    for (int i = 0; i < deed.opening && Do(deed.steps[size_t(i)]); ++i) {
        Rest();
        if (!GrownupGateSpawner::I().Gate()) pages.push_back(Snapshot::Take()); // each has other numbers
    }
    return pages;
}

void Family::CompareWithRestart(const Moment& last) {
    Reconnect(); // a teacher logs in again after a restart
    StayHome();
    pupil = Users().CurrentChild()->childsName;
    told += "\n    She looks around:";
    const auto before = LookAround(last);
    FollowStep(app, "restart");
    Settle();
    told += "\n    After a restart:";
    const auto after = LookAround(last);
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
        for (auto& field : Finger::FindAll<TextField>(""))
            if (field->Text().empty() && field->IsEditable()) {
                field->Focus();
                const bool isForAddress = field->Name().find("mail") != std::string::npos;
                FollowStep(app, isForAddress ? "type ole@family.example" : "type Ole");
            }
        auto touchables = FindTouchables();
        std::erase_if(touchables, [](auto& each) {
            return each.name == "BackButton" || each.name == "LoginButton" || each.name == "\"Log in\"";
        });
        if (!touchables.empty()) Finger::Tap(Choose(touchables, random).middle);
        RunFor(1.5);
    }
    Settle();
}

void Family::LogInTeacher() {
    const auto login = QvApi::TeacherLogin("kim@school.example", "246810");
    WaitUntil([&] { return login.IsOver(); }, "the teacher isn't known");
    LoginHelper::LogInTeacher(*login.Result().data, "246810");
    Settle();
}

void Family::Begin(Beginning beginning) {
    MainLoop::Close();
    later.clear();
    told.clear();
    pupil = "Ben";
    PretendedDevice::I() = {};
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
    if (beginning == Beginning::NewFamily) return AnswerQuestions();
    if (beginning == Beginning::Teacher) return LogInTeacher();
    FollowStep(app, "login");
    Settle();
    RunFor(2);
    FollowStep(app, "progress 12");
}

Family::~Family() {
    MainLoop::Close();
    later.clear();
    PretendedDevice::I() = {};
    QvApi::BaseAddress = address;
    DownloadsManager::QvVideosUrl = films;
    WebRequest::heldBack = heldBack;
    Files::SetDataFolder(data);
    App::Begin("AppStart");
}

std::string Family::Live(const Story& story) {
    std::string wrong;
    try {
        Begin(story.beginning);
        for (auto& moment : story.moments) Live(moment);
        CompareWithRestart(story.moments.empty() ? Moment() : story.moments.back());
    } catch (const std::exception& error) { wrong = error.what(); }
    return wrong;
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
    int lived = 0;
    for (unsigned seed = first; lived < count; ++seed) {
        const Story story = Invent(seed, 5);
        lived += int(story.moments.size());
        std::string wrong = family.Live(story), told = family.Told();
        if (wrong.empty()) continue;
        if (const std::string again = family.Live(Shorten(family, story)); !again.empty()) {
            wrong = again;
            told = family.Told();
        }
        throw PlayError(fmt::format("seed {}:{}\n    {}", seed, told, wrong));
    }
    return "";
}

const PlaySteps steps{
    {"live-around", "SEED DEEDS - lives around as a family does, and fails if the app isn't as it should be",
     &LiveAround}};

} // namespace
