#include "app/lessons/TransitionAnimationView.h"

#include "app/base/HelpersAndExtensions.h"
#include "app/qvui/ElementExtensions.h"
#include "app/qvui/events/LessonEvents.h"
#include "engine/base/Random.h"
#include "engine/base/Text.h"
#include "engine/draw/Markup.h"
#include "engine/draw/Picture.h"
#include "engine/motion/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/InlineStyle.h"
#include "engine/ui/Label.h"

using Motion = UIElementTweenExtensions;

static constexpr const char* Active = "task-transition--active";

void TransitionAnimationView::SetVisualElements() {
    taskOpenContent = TopElement->Q("TaskOpenTransitionContent");
    taskCompleteContent = TopElement->Q("TaskCompleteTransitionContent");
    lessonCompleteContent = TopElement->Q("LessonCompleteTransitionContent");
    titleContainer = TopElement->Q("TaskOpenTitleContainer");
    footerImage = TopElement->Q("TaskOpenFooterImage");
    imageContainer = TopElement->Q("TaskCompleteImageContainer");
    lessonCompleteContainer = TopElement->Q("LessonCompleteContainer");
}

void TransitionAnimationView::RegisterButtonCallbacks() {
    // The summary fills the screen, and the cards fall past it.
    TopElement->On<GeometryChanged>(*this, [this](GeometryChanged& event) {
        TopElement->Q("LessonCompleteSummaryContainer")->Style().height = event.box.height;
    });
    TopElement->Q<Button>("LessonCompleteContinueButton")->Clicked.Add(*this, [] {
        LessonEvents::ClosingLessonCompleteTransition();
    });
}

void TransitionAnimationView::Hide() {
    NextTurn();
    for (auto& layer : {taskOpenContent, taskCompleteContent, lessonCompleteContent})
        layer->SetDisplayed(false);
    for (auto& moving : {titleContainer, footerImage, imageContainer, lessonCompleteContainer})
        moving->RemoveClass(Active);
    if (!footerClass.empty()) footerImage->RemoveClass(std::exchange(footerClass, ""));
    UIView::Hide();
}

int TransitionAnimationView::Begin(const Ref<Element>& layer) {
    Hide();
    Show();
    layer->SetDisplayed(true);
    return NextTurn();
}

// --- Opening a task ---

static std::string GetStyleClassStringForTaskType(TaskType type) {
    if (type == TaskType::SpellingAndWriting) return "task-transition--writing";
    return "task-transition--" + Replace(EnumExtensions::ToSnakeCase(type), "_", "-");
}

Task<> TransitionAnimationView::ShowTaskOpenAnimation(Held<LessonTask> task) {
    const int turn = Begin(taskOpenContent);
    TopElement->Q<Label>("TaskOpenTitleLabel")->SetText(task->taskData->GetTaskName());
    footerClass = GetStyleClassStringForTaskType(task->Type());
    footerImage->AddClass(footerClass);
    task->ShowPicture(footerImage);

    if (!co_await Pause(turn, 300)) co_return;
    titleContainer->AddClass(Active);
    footerImage->AddClass(Active);
    if (!co_await Pause(turn, 500)) co_return;
    LessonEvents::PlayTaskTitleVoiceOver(task->Type());
    co_await Pause(turn, 1100);
}

Task<> TransitionAnimationView::HideTaskOpenAnimation() {
    const int turn = NextTurn();
    titleContainer->RemoveClass(Active);
    footerImage->RemoveClass(Active);
    if (co_await Pause(turn, 1200)) Hide();
}

// --- Completing a task ---

Task<> TransitionAnimationView::ShowTaskCompleteAnimation(bool isPhone) {
    const int turn = Begin(taskCompleteContent);
    LessonEvents::InitiatingConfettiParticles(isPhone ? 2.4f : 1.9f);
    LessonEvents::PlayTaskCompleteMusic();
    if (!co_await Pause(turn, 750)) co_return;
    imageContainer->AddClass(Active);
    Motion::TweenTranslate(imageContainer->Q("Hopper"), {0, -28}, 0.18)
        .SetEase(Ease::OutQuad)
        .SetLoops(10, Tween::Loop::BackAndForth);
    LessonEvents::PlayCompletionVoiceOver();
    co_await Pause(turn, 750);
}

Task<> TransitionAnimationView::HideTaskCompleteAnimation() {
    const int turn = NextTurn();
    if (co_await Pause(turn, 1200)) Hide();
}

// --- Completing the lesson ---

static float EitherWay(float min, float max) {
    const float distance = Random::Range(min, max);
    return Random::Value() > 0.5f ? distance : -distance;
}

void TransitionAnimationView::SetData(const LessonTasks& tasks) {
    auto container = TopElement->Q("FallingTaskCardContainer");
    container->Clear();
    fallingCards.clear();
    for (int i = 0; i < int(tasks.size()); ++i) {
        auto& card = fallingCards.emplace_back(TaskCardView::Instantiate());
        card->SetTaskData(tasks[i], {.lessonZeroNumber = i + 1,
                                     .shouldHideTitle = true,
                                     .shouldShowTaskCompleted = true,
                                     .shouldSetTaskInactive = true,
                                     .ignoreInput = true});
        card->Top()->SetOffset({EitherWay(15, 25), EitherWay(40, 60), 0});
        card->Top()->SetRotation(EitherWay(10, 25));
        container->Add(card->Top());
    }
}

Task<> TransitionAnimationView::ShowLessonCompleteAnimation(std::string lessonNumber, std::string childName,
                                                            Asset<Picture> avatarImage) {
    const int turn = Begin(lessonCompleteContent);
    auto continueButton = TopElement->Q<Button>("LessonCompleteContinueButton");
    continueButton->SetEnabled(false);
    FillSummary(lessonNumber, childName, avatarImage);
    if (!co_await Pause(turn, 50)) co_return; // gives the page time to be laid out

    const double duration = lessonCompleteContainer->Box().height / FallingCardScrollSpeed;
    LessonEvents::InitiatingConfettiParticles(float(duration * 0.75 / 1000));
    LessonEvents::PlayLessonCompleteMusic();
    lessonCompleteContainer->Style().transitionDuration = std::vector{float(duration)};
    lessonCompleteContainer->AddClass(Active);
    LetCardsFall(duration / 1000);

    if (!co_await Pause(turn, 1500)) co_return;
    LessonEvents::PlayCompletionVoiceOver();
    if (!co_await Pause(turn, std::max(0.0, duration - 1500))) co_return;
    LessonEvents::InitiatingLessonCompleteParticles();
    continueButton->SetEnabled(true);
}

void TransitionAnimationView::FillSummary(const std::string& lessonNumber, const std::string& childName,
                                          const Asset<Picture>& avatarImage) {
    static const std::vector<std::string> messages{"Wow, nicely done", "You rock",  "Way to go",
                                                   "Congratulations",  "Great job", "Yeehaw",
                                                   "Awesome",          "Fantastic", "Incredible"};
    const bool isForGrownups = lessonNumber == "0";
    lessonCompleteContent->SetClass("lesson-complete--grownup", isForGrownups);
    auto say = [this](const char* label, const std::string& text) {
        TopElement->Q<Label>(label)->SetText(text);
    };
    say("BadgeNumberLabel", lessonNumber);
    say("LessonCompleteMessageLabel", isForGrownups ? "Grownup training complete!"
                                                    : messages[Random::Range(0, int(messages.size()))] + ",");
    say("LessonCompleteNameLabel", Literal(childName) + "!");
    say("LessonCompleteSubtitleLabel",
        isForGrownups ? "You're ready for lesson 1" : "Lesson " + lessonNumber + " complete");
    TopElement->Q("LessonCompleteAvatarImage")->Style().backgroundImage = avatarImage;
}

void TransitionAnimationView::LetCardsFall(double seconds) {
    for (auto& card : fallingCards) {
        const Ref<Element> element = card->Top();
        Tweens::To([element] { return element->Rotation(); },
                   [element](float value) { element->SetRotation(value); },
                   element->Rotation() + EitherWay(15, 35), seconds)
            .SetEase(Ease::Linear)
            .SetOwner(*element);
    }
}
