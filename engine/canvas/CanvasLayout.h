// Groups that arrange their object's direct children in a row, in a column, or in rows that wrap.
//
//     <Object name="Cards">
//         <CanvasRow spacing="24" align="MiddleCenter" padding="40 0 40 0"/>
//         …
//     </Object>
//
// Widths are set first, then heights. A group moves an object only when its target position changes, so it
// doesn't fight code that moves or tweens the object meanwhile. Objects without a CanvasRect get one as large
// as their text or picture.
#pragma once

#include "engine/canvas/CanvasPass.h"

ENUM(CanvasAlign, UpperLeft, UpperCenter, UpperRight, MiddleLeft, MiddleCenter, MiddleRight, LowerLeft,
     LowerCenter, LowerRight)

class CanvasLayout : public Component, public CanvasPart {
public:
    Sides<float> padding; // left, top, right, bottom
    CanvasAlign align = CanvasAlign::UpperLeft;

    void Fields(Archive& archive) override;

    // For CanvasPass. `own` is the rectangle of the group's object.
    void PrepareChildren(); // gives them rectangles that the group can place
    virtual CanvasSizeHint SizeHint(const CanvasRect& own, bool vertical) const = 0;
    virtual void Arrange(const CanvasRect& own, bool vertical) = 0;
    static bool Ignores(const Object& child);

protected:
    struct Item {
        Ref<CanvasRect> rect;
        CanvasSizeHint hint;
    };
    std::vector<Item> Items(bool vertical) const;
    // Whether the group decides how large its children are, not just where.
    virtual bool ControlsSize(bool /*vertical*/) const { return false; }
    Vector2 PaddingSize() const; // of both sides together
    Vector2 AlignShare() const;  // 0: left or top, 1: right or bottom

    void Describe(Digest& digest) const override;

private:
    void Enabled() override;
    void Disabled() override;
    static void AddFittingRectTo(Object& child); // as large as its text or picture
    CanvasSizeHint HintFor(CanvasRect& child, bool vertical) const;
};

class CanvasLine : public CanvasLayout {
public:
    struct Axis {
        bool controlsSize = false; // sets children to their preferred size
        bool expands = false;      // children share the remaining space
    };
    Axis width, height; // in scenes: controlsWidth, expandsWidth and so on
    float spacing = 0;
    bool isReversed = false;

    void Fields(Archive& archive) override;
    CanvasSizeHint SizeHint(const CanvasRect& own, bool vertical) const override;
    void Arrange(const CanvasRect& own, bool vertical) override;

protected:
    explicit CanvasLine(bool vertical) : isColumn(vertical) {}
    bool ControlsSize(bool vertical) const override { return AxisOf(vertical).controlsSize; }
    void Describe(Digest& digest) const override;

private:
    const Axis& AxisOf(bool vertical) const { return vertical ? height : width; }
    std::vector<Item> Items(bool vertical) const;
    void ArrangeAlongLine(const CanvasRect& own);
    void ArrangeAcrossLine(const CanvasRect& own);
    void PlaceItem(const Item& item, bool vertical, float partStart, float partLength) const;
    const bool isColumn;
};
class CanvasRow : public CanvasLine {
public:
    CanvasRow() : CanvasLine(Horizontal) {}
};
class CanvasColumn : public CanvasLine {
public:
    CanvasColumn() : CanvasLine(Vertical) {}
};

class CanvasFlow : public CanvasLayout {
public:
    Vector2 spacing;
    int perRow = 0;          // 0: as many as fit
    bool isBalanced = false; // evens out row lengths without adding rows

    void Fields(Archive& archive) override;
    CanvasSizeHint SizeHint(const CanvasRect& own, bool vertical) const override;
    void Arrange(const CanvasRect& own, bool vertical) override;
    float LongestRow() const; // as laid out

protected:
    void Describe(Digest& digest) const override;

private:
    struct Row {
        std::vector<Ref<CanvasRect>> items;
        Vector2 size;
    };
    std::vector<Row> Rows(float width) const;
    std::vector<Row> FillRows(const std::vector<Item>& items, float width) const; // one by one
    bool IsFull(const Row& row, float nextWidth, float width) const;
    void PlaceRows(const CanvasRect& own) const;
    void PlaceRow(const Row& row, float left, float top) const;
};

// The size an object requests from the group around it, instead of its own.
class CanvasItem : public Component, public CanvasPart {
public:
    static constexpr float FromContent = -1; // not set here: the object's content decides
    Vector2 minSize{FromContent, FromContent}, preferredSize{FromContent, FromContent};
    Vector2 flexible{FromContent, FromContent}; // its share of the remaining space
    bool isIgnored = false;                     // the group leaves it where it is

    void Fields(Archive& archive) override;

private:
    void Describe(Digest& digest) const override;
    void Enabled() override { Register(); }
    void Disabled() override;
};

// Makes its object's rectangle the size its text or group prefers.
class CanvasFit : public Component, public CanvasPart {
public:
    bool width = false, height = false;

    void Fields(Archive& archive) override;
    static bool Fits(const Object& object, bool vertical); // whether it has one enabled

private:
    void Describe(Digest& digest) const override { digest.Add(width, height); }
    void Enabled() override { Register(); }
    void Disabled() override { Unregister(); }
};
