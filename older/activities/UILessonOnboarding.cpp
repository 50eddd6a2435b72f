#include "older/activities/UILessonOnboarding.h"

#include "older/lessons/LessonActivities.h"

COMPONENT(UILessonOnboarding)

const Messages& UILessonOnboarding::Handlers() const {
    static const Messages all{
        {"VideoWatchedEntiretyMsg", &UILessonOnboarding::VideoWatchedEntiretyMsg},
        {"VideoDismissedMsg", &UILessonOnboarding::Hide},
    };
    return all;
}

void UILessonOnboarding::Setup(Ref<Object> panelOwner) {
    owner = panelOwner;
    GetObject()->SetActive(true);
    video->Setup(GetObject(), GetObject()->Get<LessonActivityVideo>());
}

void UILessonOnboarding::VideoWatchedEntiretyMsg() {
    if (owner) owner->Send("VideoWatchedEntiretyMsg");
    Hide();
}
