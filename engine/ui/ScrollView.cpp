#include "engine/ui/ScrollView.h"

#include "engine/base/Clock.h"
#include "engine/ui/InlineStyle.h"
#include "engine/ui/LayoutTemplate.h"
#include "engine/ui/Panel.h"
#include "engine/ui/Pointers.h"

CONTROL(ScrollView)

static constexpr float MinRange = 8; // in points; a list that scrolls less than this needs no scroll bar

ScrollView::ScrollView()
    : viewport(Add<Element>()), content(viewport->Add<Element>()), thumb(Add<Element>()) {
    AddClass("scroll-view");
    viewport->AddClass("scroll-view__viewport");
    content->AddClass("scroll-view__content");
    thumb->AddClass("scroll-view__thumb");
    thumb->SetTakesHits(false);
    thumb->Style().position = PositionStyle::Absolute;
    viewport->Style().flexGrow = 1.f;
    viewport->Style().overflow = OverflowStyle::Hidden;
    content->Style().flexShrink = 0.f;
    SetHorizontal(false);

    On<PointerDown>({}, [this](PointerDown& event) { Hold(event); });
    On<PointerMove>({}, [this](PointerMove& event) { Drag(event); });
    On<PointerUp>({}, [this](PointerUp& event) { LetGo(event.pointer); });
    On<PointerCancel>({}, [this](PointerCancel& event) { LetGo(event.pointer); });
    On<PointerLeave>({}, [this](PointerLeave& event) {
        Drag(event); // a fast finger may leave before it has dragged anything
        if (!HoldsPointer(event.pointer)) LetGo(event.pointer);
    });
    On<CaptureLost>({}, [this](CaptureLost& event) {
        if (event.target == this) LetGo(event.pointer);
    });
    On<Wheel>({}, [this](Wheel& event) { Follow(event); });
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

void ScrollView::SetOffset(Vector2 newOffset) {
    motion.Stop();
    motion.offset = std::max(Along(newOffset), 0.f);
    Move();
    KeepMoving(); // it may be too far, but only the next layout can tell
}

void ScrollView::Move() {
    content->SetOffset(Vector3(-Offset()));
    EndTapsLeftBehind();
    PlaceThumb();
    Scrolled();
}

void ScrollView::StayInside() {
    motion.range = Range();
    motion.StayInside();
    Move();
}

void ScrollView::PlaceThumb() {
    const bool goesOn = !horizontal && Range() > MinRange;
    thumb->SetDisplayed(goesOn);
    if (!goesOn) return;
    const float room = viewport->Box().height, height = room * room / content->Box().height;
    thumb->Style().height = height;
    thumb->SetOffset({0, (room - height) * motion.Edge(motion.offset) / Range(), 0});
}

void ScrollView::Hold(PointerDown& event) {
    fingers.Add(event.pointer, event.position);
    touchedAt[event.pointer] = motion.offset;
    if (motion.IsFast()) Take(event.pointer); // the finger stops the list instead of tapping something in it
    motion.Hold();
}

// Taking the pointer ends its press. This view is told about that too and would forget the finger.
void ScrollView::Take(int pointer) {
    const DragFingers now = fingers;
    TakePointer(pointer);
    fingers = now;
}

float ScrollView::DragLength(Vector2 way) const {
    const float along = std::abs(Along(way)), across = std::abs(way.Along(horizontal));
    return along >= across ? GetPanel()->InSlips({along, 0}) : 0;
}

void ScrollView::Drag(const PointerEvent& event) {
    const bool isFree = HoldsPointer(event.pointer) || Pointers::MayTap(event.pointer);
    motion.range = Range();
    if (!isFree || motion.range == 0) return;
    if (!fingers.Follow(event.pointer, event.position)) return;
    if (fingers.HasChanged()) {
        Take(event.pointer);
        motion.Drag();
        KeepMoving();
    }
    motion.FollowTo(-Along(fingers.Way()));
    Move();
}

// If the list keeps moving under a resting finger, the finger doesn't tap whatever ends up under it.
void ScrollView::EndTapsLeftBehind() {
    std::vector<int> leftBehind;
    for (auto& [finger, offset] : touchedAt)
        if (Pointers::MayTap(finger) && GetPanel()->InSlips({motion.offset - offset, 0}) > 1)
            leftBehind.push_back(finger);
    for (int finger : leftBehind) Take(finger);
}

void ScrollView::LetGo(int pointer) {
    const int leader = fingers.Leader();
    touchedAt.erase(pointer);
    if (!fingers.Remove(pointer) || (leader != DragFingers::Nobody && pointer != leader)) return;
    motion.LetGo();
    KeepMoving();
}

void ScrollView::Follow(Wheel& event) {
    motion.range = Range();
    if (!motion.GoOnBy(horizontal ? ScrollMotion::Sideways(event.way) : event.way.y)) return;
    KeepMoving();
    event.Stop();
}

void ScrollView::KeepMoving() {
    moving.Pause();
    moving = ScheduleEvery(*this, 0, [this] { Advance(); }, [this] { return motion.IsResting(); });
}

// Runs every frame. A hidden list has no layout, so it doesn't move.
void ScrollView::Advance() {
    float seconds = float(Clock::UnscaledFrameLength());
    if (!IsDisplayed() || seconds == 0) return;
    motion.range = Range();
    motion.Advance(seconds);
    Move();
}

void ScrollView::Fields(Archive& archive) {
    Element::Fields(archive);
    Set(archive, "horizontal", this, &ScrollView::SetHorizontal);
}
