// A player who does whatever comes to mind, as children do, and complains when a lesson treats it badly or
// the map answers no longer.

#include "app/curriculum/LessonData.h"
#include "app/curriculum/LessonDataManager.h"
#include "app/grownups/GrownupGateSpawner.h"
#include "app/map/MapInputReceiver.h"
#include "app/map_pages/StoneState.h"
#include "app/qvui/events/LessonEvents.h"
#include "app/qvui/events/LessonMapEvents.h"
#include "app/qvui/events/LessonsMapEvents.h"
#include "app/qvui/events/SuggestedActivitiesEvents.h"
#include "app/shell/LoadingScreenManager.h"
#include "app/user/UserManager.h"
#include "engine/base/Clock.h"
#include "engine/base/MainLoop.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Display.h"
#include "engine/physics/Collider.h"
#include "engine/ui/Button.h"
#include "engine/ui/Panels.h"
#include "tools/play/Steps.h"

#include <fmt/format.h>

#include <random>
#include <set>

namespace {

class RandomPlayer : public Kept {
public:
    RandomPlayer(App& playedApp, unsigned seed, bool isOnMap)
        : app(playedApp), random(seed), staysOnMap(isOnMap) {}

    std::string Play(int steps) {
        for (int i = 0; i < steps; ++i) {
            if (i % 500 == 0) isEager = Pick(4) > 0;
            const bool hasSeenEnough = answers > 10 || (!SeesMap() && Pick(15) == 0);
            if (staysOnMap && hasSeenEnough) OpenMap();
            std::string complaint;
            try {
                Do(Pick(100));
                if (staysOnMap) RunFor(0.3);
                complaint = Look();
            } catch (const std::exception& error) { complaint = error.what(); }
            if (!complaint.empty())
                throw PlayError(
                    fmt::format("step {}: {}; the last steps were\n    {}", i, complaint, Last()));
        }
        return fmt::format("{} tasks done, {} lessons.", tasksDone, lessonsDone);
    }

protected:
    void Initialize() override {
        LessonEvents::MovedToActivity.Add(*this, [this](int activity) {
            if (seen) seen->insert(activity);
        });
        LessonEvents::OpenedTask.Add(*this, [this](int, bool) { seen.emplace(); });
        LessonEvents::RollbackToTask.Add(*this, [this](int) { furthest = {}; });
        LessonsMapEvents::StoneClicked.Add(
            *this, [this](int, StoneState, int, const std::string&) { HearAnswer(); });
        for (auto* event : {&LessonMapEvents::OpenedLessonSurvey, &LessonMapEvents::ClosedLessonSurvey,
                            &SuggestedActivitiesEvents::OpenedSuggestedActivities,
                            &SuggestedActivitiesEvents::ClosedSuggestedActivities})
            event->Add(*this, [this] { lastAnswer = Clock::UnscaledTime(); });
        LessonsMapEvents::GiftboxOpened.Add(*this, [this](const Ref<RewardsGiftbox>&) { HearAnswer(); });
        LessonEvents::TaskCompleted.Add(*this, [this](int activity) {
            ++tasksDone;
            if (seen && int(seen->size()) <= activity)
                wrong = fmt::format("the task ended after {} of {} pages", seen->size(), activity + 1);
        });
    }

private:
    using Place = std::pair<int, int>; // lesson and task
    static constexpr double Patience = 30, PatienceOnMap = 180;

    int Pick(int below) { return int(random() % unsigned(below)); }

    void Follow(const std::string& step) {
        last.push_back(step);
        if (last.size() > 12) last.erase(last.begin());
        FollowStep(app, step);
    }
    void Try(const std::string& step) {
        try {
            Follow(step);
        } catch (const PlayError&) {}
    }
    std::string Last() const { return fmt::format("{}", fmt::join(last, "\n    ")); }

    void Do(int mood) {
        if (mood < 20 && GrownupGateSpawner::I().Gate())
            Try("gate"); // the finger may be on it already
        else if (mood < 35 && IsOnMap())
            TapThing();
        else if (mood < 70 && isEager && !IsOnMap())
            Learn();
        else if (mood < 55)
            TapButton();
        else if (mood < 70)
            Follow(fmt::format("tap {}", Somewhere()));
        else if (mood < 85)
            Follow(fmt::format("drag {} {} {}", Somewhere(), Somewhere(), 0.1 * Pick(8)));
        else if (mood < 94)
            Follow(fmt::format("wait {}", 0.3 * Pick(12)));
        else if (mood < 96)
            Try(Pick(2) ? "turn LandscapeLeft" : "turn LandscapeRight"); // some pages only stand upright
        else if (mood < 98)
            Follow(Pick(2) ? "network None" : "network LocalNetwork");
        else
            LeaveApp();
    }

    // For a moment, or for so long that the lesson may ask whether to begin again.
    void LeaveApp() {
        last.push_back("(leaves the app)");
        MainLoop::FocusChanged(false);
        if (!isEager && Pick(4) == 0) Clock::SetNow(Clock::Now() + std::chrono::minutes(70));
        RunFor(0.1);
        MainLoop::FocusChanged(true);
    }

    std::string Somewhere() {
        return fmt::format("{} {}", Pick(int(Display::Size().x)), Pick(int(Display::Size().y)));
    }

    void TapButton() {
        auto all = Buttons();
        if (all.empty()) return Follow("wait 0.5");
        Follow("tap " + AnyOf(all));
    }

    std::string AnyOf(const std::vector<Vector2>& places) {
        const Vector2 at = places[size_t(Pick(int(places.size())))];
        return fmt::format("{:.0f} {:.0f}", at.x, Display::Size().y - at.y);
    }

    // Does what pages ask for, though not always rightly.
    void Learn() {
        std::vector<Vector2> ways = InReach("", "task--active");
        for (const char* name : {"StartButton", "Thumbnail", "CompleteButton", "NextButton"})
            for (const Vector2 way : InReach(name)) ways.push_back(way);
        if (!ways.empty() && Pick(2)) return Follow("tap " + AnyOf(ways));
        const auto slots = InReach("Slot"), placed = InReach("", "drag-and-drop__item--slotted");
        auto cards = InReach("", "drag-and-drop__item");
        std::erase_if(cards, [&](Vector2 card) { return std::ranges::find(placed, card) != placed.end(); });
        for (const Vector2 word : InReach("", "match-word__card")) cards.push_back(word);
        if (!cards.empty() && !slots.empty())
            return Follow(fmt::format("drag {} {} 0.2", AnyOf(cards), AnyOf(slots)));
        try {
            Follow("trace");
        } catch (const std::exception&) { // there is none, or the scene is changing
            Follow(fmt::format("drag {} {} 0.2", Somewhere(), Somewhere()));
        }
    }

    // --- On the map ---

    static bool IsOnMap() { return Scenes::Active()->name == "LessonsMap"; }
    // Not a book, and none of the shelves.
    static bool SeesMap() { return IsOnMap() && Scenes::Find<MapInputReceiver>(); }

    // Anew, with gifts, with a jump or as it was left, and once in a while before the screen is there.
    void OpenMap() {
        static constexpr const char* ways[] = {"complete {}", "complete {}", "place {}", "progress {}"};
        const int way = Pick(4);
        Follow(fmt::format(fmt::runtime(ways[way]), 1 + Pick(22)));
        if (way == 3) Follow("go LessonsMap Blank");
        furthest = {};
        answers = 0;
        lastAnswer = lastWay = Clock::UnscaledTime();
    }

    void HearAnswer() {
        ++answers;
        lastAnswer = Clock::UnscaledTime();
    }

    // A stone or a gift that can be seen.
    void TapThing() {
        std::vector<Vector2> places;
        if (!Camera::Main()) return Follow("wait 0.5"); // the scene is changing
        for (auto& thing : Scenes::FindAll<MapInputReceiver>()) {
            auto collider = thing->GetObject()->Get<Collider>();
            if (!collider || !collider->IsActive()) continue;
            const Vector2 place = Camera::Main()->WorldToScreen(collider->Bounds().Center());
            if (Rect{0, 0, Display::Size().x, Display::Size().y}.Contains(place)) places.push_back(place);
        }
        if (places.empty()) return Follow("wait 0.5");
        Follow("tap " + AnyOf(places));
    }

    // The middles of all buttons, cards and films that can be tapped.
    static std::vector<Vector2> Buttons() {
        std::vector<Vector2> found = InReach("AnimationContainer");
        for (auto& more : {InReach("Thumbnail"), InReach<Button>()})
            found.insert(found.end(), more.begin(), more.end());
        return found;
    }

    template <class T = Element>
    static std::vector<Vector2> InReach(std::string_view name = {}, std::string_view look = {}) {
        std::vector<Vector2> found;
        for (auto& panel : Panels::InOrder())
            for (auto& element : panel->Root()->QAll<T>(name, look)) {
                if (!element->IsDisplayed() || !element->IsEnabledInTree()) continue;
                const Vector2 middle = panel->ToScreen(element->PanelBox().Center());
                auto hit = Panels::ElementAt(middle);
                if (hit && hit->IsInside(element)) found.push_back(middle);
            }
        return found;
    }

    std::string Look() {
        if (!wrong.empty()) return wrong;
        if (!SeesMap()) lastAnswer = Clock::UnscaledTime();
        if (staysOnMap && Scenes::Active()->name != "Lessons") {
            lastWay = Clock::UnscaledTime();
            const bool isLocked = IsOnMap() && lastWay - lastAnswer > PatienceOnMap;
            return isLocked ? "for three minutes no stone and no gift has answered" : "";
        }
        if (Scenes::Active()->name != "Lessons" && !LoadingScreenManager::I()->IsLoading()) OpenNextLesson();
        if (!Buttons().empty()) lastWay = Clock::UnscaledTime();
        if (Clock::UnscaledTime() - lastWay > Patience) return "for half a minute there was nothing to tap";

        const auto child = UserManager::Instance().CurrentChild();
        const Place now{child->CurrentLessonIndex(), child->CurrentTaskIndex()};
        if (now < furthest)
            return fmt::format("task {} of lesson {} has to be done again", now.second, now.first);
        if (now.first > furthest.first) ++lessonsDone;
        furthest = now;
        return "";
    }

    // After the last one that is written the child begins anew.
    void OpenNextLesson() {
        const auto child = UserManager::Instance().CurrentChild();
        LessonDataManager::I()->SetNewLessonSequence(sequence); // the map only knows its own
        const int next = child->CurrentLessonIndex();
        if (next >= sequence->LessonCount() ||
            !LessonData::Load(sequence->GetLesson(next).GetNewTemplateResourcesPath())) {
            child->SetCurrentLessonIndex(0);
            child->SetCurrentTaskIndex(0);
            furthest = {};
        }
        child->SetLastOpenedLessonIndex(child->CurrentLessonIndex());
        last.push_back("(opens the next lesson)");
        LoadingScreenManager::I()
            ->LoadScene(SceneIndex::Lessons, Scenes::Mode::Replace, true, LoadingScreenVariant::Blank)
            .Forget();
    }

    App& app;
    std::mt19937 random;
    bool isEager = true; // to learn, for a while
    const Asset<LessonSequenceSO> sequence = LessonDataManager::I()->LessonSequence();
    const bool staysOnMap;
    std::vector<std::string> last;
    std::optional<std::set<int>> seen; // activities of the open task
    std::string wrong;
    Place furthest{};
    double lastWay = Clock::UnscaledTime(), lastAnswer = lastWay;
    int tasksDone = 0, lessonsDone = 0;
    int answers = 100; // of stones and gifts, since the map was opened
};

std::string PlayAround(App& app, PlayWords& words) {
    const auto seed = unsigned(words.Number("a seed"));
    const int count = int(words.Number("how many steps"));
    return Make<RandomPlayer>(app, seed, words.Skip("map"))->Play(count);
}

const PlaySteps steps{{"play-around",
                       "SEED STEPS [map] - plays lessons at random, or on the map, and fails if one treats "
                       "the child badly",
                       &PlayAround}};

} // namespace
