// UILessonOnboarding: a film shown before a lesson, on top of everything else. If somebody watches it to the
// end, the owner gets "VideoWatchedEntiretyMsg".
#pragma once

#include "older/activities/UILessonActivityVideo.h"

class UILessonOnboarding : public Script {
public:
    void Setup(Ref<Object> panelOwner);

    const Messages& Handlers() const override;
    void Fields(Archive& archive) override { EACH_FIELD(archive, video); }

private:
    void VideoWatchedEntiretyMsg();
    void Hide() { GetObject()->SetActive(false); }

    Ref<UILessonActivityVideo> video; // plays the film named by this object's LessonActivityVideo
    Ref<Object> owner;
};
