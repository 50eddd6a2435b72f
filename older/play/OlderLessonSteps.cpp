// Steps for the older lesson pages.

#include "app/curriculum/LessonDataManager.h"
#include "app/shell/LoadingScreenManager.h"
#include "app/user/TemporaryDataPersistence.h"
#include "app/user/UserManager.h"
#include "engine/base/Clock.h"
#include "engine/scene/Scenes.h"
#include "older/activities/UILessonOnboarding.h"
#include "older/lessons/LessonQueries.h"
#include "older/lessons/LessonsManager.h"
#include "older/lessons/UILessonTaskCard.h"
#include "tools/play/Steps.h"

// Replaces the child's lessons with a template from outside the curriculum.
static void UseOnlyTemplate(const std::string& file) {
    auto lesson = std::make_shared<LessonSO>();
    lesson->lesson.id = 1; // anything but the default, which would make the lesson a preview
    lesson->lesson.contentsTemplateName = ResourceName(file, Lesson::ContentsTemplatesResourcesPath);
    const auto authored = Resources::Load<ObjectTemplate>(lesson->lesson.GetContentsTemplateResourcesPath());
    if (!authored)
        throw PlayError("there is no template in " + file + "; the build makes one for each lesson");
    if (authored->Prototype().Get<LessonContents>()->SpecialCaseOnboardingLesson)
        lesson->lesson.type = LessonType::Onboarding;
    auto sequence = std::make_shared<LessonSequenceSO>();
    sequence->OverwriteLessonSequence({lesson, lesson}); // twice, so that the first one isn't the last
    LessonDataManager::I()->SetNewLessonSequence(sequence);
}

static void OpenTask(int number) {
    const auto cards = Scenes::FindAll<UILessonTaskCard>();
    if (number > int(cards.size()))
        throw PlayError("the lesson has " + std::to_string(cards.size()) + " tasks");
    cards[size_t(number - 1)]->OnSelected();
    RunFor(3);
}

// Sets the child's progress so that this lesson can be opened. Numbers begin at 1; task 0 stands for no task.
static void PrepareChild(int number, int task, bool isLocked, bool isPreview) {
    const auto child = Users().CurrentChild();
    child->SetCurrentLessonIndex(isLocked ? 0 : number - 1); // later lessons than the current one are locked
    child->SetLastOpenedLessonIndex(number - 1);
    const Lesson& lesson = LessonDataManager::I()->LessonSequence()->GetLesson(number - 1);
    TemporaryData().PreviewLessonId = isPreview ? lesson.id : -1;
    child->SetCurrentTaskIndex(std::max(task - 1, 0));
    child->SetStartLessonDT(Clock::UnixSeconds());
}

static std::string OpenLesson(App&, PlayWords& words) {
    Settle();
    const auto child = Users().CurrentChild();
    if (!child || child->childsName.empty()) throw PlayError("there is no child yet; 'login' first");
    const std::string name = words.Word("a lesson's number or a file");
    int number = 1; // a template from a file becomes the first lesson
    const bool isInCurriculum = ParseNumber(name, number);
    if (isInCurriculum)
        LessonDataManager::I()->SetNewLessonSequence(LessonDataManager::I()->DefaultLessonSequence());
    else
        UseOnlyTemplate(name);
    const bool isPreview = words.Skip("preview");
    const bool isLocked = isPreview || words.Skip("locked");
    const int task = words.IsEmpty() ? 0 : int(words.Number("a task's number"));
    PrepareChild(number, task, isLocked, isPreview);
    LoadingScreenManager::I()->OpenScene(SceneIndex::OlderLessons, LoadingScreenVariant::Blank);
    RunFor(0.5);
    Settle();
    if (task != 0) OpenTask(task);
    return "";
}

static std::string ShowPanel(App&, PlayWords& words) {
    const auto lesson = Older::LessonsManager::I();
    if (!lesson) throw PlayError("no lesson is open; 'older-lesson' first");
    const std::string name = words.Word("a panel's name");
    if (const auto hidden = lesson->GetObject()->Find(name)) {
        hidden->SetActive(true);
        return "";
    }
    const auto authored = Resources::Load<ObjectTemplate>("UI/Lessons/" + name);
    if (!authored) throw PlayError("there is no panel " + name);
    const Ref<Object> panel = authored->Instantiate(lesson->GetObject());
    if (const auto film = panel->Get<UILessonOnboarding>()) film->Setup(lesson->GetObject());
    if (const auto query = panel->Get<UILessonStartQuery>()) query->Show(lesson->GetObject());
    if (const auto query = panel->Get<UILessonRestartLessonQuery>())
        query->Show(lesson->GetObject(), *lesson->OpenedLessonContents(), lesson->CurrentLessonTaskIndex());
    RunFor(0.5);
    return "";
}

static const PlaySteps steps{
    {"older-panel",
     "NAME - shows a panel that nothing opens: Unlock Early, Unlock Query, Restart Query, Onboarding Film, "
     "Lapsed or First Greeting",
     &ShowPanel},
    {"older-lesson",
     "LESSON [preview|locked] [TASK] - opens a lesson by its number, or a template's file, on the older "
     "pages",
     &OpenLesson},
};
