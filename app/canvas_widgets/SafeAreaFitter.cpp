#include "app/canvas_widgets/SafeAreaFitter.h"

#include "engine/device/Screen.h"

COMPONENT(SafeAreaFitter)

CanvasRect::Anchors SafeAreaFitter::SafeAnchors() {
    const Rect safe = Screen::SafeArea();
    return {safe.Position() / Screen::Size(), (safe.Position() + safe.Size()) / Screen::Size()};
}

void SafeAreaFitter::Fields(Archive& archive) {
    EACH_FIELD(archive, ignoreLeft, ignoreRight, ignoreTop, ignoreBottom);
}

void SafeAreaFitter::Created() {
    Fit();
    Screen::Changed.Add(*this, [this] { Fit(); });
}

void SafeAreaFitter::Fit() {
    auto rect = GetObject()->Get<CanvasRect>();
    CanvasRect::Anchors anchors = SafeAnchors();
    const auto& own = rect->GetAnchors();
    if (ignoreLeft) anchors.min.x = own.min.x;
    if (ignoreBottom) anchors.min.y = own.min.y;
    if (ignoreRight) anchors.max.x = own.max.x;
    if (ignoreTop) anchors.max.y = own.max.y;
    rect->SetAnchors(anchors);
}
