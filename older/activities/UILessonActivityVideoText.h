// UILessonActivityVideoText: a film next to a text about it.
#pragma once

#include "older/activities/PicturePages.h"
#include "older/activities/UILessonActivityVideo.h"

class UILessonActivityVideoText : public PicturePage {
public:
    void Setup(Ref<Object> activityOwner, Ref<LessonActivityInfo> activityInfo) override;
    void Activate(bool isAlreadyCompleted) override;
    void Deactivate() override;
    void Fields(Archive& archive) override;

private:
    Contents Read() const override;

    Ref<UILessonActivityVideo> videoActivity;
};
