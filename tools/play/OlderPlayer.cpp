// A player who does whatever comes to mind on the older lesson pages, and complains when there is no way on.

#include "app/older/lessons/LessonsManager.h"
#include "app/shell/LoadingScreenManager.h"
#include "app/user/UserManager.h"
#include "engine/base/Clock.h"
#include "engine/base/MainLoop.h"
#include "engine/canvas/CanvasButton.h"
#include "engine/draw/Camera.h"
#include "engine/draw/WorldHits.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/Button.h"
#include "tools/play/Finger.h"
#include "tools/play/Steps.h"

#include <fmt/format.h>

#include <random>

namespace {

class OlderPlayer {
public:
    OlderPlayer(App& playedApp, unsigned seed) : app(playedApp), random(seed) {}

    std::string Play(int steps) {
        OpenLesson();
        for (int i = 0; i < steps; ++i) {
            Do(Pick(100));
            RunFor(0.3);
            if (Scenes::Active()->name != "OlderLessons" && !LoadingScreenManager::I()->IsLoading())
                OpenLesson();
            if (const int now = NextTask(); now != task) {
                tasksDone += now > task;
                task = now;
                lastWay = Clock::UnscaledTime();
            }
            if (Clock::UnscaledTime() - lastWay > Patience)
                throw PlayError(fmt::format("step {}: no task came to its end; the last steps were\n    {}",
                                            i, fmt::join(last, "\n    ")));
        }
        return fmt::format("{} tasks done, {} lessons begun.", tasksDone, lessons);
    }

private:
    static constexpr double Patience = 900; // in seconds, for a task

    int Pick(int below) { return int(random() % unsigned(below)); }

    void Follow(const std::string& step) {
        last.push_back(step);
        if (last.size() > 15) last.erase(last.begin());
        FollowStep(app, step);
    }

    void OpenLesson() {
        Follow(fmt::format("older-lesson {}", 1 + Pick(124)));
        ++lessons;
        lastWay = Clock::UnscaledTime();
    }

    static int NextTask() {
        const auto lesson = Older::LessonsManager::I();
        return lesson ? lesson->CurrentLessonTaskIndex() : -1;
    }

    void Do(int mood) {
        if (mood < 60)
            TapButton();
        else if (mood < 70)
            Follow(fmt::format("tap {}", Somewhere()));
        else if (mood < 85)
            Follow(fmt::format("drag {} {} {}", Somewhere(), Somewhere(), 0.1 * Pick(8)));
        else if (mood < 90)
            Follow(fmt::format("touches {} 20", Pick(1000)));
        else if (mood < 98)
            Follow(fmt::format("wait {}", 0.5 * Pick(10)));
        else
            LeaveApp();
    }

    void LeaveApp() {
        last.push_back("(leaves the app)");
        MainLoop::FocusChanged(false);
        RunFor(0.1);
        MainLoop::FocusChanged(true);
    }

    std::string Somewhere() {
        return fmt::format("{} {}", Pick(int(Display::Size().x)), Pick(int(Display::Size().y)));
    }

    // Of a dialog, or on the canvas below.
    void TapButton() {
        std::vector<std::pair<std::string, Vector2>> found;
        for (auto& button : Finger::FindAll<Button>(""))
            found.emplace_back(button->Name(), Finger::MiddleOf(button) * Display::Size());
        if (found.empty() && Camera::Main())
            for (auto& button : Scenes::FindAll<CanvasButton>()) {
                const Ref<Object> object = button->GetObject();
                const Vector2 middle =
                    Camera::Main()->WorldToScreen(object->ToWorld()(CanvasRect::BoundsOf(*object).Center()));
                const Ref<Object> hit = WorldHits::Topmost(middle);
                if (button->IsInteractable() && hit && hit->IsBelow(*object))
                    found.emplace_back(object->name, middle);
            }
        if (found.empty()) return Follow("wait 0.5");
        auto& [name, at] = found[size_t(Pick(int(found.size())))];
        last.push_back("(" + name + ")");
        Follow(fmt::format("tap {:.0f} {:.0f}", at.x, Display::Size().y - at.y));
    }

    App& app;
    std::mt19937 random;
    std::vector<std::string> last;
    double lastWay = 0;
    int task = -1, tasksDone = 0, lessons = 0;
};

std::string PlayOlderPages(App& app, PlayWords& words) {
    const auto seed = unsigned(words.Number("a seed"));
    return OlderPlayer(app, seed).Play(int(words.Number("how many steps")));
}

const PlaySteps steps{
    {"play-older", "SEED STEPS - plays at random on the older lesson pages, and fails if there is no way on",
     &PlayOlderPages}};

} // namespace
