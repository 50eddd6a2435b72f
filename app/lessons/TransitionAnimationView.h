// TransitionAnimationView: the animations between a lesson's pages: a task's title, the celebration after it,
// and the end of the lesson.
//
// Each animation ends on time no matter what else happens, unless a newer one replaces it.
#pragma once

#include "app/lessons/TaskListingView.h"

class Picture;

class TransitionAnimationView : public UIView {
public:
    using UIView::UIView;

    void SetData(const LessonTasks& tasks); // the cards of these tasks fall at the end of the lesson

    Task<> ShowTaskOpenAnimation(Held<LessonTask> task);
    Task<> HideTaskOpenAnimation();
    Task<> ShowTaskCompleteAnimation(bool isPhone);
    Task<> HideTaskCompleteAnimation();
    Task<> ShowLessonCompleteAnimation(std::string lessonNumber, std::string childName,
                                       Asset<Picture> avatarImage);
    void Hide() override;

protected:
    void SetVisualElements() override;
    void RegisterButtonCallbacks() override;

private:
    static constexpr float FallingCardScrollSpeed = 0.4f; // points per millisecond

    // Resets everything and shows only this layer. Returns the new turn; see UIView::NextTurn.
    int Begin(const Ref<Element>& layer);
    void FillSummary(const std::string& lessonNumber, const std::string& childName,
                     const Asset<Picture>& avatarImage);
    void TurnFallingCards(double seconds); // their container moves them down

    Ref<Element> taskOpenContent, taskCompleteContent, lessonCompleteContent;
    Ref<Element> titleContainer, footerImage, imageContainer, lessonCompleteContainer;
    std::string footerClass;
    std::vector<Held<TaskCardView>> fallingCards;
};
