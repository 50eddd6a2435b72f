#include "older/lessons/LessonsUIManager.h"

#include "app/curriculum/LessonDataManager.h"
#include "app/qvui/ThemeManager.h"
#include "app/user/TemporaryDataPersistence.h"
#include "app/user/UserManager.h"
#include "engine/ui/ParticleElement.h"
#include "older/events/LessonsEvents.h"

COMPONENT(LessonsUIManager)

static bool IsPreview() {
    const int lesson = Users().CurrentChild()->LastOpenedLessonIndex();
    return LessonDataManager::I()->LessonSequence()->GetLesson(lesson).id == TemporaryData().PreviewLessonId;
}

void LessonsUIManager::Created() {
    ThemeManager::KeepFittedToScreen(mainDocument);
    const Ref<Element> root = mainDocument->Root();
    dialog = Make<Dialog>(root->Q("Dialog"));
    dialog->ConfigureDialogForLesson().Forget();
    LessonsEvents::OpeningDialog.Add(*this,
                                     [this](const DialogDataModel& model) { dialog->Open(model).Forget(); });
    LessonsEvents::ClosingDialog.Add(*this, [this] { dialog->Close().Forget(); });
    LessonsEvents::InitiatingConfetti.Add(*this,
                                          [root] { root->Q<ParticleElement>("DialogConfetti")->Play(); });
    preview = Make<LessonPreviewInfoController>(root->Q("PreviewModeContainer"));
    if (IsPreview())
        preview->ShowPreview();
    else
        preview->HideAll();
}
