// Pictures that cover the screen between the task list and a task. Their animations call
// TransitionFillScreenMsg once they hide everything else, and TransitionCompleteMsg at the end.
#pragma once

#include "engine/canvas/CanvasImage.h"
#include "older/lessons/UILessonTaskCard.h"

// Says the task's name, and sends "LessonTaskStartTransitionMsg" to its owner.
class UILessonTaskStartTransition : public Script {
public:
    void StartTransition(Ref<Object> owner, const Ref<LessonTaskInfo>& task);
    void ShowOnboarding(Ref<Object> owner); // has no name, since the lesson starts on its own
    void Hide() { GetObject()->SetActive(false); }

    const Messages& Handlers() const override;
    void Fields(Archive& archive) override;

private:
    void Show(Ref<Object> owner, Color color, const char* animation);
    void TransitionFillScreenMsg();
    void TransitionCompleteMsg();

    Ref<CanvasText> taskNameText;
    Ref<CanvasImage> TaskCharacterImg;
    std::vector<Ref<CanvasImage>> imagesToColor;
    Color m_OnboardingIntroColor;
    Asset<SoundClip> showClip, spokenName;
    Ref<Object> m_owner;
};

// Cheers, and sends "LessonTaskCompleteTransitionMsg" to its owner. After the last task, it stays, with
// pictures of everything that was done.
class UILessonTaskCompleteTransition : public Script {
public:
    void DoTransition(Ref<Object> owner, bool areAllTasksComplete, const Ref<LessonTaskInfo>& task,
                      const std::vector<Ref<UILessonTaskCard>>& taskCards);
    void Hide() { GetObject()->SetActive(false); }

    const Messages& Handlers() const override;
    void Fields(Archive& archive) override;

private:
    using Clips = std::vector<Asset<SoundClip>>;

    void TransitionFillScreenMsg();
    void TransitionCompleteMsg();
    void FireConfetti();
    void ShowCards(const std::vector<Ref<UILessonTaskCard>>& taskCards);
    Routine Cheer(Clips firstClips);

    Ref<CanvasImage> TaskCharacterImg;
    std::vector<Ref<CanvasImage>> imagesToColor;
    Color finalColor;
    Ref<Object> taskCardHolder, confetti;
    float cardScale = 0.5f;
    Clips showClips, showLastClips, completeClips;
    Ref<Object> m_owner;
    bool isLessonComplete = false;
};
