// Lays out a page's elements as CSS flexbox does, with defaults of its own: columns whose items shrink
// freely, and sizes that include padding and border.
#pragma once

#include "engine/base/Vector.h"

#include <array>
#include <cstdint>
#include <limits>
#include <vector>

constexpr float OpenSize = std::numeric_limits<float>::infinity(); // a size that is up to the content

// A length in points or in percent of the surrounding box, or auto.
struct Length {
    enum class Unit : uint8_t { Auto, Points, Percent };

    float value = 0;
    Unit unit = Unit::Auto;

    constexpr Length() = default;
    constexpr Length(float points) : value(points), unit(Unit::Points) {}
    static constexpr Length Percent(float percent) {
        Length length(percent);
        length.unit = Unit::Percent;
        return length;
    }
    bool IsAuto() const { return unit == Unit::Auto; }
    float Of(float whole) const { return unit == Unit::Percent ? value * whole / 100 : value; } // in points
    bool operator==(const Length&) const = default;
};

enum class DisplayStyle : uint8_t { Flex, None };
enum class PositionStyle : uint8_t { Relative, Absolute };
enum class OverflowStyle : uint8_t { Visible, Hidden };
enum class FlexDirection : uint8_t { Column, ColumnReverse, Row, RowReverse };
enum class FlexWrap : uint8_t { NoWrap, Wrap, WrapReverse };
enum class FlexAlign : uint8_t {
    Auto, // for alignSelf: as the parent's alignItems says
    Stretch,
    FlexStart,
    Center,
    FlexEnd,
    SpaceBetween,
    SpaceAround,
    SpaceEvenly,
};

// Everything about an element's style that decides where boxes lie.
struct FlexStyle {
    Length width, height;
    Length minWidth = 0, minHeight = 0;
    Length maxWidth, maxHeight; // auto: no limit
    Length flexBasis;
    Sides<Length> inset;
    Sides<Length> margin{0, 0, 0, 0};
    Sides<Length> padding{0, 0, 0, 0};
    Sides<float> border;
    float flexGrow = 0, flexShrink = 1;
    float aspectRatio = 0; // width by height; 0: none
    DisplayStyle display = DisplayStyle::Flex;
    // Absolute: outside the flow, placed by its insets in the parent's padding box.
    PositionStyle position = PositionStyle::Relative;
    // Hidden: what reaches out of it cannot be seen.
    OverflowStyle overflow = OverflowStyle::Visible;
    FlexDirection flexDirection = FlexDirection::Column;
    FlexWrap flexWrap = FlexWrap::NoWrap;
    FlexAlign justifyContent = FlexAlign::FlexStart;
    FlexAlign alignItems = FlexAlign::Stretch;
    FlexAlign alignSelf = FlexAlign::Auto;
    FlexAlign alignContent = FlexAlign::Stretch;

    bool operator==(const FlexStyle&) const = default;
    bool IsHidden() const { return display == DisplayStyle::None; }
    bool IsAbsolute() const { return position == PositionStyle::Absolute; }
    bool Clips() const { return overflow == OverflowStyle::Hidden; }
};

// An element's part in the layout. It knows its neighbours, but owns none of them.
class FlexNode {
public:
    // The size that own content, such as a text, takes within a width; OpenSize asks for its natural size, 0
    // for its narrowest. With as much room as that or more it keeps its natural height.
    using Measure = Vector2 (*)(void* owner, float width);

    // Own content has no part in the layout while a child is in the flow.
    explicit FlexNode(void* owner_ = nullptr, Measure measure_ = nullptr)
        : owner(owner_), measure(measure_) {}
    FlexNode(const FlexNode&) = delete;
    FlexNode& operator=(const FlexNode&) = delete;
    ~FlexNode();

    void Insert(FlexNode& child, FlexNode* before = nullptr); // at the end unless told before whom
    void Remove();                                            // from its parent
    FlexNode* Parent() const { return parent; }
    FlexNode* FirstChild() const { return firstChild; }

    const FlexStyle& Style() const { return style; }
    bool SetStyle(const FlexStyle& style); // tells whether it differs; only then it costs a layout
    void MarkDirty();                      // its own content may have another size now

    // As the last layout has placed it; a hidden element keeps its former box.
    const Rect& Box() const { return box; }                 // in the parent's, both with their borders
    const Sides<float>& Padding() const { return padding; } // in points

    void* const owner; // the element that this is a part of

private:
    friend class FlexContainer;

    // All that a node's inside depends on: its width, the range in which its height may lie, its paddings and
    // borders.
    struct Space {
        float width = -1, minHeight = 0, maxHeight = 0;
        Vector2 edges;
        bool definite = false; // whether children's heights in percent refer to its height
        bool operator==(const Space&) const = default;
    };
    struct Measured {
        Space space;
        float height = 0;
    };
    // Notes of the parent about its item while it lays out.
    struct Item {
        Vector2 size;                // as far as it is settled
        Vector2 min, max;            // its limits
        Vector2 edges;               // paddings and borders
        Sides<float> padding;        // in points
        Sides<float> margin;         // in points, auto as 0
        float base = 0;              // size along the main axis before it grows or shrinks
        bool stretches = false;      // to its line
        bool fills = false;          // to the container, as the only line is as large
        bool definite = false;       // its height, as above
        bool frozen = false;         // its size along the main axis, while others still grow or shrink
        FlexNode* lineEnd = nullptr; // first of the next line, if this one begins a line
        float lineSize = 0;          // of that line, across
    };

    const Measure measure;
    FlexNode *parent = nullptr, *firstChild = nullptr, *lastChild = nullptr, *next = nullptr,
             *previous = nullptr;
    FlexStyle style;
    Rect box;
    Sides<float> padding;

    // Sizes that the node has told its parent.
    struct Answers {
        std::array<Measured, 3> heights;                // the latest first
        bool isMissingHeights = false;                  // older ones, which the parent may still count on
        float narrowest = OpenSize, natural = OpenSize; // widths that the content takes, once they are known
        bool widthsNeedHeight = false;                  // they hold for one height only, by aspect ratios
        float widthsHeight = 0;
    };

    Item item;
    bool isDirty = true;            // its answers may be others now, and its children's boxes
    bool isWaiting = true;          // it is dirty, or nodes below it are
    std::vector<FlexNode*> waiting; // children that are; a dirty node asks them all instead
    Answers answers;
    float naturalHeight = 0;   // of own content
    Space placed;              // what the children's boxes were made for
    bool isRearranged = false; // in that same space, as its answers are what they were
};

// Lays out what has changed below the root since the last time, and adds every node whose box is another now
// to `changed`. The root fills the given size unless its style says otherwise; with OpenSize it is as large
// as its content.
void Layout(FlexNode& root, float width, float height, std::vector<FlexNode*>& changed);

// Where a parent's only item lies along an axis: at the start (0), in the middle or at the end (1).
float OnlyItemsPlace(const FlexStyle& child, const FlexStyle& parent, bool vertical);
