// CanvasScrollView: content that follows a finger, keeps gliding for a while, and springs back if pulled past
// its end.
//
//     <Object name="Cards">
//         <CanvasImage color="#00000000"/> <CanvasMask/> <CanvasScrollView content="#Content"/>
//         <Object name="Content">…</Object>
//     </Object>
//
// Drags can start on the image or on anything in the content, which moves within its parent object. Views can
// be nested: each handles drags along its own axis.
#pragma once

#include "engine/canvas/CanvasControl.h"
#include "engine/input/DragFingers.h"
#include "engine/input/ScrollMotion.h"
#include "engine/input/WheelHandler.h"

class CanvasScrollView : public CanvasControl, public DragHandler, public WheelHandler {
public:
    bool horizontal = false, vertical = true;
    Event<Vector2> Changed; // passes the new position

    // From 0 (left, bottom) to 1, or outside that range while pulled past an end.
    Vector2 Position() const;
    void SetPosition(Vector2 newPosition);
    void StopMoving();
    Ref<CanvasRect> Content() const { return content; }

    // Whether it's moving so fast that touching its content only stops it.
    bool CatchesFingers() const { return xMotion.IsFast() || yMotion.IsFast(); }

    void Fields(Archive& archive) override;

protected:
    void LateFrame() override;
    bool TakesDrag(Vector2 movement) const override;
    void DragBegan(const WorldPointer& pointer) override;
    void Dragged(const WorldPointer& pointer) override;
    bool Scroll(Vector2 movement) override;

    virtual void LetGo();
    virtual void ReadContent(); // updates both motions: where the content is, and how far it can move
    void MoveContent();         // to match both motions; raises Changed
    Rect Viewport() const { return CanvasRect::BoundsOf(*content->GetObject()->Parent()); }

    ScrollMotion xMotion, yMotion; // to the right and down

private:
    void PointerDown(const WorldPointer&) override;
    void PointerUp(const WorldPointer&) override;
    void DragEnded(const WorldPointer& pointer) override;
    void StartDrag(const WorldPointer& pointer);
    void ReportPosition();      // raises Changed if the position is a new one
    Vector2 RestOffset() const; // of content smaller than the view
    float PointLength() const;  // of a page point, in the canvas's units

    Ref<CanvasRect> content;
    DragFingers fingers;      // dragging it
    Vector2 dragStart;        // where the leading finger grabbed it
    Vector2 reportedPosition; // the last one passed to Changed
};
