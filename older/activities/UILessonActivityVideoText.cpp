#include "older/activities/UILessonActivityVideoText.h"

#include "older/lessons/LessonActivities.h"

COMPONENT(UILessonActivityVideoText)

void UILessonActivityVideoText::Fields(Archive& archive) {
    PicturePage::Fields(archive);
    EACH_FIELD(archive, videoActivity);
}

void UILessonActivityVideoText::Setup(Ref<Object> activityOwner, Ref<LessonActivityInfo> activityInfo) {
    PicturePage::Setup(activityOwner, activityInfo);
    videoActivity->Setup(activityOwner, Info<LessonActivityVideoText>().VideoName, true);
}

// The next page doesn't wait for the film, but the end of the task does, if there is a film.
void UILessonActivityVideoText::Activate(bool isAlreadyCompleted) {
    PicturePage::Activate(isAlreadyCompleted);
    if (!isAlreadyCompleted && DownloadsManager::IsAvailable(Info<LessonActivityVideoText>().VideoName))
        Tell("DisableCompleteTaskActivityMsg");
}

void UILessonActivityVideoText::Deactivate() {
    PicturePage::Deactivate();
    videoActivity->Deactivate();
}

PicturePage::Contents UILessonActivityVideoText::Read() const {
    const auto& info = Info<LessonActivityVideoText>();
    return {info.HeaderText, info.BodyText, {}, {}};
}
