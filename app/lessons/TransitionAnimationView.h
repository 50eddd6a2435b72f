// TransitionAnimationView: what is shown while one page of a lesson makes room for the next: the title of a
// task, the cheers after it, and the end of the lesson.
//
// Each ends in its time, whatever happens meanwhile, and a newer one takes its place.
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
    static constexpr float FallingCardScrollSpeed = 0.4f; // points a millisecond

    int Begin(const Ref<Element>& layer); // alone, as if nothing had been shown before
    void FillSummary(const std::string& lessonNumber, const std::string& childName,
                     const Asset<Picture>& avatarImage);
    void LetCardsFall(double seconds);

    Ref<Element> taskOpenContent, taskCompleteContent, lessonCompleteContent;
    Ref<Element> titleContainer, footerImage, imageContainer, lessonCompleteContainer;
    std::string footerClass;
    std::vector<Held<TaskCardView>> fallingCards;
};
