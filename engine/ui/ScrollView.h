// ScrollView: shows a part of what lies in it. A finger moves it, and it goes on for a while by itself. One
// that only slips taps what lies in it, and another one may rest on it meanwhile.
//
//     <ScrollView name="Books" horizontal="true"> … </ScrollView>
//
// Elements in its tag lie in its content. Sheets reach its parts as .scroll-view__viewport and
// .scroll-view__content, and as .scroll-view__thumb the line beside what goes on further down, which tells
// how much there is.
#pragma once

#include "engine/input/DragFingers.h"
#include "engine/input/ScrollMotion.h"
#include "engine/ui/Element.h"

struct Wheel;

class ScrollView : public Element {
public:
    ScrollView();

    Ref<Element> Viewport() const { return viewport; }
    Ref<Element> Content() const { return content; }

    // How far the content has moved towards the start. It can be set while the page is hidden, or before new
    // content is laid out, and then holds as far as there is content.
    Vector2 Offset() const { return horizontal ? Vector2{motion.offset, 0} : Vector2{0, motion.offset}; }
    void SetOffset(Vector2 newOffset);

    bool IsHorizontal() const { return horizontal; }
    void SetHorizontal(bool on);

    void Fields(Archive& archive) override;
    Element& Inside() override { return *content; }

protected:
    float Along(Vector2 v) const { return v.Along(!horizontal); }
    virtual void Scrolled() {} // the offset has changed

private:
    void Hold(PointerDown& event);
    void Drag(const PointerEvent& event);
    float Drawn(Vector2 way) const; // along the list, in slips of a finger
    void Follow(Wheel& event);
    void Take(int pointer);
    void LetGo(int pointer);
    void KeepMoving();
    void Advance();
    void Move(); // the content, to where the motion is
    void EndTapsLeftBehind();
    void StayInside();
    void PlaceThumb();
    float Range() const; // how far it can scroll

    Held<Element> viewport, content, thumb;
    ScrollMotion motion;
    bool horizontal = false;

    DragFingers fingers{[this](Vector2 way) { return Drawn(way); }};
    std::map<int, float> touchedAt; // the offset as each finger came
    ScheduledStep moving;
};
