// A player who does whatever comes to mind on the older lesson pages, and complains if she gets stuck.

#include "app/shell/LoadingScreenManager.h"
#include "engine/base/Clock.h"
#include "engine/canvas/CanvasButton.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/Button.h"
#include "older/lessons/LessonsManager.h"
#include "tools/play/Impulsive.h"

namespace {

class OlderPlayer : Impulsive {
public:
    using Impulsive::Impulsive;

    std::string Play(int steps) {
        OpenLesson();
        for (int i = 0; i < steps; ++i) {
            DoSomething();
            RunFor(0.3);
            if (Scenes::Active()->name != "OlderLessons" && !LoadingScreenManager::I()->IsLoading())
                OpenLesson();
            const int nextTask = NextTask();
            if (nextTask != task) {
                if (nextTask > task) ++tasksDone;
                task = nextTask;
                taskBeganAt = Clock::UnscaledTime();
            }
            if (Clock::UnscaledTime() - taskBeganAt > Patience)
                throw PlayError(fmt::format("step {}: no task was finished in time; {}", i, Last()));
        }
        return fmt::format("{} tasks done, {} lessons begun.", tasksDone, lessonsBegun);
    }

private:
    static constexpr double Patience = 900; // per task, in seconds

    void OpenLesson() {
        Follow(fmt::format("older-lesson {}", 1 + Pick(124)));
        ++lessonsBegun;
        taskBeganAt = Clock::UnscaledTime();
    }

    static int NextTask() {
        const auto lesson = Older::LessonsManager::I();
        return lesson ? lesson->CurrentLessonTaskIndex() : -1;
    }

    void DoSomething() {
        const int percent = Pick(100);
        if (percent < 60)
            TapButton();
        else if (percent < 70)
            TapSomewhere();
        else if (percent < 85)
            DragSomewhere();
        else if (percent < 90)
            Follow(fmt::format("touches {} 20", /*seed*/ Pick(1000)));
        else if (percent < 98)
            Follow(fmt::format("wait {}", 0.5 * Pick(10)));
        else
            Follow("leave-app 0");
    }

    // Taps a button in a dialog if there is one, otherwise on the canvas below.
    void TapButton() {
        std::vector<std::pair<std::string, Vector2>> found;
        for (auto& button : Finger::FindAll<Button>(""))
            found.emplace_back(button->Name(), Finger::CenterOf(button));
        if (found.empty() && Camera::Main())
            for (auto& button : Scenes::FindAll<CanvasButton>()) {
                const auto object = button->GetObject();
                if (button->IsInteractable() && Finger::CanReach(object))
                    found.emplace_back(object->name, Finger::CenterOf(object));
            }
        if (found.empty()) return Follow("wait 0.5");
        auto& [name, position] = Choose(found);
        Note("(" + name + ")");
        Follow("tap " + Point(position));
    }

    double taskBeganAt = 0;
    int task = -1, tasksDone = 0, lessonsBegun = 0;
};

std::string PlayOlderPages(App& app, PlayWords& words) {
    const auto seed = unsigned(words.Number("a seed"));
    return OlderPlayer(app, seed).Play(int(words.Number("how many steps")));
}

const PlaySteps steps{
    {"play-older", "SEED STEPS - plays older lesson pages at random, and fails if there is no way to go on",
     &PlayOlderPages}};

} // namespace
