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

// The child can turn the page before the film has ended, but can't finish the task. If the film isn't on the
// device, there's nothing to wait for.
void UILessonActivityVideoText::Activate(bool isAlreadyCompleted) {
    PicturePage::Activate(isAlreadyCompleted);
    if (!isAlreadyCompleted && DownloadsManager::IsAvailable(Info<LessonActivityVideoText>().VideoName))
        SendToPanel("DisableCompleteTaskActivityMsg");
}

void UILessonActivityVideoText::Deactivate() {
    PicturePage::Deactivate();
    videoActivity->Deactivate();
}

PicturePage::Contents UILessonActivityVideoText::Read() const {
    const auto& info = Info<LessonActivityVideoText>();
    return {info.HeaderText, info.BodyText, {}, {}};
}
