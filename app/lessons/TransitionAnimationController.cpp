#include "app/lessons/TransitionAnimationController.h"

#include "app/qvui/events/LessonEvents.h"

void TransitionAnimationController::InstantiateViews() {
    view = Make<TransitionAnimationView>(RootElement->Q("TransitionContent"));
    view->Hide();
    rainbow = Make<RainbowTransitionView>(RootElement->Q("RainbowTakeover"));
    LessonEvents::ShowTransitionAnimation.Add(*this, [this] { view->Show(); });
    LessonEvents::HideTransitionAnimation.Add(*this, [this] { view->Hide(); });
}

// --- Opening a task ---

Task<> TransitionAnimationController::ShowTaskOpenTransition(Held<LessonTask> task, bool skipRainbow) {
    if (!skipRainbow) rainbow->EngageRainbowTakeover(task->Type()).Forget();
    co_await view->ShowTaskOpenAnimation(task);
}

Task<> TransitionAnimationController::HideTaskOpenTransition(bool skipRainbow) {
    view->HideTaskOpenAnimation().Forget();
    co_await Delay(300);
    if (!skipRainbow) co_await rainbow->DisengageRainbowTakeover();
    LessonEvents::CompletedTaskOpenTransition();
}

// --- Completing a task ---

Task<> TransitionAnimationController::ShowTaskCloseTransition(TaskType taskType, bool isPhone) {
    if (taskType == TaskType::OnboardingDefault) co_return;
    rainbow->EngageRainbowTakeover(taskType).Forget();
    co_await view->ShowTaskCompleteAnimation(isPhone);
}

Task<> TransitionAnimationController::HideTaskCloseTransition() {
    co_await view->HideTaskCompleteAnimation();
    co_await rainbow->DisengageRainbowTakeover();
    LessonEvents::CompletedTaskCloseTransition();
}

// --- Completing the lesson ---

Task<> TransitionAnimationController::ShowLessonCompleteTransition(std::string lessonNumber,
                                                                   std::string childName,
                                                                   Asset<Picture> avatarImage) {
    rainbow->EngageRainbowTakeover(QvColor::Coal).Forget();
    co_await view->ShowLessonCompleteAnimation(lessonNumber, childName, avatarImage);
}

Task<> TransitionAnimationController::HideLessonCompleteTransition() {
    view->Hide();
    co_await rainbow->DisengageRainbowTakeover();
}
