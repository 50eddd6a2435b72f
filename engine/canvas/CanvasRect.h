// CanvasRect: an object's rectangle on a canvas, and how it's anchored in the enclosing one.
//
//     <Object name="Footer">
//         <CanvasRect anchorMin="0 0" anchorMax="1 0" pivot="0.5 0" size="0 120"/>
//     </Object>
//
// A rectangle's anchors are two points in the enclosing one, as fractions of its size from the lower left. If
// they're apart, the rectangle stretches. Only the object's position is stored: the anchored position is
// computed from it, and a rectangle that grows moves whatever is anchored in it. In a scene, the object's
// position is written as the anchored one.
//
// An object without a CanvasRect fills the enclosing rectangle.
#pragma once

#include "engine/scene/Object.h"

#include <optional>

// Sizes and positions are updated for one axis at a time: `vertical` says which, as in Vector2::Along.
constexpr bool Horizontal = false, Vertical = true;

// A value for each axis.
template <class T> struct PerAxis {
    T horizontal, vertical;

    T& Along(bool isVertical) { return isVertical ? vertical : horizontal; }
};

// The length an object requests from the group around it.
struct CanvasSizeHint {
    float min = 0, preferred = 0;
    float flexible = 0; // its share of the remaining space
};

class CanvasRect : public Component {
public:
    struct Anchors {
        Vector2 min{0.5f, 0.5f}, max{0.5f, 0.5f};
        bool operator==(const Anchors&) const = default;
    };

    const Anchors& GetAnchors() const { return anchors; }
    void SetAnchors(Anchors newAnchors); // keeps the anchored position and size offset
    Vector2 Pivot() const { return pivot; }
    void SetPivot(Vector2 newPivot); // the point located at its object's position

    // How far the pivot is from where it would be if the rectangle filled the area between its anchors.
    Vector2 AnchoredPosition() const;
    void SetAnchoredPosition(Vector2 newAnchoredPosition);

    // How much larger it is than the area between its anchors.
    Vector2 SizeOffset() const { return sizeOffset; }
    void SetSizeOffset(Vector2 newSizeOffset);
    // From the lower left anchor to the lower left corner; UpperOffset does the same for the upper right.
    Vector2 LowerOffset() const { return AnchoredPosition() - sizeOffset * pivot; }
    void SetLowerOffset(Vector2 newLowerOffset);
    Vector2 UpperOffset() const { return LowerOffset() + sizeOffset; }
    void SetUpperOffset(Vector2 newUpperOffset);

    Rect Bounds() const; // relative to its object's position, y up
    Vector2 Size() const { return parentBounds.Size() * (anchors.max - anchors.min) + sizeOffset; }
    void SetSize(Vector2 newSize); // regardless of anchors
    void SetWidth(float newWidth) { SetSize({newWidth, Size().y}); }
    void SetHeight(float newHeight) { SetSize({Size().x, newHeight}); }

    // Uses the enclosing rectangle if the object has none.
    static Rect BoundsOf(const Object& object);
    static Rect PaintedBoundsOf(const Object& object); // y points down, as for Painter

    static bool Contains(const Object& object, Vector2 worldPoint); // false if scaled down to nothing
    bool Contains(Vector2 worldPoint) const { return Contains(*GetObject(), worldPoint); }
    Vector2 FromScreen(Vector2 screenPoint) const; // in its object's space, seen by its canvas's camera

    // Lays it out immediately with its contents, for code that reads sizes or positions next.
    void LayOutNow();
    // Has it laid out with its contents later in this frame, with everything else.
    void MarkForLayout();

    // --- For the group around it, along one axis ---

    void AnchorToUpperLeft(); // so that a growing group moves it but doesn't stretch it
    void PlaceEdge(bool vertical, float leftOrTop);
    void StretchTo(bool vertical, float length);
    // Lets its group place it again, even at the same position.
    void ForgetGroupPositions() { groupPositions = {}; }

    void Fields(Archive& archive) override;

private:
    friend class CanvasPass;

    void FieldsForCopies(Archive& archive);
    void Prepared() override;
    void Disabled() override;
    void ParentChanged(bool keptWorldTransform) override;
    Vector2 AnchorPoint() const; // where the pivot is at anchored position 0
    void FollowParent();
    static void MakeChildrenFollow(const Object& object);
    void ReportNewBounds();  // to its children, which may move, and to the layout
    void SizeHintsChanged(); // has its contents and the groups around it arranged again

    Anchors anchors;
    Vector2 pivot{0.5f, 0.5f}, sizeOffset;
    Vector2 givenSize; // the size offset that a scene or code has set, before any group changed it
    Rect parentBounds; // the enclosing rectangle, as last seen

    PerAxis<std::optional<CanvasSizeHint>> sizeHints; // empty if they have to be computed again
    PerAxis<std::optional<float>> groupPositions;     // where its group last placed it, if it has
};
