#include "engine/ui/ScrollView.h"

#include "engine/base/Clock.h"
#include "engine/base/Maths.h"
#include "engine/ui/LayoutTemplate.h"

CONTROL(ScrollView)

// In points and seconds.
static constexpr float Slack = 8;         // a finger that moves less may still tap
static constexpr float SlowingDown = 2;   // the speed falls by e in half a second
static constexpr float Stretch = 0.45f;   // how much beyond the edge the content follows the finger
static constexpr float BackToEdge = 0.1f; // how long it takes about
static constexpr float Rest = 8;          // slower is standing still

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
    On<CaptureLost>({}, [this](CaptureLost& event) {
        if (event.target == this) LetGo(event.pointer);
    });
    auto follow = [this](GeometryChanged&) {
        if (!isDragged && speed == 0) MoveTo(std::clamp(Along(offset), 0.f, Range()));
    };
    viewport->On<GeometryChanged>({}, follow);
    content->On<GeometryChanged>({}, follow);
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
    speed = 0;
    MoveTo(Along(now));
}

void ScrollView::MoveTo(float along) {
    offset = horizontal ? Vector2{along, 0} : Vector2{0, along};
    content->SetOffset(Vector3(-offset));
}

void ScrollView::Hold(PointerDown& event) {
    if (finger >= 0) return;
    finger = event.pointer;
    heldAt = event.position;
    offsetHeld = Along(offset);
    if (std::abs(speed) > Rest) Take(finger); // it is stopped, and nothing in it tapped
    speed = 0;
}

// What has been pressed hears that it is over, and so does this view.
void ScrollView::Take(int pointer) {
    TakePointer(pointer);
    finger = pointer;
}

void ScrollView::Drag(PointerMove& event) {
    if (event.pointer != finger) return;
    Vector2 way = event.position - heldAt;
    if (!isDragged) {
        float along = std::abs(Along(way));
        if (along < Slack || along < std::abs(horizontal ? way.y : way.x)) return;
        Take(finger);
        isDragged = true;
        heldAt = event.position;
        way = {};
    }
    float wanted = offsetHeld - Along(way), edge = std::clamp(wanted, 0.f, Range());
    float now = edge + (wanted - edge) * Stretch, before = Along(offset);
    if (float frame = float(Clock::UnscaledFrameLength()); frame > 0)
        speed = Lerp(speed, (now - before) / frame, 0.6f);
    MoveTo(now);
}

void ScrollView::LetGo(int pointer) {
    if (pointer != finger) return;
    finger = -1;
    if (!std::exchange(isDragged, false)) speed = 0;
    gliding.Pause();
    gliding = ScheduleEvery(
        *this, 0, [this] { Glide(); }, [this] { return speed == 0; });
}

// Runs out, or comes back from beyond an edge.
void ScrollView::Glide() {
    float frame = float(Clock::UnscaledFrameLength()), along = Along(offset);
    float edge = std::clamp(along, 0.f, Range());
    if (finger >= 0) return;
    if (along != edge) {
        along = SmoothDamp(along, edge, speed, BackToEdge, frame);
        if (std::abs(along - edge) < 0.5f) along = edge, speed = 0;
    } else {
        along += speed * frame;
        speed *= std::exp(-SlowingDown * frame);
        if (std::abs(speed) < Rest) speed = 0;
    }
    MoveTo(along);
}

void ScrollView::Fields(Archive& archive) {
    Element::Fields(archive);
    Set(archive, "horizontal", this, &ScrollView::SetHorizontal);
}
