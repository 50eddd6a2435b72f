// UILessonActivityComprehensionFindWord: something to find at home, or the right word to drag to a
// picture.
#pragma once

#include "older/activities/SortingBoard.h"
#include "older/lessons/UILessonActivity.h"

class UILessonActivityComprehensionFindWord : public UILessonActivity {
public:
    void Setup(Ref<Object> activityOwner, Ref<LessonActivityInfo> activityInfo) override;
    void Fields(Archive& archive) override;

private:
    LinesWithSounds text;
    Ref<Object> textCard, wordsAndPicture;
    Ref<CanvasImage> picture;
    Ref<SortingBoard> board;
};
