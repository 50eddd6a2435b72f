// Lays out a page's elements like CSS flexbox, but with different defaults: columns whose items shrink
// freely, and sizes that include padding and border.
#pragma once

#include "engine/base/Vector.h"

#include <array>
#include <cstdint>
#include <limits>
#include <vector>

constexpr float OpenSize = std::numeric_limits<float>::infinity(); // a size that depends on the content

// A length in points, a percentage of the surrounding box, or auto.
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
    Auto, // for alignSelf: uses the parent's alignItems
    Stretch,
    FlexStart,
    Center,
    FlexEnd,
    SpaceBetween,
    SpaceAround,
    SpaceEvenly,
};

// Everything in an element's style that affects where boxes are.
struct FlexStyle {
    Length width, height;
    Length minWidth = 0, minHeight = 0;
    Length maxWidth, maxHeight; // auto means no limit
    Length flexBasis;
    Sides<Length> inset;
    Sides<Length> margin{0, 0, 0, 0};
    Sides<Length> padding{0, 0, 0, 0};
    Sides<float> border;
    float flexGrow = 0, flexShrink = 1;
    float aspectRatio = 0; // width divided by height; 0 means none
    DisplayStyle display = DisplayStyle::Flex;
    // Absolute: outside the flow, positioned by its insets in the parent's padding box.
    PositionStyle position = PositionStyle::Relative;
    // Hidden: anything outside the element is cut off.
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

// An element's node in the layout tree. It knows its neighbors but doesn't own any of them.
class FlexNode {
public:
    // Measures the element's own content, such as text, at a given width: OpenSize gives its natural size, 0
    // its narrowest. At its natural width or more, it has its natural height.
    using Measure = Vector2 (*)(void* owner, float width);

    // Own content is ignored while a child is in the flow.
    explicit FlexNode(void* owner_ = nullptr, Measure measure_ = nullptr)
        : owner(owner_), measure(measure_) {}
    FlexNode(const FlexNode&) = delete;
    FlexNode& operator=(const FlexNode&) = delete;
    ~FlexNode();

    void Insert(FlexNode& child, FlexNode* before = nullptr); // at the end if `before` is null
    void Remove();                                            // removes it from its parent
    FlexNode* Parent() const { return parent; }
    FlexNode* FirstChild() const { return firstChild; }

    const FlexStyle& Style() const { return style; }
    bool SetStyle(const FlexStyle& style); // returns whether it has changed; if not, no layout is needed
    void MarkDirty();                      // call when its own content's size may have changed

    // From the last layout. A hidden element keeps its previous box.
    const Rect& Box() const { return box; }                 // in the parent's box; both include borders
    const Sides<float>& Padding() const { return padding; } // in points

    void* const owner; // the element that this node belongs to

private:
    friend class FlexContainer;

    // Everything that a node's inner layout depends on.
    struct Constraints {
        float width = -1, minHeight = 0, maxHeight = 0; // a width of -1 means that nothing is set yet
        Vector2 paddingAndBorder;                       // of the node, both sides together
        bool hasDefiniteHeight = false; // whether children's percentage heights are based on its height
        bool operator==(const Constraints&) const = default;
        bool AreSet() const { return *this != Constraints(); }
    };
    struct KnownHeight {
        Constraints constraints;
        float height = 0;
    };
    // The parent's notes about an item during layout.
    struct Item {
        Vector2 size;                   // OpenSize where it isn't known yet
        Vector2 min, max;               // minimum and maximum size
        Vector2 paddingAndBorder;       // of both sides together
        Sides<float> padding;           // in points
        Sides<float> margin;            // in points; auto counts as 0
        float baseSize = 0;             // along the main axis, before it grows or shrinks
        bool isStretched = false;       // as thick as its line
        bool fillsContainer = false;    // stretched in a container that doesn't wrap
        bool hasDefiniteHeight = false; // whether percentage heights inside it are based on its height
        bool isFrozen = false;          // its main size is final, while others still grow or shrink
        // Only used by the first item of each line:
        FlexNode* nextLine = nullptr; // the first item of the next line
        float lineThickness = 0;      // the line's size along the cross axis
    };

    const Measure measure;
    FlexNode *parent = nullptr, *firstChild = nullptr, *lastChild = nullptr, *next = nullptr,
             *previous = nullptr;
    FlexStyle style;
    Rect box;
    Sides<float> padding;

    // The sizes that the node has given its parent.
    struct CachedSizes {
        static constexpr float NotMeasured = OpenSize; // larger than any measured width

        std::array<KnownHeight, 3> heights; // latest first
        bool hasDroppedHeights = false;     // the parent may also have used heights that are no longer listed
        float naturalWidth = NotMeasured;   // of the content
        float narrowestWidth = NotMeasured;
        bool widthsDependOnHeight = false; // due to aspect ratios or wrapped columns
        float heightForWidths = 0;         // the inner height for which the widths were measured

        void AddHeight(const KnownHeight& added); // drops the oldest one if there are too many
    };

    void Connect(FlexNode* child, FlexNode* nextChild);

    Item item;
    bool isDirty = true;     // its cached sizes and its children's boxes may be outdated
    bool needsUpdate = true; // it or a node below it is dirty
    // The children that need an update. Empty while this node is dirty: the next update checks all of them.
    std::vector<FlexNode*> childrenToUpdate;
    CachedSizes cached;
    float naturalHeight = 0;       // of its own content
    Constraints arrangedFor;       // the constraints that its children's boxes were made for
    bool needsRearranging = false; // its children need new boxes even if the constraints are the same
};

// Lays out whatever has changed below the root since last time, and adds every node whose box has changed to
// `changedNodes`. The root fills the given size unless its style says otherwise; with OpenSize, it's as large
// as its content.
void Layout(FlexNode& root, float width, float height, std::vector<FlexNode*>& changedNodes);

// Where a parent's only item goes along each axis: to the left or top (0), in the middle (0.5), or to the
// right or bottom (1).
Vector2 OnlyItemAlignment(const FlexStyle& child, const FlexStyle& parent);
