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
    // The summary is as high as the screen. The style sheet can't say that, since the summary's container is
    // higher: it also has the falling cards.
    TopElement->On<GeometryChanged>(*this, [this](GeometryChanged& event) {
        TopElement->Q("LessonCompleteSummaryContainer")->Style().height = event.box.height;
    });
    TopElement->Q<Button>("LessonCompleteContinueButton")->Clicked.Add(*this, [] {
        LessonEvents::ClosingLessonCompleteTransition();
    });
}

void TransitionAnimationView::Hide() {
    NextTurn(); // ends the animation that's still running, if any
    for (auto& layer : {taskOpenContent, taskCompleteContent, lessonCompleteContent})
        layer->SetDisplayed(false);
    for (auto& moving : {titleContainer, footerImage, imageContainer, lessonCompleteContainer})
        moving->RemoveClass(Active);
    if (!footerClass.empty()) footerImage->RemoveClass(footerClass);
    footerClass.clear();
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
    const float confettiSeconds = isPhone ? 2.4f : 1.9f;
    LessonEvents::InitiatingConfettiParticles(confettiSeconds);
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

static float RandomInEitherDirection(float min, float max) {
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
        // Offsets in points and rotations in degrees make the cards look scattered.
        const float x = RandomInEitherDirection(15, 25), y = RandomInEitherDirection(40, 60);
        card->Top()->SetOffset({x, y, 0});
        card->Top()->SetRotation(RandomInEitherDirection(10, 25));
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

    const double scrollMs = lessonCompleteContainer->Box().height / FallingCardScrollSpeed;
    const double scrollSeconds = scrollMs / 1000;
    const double confettiSeconds = scrollMs * 0.75 / 1000; // the last pieces are still falling after that
    LessonEvents::InitiatingConfettiParticles(float(confettiSeconds));
    LessonEvents::PlayLessonCompleteMusic();
    lessonCompleteContainer->Style().transitionDuration = std::vector{float(scrollMs)};
    lessonCompleteContainer->AddClass(Active); // the cards fall, and the summary follows them into view
    TurnFallingCards(scrollSeconds);

    static constexpr double VoiceOverDelayMs = 1500;
    if (!co_await Pause(turn, VoiceOverDelayMs)) co_return;
    LessonEvents::PlayCompletionVoiceOver();
    const double remainingScrollMs = std::max(0.0, scrollMs - VoiceOverDelayMs);
    if (!co_await Pause(turn, remainingScrollMs)) co_return;
    LessonEvents::InitiatingLessonCompleteParticles();
    continueButton->SetEnabled(true);
}

static std::string RandomPraise() {
    static const std::vector<std::string> praises{"Wow, nicely done", "You rock",  "Way to go",
                                                  "Congratulations",  "Great job", "Yeehaw",
                                                  "Awesome",          "Fantastic", "Incredible"};
    return praises[Random::Range(0, int(praises.size()))];
}

void TransitionAnimationView::FillSummary(const std::string& lessonNumber, const std::string& childName,
                                          const Asset<Picture>& avatarImage) {
    const bool isForGrownups = lessonNumber == "0";
    const std::string message = isForGrownups ? "Grownup training complete!" : RandomPraise() + ",";
    const std::string subtitle =
        isForGrownups ? "You're ready for lesson 1" : "Lesson " + lessonNumber + " complete";
    lessonCompleteContent->SetClass("lesson-complete--grownup", isForGrownups);
    TopElement->Q<Label>("BadgeNumberLabel")->SetText(lessonNumber);
    TopElement->Q<Label>("LessonCompleteMessageLabel")->SetText(message);
    TopElement->Q<Label>("LessonCompleteNameLabel")->SetText(Literal(childName) + "!");
    TopElement->Q<Label>("LessonCompleteSubtitleLabel")->SetText(subtitle);
    TopElement->Q("LessonCompleteAvatarImage")->Style().backgroundImage = avatarImage;
}

void TransitionAnimationView::TurnFallingCards(double seconds) {
    for (auto& card : fallingCards) {
        const Ref<Element> element = card->Top();
        Tweens::To([element] { return element->Rotation(); },
                   [element](float value) { element->SetRotation(value); },
                   element->Rotation() + RandomInEitherDirection(15, 35), seconds)
            .SetEase(Ease::Linear)
            .SetOwner(*element);
    }
}
