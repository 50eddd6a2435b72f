#include "engine/ui/ScrollView.h"

#include "engine/base/Clock.h"
#include "engine/ui/InlineStyle.h"
#include "engine/ui/LayoutTemplate.h"
#include "engine/ui/Panel.h"
#include "engine/ui/Pointers.h"

CONTROL(ScrollView)

static constexpr float LeastRange = 8; // in points: what scrolls less needs no line beside it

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
    const bool goesOn = !horizontal && Range() > LeastRange;
    thumb->SetDisplayed(goesOn);
    if (!goesOn) return;
    const float room = viewport->Box().height, height = room * room / content->Box().height;
    thumb->Style().height = height;
    thumb->SetOffset({0, (room - height) * motion.Edge(motion.offset) / Range(), 0});
}

float ScrollView::Slip() const { return ScrollMotion::LongestSlip() / GetPanel()->PixelsPerPoint(); }

void ScrollView::Hold(PointerDown& event) {
    fingers[event.pointer] = {event.position, event.position};
    if (motion.IsFast()) Take(event.pointer); // it is stopped, and nothing in it tapped
    motion.Hold();
}

// The element that was pressed hears that its press has ended, and so does this view.
void ScrollView::Take(int pointer) {
    const Finger finger = fingers[pointer];
    TakePointer(pointer);
    fingers[pointer] = finger;
}

bool ScrollView::Draws(const Finger& finger) const {
    const Vector2 way = finger.at - finger.from;
    const float along = std::abs(Along(way)), across = std::abs(horizontal ? way.y : way.x);
    return along > Slip() && along >= across;
}

void ScrollView::Drag(const PointerEvent& event) {
    const auto found = fingers.find(event.pointer);
    if (found == fingers.end()) return;
    found->second.at = event.position;
    motion.range = Range();
    const bool isFree = HoldsPointer(event.pointer) || Pointers::MayTap(event.pointer);
    if (isFree && motion.range > 0 && Draws(found->second)) LetLead(event.pointer);
    if (event.pointer != leader) return;
    motion.FollowTo(Along(heldAt - event.position));
    Move();
}

// The finger that moves leads, also if another one has scrolled before and rests now. Once the list scrolls,
// none of those on it taps.
void ScrollView::LetLead(int pointer) {
    const Finger finger = fingers[pointer];
    for (auto& [each, other] : fingers) other.from = other.at;
    if (pointer == leader) return;
    std::vector<int> tapping;
    for (auto& [each, other] : fingers)
        if (Pointers::MayTap(each)) tapping.push_back(each);
    for (int each : tapping) Take(each);
    leader = pointer;
    const Vector2 way = finger.at - finger.from;
    heldAt = finger.from + way * (Slip() / std::abs(Along(way)));
    motion.Drag();
    KeepMoving();
}

void ScrollView::LetGo(int pointer) {
    if (!fingers.erase(pointer) || (leader >= 0 && pointer != leader)) return;
    leader = -1;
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
