// UILessonActivityNewLetter: introduces a letter, or a sound that is written in a new way: large letters
// while it is spoken about, then sliders that move by themselves while it sounds.
#pragma once

#include "older/activities/UILessonActivityModeled.h"

class UILetterRows;
class UIPhonemeSliders;

class UILessonActivityNewLetter : public UILessonActivityModeled {
public:
    void Setup(Ref<Object> activityOwner, Ref<LessonActivityInfo> activityInfo) override;

    void Fields(Archive& archive) override;

private:
    ModelingSteps Steps() override;
    void ShowStart() override;
    void ShowLetters(bool areShown); // or the sliders

    Ref<UILetterRows> letters;
    Ref<UIPhonemeSliders> sliders;
};
