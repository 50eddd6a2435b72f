#include "engine/ui/SafeArea.h"

#include "engine/device/Screen.h"
#include "engine/ui/InlineStyle.h"
#include "engine/ui/LayoutTemplate.h"
#include "engine/ui/Panel.h"

CONTROL(SafeArea)

SafeArea::SafeArea() : content(Add<Element>()) {
    AddClass("safe-area");
    SetTakesHits(false);
    Style().flexGrow = 1.f;
    content->SetName("safe-area-content-container");
    content->SetTakesHits(false);
    content->Style().flexGrow = 1.f;
    // Refresh is scheduled, since the panel first has to adapt to the new screen.
    Screen::Changed.Add(*this, [this] { Schedule(*this, [this] { Refresh(); }); });
    On<GeometryChanged>({}, [this](GeometryChanged&) { Refresh(); });
}

void SafeArea::IgnoreLeft(bool on) {
    ignoresLeft = on;
    Refresh();
}

void SafeArea::IgnoreRight(bool on) {
    ignoresRight = on;
    Refresh();
}

void SafeArea::IgnoreTop(bool on) {
    ignoresTop = on;
    Refresh();
}

void SafeArea::IgnoreBottom(bool on) {
    ignoresBottom = on;
    Refresh();
}

void SafeArea::Refresh() {
    if (!GetPanel()) return;
    auto [left, top, right, bottom] = GetPanel()->SafeAreaInsets();
    auto style = content->Style();
    style.marginLeft = ignoresLeft ? 0 : left;
    style.marginTop = ignoresTop ? 0 : top;
    style.marginRight = ignoresRight ? 0 : right;
    style.marginBottom = ignoresBottom ? 0 : bottom;
}

void SafeArea::Fields(Archive& archive) {
    Element::Fields(archive);
    Set(archive, "ignoreLeft", this, &SafeArea::IgnoreLeft);
    Set(archive, "ignoreRight", this, &SafeArea::IgnoreRight);
    Set(archive, "ignoreTop", this, &SafeArea::IgnoreTop);
    Set(archive, "ignoreBottom", this, &SafeArea::IgnoreBottom);
}
