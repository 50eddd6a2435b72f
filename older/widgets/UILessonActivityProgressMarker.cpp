#include "older/widgets/UILessonActivityProgressMarker.h"

COMPONENT(UILessonActivityProgressMarker)

void UILessonActivityProgressMarker::Fields(Archive& archive) {
    EACH_FIELD(archive, notCurrentMarkerObj, handleToColor, currentMarkerObj);
}

void UILessonActivityProgressMarker::Show(bool isCurrent) {
    currentMarkerObj->SetActive(isCurrent);
    notCurrentMarkerObj->GetObject()->SetActive(!isCurrent);
}

void UILessonActivityProgressMarker::SetAsNotCurrent(bool isFutureActivity) {
    notCurrentMarkerObj->color = Navy.WithAlpha(isFutureActivity ? FutureAlpha : 1);
    Show(false);
}
