// Pages with sounds to tap.
#pragma once

#include "older/activities/UILessonActivityModeled.h"

// A text that contains sounds.
class UILessonActivityTapSound : public UILessonActivity {
public:
    void Setup(Ref<Object> activityOwner, Ref<LessonActivityInfo> activityInfo) override;
    void Fields(Archive& archive) override;

private:
    LinesWithSounds textObject;
};

// Pictures that say their names. In an introduction, they overlap like a hand of cards.
class UILessonActivityTapSoundMultiple : public UILessonActivityModeled {
public:
    void Setup(Ref<Object> activityOwner, Ref<LessonActivityInfo> activityInfo) override;
    void OnSoundButtonClicked(int whichSound);
    void Fields(Archive& archive) override;

private:
    ModelingSteps Steps() override;
    void Hop(size_t picture);

    Ref<Object> holder;
    std::string pictureTemplate;
    std::vector<Ref<Object>> pictures;
};
