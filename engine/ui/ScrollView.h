// ScrollView: shows a part of what lies in it. A finger moves it, and it goes on for a while by itself.
//
//     <ScrollView name="Books" horizontal="true"> … </ScrollView>
//
// Elements in its tag lie in its content. Sheets reach its parts as .scroll-view__viewport and
// .scroll-view__content.
#pragma once

#include "engine/ui/Element.h"

class ScrollView : public Element {
public:
    ScrollView();

    Ref<Element> Viewport() const { return viewport; }
    Ref<Element> Content() const { return content; }

    // How far the content has moved towards the start. It can be set while the page is hidden, or before new
    // content is laid out, and then holds as far as there is content.
    Vector2 Offset() const { return offset; }
    void SetOffset(Vector2 now);

    bool IsHorizontal() const { return horizontal; }
    void SetHorizontal(bool on);

    void Fields(Archive& archive) override;
    Element& Inside() override { return *content; }

private:
    void Hold(PointerDown& event);
    void Drag(PointerMove& event);
    void Take(int pointer);
    void LetGo(int pointer);
    void Glide();

    float Along(Vector2 v) const { return horizontal ? v.x : v.y; }
    float Range() const; // how far it can scroll
    void MoveTo(float along);

    Held<Element> viewport, content;
    Vector2 offset;
    bool horizontal = false;

    int finger = -1; // that is on it
    bool isDragged = false;
    Vector2 heldAt;       // in the panel
    float offsetHeld = 0; // as it was then
    float speed = 0;      // points a second
    ScheduledStep gliding;
};
