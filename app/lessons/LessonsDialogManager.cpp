#include "app/lessons/LessonsDialogManager.h"

#include "app/qvui/ThemeManager.h"
#include "app/qvui/events/LessonEvents.h"
#include "engine/ui/ParticleElement.h"

COMPONENT(LessonsDialogManager)

void LessonsDialogManager::Created() {
    ThemeManager::KeepFittedToScreen(mainDocument);
    dialog = Make<Dialog>(mainDocument->Root()->Q("Dialog"));
    LessonEvents::OpenDialog.Add(*this, [this](DialogDataModel model) { dialog->Open(model).Forget(); });
    LessonEvents::InitiatingDialogConfettiParticles.Add(*this, [this](float seconds) {
        auto confetti = mainDocument->Root()->Q<ParticleElement>("DialogConfetti");
        confetti->Effect().duration = seconds;
        confetti->Play();
    });
}
