// UILessonSuggestedTasks: a sheet with up to three things to do after a lesson. One of them can be chosen:
// the sheet's owner hears "SuggestedTaskCardGameStartMsg" with a game's name, or "SuggestedTaskBookReadMsg"
// with a book's number. Sheets to print are behind the grown-up gate, and leave the choice open.
#pragma once

#include "app/curriculum/LessonSequenceSO.h"
#include "app/map_pages/MapCover.h"
#include "engine/motion/Animator.h"
#include "engine/scene/Script.h"

class LessonContents;

class UILessonSuggestedTasks : public Script {
public:
    // Without an owner, the objects around the sheet hear it.
    void Show(Ref<Object> owner, const Lesson& rewardedLesson, bool showCloseButton,
              std::function<void()> onComplete = {});
    void Hide(bool returnToMap); // the owner hears "ReturnToLessonsMapMsg"

    const Messages& Handlers() const override;
    void Fields(Archive& archive) override;

private:
    void Disabled() override;
    void LoadCards(const LessonContents& lesson); // the first one again where there are fewer than three
    void SuggestedTaskCardStartMsg(std::string gameToStart);
    void SuggestedTaskBookCardMsg(int bookNumber);
    void Choose(const std::string& message, const std::any& item);
    void OnSuggestedTaskCardsTapped();
    void OnCloseButtonClicked() { Hide(closesToMap); }
    void OnContinueButtonClicked() { Hide(true); }
    void OnViewLessonButtonClicked() { Hide(false); }

    Ref<Object> suggestedTaskHolderObj, closeButtonObj, screenButtonObj;
    std::vector<Ref<Object>> objsToToggleOnShow; // hidden meanwhile
    bool closesToMap = false;

    Ref<Object> owner;
    std::function<void()> whenHidden;
    Held<MapCover> cover;
    bool suggestedTasksRevealed = false, tapCardAlready = false;
};
