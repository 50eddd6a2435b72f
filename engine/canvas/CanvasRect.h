// CanvasRect: the rectangle of an object on a canvas, and how it hangs in the rectangle around it.
//
//     <Object name="Footer">
//         <CanvasRect anchorMin="0 0" anchorMax="1 0" pivot="0.5 0" size="0 120"/>
//     </Object>
//
// A rectangle's anchors are two points of the one around it, in fractions of that from the lower left. Where
// they lie apart, it stretches. The object's position is the only place that is stored: the anchored one is
// computed from it, and a rectangle that grows moves along what hangs in it. In a scene, the position of such
// an object is written as the anchored one.
//
// An object without a CanvasRect fills the rectangle around it.
#pragma once

#include "engine/scene/Object.h"

#include <optional>

// The length that an object asks of the group around it.
struct CanvasWish {
    float least = 0, preferred = 0;
    float flexible = 0; // its share of the room that is left
};

class CanvasRect : public Component {
public:
    struct Anchors {
        Vector2 min{0.5f, 0.5f}, max{0.5f, 0.5f};
        bool operator==(const Anchors&) const = default;
    };

    const Anchors& GetAnchors() const { return anchors; }
    void SetAnchors(Anchors newAnchors); // the anchored position and the size offset stay
    Vector2 Pivot() const { return pivot; }
    void SetPivot(Vector2 newPivot); // the point of the rectangle that lies at its object's position

    // How far the pivot lies from where it would be if the rectangle filled the room between its anchors.
    Vector2 AnchoredPosition() const;
    void SetAnchoredPosition(Vector2 newAnchoredPosition);

    // How much larger it is than the room between its anchors.
    Vector2 SizeOffset() const { return sizeOffset; }
    void SetSizeOffset(Vector2 newSizeOffset);
    // From the lower left anchor to the lower left corner, and from the upper right one to the upper right.
    Vector2 LowerOffset() const { return AnchoredPosition() - sizeOffset * pivot; }
    void SetLowerOffset(Vector2 newLowerOffset);
    Vector2 UpperOffset() const { return LowerOffset() + sizeOffset; }
    void SetUpperOffset(Vector2 newUpperOffset);

    Rect Bounds() const; // around its object's position, y upwards
    Vector2 Size() const { return room.Size() * (anchors.max - anchors.min) + sizeOffset; }
    void SetSize(Vector2 newSize); // whatever the anchors are
    void SetWidth(float newWidth) { SetSize({newWidth, Size().y}); }
    void SetHeight(float newHeight) { SetSize({Size().x, newHeight}); }

    // Of the object's own rectangle, or else of the one around it.
    static Rect BoundsOf(const Object& object);
    static Rect PaintedBoundsOf(const Object& object); // with y downwards, as painters have it

    static bool Contains(const Object& object, Vector2 worldPoint); // not where it has shrunk to nothing
    bool Contains(Vector2 worldPoint) const { return Contains(*GetObject(), worldPoint); }
    Vector2 FromScreen(Vector2 screenPoint) const; // in its object's space, as its canvas's camera shows it

    // Lays it out at once, with all that lies in it: the next line reads their sizes and places.
    void LayOutNow();
    // The same in this frame's layout.
    void MarkForLayout();

    // --- For the group around it, along one axis ---

    void PutInGroup();
    void Place(bool vertical, float from); // its left or upper side
    void Stretch(bool vertical, float length);

    void Fields(Archive& archive) override;

private:
    friend class CanvasPass;
    friend class CanvasLayout;

    void Prepared() override;
    void Disabled() override;
    void ParentChanged(bool keptWorld) override;
    Vector2 Pin() const; // where the pivot lies at an anchored position of 0
    void Follow();       // the rectangle around it
    static void FollowBelow(const Object& object);
    void Resized();
    void AskAgain(); // what it asks of the group around it may be different, and the places in it

    Anchors anchors;
    Vector2 pivot{0.5f, 0.5f}, sizeOffset;
    Vector2 givenSize; // the size offset that it had before any group has changed it
    Rect room;         // the rectangle around it, as it hangs in that now

    std::optional<CanvasWish> wishes[2]; // as far as they are known, horizontal and vertical
    std::optional<float> places[2];      // where its group has put it
};
