#include "engine/ui/Flex.h"

#include <utility>

namespace {

constexpr float Unknown = std::numeric_limits<float>::infinity(); // a size that only the content can tell
constexpr float Grain = 1 / 64.f; // what rounding may add up to, so that no line breaks for it

float Resolve(Length length, float whole) {
    if (length.unit == Length::Unit::Points) return length.value;
    return length.IsAuto() || whole == Unknown ? Unknown : whole * length.value / 100;
}

float ResolveOrZero(Length length, float whole) {
    float points = Resolve(length, whole);
    return points == Unknown ? 0 : points;
}

Sides<float> ResolveSides(const Sides<Length>& sides, float whole) {
    return {ResolveOrZero(sides.left, whole), ResolveOrZero(sides.top, whole),
            ResolveOrZero(sides.right, whole), ResolveOrZero(sides.bottom, whole)};
}

// Unlike std::clamp, lets the minimum win.
float Limit(float value, float min, float max) { return std::max(min, std::min(value, max)); }

float& Along(Vector2& v, bool vertical) { return vertical ? v.y : v.x; }

template <class T> T Start(const Sides<T>& sides, bool vertical) { return vertical ? sides.top : sides.left; }
template <class T> T End(const Sides<T>& sides, bool vertical) {
    return vertical ? sides.bottom : sides.right;
}
float Sum(const Sides<float>& sides, bool vertical) { return Start(sides, vertical) + End(sides, vertical); }

bool IsRow(const FlexStyle& style) { return style.flexDirection >= FlexDirection::Row; }
bool IsReversed(const FlexStyle& style) {
    return style.flexDirection == FlexDirection::ColumnReverse ||
           style.flexDirection == FlexDirection::RowReverse;
}

// Where the first of some boxes begins, and how much room lies between two of them.
struct Distribution {
    float start = 0, between = 0;
};

// Boxes that overflow are not spread. Those meant to have room around them then begin at the left or top,
// even when they run the other way.
Distribution Distribute(FlexAlign align, float free, int count, bool reversed) {
    if (free < 0 && (align == FlexAlign::SpaceAround || align == FlexAlign::SpaceEvenly))
        return {reversed ? free : 0, 0};
    switch (align) {
    case FlexAlign::Center:
        return {free / 2, 0};
    case FlexAlign::FlexEnd:
        return {free, 0};
    case FlexAlign::SpaceBetween:
        if (free <= 0 || count < 2) return {};
        return {0, free / float(count - 1)};
    case FlexAlign::SpaceAround:
        return {free / float(count) / 2, free / float(count)};
    case FlexAlign::SpaceEvenly:
        return {free / float(count + 1), free / float(count + 1)};
    default:
        return {};
    }
}

// How far its insets move an item of the flow away from its place.
Vector2 Shift(const Sides<Length>& inset, Vector2 whole) {
    Vector2 shift{Resolve(inset.left, whole.x), Resolve(inset.top, whole.y)};
    if (shift.x == Unknown) shift.x = -ResolveOrZero(inset.right, whole.x);
    if (shift.y == Unknown) shift.y = -ResolveOrZero(inset.bottom, whole.y);
    return shift;
}

// Where a parent's only item lies along an axis: at its start (0), in the middle or at its end (1).
float AlignedEdge(const FlexStyle& parent, const FlexStyle& child, bool vertical) {
    bool main = vertical != IsRow(parent);
    FlexAlign align = main                                 ? parent.justifyContent
                      : child.alignSelf == FlexAlign::Auto ? parent.alignItems
                                                           : child.alignSelf;
    bool reversed = main ? IsReversed(parent) : parent.flexWrap == FlexWrap::WrapReverse;
    switch (align) {
    case FlexAlign::Center:
    case FlexAlign::SpaceAround:
    case FlexAlign::SpaceEvenly:
        return 0.5f;
    case FlexAlign::FlexEnd:
        return reversed ? 0 : 1;
    default:
        return reversed ? 1 : 0;
    }
}

} // namespace

class FlexLayout {
public:
    explicit FlexLayout(std::vector<FlexNode*>& changed_) : changed(changed_) {}

    using Space = FlexNode::Space;
    using Item = FlexNode::Item;

    void Place(FlexNode& node, const Space& space, float x, float y);

private:
    static FlexNode* InFlow(FlexNode* node) {
        while (node && (node->style.hidden || node->style.absolute)) node = node->next;
        return node;
    }
    static void Refresh(FlexNode& node);
    static float InnerHeight(const Item& item) {
        if (item.size.y == Unknown) return Unknown;
        return std::max(0.f, Limit(item.size.y, item.min.y, item.max.y) - item.edges.y);
    }
    static float NaturalWidth(FlexNode& child, bool narrowest);
    static float ContentWidth(FlexNode& node, bool narrowest, float height);
    static float FitWidth(FlexNode& node, float available);
    static float Height(FlexNode& node, const Space& space);
    static void Prepare(FlexNode& child, const FlexStyle& parent, float width, float height);
    static void Flex(FlexNode* first, FlexNode* end, bool vertical, float available);

    float Arrange(FlexNode& node, const Space& space, bool place);
    void PlaceAbsolute(FlexNode& node, FlexNode& child, Vector2 size);

    std::vector<FlexNode*>& changed;
};

void FlexLayout::Refresh(FlexNode& node) {
    if (!node.dirty) return;
    node.dirty = false;
    node.placed = {};
    node.measured = {};
    node.narrowest = node.natural = -1;
    node.widthsNeedHeight = false;
}

// The width that the content takes without the node's own padding and border: natural, or as narrow as it can
// be. Children's heights in percent refer to the height, which matters where their aspect ratio turns it into
// a width.
float FlexLayout::ContentWidth(FlexNode& node, bool narrowest, float height) {
    Refresh(node);
    if (node.widthsNeedHeight && node.widthsHeight != height) node.natural = node.narrowest = -1;
    node.widthsHeight = height;
    float& known = narrowest ? node.narrowest : node.natural;
    if (known >= 0) return known;
    if (node.measure) {
        Vector2 size = node.measure(node.owner, narrowest ? 0 : Unknown);
        if (!narrowest) node.naturalHeight = size.y;
        return known = size.x + Grain;
    }

    const FlexStyle& style = node.style;
    float sum = 0, widest = 0;
    for (FlexNode* child = InFlow(node.firstChild); child; child = InFlow(child->next)) {
        Prepare(*child, style, Unknown, height);
        Item& item = child->item;
        if (IsRow(style) && item.stretches && style.flexWrap == FlexWrap::NoWrap && height != Unknown)
            item.size.y = height - Sum(item.margin, true);
        float margins = Sum(item.margin, false);
        float width = item.size.x;
        if (width == Unknown) width = NaturalWidth(*child, narrowest);
        if (child->style.aspectRatio > 0 || child->widthsNeedHeight) node.widthsNeedHeight = true;
        float limited = Limit(width, item.min.x, item.max.x);
        widest = std::max(widest, limited + margins);

        // In a row, an item that cannot leave its base size counts with that.
        float base = std::max(item.edges.x, Resolve(child->style.flexBasis, Unknown));
        if (base == Unknown) base = width;
        if ((limited > base && child->style.flexGrow == 0) ||
            (limited < base && child->style.flexShrink == 0))
            limited = Limit(base, item.min.x, item.max.x);
        sum += limited + margins;
    }
    if (!IsRow(style)) return known = widest;
    if (style.flexWrap == FlexWrap::NoWrap) return known = sum;
    return known = narrowest ? widest : std::max(widest, sum);
}

// An item's width by its aspect ratio if its height is given, else by its content.
float FlexLayout::NaturalWidth(FlexNode& child, bool narrowest) {
    const Item& item = child.item;
    float ratio = child.style.aspectRatio;
    if (ratio > 0 && item.size.y != Unknown) return Limit(item.size.y, item.min.y, item.max.y) * ratio;
    float width = ContentWidth(child, narrowest, InnerHeight(item)) + item.edges.x;
    return ratio > 0 ? Limit(width, item.min.y * ratio, item.max.y * ratio) : width;
}

// As wide as the content, but within the available width where the content can do with less.
float FlexLayout::FitWidth(FlexNode& node, float available) {
    float natural = NaturalWidth(node, false);
    return natural <= available ? natural : std::max(available, NaturalWidth(node, true));
}

float FlexLayout::Height(FlexNode& node, const Space& space) {
    if (space.minHeight == space.maxHeight) return space.minHeight;
    Refresh(node);
    for (const FlexNode::Measured& known : node.measured)
        if (known.space == space) return known.height;
    std::vector<FlexNode*> none;
    float height = FlexLayout(none).Arrange(node, space, false);
    std::move_backward(node.measured.begin(), node.measured.end() - 1, node.measured.end());
    node.measured[0] = {space, height};
    return height;
}

void FlexLayout::Place(FlexNode& node, const Space& space, float x, float y) {
    Refresh(node);
    float height = node.box.height;
    if (node.placed != space) {
        height = Arrange(node, space, true);
        node.placed = space;
    }
    Rect box{x, y, space.width, height};
    if (node.box == box) return;
    node.box = box;
    changed.push_back(&node);
}

void FlexLayout::Prepare(FlexNode& child, const FlexStyle& parent, float width, float height) {
    const FlexStyle& style = child.style;
    Item& item = child.item;
    Sides<float> padding = ResolveSides(style.padding, width);
    item.edges = {Sum(padding, false) + Sum(style.border, false),
                  Sum(padding, true) + Sum(style.border, true)};
    item.margin = ResolveSides(style.margin, width);
    item.min = {std::max(item.edges.x, ResolveOrZero(style.minWidth, width)),
                std::max(item.edges.y, ResolveOrZero(style.minHeight, height))};
    item.max = {std::max(item.min.x, Resolve(style.maxWidth, width)),
                std::max(item.min.y, Resolve(style.maxHeight, height))};
    item.size = {Resolve(style.width, width), Resolve(style.height, height)};
    item.definiteHeight = item.size.y != Unknown;
    bool vertical = IsRow(parent); // the cross axis
    FlexAlign align = style.alignSelf == FlexAlign::Auto ? parent.alignItems : style.alignSelf;
    item.stretches = align == FlexAlign::Stretch && (vertical ? style.height : style.width).IsAuto() &&
                     !Start(style.margin, vertical).IsAuto() && !End(style.margin, vertical).IsAuto();
}

// Lets the items of one line grow or shrink until they fill it.
void FlexLayout::Flex(FlexNode* first, FlexNode* end, bool vertical, float available) {
    float hypothetical = 0, free = available;
    for (FlexNode* child = first; child != end; child = InFlow(child->next))
        hypothetical += Along(child->item.size, vertical) + Sum(child->item.margin, vertical);
    bool grows = hypothetical < available;
    for (FlexNode* child = first; child != end; child = InFlow(child->next)) {
        Item& item = child->item;
        float size = Along(item.size, vertical);
        item.frozen = grows ? child->style.flexGrow == 0 || item.base > size
                            : child->style.flexShrink == 0 || item.base < size;
        free -= (item.frozen ? size : item.base) + Sum(item.margin, vertical);
    }
    float initialFree = free;
    for (;;) {
        float factors = 0, weights = 0, room = available;
        for (FlexNode* child = first; child != end; child = InFlow(child->next)) {
            Item& item = child->item;
            room -= (item.frozen ? Along(item.size, vertical) : item.base) + Sum(item.margin, vertical);
            if (item.frozen) continue;
            factors += grows ? child->style.flexGrow : child->style.flexShrink;
            weights += child->style.flexShrink * (item.base - Along(item.edges, vertical));
        }
        if (factors == 0) return;
        if (factors < 1 && std::abs(initialFree * factors) < std::abs(room)) room = initialFree * factors;
        float violation = 0;
        for (FlexNode* child = first; child != end; child = InFlow(child->next)) {
            Item& item = child->item;
            if (item.frozen) continue;
            float size = item.base;
            if (grows)
                size += room * child->style.flexGrow / factors;
            else if (weights > 0)
                size += room * child->style.flexShrink * (item.base - Along(item.edges, vertical)) / weights;
            float limited = Limit(size, Along(item.min, vertical), Along(item.max, vertical));
            violation += limited - size;
            Along(item.size, vertical) = size;
        }
        bool all = true;
        for (FlexNode* child = first; child != end; child = InFlow(child->next)) {
            Item& item = child->item;
            if (item.frozen) continue;
            float& size = Along(item.size, vertical);
            float limited = Limit(size, Along(item.min, vertical), Along(item.max, vertical));
            item.frozen = violation > 0 ? limited > size : violation < 0 ? limited < size : true;
            if (item.frozen) size = limited;
            all = all && item.frozen;
        }
        if (all) return;
    }
}

float FlexLayout::Arrange(FlexNode& node, const Space& space, bool place) {
    const FlexStyle& style = node.style;
    Sides<float> padding = ResolveSides(style.padding, space.parentWidth);
    Vector2 edges{Sum(padding, false) + Sum(style.border, false),
                  Sum(padding, true) + Sum(style.border, true)};
    Vector2 inner{std::max(0.f, space.width - edges.x), Unknown}; // the height once it is known
    float minHeight = std::max(0.f, space.minHeight - edges.y),
          maxHeight = std::max(0.f, space.maxHeight - edges.y);
    if (minHeight == maxHeight) inner.y = minHeight;
    float percentHeight = space.definiteHeight ? inner.y : Unknown;

    if (node.measure) {
        if (place) {
            node.padding = padding;
            node.reach = {};
        }
        if (inner.y != Unknown) return space.minHeight;
        bool roomy = node.natural >= 0 && inner.x > node.natural - Grain;
        float height = roomy ? node.naturalHeight : node.measure(node.owner, inner.x).y;
        return Limit(height + edges.y, space.minHeight, space.maxHeight);
    }

    bool vertical = !IsRow(style), wraps = style.flexWrap != FlexWrap::NoWrap;
    FlexNode* first = InFlow(node.firstChild);

    // How large each item would like to be along the main axis.
    for (FlexNode* child = first; child; child = InFlow(child->next)) {
        Prepare(*child, style, inner.x, percentHeight);
        Item& item = child->item;
        if (vertical) {
            if (item.stretches && !wraps) item.size.x = inner.x - Sum(item.margin, false);
            if (item.size.x == Unknown) item.size.x = FitWidth(*child, inner.x - Sum(item.margin, false));
            item.size.x = Limit(item.size.x, item.min.x, item.max.x);
        } else if (item.stretches && !wraps && percentHeight != Unknown) {
            item.size.y = inner.y - Sum(item.margin, true);
        }
        item.base = Resolve(child->style.flexBasis, vertical ? percentHeight : inner.x);
        if (child->style.flexBasis.IsAuto()) item.base = Along(item.size, vertical);
        if (vertical)
            item.definiteHeight =
                percentHeight != Unknown || item.base != Unknown || child->style.aspectRatio > 0;
        if (item.base == Unknown) {
            if (vertical)
                item.base = child->style.aspectRatio > 0
                                ? item.size.x / child->style.aspectRatio
                                : Height(*child, {item.size.x, 0, Unknown, inner.x, false});
            else
                item.base = NaturalWidth(*child, false);
        }
        item.base = std::max(item.base, Along(item.edges, vertical));
        Along(item.size, vertical) = Limit(item.base, Along(item.min, vertical), Along(item.max, vertical));
    }

    // Lines
    int lines = 0;
    float longest = 0, room = vertical ? maxHeight : inner.x;
    for (FlexNode* line = first; line; line = line->item.lineEnd, lines++) {
        float length = 0;
        FlexNode* child = line;
        for (; child; child = InFlow(child->next)) {
            float size = Along(child->item.size, vertical) + Sum(child->item.margin, vertical);
            if (wraps && child != line && length + size > room + Grain) break;
            length += size;
        }
        line->item.lineEnd = child;
        longest = std::max(longest, length);
    }
    if (vertical) {
        inner.y = Limit(longest, minHeight, maxHeight);
        if (!place) return inner.y + edges.y;
    }

    // The sizes of items and lines across.
    float cross = 0;
    for (FlexNode* line = first; line; line = line->item.lineEnd) {
        Flex(line, line->item.lineEnd, vertical, Along(inner, vertical));
        float& lineCross = line->item.lineCross = 0;
        for (FlexNode* child = line; child != line->item.lineEnd; child = InFlow(child->next)) {
            Item& item = child->item;
            if (!vertical) {
                if (item.size.y == Unknown && child->style.aspectRatio > 0) {
                    item.size.y = item.size.x / child->style.aspectRatio;
                    item.definiteHeight = true;
                }
                if (item.size.y == Unknown)
                    item.size.y = Height(*child, {item.size.x, item.min.y, item.max.y, inner.x, false});
                item.size.y = Limit(item.size.y, item.min.y, item.max.y);
            }
            // A width that follows from the height has waited for the height.
            if (vertical && (!item.stretches || wraps) && child->style.width.IsAuto() &&
                (child->style.aspectRatio > 0 || (child->widthsNeedHeight && item.definiteHeight)))
                item.size.x =
                    Limit(FitWidth(*child, inner.x - Sum(item.margin, false)), item.min.x, item.max.x);
            lineCross = std::max(lineCross, Along(item.size, !vertical) + Sum(item.margin, !vertical));
        }
        if (!wraps) {
            if (vertical || inner.y != Unknown)
                lineCross = Along(inner, !vertical);
            else
                lineCross = Limit(lineCross, minHeight, maxHeight);
        }
        cross += lineCross;
    }
    if (!vertical) inner.y = Limit(cross, minHeight, maxHeight);
    if (!place) return inner.y + edges.y;

    bool reversed = IsReversed(style);
    bool linesReversed = style.flexWrap == FlexWrap::WrapReverse;
    float across = Along(inner, !vertical);
    Distribution spread;
    if (wraps && lines > 0) {
        float free = across - cross;
        if (style.alignContent == FlexAlign::Stretch) {
            if (free > 0)
                for (FlexNode* line = first; line; line = line->item.lineEnd)
                    line->item.lineCross += free / float(lines);
        } else {
            spread = Distribute(style.alignContent, free, lines, linesReversed);
        }
    }

    // Boxes
    float length = Along(inner, vertical), lineStart = spread.start;
    Vector2 corner{padding.left + style.border.left, padding.top + style.border.top};
    node.padding = padding;
    node.reach = {};
    for (FlexNode* line = first; line; line = line->item.lineEnd) {
        float free = length;
        int count = 0, autos = 0;
        for (FlexNode* child = line; child != line->item.lineEnd; child = InFlow(child->next), count++) {
            free -= Along(child->item.size, vertical) + Sum(child->item.margin, vertical);
            autos +=
                Start(child->style.margin, vertical).IsAuto() + End(child->style.margin, vertical).IsAuto();
        }
        Distribution items;
        float share = 0;
        if (autos && free > 0)
            share = free / float(autos);
        else
            items = Distribute(style.justifyContent, free, count, reversed);
        float position = items.start;
        for (FlexNode* child = line; child != line->item.lineEnd; child = InFlow(child->next)) {
            Item& item = child->item;
            const Sides<Length>& margins = child->style.margin;
            if (item.stretches) {
                Along(item.size, !vertical) = Limit(line->item.lineCross - Sum(item.margin, !vertical),
                                                    Along(item.min, !vertical), Along(item.max, !vertical));
                if (!vertical) item.definiteHeight = true;
            }
            float before = Start(item.margin, vertical) + (Start(margins, vertical).IsAuto() ? share : 0);
            float after = End(item.margin, vertical) + (End(margins, vertical).IsAuto() ? share : 0);
            if (reversed) std::swap(before, after);
            Vector2 at;
            float size = Along(item.size, vertical);
            Along(at, vertical) = reversed ? length - position - before - size : position + before;
            position += before + size + after + items.between;

            size = Along(item.size, !vertical);
            float crossFree = line->item.lineCross - size - Sum(item.margin, !vertical);
            int crossAutos = Start(margins, !vertical).IsAuto() + End(margins, !vertical).IsAuto();
            float offset = 0;
            if (crossAutos) {
                if (Start(margins, !vertical).IsAuto()) offset = std::max(0.f, crossFree) / float(crossAutos);
            } else {
                FlexAlign align =
                    child->style.alignSelf == FlexAlign::Auto ? style.alignItems : child->style.alignSelf;
                if (align == FlexAlign::Center) offset = crossFree / 2;
                if ((align == FlexAlign::FlexEnd) != linesReversed && align != FlexAlign::Center)
                    offset = crossFree;
            }
            float lineTop = linesReversed ? across - lineStart - line->item.lineCross : lineStart;
            Along(at, !vertical) = lineTop + offset + Start(item.margin, !vertical);
            at += Shift(child->style.inset, inner);

            Space inside{item.size.x, item.size.y, item.size.y, inner.x, item.definiteHeight};
            if (!vertical && !item.definiteHeight) {
                inside.minHeight = item.min.y;
                inside.maxHeight = item.max.y;
            }
            Place(*child, inside, corner.x + at.x, corner.y + at.y);
        }
        lineStart += line->item.lineCross + spread.between;
    }
    Vector2 size{space.width, inner.y + edges.y};
    for (FlexNode* child = node.firstChild; child; child = child->next)
        if (child->style.absolute && !child->style.hidden) PlaceAbsolute(node, *child, size);
    return size.y;
}

void FlexLayout::PlaceAbsolute(FlexNode& node, FlexNode& child, Vector2 size) {
    const FlexStyle& style = child.style;
    const Sides<float>& border = node.style.border;
    Vector2 whole{size.x - Sum(border, false), size.y - Sum(border, true)};
    Prepare(child, node.style, whole.x, whole.y);
    Item& item = child.item;
    // Between two insets it fills the room, unless its aspect ratio settles that side.
    for (bool vertical : {false, true}) {
        float before = Resolve(Start(style.inset, vertical), Along(whole, vertical));
        float after = Resolve(End(style.inset, vertical), Along(whole, vertical));
        if (Along(item.size, vertical) != Unknown || before == Unknown || after == Unknown) continue;
        if (style.aspectRatio > 0 && Along(item.size, !vertical) != Unknown) continue;
        Along(item.size, vertical) =
            std::max(0.f, Along(whole, vertical) - before - after) - Sum(item.margin, vertical);
    }
    item.definiteHeight = item.size.y != Unknown || style.aspectRatio > 0;
    Vector2 at;
    for (bool vertical : {false, true}) {
        float extent = Along(whole, vertical);
        float before = Resolve(Start(style.inset, vertical), extent);
        float after = Resolve(End(style.inset, vertical), extent);
        float room =
            std::max(0.f, extent - (before == Unknown ? 0 : before) - (after == Unknown ? 0 : after));

        // Without insets it lies where it would as its parent's only item: `edge` of it, from start to end,
        // is there.
        float edge = 0, anchor = 0;
        if (before == Unknown && after == Unknown) {
            edge = AlignedEdge(node.style, style, vertical);
            float start = Start(node.padding, vertical), end = extent - End(node.padding, vertical);
            anchor = start + edge * (end - start);
            room = edge == 0 ? extent - anchor : edge == 1 ? anchor : 2 * std::min(anchor, extent - anchor);
        }

        float margins = Sum(item.margin, vertical);
        float& length = Along(item.size, vertical);
        if (length == Unknown) {
            if (!vertical)
                length = FitWidth(child, room - margins);
            else if (style.aspectRatio > 0)
                length = item.size.x / style.aspectRatio;
            else
                length = Height(child, {item.size.x, item.min.y, item.max.y, whole.x, false});
        }
        length = Limit(length, Along(item.min, vertical), Along(item.max, vertical));

        float position = Start(item.margin, vertical);
        if (before != Unknown) {
            position += before;
            int autos = Start(style.margin, vertical).IsAuto() + End(style.margin, vertical).IsAuto();
            float free = room - margins - length;
            if (after != Unknown && Start(style.margin, vertical).IsAuto() && (vertical || free > 0))
                position += free / float(autos);
        } else if (after != Unknown) {
            position += extent - after - margins - length;
        } else {
            position += anchor - edge * (margins + length);
        }
        Along(at, vertical) = Start(border, vertical) + position;
    }
    Space inside{item.size.x, item.size.y, item.size.y, whole.x, item.definiteHeight};
    Place(child, inside, at.x, at.y);
}

FlexNode::~FlexNode() {
    while (firstChild) firstChild->Remove();
    Remove();
}

void FlexNode::Insert(FlexNode& child, FlexNode* before) {
    child.Remove();
    child.parent = this;
    child.next = before;
    child.previous = before ? before->previous : lastChild;
    (child.next ? child.next->previous : lastChild) = &child;
    (child.previous ? child.previous->next : firstChild) = &child;
    MarkDirty();
}

void FlexNode::Remove() {
    if (!parent) return;
    parent->MarkDirty();
    (next ? next->previous : parent->lastChild) = previous;
    (previous ? previous->next : parent->firstChild) = next;
    parent = next = previous = nullptr;
}

void FlexNode::SetStyle(const FlexStyle& style_) {
    if (style == style_) return;
    style = style_;
    MarkDirty();
}

void FlexNode::MarkDirty() {
    dirty = true;
    // A hidden element stays dirty below clean parents, so the element itself is no sign that they know.
    for (FlexNode* node = parent; node && !node->dirty; node = node->parent) node->dirty = true;
}

void Layout(FlexNode& root, float width, float height, std::vector<FlexNode*>& changed) {
    const FlexStyle& style = root.Style();
    float rootWidth = Resolve(style.width, width), rootHeight = Resolve(style.height, height);
    if (rootWidth == Unknown) rootWidth = width;
    if (rootHeight == Unknown) rootHeight = height;
    bool open = rootHeight == Unknown;
    FlexLayout(changed).Place(root, {rootWidth, open ? 0 : rootHeight, rootHeight, width, !open}, 0, 0);
}
