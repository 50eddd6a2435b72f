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
            if (i % 500 == 0) isEager = Pick(4) > 0; // her mood lasts for a while
            // After some answers, or once she has left the map, she tries it in another state.
            const bool hasSeenEnough = answers > 10 || (!SeesMap() && Pick(15) == 0);
            if (staysOnMap && hasSeenEnough) OpenMap();
            std::string complaint;
            try {
                DoSomething(Pick(100));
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
            if (pagesSeen) pagesSeen->insert(activity);
        });
        LessonEvents::OpenedTask.Add(*this, [this](int, bool) { pagesSeen = std::set<int>(); });
        // Starting a lesson over is the player's own choice, so falling back is fair.
        LessonEvents::RollbackToTask.Add(*this, [this](int) { furthest = {}; });
        LessonsMapEvents::StoneClicked.Add(
            *this, [this](int, StoneState, int, const std::string&) { CountAnswer(); });
        // While these pages cover the map, stones and gifts can't answer, so the wait for an answer restarts.
        for (auto* event : {&LessonMapEvents::OpenedLessonSurvey, &LessonMapEvents::ClosedLessonSurvey,
                            &SuggestedActivitiesEvents::OpenedSuggestedActivities,
                            &SuggestedActivitiesEvents::ClosedSuggestedActivities})
            event->Add(*this, [this] { lastAnswerTime = Clock::UnscaledTime(); });
        LessonsMapEvents::GiftboxOpened.Add(*this, [this](const Ref<RewardsGiftbox>&) { CountAnswer(); });
        LessonEvents::TaskCompleted.Add(*this, [this](int activity) {
            ++tasksDone;
            if (pagesSeen && int(pagesSeen->size()) <= activity)
                unfairness =
                    fmt::format("the task ended after {} of {} pages", pagesSeen->size(), activity + 1);
        });
    }

private:
    using Place = std::pair<int, int>;                          // lesson and task
    static constexpr double Patience = 30, PatienceOnMap = 180; // in seconds

    void Try(const std::string& step) {
        try {
            Follow(step);
        } catch (const PlayError&) {}
    }

    // The roll is a random number below 100. If the first match isn't possible now, the next one applies.
    void DoSomething(int roll) {
        if (roll < 20 && GrownupGateSpawner::I().Gate())
            Try("gate"); // may fail if she has touched the gate already
        else if (roll < 35 && IsOnMap())
            TapStoneOrGift();
        else if (roll < 70 && isEager && !IsOnMap())
            Learn();
        else if (roll < 55)
            TapButton();
        else if (roll < 70)
            TapSomewhere();
        else if (roll < 85)
            DragSomewhere();
        else if (roll < 94)
            Follow(fmt::format("wait {}", 0.3 * Pick(12)));
        else if (roll < 96)
            Try(Pick(2) ? "turn LandscapeLeft" : "turn LandscapeRight"); // fails on pages that stay upright
        else if (roll < 98)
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
        const bool prefersButtons = !buttons.empty() && Pick(2) == 1;
        if (prefersButtons) return TapOneOf(buttons);
        const auto slots = InReach("Slot"), cards = LooseCards();
        if (!cards.empty() && !slots.empty()) {
            constexpr double seconds = 0.2;
            return Follow(fmt::format("drag {} {} {}", Point(Choose(cards)), Point(Choose(slots)), seconds));
        }
        try {
            Follow("trace");
        } catch (const std::exception&) { // there's no letter to trace, or the scene is changing
            DragSomewhere();
        }
    }

    static std::vector<Vector2> LooseCards() {
        // A card in a slot has both of these classes, so it's in both lists, at the same position.
        const auto placed = InReach("", "drag-and-drop__item--slotted");
        auto cards = InReach("", "drag-and-drop__item");
        std::erase_if(cards, [&](Vector2 card) { return std::ranges::find(placed, card) != placed.end(); });
        for (const Vector2 word : InReach("", "match-word__card")) cards.push_back(word);
        return cards;
    }

    // --- On the map ---

    static bool IsOnMap() { return Scenes::Active()->name == "LessonsMap"; }
    // Whether the map itself is visible, not a book or a shelf.
    static bool SeesMap() { return IsOnMap() && Scenes::Find<MapInputReceiver>(); }

    // Reopens the map, at any of the first lessons.
    void OpenMap() {
        static constexpr const char* steps[] = {
            "complete", "complete", // with gifts, as after a lesson; twice as likely as the others
            "place",                // as after an assessment
            "progress",             // as on any other day
        };
        const std::string step = steps[Pick(4)];
        const int lesson = 1 + Pick(22);
        Follow(fmt::format("{} {}", step, lesson));
        if (step == "progress") Follow("go LessonsMap Blank"); // the others open the map themselves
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

    // Returns what's wrong, or "": on the map, that no stone or gift answers; in lessons, that there's
    // nothing to tap, or that the child has fallen back. Also opens the next lesson if one has ended.
    std::string FindFault() {
        if (!unfairness.empty()) return unfairness;
        const double now = Clock::UnscaledTime();
        if (!SeesMap()) lastAnswerTime = now; // hidden stones and gifts can't answer
        const bool isInLesson = Scenes::Active()->name == "Lessons";
        if (staysOnMap && !isInLesson) {
            lastChoiceTime = now; // this wait only counts in lessons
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
        // If the map has been open, it has replaced the sequence that this player began with.
        LessonDataManager::I()->SetNewLessonSequence(sequence);
        const int next = child->CurrentLessonIndex();
        const bool exists = next < sequence->LessonCount() &&
                            LessonData::Load(sequence->GetLesson(next).GetNewTemplateResourcesPath());
        if (!exists) {
            child->MoveTo({0, 0});
            furthest = {};
        }
        child->SetLastOpenedLessonIndex(child->CurrentLessonIndex());
        Note("(opens the next lesson)");
        LoadingScreenManager::I()->OpenScene(SceneIndex::Lessons, LoadingScreenVariant::Blank);
    }

    bool isEager = true; // whether she feels like learning at the moment
    const Asset<LessonSequenceSO> sequence = LessonDataManager::I()->LessonSequence();
    const bool staysOnMap;
    std::optional<std::set<int>> pagesSeen;        // in the current task; no value before the first task
    std::string unfairness;                        // what was unfair in a lesson, or ""
    Place furthest{};                              // that the child has reached
    double lastChoiceTime = Clock::UnscaledTime(); // when there was last something to tap
    double lastAnswerTime = lastChoiceTime;        // when a stone or gift last answered, or couldn't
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
