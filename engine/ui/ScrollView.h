// ScrollView: shows part of its content. It scrolls with the finger and keeps going for a while after that. A
// finger that only slips a little still taps the element under it, and other fingers may rest on the list.
//
//     <ScrollView name="Books" horizontal="true"> … </ScrollView>
//
// Elements inside its tag go into its content element. In style sheets, its parts are .scroll-view__viewport,
// .scroll-view__content and .scroll-view__thumb, the scroll bar of a vertical list that doesn't fit.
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

    // How far the content has been scrolled. It can be set while the page is hidden or before new content is
    // laid out, and is later limited to the length of the content.
    Vector2 Offset() const { return isHorizontal ? Vector2{motion.offset, 0} : Vector2{0, motion.offset}; }
    void SetOffset(Vector2 newOffset);

    bool IsHorizontal() const { return isHorizontal; }
    void SetHorizontal(bool on);

    void Fields(Archive& archive) override;
    Element& ContentElement() override { return *content; }

protected:
    float Along(Vector2 v) const { return isHorizontal ? v.x : v.y; }
    virtual void Scrolled() {} // called when the offset has changed

private:
    void AddFinger(const PointerDown& event);
    void Drag(const PointerEvent& event);
    float InSlips(float distance) const;      // 1 is the farthest that a tap may move
    float DragLength(Vector2 movement) const; // in slips; 0 if the movement is across the list
    void StealFinger(int pointer);            // from now on, the finger scrolls and taps nothing
    void RemoveFinger(int pointer);
    void ScrollByWheel(Wheel& event);
    void KeepMoving();
    void Advance();
    void ApplyOffset(); // moves the content to the motion's offset
    void StealRestingFingers();
    void StayInside();
    void UpdateThumb();
    float Range() const; // how far it can scroll

    Held<Element> viewport, content, thumb;
    ScrollMotion motion;
    bool isHorizontal = false;

    DragFingers fingers{[this](Vector2 movement) { return DragLength(movement); }};
    std::map<int, float> offsetsAtTouch; // for each finger on the list, the offset when it went down
    ScheduledStep advancing;
};
