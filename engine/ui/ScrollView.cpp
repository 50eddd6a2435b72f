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

    On<PointerDown>({}, [this](PointerDown& event) { AddFinger(event); });
    On<PointerMove>({}, [this](PointerMove& event) { Drag(event); });
    On<PointerUp>({}, [this](PointerUp& event) { RemoveFinger(event.pointer); });
    On<PointerCancel>({}, [this](PointerCancel& event) { RemoveFinger(event.pointer); });
    On<PointerLeave>({}, [this](PointerLeave& event) {
        Drag(event); // a fast finger may leave before it has dragged anything
        if (!HoldsPointer(event.pointer)) RemoveFinger(event.pointer);
    });
    On<CaptureLost>({}, [this](CaptureLost& event) {
        if (event.target == this) RemoveFinger(event.pointer);
    });
    On<Wheel>({}, [this](Wheel& event) { ScrollByWheel(event); });
    viewport->On<GeometryChanged>(*this, [this](GeometryChanged&) { StayInside(); });
    content->On<GeometryChanged>(*this, [this](GeometryChanged&) { StayInside(); });
}

void ScrollView::SetHorizontal(bool on) {
    isHorizontal = on;
    const FlexDirection direction = on ? FlexDirection::Row : FlexDirection::Column;
    viewport->Style().flexDirection = direction;
    content->Style().flexDirection = direction;
}

float ScrollView::Range() const {
    return std::max(0.f, Along(content->Box().Size()) - Along(viewport->Box().Size()));
}

void ScrollView::SetOffset(Vector2 newOffset) {
    motion.Stop();
    motion.offset = std::max(Along(newOffset), 0.f);
    ApplyOffset();
    KeepMoving(); // brings it back if the offset is too large, which only the next layout can tell
}

void ScrollView::ApplyOffset() {
    content->SetOffset(Vector3(-Offset())); // scrolling forward moves it up or left
    StealRestingFingers();
    UpdateThumb();
    Scrolled();
}

void ScrollView::StayInside() {
    motion.range = Range();
    motion.StayInside();
    ApplyOffset();
}

void ScrollView::UpdateThumb() {
    const bool needsThumb = !isHorizontal && Range() > MinRange;
    thumb->SetDisplayed(needsThumb);
    if (!needsThumb) return;
    const float visibleHeight = viewport->Box().height;
    const float thumbHeight = visibleHeight * visibleHeight / content->Box().height;
    const float maxThumbOffset = visibleHeight - thumbHeight;
    thumb->Style().height = thumbHeight;
    thumb->SetOffset({0, maxThumbOffset * motion.ClampToRange(motion.offset) / Range(), 0});
}

void ScrollView::AddFinger(const PointerDown& event) {
    fingers.Add(event.pointer, event.position);
    offsetsAtTouch[event.pointer] = motion.offset;
    // A finger on a fast list stops the list instead of tapping something in it.
    if (motion.IsFast()) StealFinger(event.pointer);
    motion.Hold();
}

// Stealing the pointer ends its press, and PointerCancel then makes the list forget the finger. But the list
// has to follow that finger from now on, so its fingers are restored afterwards.
void ScrollView::StealFinger(int pointer) {
    const DragFingers savedFingers = fingers;
    StealPointer(pointer);
    fingers = savedFingers;
}

float ScrollView::InSlips(float distance) const { return GetPanel()->InSlips({distance, 0}); }

float ScrollView::DragLength(Vector2 movement) const {
    const float along = std::abs(Along(movement));
    const float across = std::abs(isHorizontal ? movement.y : movement.x);
    return along >= across ? InSlips(along) : 0;
}

// A finger that takes the lead scrolls the list from then on, and no longer taps anything.
void ScrollView::Drag(const PointerEvent& event) {
    motion.range = Range();
    // A finger that may no longer tap is already dragging something, such as a slider in the list.
    const bool canScroll = HoldsPointer(event.pointer) || Pointers::MayTap(event.pointer);
    if (!canScroll || motion.range == 0) return;
    const bool isLeader = fingers.Follow(event.pointer, event.position);
    if (!isLeader) return;
    if (fingers.HasNewLeader()) {
        StealFinger(event.pointer);
        motion.BeginDrag();
        KeepMoving();
    }
    motion.FollowTo(-Along(fingers.LeaderMovement()));
    ApplyOffset();
}

// If the list keeps moving under a resting finger, the finger doesn't tap whatever ends up under it.
void ScrollView::StealRestingFingers() {
    std::vector<int> fingersToSteal; // stealing one changes `offsetsAtTouch`
    for (auto& [finger, offsetAtTouch] : offsetsAtTouch) {
        if (!Pointers::MayTap(finger)) continue;
        const float distance = motion.offset - offsetAtTouch;
        const bool isTooFarToTap = InSlips(distance) > 1;
        if (isTooFarToTap) fingersToSteal.push_back(finger);
    }
    for (int finger : fingersToSteal) StealFinger(finger);
}

// The list glides on unless another finger is dragging it.
void ScrollView::RemoveFinger(int pointer) {
    const int leader = fingers.Leader();
    const bool isDraggedByAnother = leader != DragFingers::Nobody && leader != pointer;
    offsetsAtTouch.erase(pointer);
    const bool wasOnList = fingers.Remove(pointer);
    if (!wasOnList || isDraggedByAnother) return;
    motion.LetGo();
    KeepMoving();
}

void ScrollView::ScrollByWheel(Wheel& event) {
    motion.range = Range();
    const float distance = isHorizontal ? ScrollMotion::Sideways(event.movement) : event.movement.y;
    const bool isAtEnd = !motion.ScrollBy(distance);
    if (isAtEnd) return; // a list around this one may scroll instead
    KeepMoving();
    event.Stop();
}

void ScrollView::KeepMoving() {
    advancing.Cancel();
    advancing = ScheduleEvery(*this, 0, [this] { Advance(); }, [this] { return motion.IsResting(); });
}

// Runs every frame until the list is at rest. A hidden list has no layout, so it doesn't move.
void ScrollView::Advance() {
    const float seconds = float(Clock::UnscaledFrameLength());
    if (!IsDisplayed() || seconds == 0) return;
    motion.range = Range();
    motion.Advance(seconds);
    ApplyOffset();
}

void ScrollView::Fields(Archive& archive) {
    Element::Fields(archive);
    Set(archive, "horizontal", this, &ScrollView::SetHorizontal);
}
