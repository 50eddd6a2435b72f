// Groups that arrange the objects right below their own: in a row, in a column, or in rows that wrap.
//
//     <Object name="Cards">
//         <CanvasRow spacing="24" align="MiddleCenter" padding="40 0 40 0"/>
//         …
//     </Object>
//
// Widths are settled first, then heights. An object is placed only when its group wants it somewhere else
// than before, so whoever moves or tweens it meanwhile isn't overruled. Objects without a CanvasRect get one
// that is as large as their text or picture.
#pragma once

#include "engine/canvas/CanvasPass.h"

ENUM(CanvasAlign, UpperLeft, UpperCenter, UpperRight, MiddleLeft, MiddleCenter, MiddleRight, LowerLeft,
     LowerCenter, LowerRight)

class CanvasLayout : public Component, public CanvasPart {
public:
    Sides<float> padding; // left, top, right, bottom
    CanvasAlign align = CanvasAlign::UpperLeft;

    void Fields(Archive& archive) override;

    // For CanvasPass, about the rectangle of its own object.
    void TakeIn(); // makes what lies right below it part of the group
    virtual CanvasWish Wish(const CanvasRect& own, bool vertical) const = 0;
    virtual void Arrange(const CanvasRect& own, bool vertical) = 0;
    static bool Ignores(const Object& child);

protected:
    struct Item {
        Ref<CanvasRect> rect;
        CanvasWish wish;
    };
    std::vector<Item> Items(bool vertical, bool controlsSize) const;
    float PaddingAlong(bool vertical) const;
    float AlignShare(bool vertical) const; // 0 at the left or the top, 1 at the other side

    void Describe(Digest& digest) const override;

private:
    void Enabled() override;
    void Disabled() override;
};

class CanvasLine : public CanvasLayout {
public:
    struct Axis {
        bool controlsSize = false; // gives children the size that they prefer, else they keep theirs
        bool expands = false;      // children share the room that is left
    };
    Axis width, height; // in scenes: controlsWidth, expandsWidth and so on
    float spacing = 0;
    bool isReversed = false;

    void Fields(Archive& archive) override;
    CanvasWish Wish(const CanvasRect& own, bool vertical) const override;
    void Arrange(const CanvasRect& own, bool vertical) override;

protected:
    explicit CanvasLine(bool column) : isColumn(column) {}
    void Describe(Digest& digest) const override;

private:
    std::vector<Item> Items(bool vertical) const;
    const bool isColumn;
};
class CanvasRow : public CanvasLine {
public:
    CanvasRow() : CanvasLine(false) {}
};
class CanvasColumn : public CanvasLine {
public:
    CanvasColumn() : CanvasLine(true) {}
};

class CanvasFlow : public CanvasLayout {
public:
    Vector2 spacing;
    int perRow = 0;          // 0: as many as fit
    bool isBalanced = false; // rows of about the same length, as few as they can be

    void Fields(Archive& archive) override;
    CanvasWish Wish(const CanvasRect& own, bool vertical) const override;
    void Arrange(const CanvasRect& own, bool vertical) override;
    float LongestRow() const; // as it is laid out

protected:
    void Describe(Digest& digest) const override;

private:
    struct Row {
        std::vector<Ref<CanvasRect>> items;
        Vector2 size;
    };
    std::vector<Row> Rows(float width) const;
    std::vector<Row> Fill(const std::vector<Item>& all, float width) const; // each row before the next
};

// The size that an object asks of the group around it, in place of the one that it takes by itself.
class CanvasItem : public Component, public CanvasPart {
public:
    static constexpr float FromContent = -1;
    Vector2 minSize{FromContent, FromContent}, preferredSize{FromContent, FromContent};
    Vector2 flexible{FromContent, FromContent}; // its share of the room that is left
    bool isIgnored = false;                     // by the group: it stays where it is

    void Fields(Archive& archive) override;

private:
    void Describe(Digest& digest) const override;
    void Enabled() override { Join(); }
    void Disabled() override;
};

// Makes its object's rectangle as large as its text or its group prefers.
class CanvasFit : public Component, public CanvasPart {
public:
    bool width = false, height = false;

    void Fields(Archive& archive) override;
    static bool Fits(const Object& object, bool vertical); // whether it has an active one

private:
    void Describe(Digest& digest) const override { digest.Add(width, height); }
    void Enabled() override { Join(); }
    void Disabled() override { Leave(); }
};
