#include "engine/ui/ScrollView.h"

#include "engine/base/Clock.h"
#include "engine/base/Maths.h"
#include "engine/ui/LayoutTemplate.h"
#include "engine/ui/Panel.h"

CONTROL(ScrollView)

// In points and seconds.
static constexpr float Slack = 8;         // a finger that moves less may still tap
static constexpr float SlowingDown = 2;   // the speed falls by e in half a second
static constexpr float Stretch = 0.45f;   // how much beyond the edge the content follows the finger
static constexpr float BackToEdge = 0.1f; // how long it takes about
static constexpr float Rest = 8;          // slower is standing still
static constexpr float Fast = 60;         // a finger stops what is faster, and taps what is slower

ScrollView::ScrollView() : viewport(Add<Element>()), content(viewport->Add<Element>()) {
    AddClass("scroll-view");
    viewport->AddClass("scroll-view__viewport");
    content->AddClass("scroll-view__content");
    viewport->Style().flexGrow = 1.f;
    viewport->Style().overflow = OverflowStyle::Hidden;
    content->Style().flexShrink = 0.f;
    SetHorizontal(false);

    On<PointerDown>({}, [this](PointerDown& event) { Hold(event); });
    On<PointerMove>({}, [this](PointerMove& event) { Drag(event); });
    On<PointerUp>({}, [this](PointerUp& event) { LetGo(event.pointer); });
    On<PointerCancel>({}, [this](PointerCancel& event) { LetGo(event.pointer); });
    On<PointerLeave>({}, [this](PointerLeave& event) {
        Drag(event); // a quick finger is out at once
        if (!HoldsPointer(event.pointer)) LetGo(event.pointer);
    });
    On<CaptureLost>({}, [this](CaptureLost& event) {
        if (event.target == this) LetGo(event.pointer);
    });
    viewport->On<GeometryChanged>(*this, [this](GeometryChanged&) { StayInside(); });
    content->On<GeometryChanged>(*this, [this](GeometryChanged&) { StayInside(); });
}

void ScrollView::SetHorizontal(bool on) {
    horizontal = on;
    viewport->Style().flexDirection = on ? FlexDirection::Row : FlexDirection::Column;
    content->Style().flexDirection = on ? FlexDirection::Row : FlexDirection::Column;
}

float ScrollView::Range() const {
    return std::max(0.f, Along(content->Box().Size()) - Along(viewport->Box().Size()));
}

void ScrollView::SetOffset(Vector2 now) {
    motion = Motion::None;
    MoveTo(Along(now));
    KeepMoving(); // it may be too far, which only a layout can tell
}

void ScrollView::MoveTo(float along) {
    offset = horizontal ? Vector2{along, 0} : Vector2{0, along};
    content->SetOffset(Vector3(-offset));
    Scrolled();
}

void ScrollView::StayInside() {
    if (motion == Motion::None) MoveTo(Edge(Along(offset)));
}

void ScrollView::Hold(PointerDown& event) {
    if (finger >= 0) return;
    bool isFast = motion == Motion::Gliding && std::abs(speed) > Fast;
    if (isFast) Take(event.pointer); // it is stopped, and nothing in it tapped
    finger = event.pointer;
    heldAt = event.position;
}

// The element that was pressed hears that its press has ended, and so does this view.
void ScrollView::Take(int pointer) {
    TakePointer(pointer);
    finger = pointer;
}

void ScrollView::Drag(const PointerEvent& event) {
    if (event.pointer != finger) return;
    Vector2 way = event.position - heldAt;
    if (motion != Motion::Dragged) {
        Ref<Element> holder = GetPanel()->Holder(finger);
        if ((holder && holder != this) || Range() == 0) return;
        float along = std::abs(Along(way));
        if (along < Slack || along < std::abs(horizontal ? way.y : way.x)) return;
        Take(finger);
        motion = Motion::Dragged;
        speed = 0;
        heldAt = event.position;
        way = {};
        lastOffset = Along(offset);
        offsetHeld = Edge(lastOffset) + (lastOffset - Edge(lastOffset)) / Stretch;
        KeepMoving();
    }
    float wanted = offsetHeld - Along(way);
    MoveTo(Edge(wanted) + (wanted - Edge(wanted)) * Stretch);
}

void ScrollView::LetGo(int pointer) {
    if (pointer != finger) return;
    finger = -1;
    if (motion != Motion::Dragged) speed = 0;
    motion = Motion::Gliding;
    KeepMoving();
}

void ScrollView::KeepMoving() {
    moving.Pause();
    moving = ScheduleEvery(
        *this, 0, [this] { Advance(); },
        [this] { return motion == Motion::None && Along(offset) == Edge(Along(offset)); });
}

// Each frame. What is hidden has no layout to move in.
void ScrollView::Advance() {
    float seconds = float(Clock::UnscaledFrameLength());
    if (!IsDisplayed() || seconds == 0) return;
    if (motion == Motion::None) return StayInside();
    if (motion == Motion::Gliding) {
        if (finger < 0) Glide(seconds);
        return;
    }
    speed = Lerp(speed, (Along(offset) - lastOffset) / seconds, 0.4f);
    lastOffset = Along(offset);
}

// Lets the content slow down, or come back from beyond an edge.
void ScrollView::Glide(float seconds) {
    float along = Along(offset), edge = Edge(along);
    if (along != edge) {
        along = SmoothDamp(along, edge, speed, BackToEdge, seconds);
        if (std::abs(along - edge) < 0.5f) along = edge, speed = 0;
    } else {
        along += speed * seconds;
        speed *= std::exp(-SlowingDown * seconds);
    }
    if (std::abs(speed) < Rest && along == Edge(along)) motion = Motion::None;
    MoveTo(along);
}

void ScrollView::Fields(Archive& archive) {
    Element::Fields(archive);
    Set(archive, "horizontal", this, &ScrollView::SetHorizontal);
}
