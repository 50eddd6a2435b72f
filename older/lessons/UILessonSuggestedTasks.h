// UILessonSuggestedTasks: a sheet with up to three things to do after a lesson, of which one can be chosen.
// The sheet's owner gets "SuggestedTaskCardGameStartMsg" with a game's name, or "SuggestedTaskBookReadMsg"
// with a book's number. Printable sheets are behind the grown-ups' gate, and don't count as the choice.
#pragma once

#include "app/curriculum/LessonSequenceSO.h"
#include "app/map_pages/MapCover.h"
#include "engine/motion/Animator.h"
#include "engine/scene/Script.h"

class LessonContents;

class UILessonSuggestedTasks : public Script {
public:
    // Without an owner, the choice is sent to the objects above the sheet.
    void Show(Ref<Object> owner, const Lesson& rewardedLesson, bool showCloseButton,
              std::function<void()> onComplete = {});
    void Hide(bool returnToMap); // if true, its owner gets "ReturnToLessonsMapMsg"

    const Messages& Handlers() const override;
    void Fields(Archive& archive) override;

private:
    void Disabled() override;
    void LoadCards(const LessonContents& lesson); // if there are fewer than three, repeats the first one
    void SuggestedTaskCardStartMsg(std::string gameToStart);
    void SuggestedTaskBookCardMsg(int bookNumber);
    void Choose(const std::string& message, const std::any& item);
    void SetRevealed(bool isRevealed); // slides the cards up, or down until only their title is visible
    void OnSuggestedTaskCardsTapped() { SetRevealed(!suggestedTasksRevealed); }
    void OnCloseButtonClicked() { Hide(closesToMap); }
    void OnContinueButtonClicked() { Hide(true); }
    void OnViewLessonButtonClicked() { Hide(false); }

    Ref<Object> suggestedTaskHolderObj, closeButtonObj, screenButtonObj;
    std::vector<Ref<Object>> objsToToggleOnShow; // hidden while the sheet is open
    bool closesToMap = false;

    Ref<Object> owner;
    std::function<void()> onHidden;
    Held<MapCover> cover;
    bool suggestedTasksRevealed = false;
    bool tapCardAlready = false; // whether one of the cards has been chosen
};
