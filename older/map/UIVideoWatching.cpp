#include "older/map/UIVideoWatching.h"

#include "app/qvui/events/LessonMapEvents.h"
#include "older/activities/UILessonActivityVideo.h"

COMPONENT(UIVideoWatching)

const Messages& UIVideoWatching::Handlers() const {
    static const Messages all{{"ExitRequestedMsg", &UIVideoWatching::Hide}};
    return all;
}

void UIVideoWatching::Show(VideoNameKey film, bool isVideoUnlocked) {
    GetObject()->SetActive(true);
    LessonMapEvents::OpeningVideoWatching();
    activityVideo = videoTemplate->Instantiate(GetObject());
    activityVideo->Get<UILessonActivityVideo>()->ShowVideoOnDemand(GetObject(), film, isVideoUnlocked);
}

void UIVideoWatching::Hide() {
    if (!activityVideo) return;
    activityVideo->Destroy();
    GetObject()->SetActive(false);
    LessonMapEvents::ClosingVideoWatching();
}
