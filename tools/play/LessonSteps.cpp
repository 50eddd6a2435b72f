// Steps for lessons: opening one that's still being written, and measuring how long its frames take.

#include "app/curriculum/LessonDataManager.h"
#include "app/qvui/events/LessonEvents.h"
#include "app/shell/LoadingScreenManager.h"
#include "app/user/GrownupGuideUtil.h"
#include "app/user/TemporaryDataPersistence.h"
#include "app/user/UserManager.h"
#include "engine/base/Clock.h"
#include "engine/base/MainLoop.h"
#include "tools/play/Finger.h"
#include "tools/play/Steps.h"

#include <fmt/core.h>

// --- The longest frame ---

using RealClock = std::chrono::steady_clock;
static RealClock::time_point frameBegan;
static double longestFrame = 0; // in milliseconds
constexpr int BeforeAllOthers = -1000, AfterAllOthers = 1000;
static const StepHook begin(Step::Window, [] { frameBegan = RealClock::now(); }, BeforeAllOthers);
static const StepHook end(
    Step::Cleanup,
    [] {
        const std::chrono::duration<double, std::milli> length = RealClock::now() - frameBegan;
        longestFrame = std::max(longestFrame, length.count());
    },
    AfterAllOthers);

static std::string PrintLongestFrame(App&, PlayWords&) {
    const std::string answer = fmt::format("The longest frame took {:.1f} ms.", longestFrame);
    longestFrame = 0;
    return answer;
}

// --- Lessons ---

// Makes this lesson the only one in the sequence, ready for the child to start.
static void UseLesson(App& app, const std::string& file) {
    FollowStep(app, "progress 0");
    auto lesson = std::make_shared<LessonSO>();
    lesson->lesson.id = 1;
    lesson->lesson.newTemplateName = ResourceName(file, Lesson::NewTemplatesResourcesPath);
    auto sequence = std::make_shared<LessonSequenceSO>();
    sequence->OverwriteLessonSequence({lesson});
    LessonDataManager::I()->SetNewLessonSequence(sequence);
    Users().CurrentChild()->SetLastOpenedLessonIndex(0);
}

// Opens the lesson that SetLastOpenedLessonIndex has chosen.
static void EnterLesson() {
    LoadingScreenManager::I()->OpenScene(SceneIndex::Lessons, LoadingScreenVariant::Blank);
    Settle();
    const auto isPageOpen = [] {
        return Finger::Find("CloseActivity") || Finger::Find("BackButton") ||
               Finger::Find("", "dialog__encase") || Finger::Find("", "lesson-preview__card");
    };
    WaitUntil(isPageOpen, "neither the list of tasks nor a page has appeared");
    RunFor(1);        // lets the rainbow transition finish
    longestFrame = 0; // for the step 'longest', loading the lesson doesn't count
}

static std::string OpenLesson(App& app, PlayWords& words) {
    EnsureFamily(app);
    if (words.Skip("guides")) {
        Users().SetAllGrownupGuidesUnlocked().Forget();
        Users().CurrentChild()->SetLastOpenedLessonIndex(GrownupGuideUtil::LessonIndex);
    } else {
        UseLesson(app, words.Word("a lesson's file"));
    }
    if (!words.IsEmpty()) TemporaryData().DirectTaskIndex = int(words.Number("a task's place, from 0"));
    EnterLesson();
    // A dialog may ask grown-ups to read new guides before the lesson.
    if (Finger::Find("ButtonOneCurriculum")) FollowStep(app, "tap \"Skip preparation\"");
    return "";
}

// Lets the child finish one lesson a day. The app is restarted every morning.
static std::string Learn(App& app, PlayWords& words) {
    const int days = int(words.Number("a number of days"));
    for (int day = 0; day < days; ++day) {
        FollowStep(app, "restart");
        Settle();
        const auto child = Users().CurrentChild();
        if (!child) throw PlayError("there is no child");
        const int lesson = child->CurrentLessonIndex();
        child->SetLastOpenedLessonIndex(lesson); // tells EnterLesson which one to open
        EnterLesson();
        FollowStep(app, "finish-lesson");
        WaitUntil([=] { return child->CurrentLessonIndex() > lesson; }, "the lesson isn't done");
        Settle();
        Clock::SetNow(Clock::Now() + std::chrono::days(1));
    }
    return "";
}

static std::string TurnPage(App&, PlayWords&) {
    LessonEvents::MultiPageActivityReachedLastPage();
    RunFor(0.6); // until the page has arrived
    return "";
}

static const PlaySteps steps{
    {"lesson",
     "FILE|guides [TASK] - opens a lesson outside the curriculum or the guides for grown-ups, or one of the "
     "tasks, from 0",
     &OpenLesson},
    {"learn", "DAYS - plays a lesson a day, from where the child is", &Learn},
    {"turn-page", "- goes on to the next page of a lesson's task, solved or not", &TurnPage},
    {"longest", "- prints the length of the longest frame since it was last asked", &PrintLongestFrame},
};
