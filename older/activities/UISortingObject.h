// UISortingObject: a card on a SortingBoard. It follows the finger that drags it. Otherwise, it stays at its
// home, or in the place where it was dropped.
#pragma once

#include "engine/canvas/CanvasText.h"
#include "engine/input/PointerHandler.h"
#include "engine/motion/Tween.h"
#include "older/activities/UISortingDropTarget.h"

class SortingBoard;

class UISortingObject : public Script, public PointerHandler, public DragHandler {
public:
    static constexpr float LargerSize = 1.25f; // while dragged, and in its place

    void Setup(Ref<SortingBoard> sortingObjectOwner, Ref<Object> home, const Sprite& picture,
               const std::string& word, int sortOrder);
    int SortedPosition() const { return sortedPosition; } // the number of the place where it belongs
    void ResetToStart();                                  // glides home

    void Fields(Archive& archive) override;

private:
    static constexpr float DragRotate = 6, DragAlpha = 0.8f;
    static constexpr int NoFinger = -1;
    static constexpr double LockInTime = 0.4, ResetTime = 0.5;

    void LateFrame() override;
    void PointerDown(const WorldPointer&) override { UpdateLook(/*isHeld*/ true); }
    void PointerUp(const WorldPointer&) override { UpdateLook(/*isHeld*/ IsDragged()); }
    void DragBegan(const WorldPointer& pointer) override;
    void Dragged(const WorldPointer& pointer) override;
    void DragEnded(const WorldPointer& pointer) override;
    bool IsDragged() const { return touchFingerID != NoFinger; }
    void UpdateLook(bool isHeld); // size, tilt and transparency
    void HoverOver(const Ref<UISortingDropTarget>& place);
    void Glide(double seconds); // from the card's current position to its place or home

    Ref<CanvasImage> sortingImage;
    Ref<CanvasText> sortingWord;
    Ref<SortingBoard> board;
    Ref<Object> homePosition;
    Ref<UISortingDropTarget> targetPlace; // the place the card is in or, while it's dragged, above
    int sortedPosition = 0;
    int touchFingerID = NoFinger; // the finger dragging it

    Vector3 glideStart;
    float glideProgress = 1; // from 0 to 1
    Tween glide;
};
