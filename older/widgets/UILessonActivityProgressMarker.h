// UILessonActivityProgressMarker: a page's dot in the row that shows the child's progress.
#pragma once

#include "engine/canvas/CanvasImage.h"
#include "engine/scene/Script.h"

class UILessonActivityProgressMarker : public Script {
public:
    void Init() { handleToColor->color = Navy; }
    void SetAsCurrent() { Show(true); }
    void SetAsNotCurrent(bool isFutureActivity);
    void SetVisibility(bool isVisible) { GetObject()->SetActive(isVisible); }

    void Fields(Archive& archive) override;

private:
    static constexpr Color Navy{18 / 255.f, 15 / 255.f, 74 / 255.f, 1};
    static constexpr float FutureAlpha = 25 / 255.f;

    void Show(bool isCurrent);

    Ref<CanvasImage> notCurrentMarkerObj, handleToColor;
    Ref<Object> currentMarkerObj;
};
