#include "older/lessons/UILessonTaskCard.h"

#include "app/curriculum/LessonDataManager.h"
#include "app/shell/AppManager.h"
#include "engine/base/Log.h"
#include "engine/canvas/CanvasButton.h"
#include "engine/motion/ObjectTweens.h"
#include "older/lessons/LessonActivities.h"
#include "older/lessons/LessonsManager.h"

COMPONENT(UILessonTaskCard)

const Messages& UILessonTaskCard::Handlers() const {
    static const Messages all{{"OnSelected", &UILessonTaskCard::OnSelected}};
    return all;
}

void UILessonTaskCard::Fields(Archive& archive) {
    EACH_FIELD(archive, card, startIcon, completedImgObj, cardBackground, cardImg, taskNumberText,
               taskNameText, downloadingIndicator, waitingColor, reachedTaskNumberColor,
               unreachedTaskNumberColor);
}

void UILessonTaskCard::Setup(Ref<Object> owner, Ref<LessonTaskInfo> task, int number) {
    cardOwner = owner;
    taskInfo = task;
    taskNumber = number;
    taskNameText->text = task->Kind().name;
    taskNumberText->text = std::to_string(number + 1);
    cardImg->sprite = task->Kind().picture;
    if (task->SetTaskCardColor) cardBackground->color = task->Kind().color;
    normalColor = cardBackground->color;
    startIcon->SetActive(false);
}

// Grown-ups' lessons don't block the lesson after them.
static bool IsNextLesson(int lessonIndex, int currentLessonIndex) {
    if (lessonIndex == currentLessonIndex) return true;
    if (lessonIndex < currentLessonIndex || lessonIndex <= 0) return false;
    return LessonDataManager::I()->LessonSequence()->GetLesson(lessonIndex - 1).IsOnboarding();
}

void UILessonTaskCard::UpdateCard(bool isLessonAvailable, int currentTaskNumber, int lessonIndex,
                                  int currentLessonIndex, float tilt) {
    const bool isNext =
        isLessonAvailable && taskNumber == currentTaskNumber && IsNextLesson(lessonIndex, currentLessonIndex);
    const bool isDone = lessonIndex < currentLessonIndex || taskNumber < currentTaskNumber;
    startIcon->SetActive(isNext);
    completedImgObj->SetActive(isDone);
    taskNumberText->color =
        taskNumber > currentTaskNumber ? unreachedTaskNumberColor : reachedTaskNumberColor;
    GetObject()->Get<Animator>()->Play(isNext ? "Active" : "Idle");
    card->SetLocalRotation(card->LocalRotation() + tilt);
}

void UILessonTaskCard::SetToPlainView() {
    GetObject()->Get<CanvasButton>()->interactable = false;
    startIcon->SetActive(false);
    taskNameText->text = "";
    completedImgObj->SetActive(true);
}

std::vector<VideoNameKey> UILessonTaskCard::MissingVideos() const {
    std::vector<VideoNameKey> missing;
    for (auto& page : taskInfo->GetObject()->GetAllBelow<LessonActivityVideo>())
        if (!DownloadsManager::IsAvailable(page->VideoName)) missing.push_back(page->VideoName);
    return missing;
}

void UILessonTaskCard::OnSelected() {
    if (downloadingIndicator->GetObject()->IsActive()) return downloadingIndicator->PulseIcon();
    const std::vector<VideoNameKey> missing = MissingVideos();
    if (missing.empty()) return TryOpenTask();
    DownloadsManager::I()->CancelAllExcept(missing);
    UILoadingIndicator::Downloads downloads;
    for (VideoNameKey video : missing)
        if (auto download = DownloadsManager::I()->DownloadVideo(video)) downloads.push_back(download);
    Start(OpenOnceFetched(std::move(downloads)));
}

Routine UILessonTaskCard::OpenOnceFetched(UILoadingIndicator::Downloads downloads) {
    using enum DownloadsManager::DownloadStatus;
    ShowWaiting(true);
    downloadingIndicator->Show(downloads);
    bool isComplete = true;
    for (auto& download : downloads) {
        co_await Until([download] { return download->IsDone(); });
        if (download->status == Success) continue;
        isComplete = false;
        if (download->status != Canceled) Older::LessonsManager::I()->LessonTaskDownloadFailed(*download);
    }
    ShowWaiting(false);
    if (isComplete)
        TryOpenTask();
    else
        Log::Info("Not all downloads succeeded!");
}

void UILessonTaskCard::ShowWaiting(bool isWaiting) {
    Tweens::Stop(*this);
    ObjectTweens::Tint(cardBackground, isWaiting ? waitingColor : normalColor, FadeSeconds).SetOwner(*this);
    ObjectTweens::Tint(cardImg, isWaiting ? waitingColor : Color::White(), FadeSeconds).SetOwner(*this);
    if (!isWaiting) downloadingIndicator->Hide();
}

// The card stops waiting for its films, but they continue to download.
void UILessonTaskCard::Disabled() {
    if (taskInfo && downloadingIndicator->GetObject()->IsActiveSelf()) ShowWaiting(false);
}

void UILessonTaskCard::TryOpenTask() {
    const bool isReached = startIcon->IsActiveSelf() || completedImgObj->IsActiveSelf();
    if (isReached || Older::LessonsManager::I()->IsPreviewMode() || AppManager::IsUserAdmin())
        cardOwner->Send("LessonTaskStartRequestMsg", LessonTaskCardDetails{taskInfo, taskNumber});
    else
        GetObject()->Get<Animator>()->Play("Not Available");
}
