#include "app/older/map/UIVideoWatching.h"

#include "app/qvui/events/LessonMapEvents.h"

COMPONENT(UIVideoWatching)

const Messages& UIVideoWatching::Handlers() const {
    static const Messages all{{"ExitRequestedMsg", &UIVideoWatching::ExitRequestedMsg},
                              {"Hide", &UIVideoWatching::Hide}};
    return all;
}

void UIVideoWatching::Fields(Archive& archive) { archive("activityVideo", activityVideo); }

void UIVideoWatching::Show(Ref<Object>, VideoNameKey film, bool) {
    GetObject()->SetActive(true);
    activityVideo->Send("ShowVideoOnDemand", film);
    LessonMapEvents::OpeningVideoWatching();
}

void UIVideoWatching::Hide() {
    if (!GetObject()->IsActiveSelf()) return;
    GetObject()->SetActive(false);
    LessonMapEvents::ClosingVideoWatching();
}
