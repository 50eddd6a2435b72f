#include "older/lessons/UILessonTaskStartTransition.h"

#include "app/base/HelpersAndExtensions.h"
#include "engine/sound/SoundSource.h"
#include "older/events/LessonsEvents.h"

COMPONENT(UILessonTaskStartTransition)
COMPONENT(UILessonTaskCompleteTransition)

const Messages& UILessonTaskStartTransition::Handlers() const {
    static const Messages all{
        {"TransitionFillScreenMsg", &UILessonTaskStartTransition::TransitionFillScreenMsg},
        {"TransitionCompleteMsg", &UILessonTaskStartTransition::TransitionCompleteMsg}};
    return all;
}

void UILessonTaskStartTransition::Fields(Archive& archive) {
    EACH_FIELD(archive, taskNameText, imagesToColor, showClip);
    archive("taskCharacterImg", TaskCharacterImg);
    archive("onboardingIntroColor", m_OnboardingIntroColor);
}

void UILessonTaskStartTransition::StartTransition(Ref<Object> owner, const Ref<LessonTaskInfo>& task) {
    taskNameText->text = task->Kind().name;
    TaskCharacterImg->sprite = task->Kind().picture;
    spokenName = task->Kind().spokenName;
    Show(owner, task->TransitionColor(), "Start");
    GetObject()->Get<SoundSource>()->PlayOnce(showClip);
}

void UILessonTaskStartTransition::ShowOnboarding(Ref<Object> owner) {
    Show(owner, m_OnboardingIntroColor, "Onboarding");
}

void UILessonTaskStartTransition::Show(Ref<Object> owner, Color color, const char* animation) {
    m_owner = owner;
    for (auto& image : imagesToColor) image->color = color;
    GetObject()->SetActive(true);
    GetObject()->Get<Animator>()->Play(animation);
}

void UILessonTaskStartTransition::TransitionFillScreenMsg() {
    GetObject()->Get<SoundSource>()->PlayOnce(spokenName);
    m_owner->Send("LessonTaskStartTransitionMsg");
}

void UILessonTaskStartTransition::TransitionCompleteMsg() {
    LessonsEvents::CompletedLessonTaskStartTransition();
    Hide();
}

const Messages& UILessonTaskCompleteTransition::Handlers() const {
    static const Messages all{
        {"TransitionFillScreenMsg", &UILessonTaskCompleteTransition::TransitionFillScreenMsg},
        {"TransitionCompleteMsg", &UILessonTaskCompleteTransition::TransitionCompleteMsg},
        {"FireConfetti", &UILessonTaskCompleteTransition::FireConfetti}};
    return all;
}

void UILessonTaskCompleteTransition::Fields(Archive& archive) {
    EACH_FIELD(archive, imagesToColor, finalColor, taskCardHolder, confetti, cardScale, showClips,
               showLastClips, completeClips);
    archive("taskCharacterImg", TaskCharacterImg);
}

void UILessonTaskCompleteTransition::DoTransition(Ref<Object> owner, bool areAllTasksComplete,
                                                  const Ref<LessonTaskInfo>& task,
                                                  const std::vector<Ref<UILessonTaskCard>>& taskCards) {
    m_owner = owner;
    isLessonComplete = areAllTasksComplete;
    TaskCharacterImg->sprite = task->Kind().picture;
    for (auto& image : imagesToColor) image->color = isLessonComplete ? finalColor : task->TransitionColor();
    confetti->SetActive(false);
    taskCardHolder->DestroyChildren();
    if (isLessonComplete) ShowCards(taskCards);
    GetObject()->SetActive(true);
    GetObject()->Get<Animator>()->Play(isLessonComplete ? "Lesson Done" : "Task Done");
    Start(Cheer(isLessonComplete ? showLastClips : showClips));
}

void UILessonTaskCompleteTransition::ShowCards(const std::vector<Ref<UILessonTaskCard>>& taskCards) {
    for (auto& card : taskCards) {
        const Ref<Object> slot = Object::New("Slot", taskCardHolder);
        slot->Add<CanvasRect>()->SetSize(card->GetObject()->Get<CanvasRect>()->Size() * cardScale);
        const Ref<Object> copy = card->GetObject()->Copy(slot);
        copy->localScale = {cardScale, cardScale, 1};
        const auto rect = copy->Get<CanvasRect>();
        rect->SetAnchors({{0.5f, 0.5f}, {0.5f, 0.5f}});
        rect->SetAnchoredPosition({});
        copy->Get<UILessonTaskCard>()->SetToPlainView();
    }
}

Routine UILessonTaskCompleteTransition::Cheer(Clips firstClips) {
    const auto source = GetObject()->Get<SoundSource>();
    co_await Seconds(0.5);
    source->PlayOnce(CollectionExtensions::GetRandomEntry(firstClips));
    co_await Seconds(1.7);
    source->PlayOnce(CollectionExtensions::GetRandomEntry(completeClips));
}

void UILessonTaskCompleteTransition::FireConfetti() { confetti->SetActive(true); }

void UILessonTaskCompleteTransition::TransitionFillScreenMsg() {
    m_owner->Send("LessonTaskCompleteTransitionMsg");
}

void UILessonTaskCompleteTransition::TransitionCompleteMsg() {
    if (!isLessonComplete) Hide();
}
