// UILessonActivityNewLetter: introduces a letter, or a new spelling of a sound. Shows large letters during
// the explanation, then sliders that move on their own while the sound is heard.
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
    void ShowLetters(bool areShown); // shows the letters if true, otherwise the sliders

    Ref<UILetterRows> letters;
    Ref<UIPhonemeSliders> sliders;
};
