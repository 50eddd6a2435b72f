// Pages that show letters to talk about.
#pragma once

#include "older/activities/UILessonActivityModeled.h"

class UILetterRows;

// Letters and letter groups with their marks.
class UILessonActivityGraphemeDisplay : public UILessonActivityModeled {
public:
    void Setup(Ref<Object> activityOwner, Ref<LessonActivityInfo> activityInfo) override;
    void Fields(Archive& archive) override;

private:
    ModelingSteps Steps() override;

    Ref<UILetterRows> letters;
};

// A row of letters.
class UILessonActivityLetterDisplay : public UILessonActivity {
public:
    void Setup(Ref<Object> activityOwner, Ref<LessonActivityInfo> activityInfo) override;
    void Fields(Archive& archive) override;

private:
    Ref<UILetterRows> letters;
};
