// UILessonOnboarding: a film that is shown before a lesson, over everything else. Its owner hears
// "VideoWatchedEntiretyMsg" if it was seen to its end.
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

    Ref<UILessonActivityVideo> video; // which film it is stands on this object, as a LessonActivityVideo
    Ref<Object> owner;
};
