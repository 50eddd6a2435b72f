// CanvasScrollView: a finger moves its content, which goes on for a while by itself, and comes back if it was
// pulled past its end.
//
//     <Object name="Cards">
//         <CanvasImage color="#00000000"/> <CanvasMask/> <CanvasScrollView content="#Content"/>
//         <Object name="Content">…</Object>
//     </Object>
//
// Fingers take hold of the image, and of what lies in the content, which moves in the object around it. One
// view may lie in another: each takes the drags along its own axis.
#pragma once

#include "engine/canvas/CanvasControl.h"
#include "engine/input/DragFingers.h"
#include "engine/input/ScrollMotion.h"
#include "engine/input/WheelHandler.h"

class CanvasScrollView : public CanvasControl, public DragHandler, public WheelHandler {
public:
    bool horizontal = false, vertical = true;
    Event<Vector2> Changed; // the position

    // From 0 (the left, the bottom) to 1; outside of that while it is pulled past its end.
    Vector2 Position() const;
    void SetPosition(Vector2 newPosition);
    void StopMoving();
    Ref<CanvasRect> Content() const { return content; }

    // Whether a finger on what lies in it only stops it.
    bool CatchesFingers() const { return x.IsFast() || y.IsFast(); }

    void Fields(Archive& archive) override;

protected:
    void LateFrame() override;
    bool TakesDrag(Vector2 way) const override;
    void DragBegan(const WorldPointer& pointer) override;
    void Dragged(const WorldPointer& pointer) override;
    bool Scroll(Vector2 way) override;

    virtual void LetGo() { x.LetGo(), y.LetGo(); }
    virtual void Read(); // where the content is now, and how far it can go
    void Place();        // the content, where the motions are
    Rect Room() const { return CanvasRect::BoundsOf(*content->GetObject()->Parent()); } // that it moves in

    ScrollMotion x, y; // to the right and downwards

private:
    void PointerDown(const WorldPointer&) override { x.Hold(), y.Hold(); }
    void PointerUp(const WorldPointer&) override;
    void DragEnded(const WorldPointer& pointer) override;
    void Grip(const WorldPointer& pointer);
    Vector2 Rest() const; // the offset of a content that is smaller than its room

    Ref<CanvasRect> content;
    DragFingers fingers; // that have drawn it
    Vector2 grip;        // where the one that leads took hold of it
    Vector2 told;        // the position
};
