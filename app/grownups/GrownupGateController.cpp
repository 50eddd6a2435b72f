#include "app/grownups/GrownupGateController.h"

#include "app/curriculum/LessonDataManager.h"
#include "app/qvui/events/GrownupGateEvents.h"

void GrownupGateController::InstantiateViews() {
    gate = Make<GrownupGateView>(RootElement->Q("GrownupGate"));
    rainbow = Make<RainbowTransitionView>(RootElement->Q("RainbowTakeover"));
    GrownupGateEvents::ClosingGrownupGate.Add(*this, [this] { RemoveRainbowTransition(); });
}

void GrownupGateController::ShowGrownupGate() {
    gate->Show();
    gate->RenderContentForCatchAllTemplate();
}

void GrownupGateController::ShowSimpleGrownupGate() {
    gate->SetKeypadToSimpleMode();
    ShowGrownupGate();
}

void GrownupGateController::ShowGrownupGateWithLessonPreview(const Lesson& lesson) {
    const int index = LessonDataManager::I()->LessonSequence()->GetIndexOfLesson(lesson);
    gate->Show();
    gate->RenderContentForLessonTemplate(LessonDataManager::LessonNumber(index), lesson.description);
}

void GrownupGateController::ShowGrownupGateWithGrownupLessonPreview(const Lesson& lesson) {
    gate->Show();
    gate->RenderContentForGrownupLessonTemplate(lesson.description);
}

void GrownupGateController::ShowGrownupGateWithBookPreview(int unlockLessonIndex,
                                                           const Asset<BookDataObjectSO>& book) {
    gate->Show();
    gate->RenderContentForFullTemplate(unlockLessonIndex, book);
}

void GrownupGateController::ShowGrownupGateWithGamePreview(int unlockLessonIndex,
                                                           const Asset<Picture>& previewSprite,
                                                           const std::string& contentName) {
    gate->Show();
    gate->RenderContentForFullTemplate(unlockLessonIndex, previewSprite, contentName,
                                       ContentPreviewType::Game);
}

void GrownupGateController::ShowGrownupGateWithVideoPreview(int unlockLessonIndex,
                                                            const Asset<Picture>& previewSprite,
                                                            const std::string& contentName) {
    gate->Show();
    gate->RenderContentForFullTemplate(unlockLessonIndex, previewSprite, contentName,
                                       ContentPreviewType::Video);
}

void GrownupGateController::ShowGrownupGateWithFogOfWarPreview(const Asset<Picture>& previewSprite) {
    gate->Show();
    WaitThenEngageRainbowTakeover().Forget();
    gate->RenderContentForFullTemplate(previewSprite);
}

Task<> GrownupGateController::WaitThenEngageRainbowTakeover() {
    co_await NextFrame();
    if (IsAlive()) rainbow->EngageRainbowTakeover(QvColor::White).Forget();
}
