#include "engine/ui/ScrollView.h"

#include "engine/base/Clock.h"
#include "engine/ui/InlineStyle.h"
#include "engine/ui/LayoutTemplate.h"
#include "engine/ui/Panel.h"
#include "engine/ui/Pointers.h"

CONTROL(ScrollView)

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
        Drag(event); // a quick finger is out at once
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

void ScrollView::SetOffset(Vector2 now) {
    motion.Stop();
    motion.offset = Along(now);
    Move();
    KeepMoving(); // it may be too far, which only a layout can tell
}

void ScrollView::Move() {
    content->SetOffset(Vector3(-Offset()));
    PlaceThumb();
    Scrolled();
}

void ScrollView::StayInside() {
    motion.range = Range();
    motion.StayInside();
    Move();
}

void ScrollView::PlaceThumb() {
    const bool goesOn = !horizontal && Range() > ScrollMotion::Slack;
    thumb->SetDisplayed(goesOn);
    if (!goesOn) return;
    const float room = viewport->Box().height, height = room * room / content->Box().height;
    thumb->Style().height = height;
    thumb->SetOffset({0, (room - height) * motion.Edge(motion.offset) / Range(), 0});
}

void ScrollView::Hold(PointerDown& event) {
    if (finger >= 0) return;
    if (motion.IsFast()) Take(event.pointer); // it is stopped, and nothing in it tapped
    motion.Hold();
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
    motion.range = Range();
    if (!motion.IsDragged()) {
        Ref<Element> holder = GetPanel()->Holder(finger);
        if ((holder && holder != this) || motion.range == 0) return;
        float along = std::abs(Along(way));
        if (along < ScrollMotion::Slack || along < std::abs(horizontal ? way.y : way.x)) return;
        Take(finger);
        motion.Drag();
        heldAt = event.position;
        way = {};
        KeepMoving();
    }
    motion.FollowTo(-Along(way));
    Move();
}

void ScrollView::LetGo(int pointer) {
    if (pointer != finger) return;
    finger = -1;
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

// Each frame. What is hidden has no layout to move in.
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
