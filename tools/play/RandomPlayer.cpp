// A player who does whatever comes to mind, as children do, and complains if a lesson treats her unfairly or
// the map stops responding.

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
#include "engine/physics/Collider.h"
#include "engine/ui/Button.h"
#include "tools/play/Impulsive.h"
#include "tools/play/Shown.h"

#include <set>

namespace {

class RandomPlayer : public Kept, Impulsive {
public:
    RandomPlayer(App& playedApp, unsigned seed, bool isOnMap)
        : Impulsive(playedApp, seed), staysOnMap(isOnMap) {}

    std::string Play(int steps) {
        for (int i = 0; i < steps; ++i) {
            if (i % 500 == 0) isEager = Pick(4) > 0;
            const bool hasSeenEnough = answers > 10 || (!SeesMap() && Pick(15) == 0);
            if (staysOnMap && hasSeenEnough) OpenMap();
            std::string complaint;
            try {
                Do(Pick(100));
                if (staysOnMap) RunFor(0.3);
                complaint = FindFault();
            } catch (const std::exception& error) { complaint = error.what(); }
            if (!complaint.empty()) throw PlayError(fmt::format("step {}: {}; {}", i, complaint, Last()));
        }
        return fmt::format("{} tasks done, {} lessons.", tasksDone, lessonsDone);
    }

protected:
    void Initialize() override {
        LessonEvents::MovedToActivity.Add(*this, [this](int activity) {
            if (seen) seen->insert(activity);
        });
        LessonEvents::OpenedTask.Add(*this, [this](int, bool) { seen = std::set<int>(); });
        LessonEvents::RollbackToTask.Add(*this, [this](int) { furthest = {}; });
        LessonsMapEvents::StoneClicked.Add(
            *this, [this](int, StoneState, int, const std::string&) { CountAnswer(); });
        // While these pages cover the map, its stones and gifts can't answer.
        for (auto* event : {&LessonMapEvents::OpenedLessonSurvey, &LessonMapEvents::ClosedLessonSurvey,
                            &SuggestedActivitiesEvents::OpenedSuggestedActivities,
                            &SuggestedActivitiesEvents::ClosedSuggestedActivities})
            event->Add(*this, [this] { lastAnswerTime = Clock::UnscaledTime(); });
        LessonsMapEvents::GiftboxOpened.Add(*this, [this](const Ref<RewardsGiftbox>&) { CountAnswer(); });
        LessonEvents::TaskCompleted.Add(*this, [this](int activity) {
            ++tasksDone;
            if (seen && int(seen->size()) <= activity)
                unfairness = fmt::format("the task ended after {} of {} pages", seen->size(), activity + 1);
        });
    }

private:
    using Place = std::pair<int, int>; // lesson and task
    static constexpr double Patience = 30, PatienceOnMap = 180;

    void Try(const std::string& step) {
        try {
            Follow(step);
        } catch (const PlayError&) {}
    }

    void Do(int mood) {
        if (mood < 20 && GrownupGateSpawner::I().Gate())
            Try("gate"); // may fail if she has touched the gate already
        else if (mood < 35 && IsOnMap())
            TapStoneOrGift();
        else if (mood < 70 && isEager && !IsOnMap())
            Learn();
        else if (mood < 55)
            TapButton();
        else if (mood < 70)
            TapSomewhere();
        else if (mood < 85)
            DragSomewhere();
        else if (mood < 94)
            Follow(fmt::format("wait {}", 0.3 * Pick(12)));
        else if (mood < 96)
            Try(Pick(2) ? "turn LandscapeLeft" : "turn LandscapeRight"); // some pages stay upright
        else if (mood < 98)
            Follow(Pick(2) ? "network None" : "network LocalNetwork");
        else
            LeaveApp();
    }

    // For a moment, or long enough for the lesson to ask whether to start over.
    void LeaveApp() { Follow(!isEager && Pick(4) == 0 ? "leave-app 4200" : "leave-app 0"); }

    void TapButton() { TapOneOf(Buttons()); }

    void TapOneOf(const std::vector<Vector2>& positions) {
        Follow(positions.empty() ? "wait 0.5" : "tap " + Point(Choose(positions)));
    }

    // Does what pages ask for, but not always correctly.
    void Learn() {
        std::vector<Vector2> buttons = InReach("", "task--active");
        for (const char* name :
             {"TooltipConfirmButton", "StartButton", "Thumbnail", "CompleteButton", "NextButton"})
            for (const Vector2 button : InReach(name)) buttons.push_back(button);
        if (!buttons.empty() && Pick(2)) return TapOneOf(buttons);
        const auto slots = InReach("Slot"), placed = InReach("", "drag-and-drop__item--slotted");
        auto cards = InReach("", "drag-and-drop__item");
        std::erase_if(cards, [&](Vector2 card) { return std::ranges::find(placed, card) != placed.end(); });
        for (const Vector2 word : InReach("", "match-word__card")) cards.push_back(word);
        if (!cards.empty() && !slots.empty())
            return Follow(fmt::format("drag {} {} 0.2", Point(Choose(cards)), Point(Choose(slots))));
        try {
            Follow("trace");
        } catch (const std::exception&) { // there's no letter to trace, or the scene is changing
            DragSomewhere();
        }
    }

    // --- On the map ---

    static bool IsOnMap() { return Scenes::Active()->name == "LessonsMap"; }
    // Whether the map itself is visible, not a book or a shelf.
    static bool SeesMap() { return IsOnMap() && Scenes::Find<MapInputReceiver>(); }

    // Reopens the map: with gifts, as after an assessment, or as it was left. The last way doesn't wait for
    // it to appear.
    void OpenMap() {
        static constexpr const char* steps[] = {"complete", "complete", "place", "progress"};
        const std::string step = steps[Pick(4)];
        Follow(fmt::format("{} {}", step, 1 + Pick(22)));
        if (step == "progress") Follow("go LessonsMap Blank");
        furthest = {};
        answers = 0;
        lastAnswerTime = Clock::UnscaledTime();
        lastChoiceTime = Clock::UnscaledTime();
    }

    void CountAnswer() {
        ++answers;
        lastAnswerTime = Clock::UnscaledTime();
    }

    // Taps a visible stone or gift.
    void TapStoneOrGift() {
        std::vector<Vector2> positions;
        if (!Camera::Main()) return Follow("wait 0.5"); // the scene is changing
        for (auto& thing : Scenes::FindAll<MapInputReceiver>()) {
            auto collider = thing->GetObject()->Get<Collider>();
            if (!collider || !collider->IsActive()) continue;
            const Vector2 position = Finger::WorldToScreen(collider->Bounds().Center());
            if (Shown::Screen().Contains(position)) positions.push_back(position);
        }
        TapOneOf(positions);
    }

    // The centers of all buttons, cards and films that can be tapped.
    static std::vector<Vector2> Buttons() {
        std::vector<Vector2> found = InReach("AnimationContainer");
        for (auto& more : {InReach("Thumbnail"), InReach<Button>()})
            found.insert(found.end(), more.begin(), more.end());
        return found;
    }

    template <class T = Element>
    static std::vector<Vector2> InReach(std::string_view name = {}, std::string_view ofClass = {}) {
        std::vector<Vector2> found;
        for (auto& element : Finger::FindAll<T>(name, ofClass))
            if (element->IsEnabledInTree()) found.push_back(Finger::CenterOf(element));
        return found;
    }

    // Returns what's wrong, or "". Also opens the next lesson if one has ended.
    std::string FindFault() {
        if (!unfairness.empty()) return unfairness;
        const double now = Clock::UnscaledTime();
        if (!SeesMap()) lastAnswerTime = now;
        const bool isInLesson = Scenes::Active()->name == "Lessons";
        if (staysOnMap && !isInLesson) {
            lastChoiceTime = now;
            const bool isStuck = IsOnMap() && now - lastAnswerTime > PatienceOnMap;
            return isStuck ? "for three minutes no stone and no gift has answered" : "";
        }
        if (!isInLesson && !LoadingScreenManager::I()->IsLoading()) OpenNextLesson();
        if (!Buttons().empty()) lastChoiceTime = now;
        if (now - lastChoiceTime > Patience) return "for half a minute there was nothing to tap";
        return TrackProgress();
    }

    // Counts lessons that are done, and complains if the child has fallen back.
    std::string TrackProgress() {
        const auto child = Users().CurrentChild();
        const Place place{child->CurrentLessonIndex(), child->CurrentTaskIndex()};
        const auto [lesson, task] = place;
        if (place < furthest) return fmt::format("task {} of lesson {} has to be done again", task, lesson);
        if (lesson > furthest.first) ++lessonsDone;
        furthest = place;
        return "";
    }

    // After the last existing lesson, the child starts over.
    void OpenNextLesson() {
        const auto child = Users().CurrentChild();
        LessonDataManager::I()->SetNewLessonSequence(sequence); // the map only knows its own sequence
        const int next = child->CurrentLessonIndex();
        const bool exists = next < sequence->LessonCount() &&
                            LessonData::Load(sequence->GetLesson(next).GetNewTemplateResourcesPath());
        if (!exists) {
            child->MoveTo({0, 0});
            furthest = {};
        }
        child->SetLastOpenedLessonIndex(child->CurrentLessonIndex());
        Note("(opens the next lesson)");
        LoadingScreenManager::I()
            ->LoadScene(SceneIndex::Lessons, Scenes::Mode::Replace, true, LoadingScreenVariant::Blank)
            .Forget();
    }

    bool isEager = true; // whether she feels like learning at the moment
    const Asset<LessonSequenceSO> sequence = LessonDataManager::I()->LessonSequence();
    const bool staysOnMap;
    std::optional<std::set<int>> seen; // pages seen in the current task; nothing before the first one
    std::string unfairness;
    Place furthest{};
    double lastChoiceTime = Clock::UnscaledTime(); // when there was something to tap
    double lastAnswerTime = lastChoiceTime;        // by a stone or a gift
    int tasksDone = 0, lessonsDone = 0;
    int answers = 100; // by stones and gifts, since the map was opened; 100 opens it in the first step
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
