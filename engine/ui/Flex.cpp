#include "engine/ui/Flex.h"

#include <utility>

namespace {

// As in browsers, percentages are rounded down and text widths rounded up to 1/64 of a point. This keeps sums
// exact and stops rounding errors from breaking lines.
constexpr float Grain = 1 / 64.f;

float Resolve(Length length, float whole) {
    if (length.unit == Length::Unit::Points) return length.value;
    if (length.IsAuto() || whole == OpenSize) return OpenSize;
    return std::floor(whole * length.value / 100 / Grain) * Grain;
}

float ResolveOrZero(Length length, float whole) {
    float points = Resolve(length, whole);
    return points == OpenSize ? 0 : points;
}

Sides<float> ResolveSides(const Sides<Length>& sides, float whole) {
    return {ResolveOrZero(sides.left, whole), ResolveOrZero(sides.top, whole),
            ResolveOrZero(sides.right, whole), ResolveOrZero(sides.bottom, whole)};
}

// Unlike in std::clamp, the minimum wins.
float Limit(float value, float min, float max) { return std::max(min, std::min(value, max)); }

// Most steps are the same for both axes.
template <class T> T Start(const Sides<T>& sides, bool vertical) { return vertical ? sides.top : sides.left; }
template <class T> T End(const Sides<T>& sides, bool vertical) {
    return vertical ? sides.bottom : sides.right;
}
float Sum(const Sides<float>& sides, bool vertical) { return Start(sides, vertical) + End(sides, vertical); }
int Autos(const Sides<Length>& sides, bool vertical) {
    return Start(sides, vertical).IsAuto() + End(sides, vertical).IsAuto();
}

bool IsRow(const FlexStyle& style) { return style.flexDirection >= FlexDirection::Row; }
bool IsReversed(const FlexStyle& style) {
    return style.flexDirection == FlexDirection::ColumnReverse ||
           style.flexDirection == FlexDirection::RowReverse;
}

bool WrapsColumns(const FlexStyle& style) { return !IsRow(style) && style.flexWrap != FlexWrap::NoWrap; }

FlexAlign AlignOf(const FlexStyle& child, const FlexStyle& parent) {
    return child.alignSelf == FlexAlign::Auto ? parent.alignItems : child.alignSelf;
}

// Where the first of several boxes starts, and the gap between boxes.
struct Distribution {
    float start = 0, between = 0;
};

Distribution Distribute(FlexAlign align, float free, int count, bool reversed) {
    float share = free / float(count);
    switch (align) {
    case FlexAlign::Center:
        return {free / 2, 0};
    case FlexAlign::FlexEnd:
        return {free, 0};
    case FlexAlign::SpaceBetween:
        if (free < 0 || count == 1) return {};
        return {0, free / float(count - 1)};
    case FlexAlign::SpaceAround:
    case FlexAlign::SpaceEvenly:
        // Overflowing items start at the left or top, even if their order is reversed.
        if (free < 0) return {reversed ? free : 0, 0};
        if (align == FlexAlign::SpaceAround) return {share / 2, share};
        return {free / float(count + 1), free / float(count + 1)};
    default:
        return {};
    }
}

// How far an item in the flow is shifted by its insets.
Vector2 Shift(const Sides<Length>& inset, Vector2 whole) {
    Vector2 shift{Resolve(inset.left, whole.x), Resolve(inset.top, whole.y)};
    if (shift.x == OpenSize) shift.x = -ResolveOrZero(inset.right, whole.x);
    if (shift.y == OpenSize) shift.y = -ResolveOrZero(inset.bottom, whole.y);
    return shift;
}

} // namespace

// Lays out a node's items, following the steps in CSS. The node's own `item` belongs to its parent.
class FlexContainer {
public:
    using Changed = std::vector<FlexNode*>;

    static void LayOut(FlexNode& root, Vector2 available, Changed& changed);

private:
    using Space = FlexNode::Space;
    using Item = FlexNode::Item;

    // The items from `first` up to `last`, except hidden and absolute children.
    struct Items {
        FlexNode *first, *last = nullptr;
        struct Iterator {
            FlexNode* node;
            FlexNode& operator*() const { return *node; }
            Iterator& operator++() { return node = Next(node->next), *this; }
            bool operator!=(const Iterator& o) const { return node != o.node; }
        };
        static FlexNode* Next(FlexNode* node) {
            while (node && (node->style.IsHidden() || node->style.IsAbsolute())) node = node->next;
            return node;
        }
        Iterator begin() const { return {first}; }
        Iterator end() const { return {last}; }
    };

    static bool Settle(FlexNode& node, bool isParentDirty, std::vector<FlexNode*>& rearranged);
    static bool AnswersAsBefore(FlexNode& node, const FlexNode::Answers& before);
    static void Prepare(FlexNode& child, const FlexStyle& parent, Vector2 whole);
    static float Limited(const Item& item, float size, bool vertical) {
        return Limit(size, item.min.Along(vertical), item.max.Along(vertical));
    }

    static float ContentWidth(FlexNode& node, bool narrowest, float height);
    static float ColumnsWidth(FlexNode& node, float height);
    static float OwnWidth(FlexNode& child, bool narrowest);
    static float FitWidth(FlexNode& child, float available);
    static float Height(FlexNode& node, const Space& space);
    static void Place(FlexNode& node, const Space& space, Vector2 at, Changed& changed);
    static float Rearrange(FlexNode& node, Changed& changed);

    FlexContainer(FlexNode& node_, const Space& space_) : node(node_), space(space_) {}
    float Arrange(Changed* changed); // only finds the height if `changed` is null
    void ArrangeItems(Changed* changed);
    void FindBaseSizes();
    void BreakLines();
    void Flex(Items line);
    void FindCrossSizes();
    void PlaceItems(Changed& changed);
    void PlaceLine(Items line, float start, float size, Changed& changed);
    void PlaceAbsolute(FlexNode& child, Changed& changed);

    FlexNode& node;
    const Space& space;
    const FlexStyle& style = node.style;
    const bool vertical = !IsRow(style), wraps = style.flexWrap != FlexWrap::NoWrap;
    FlexNode* const first = Items::Next(node.firstChild);
    // Inner sizes, excluding padding and borders.
    const float minHeight = std::max(0.f, space.minHeight - space.edges.y);
    const float maxHeight = std::max(0.f, space.maxHeight - space.edges.y);
    Vector2 inner{std::max(0.f, space.width - space.edges.x), minHeight == maxHeight ? minHeight : OpenSize};
    const Vector2 whole{inner.x, space.definite ? inner.y : OpenSize}; // what percentages are based on
    int lines = 0;
    float longest = 0, across = 0; // length of the longest line, total thickness of all lines
};

// Works up from the changed nodes. If a node still gives its parent the same answers as before, only its own
// items are rearranged. Returns whether the parent needs to rearrange its items too.
bool FlexContainer::Settle(FlexNode& node, bool isParentDirty, std::vector<FlexNode*>& rearranged) {
    node.isWaiting = false;
    auto settle = [&](FlexNode& child) {
        if (!child.isWaiting || child.style.IsHidden()) return;
        if (Settle(child, node.isDirty, rearranged)) node.isDirty = true;
    };
    if (node.isDirty)
        for (FlexNode* child = node.firstChild; child; child = child->next) settle(*child);
    else
        for (FlexNode* child : std::exchange(node.waiting, {})) settle(*child);
    if (!std::exchange(node.isDirty, false)) return false;

    const FlexNode::Answers before = std::exchange(node.answers, {});
    node.isRearranged = true;
    if (isParentDirty || !AnswersAsBefore(node, before)) return true;
    rearranged.push_back(&node);
    return false;
}

bool FlexContainer::AnswersAsBefore(FlexNode& node, const FlexNode::Answers& before) {
    if (before.isMissingHeights || before.widthsNeedHeight || node.placed == Space()) return false;
    for (bool narrowest : {false, true}) {
        float known = narrowest ? before.narrowest : before.natural;
        if (known != OpenSize && ContentWidth(node, narrowest, before.widthsHeight) != known) return false;
    }
    if (node.answers.widthsNeedHeight) return false;
    for (size_t i = before.heights.size(); i-- > 0;) {
        const FlexNode::Measured& known = before.heights[i];
        if (known.space != Space() && Height(node, known.space) != known.height) return false;
    }
    return Height(node, node.placed) == node.box.height;
}

// Records what the child's style alone says about its size.
void FlexContainer::Prepare(FlexNode& child, const FlexStyle& parent, Vector2 whole) {
    const FlexStyle& style = child.style;
    Item& item = child.item;
    item.padding = ResolveSides(style.padding, whole.x);
    item.margin = ResolveSides(style.margin, whole.x);
    item.edges = {Sum(item.padding, false) + Sum(style.border, false),
                  Sum(item.padding, true) + Sum(style.border, true)};
    item.size = {Resolve(style.width, whole.x), Resolve(style.height, whole.y)};
    item.min = {std::max(item.edges.x, ResolveOrZero(style.minWidth, whole.x)),
                std::max(item.edges.y, ResolveOrZero(style.minHeight, whole.y))};
    item.max = {Resolve(style.maxWidth, whole.x), Resolve(style.maxHeight, whole.y)};
    item.definite = item.size.y != OpenSize;
    bool across = IsRow(parent);
    item.stretches = AlignOf(style, parent) == FlexAlign::Stretch &&
                     (across ? style.height : style.width).IsAuto() && !Autos(style.margin, across);
    item.fills = item.stretches && parent.flexWrap == FlexWrap::NoWrap;
}

// The natural or narrowest width of a node's content. `height` is the inner height, if it's definite; it
// matters where aspect ratios turn heights into widths.
float FlexContainer::ContentWidth(FlexNode& node, bool narrowest, float height) {
    FlexNode::Answers& answers = node.answers;
    if (answers.widthsNeedHeight && answers.widthsHeight != height)
        answers.natural = answers.narrowest = OpenSize;
    answers.widthsHeight = height;
    float& known = narrowest ? answers.narrowest : answers.natural;
    if (known != OpenSize) return known;
    FlexNode* first = Items::Next(node.firstChild);
    if (node.measure && !first) {
        Vector2 size = node.measure(node.owner, narrowest ? 0 : OpenSize);
        if (!narrowest) node.naturalHeight = size.y;
        return known = std::ceil(size.x / Grain) * Grain;
    }

    if (!narrowest && WrapsColumns(node.style)) return known = ColumnsWidth(node, height);

    float sum = 0, widest = 0;
    for (FlexNode& child : Items{first}) {
        Prepare(child, node.style, {OpenSize, height});
        Item& item = child.item;
        if (IsRow(node.style) && item.fills && height != OpenSize)
            item.size.y = height - Sum(item.margin, true);
        float wanted = item.size.x == OpenSize ? OwnWidth(child, narrowest) : item.size.x;
        float width = Limited(item, wanted, false);
        if (child.style.aspectRatio > 0 || child.answers.widthsNeedHeight) answers.widthsNeedHeight = true;
        widest = std::max(widest, width + Sum(item.margin, false));

        // In a row, an item that can't grow or shrink from its base size counts at that size.
        float base = std::max(item.edges.x, Resolve(child.style.flexBasis, OpenSize));
        if (base == OpenSize) base = wanted;
        if ((width > base && child.style.flexGrow == 0) || (width < base && child.style.flexShrink == 0))
            width = Limited(item, base, false);
        sum += width + Sum(item.margin, false);
    }
    if (!IsRow(node.style)) return known = widest;
    if (node.style.flexWrap == FlexWrap::NoWrap) return known = sum;
    if (narrowest) return known = widest;
    // With negative margins, the sum may be less than a single item needs.
    return known = sum < widest ? std::max(sum, ContentWidth(node, true, height)) : sum;
}

// Wrapped columns are side by side, and the height determines how many there are.
float FlexContainer::ColumnsWidth(FlexNode& node, float height) {
    node.answers.widthsNeedHeight = true;
    const Item& item = node.item;
    Space space{OpenSize, item.min.y, item.max.y, item.edges};
    if (height != OpenSize) {
        space.minHeight = space.maxHeight = height + item.edges.y;
        space.definite = true;
    }
    FlexContainer columns(node, space);
    columns.FindBaseSizes();
    columns.BreakLines();
    columns.FindCrossSizes();
    return columns.across;
}

// An item's width if its style doesn't set one: from its aspect ratio if the height is known, otherwise from
// its content.
float FlexContainer::OwnWidth(FlexNode& child, bool narrowest) {
    const Item& item = child.item;
    float ratio = child.style.aspectRatio, height = OpenSize;
    if (item.size.y != OpenSize) {
        height = Limited(item, item.size.y, true);
        if (ratio > 0) return height * ratio;
        height -= item.edges.y;
    }
    float width = ContentWidth(child, narrowest, height) + item.edges.x;
    return ratio > 0 ? Limit(width, item.min.y * ratio, item.max.y * ratio) : width;
}

// As wide as the content, but no wider than the available width if the content can be narrower.
float FlexContainer::FitWidth(FlexNode& child, float available) {
    float width = OwnWidth(child, false);
    if (width > available) width = std::max(available, OwnWidth(child, true));
    return Limited(child.item, width, false);
}

float FlexContainer::Height(FlexNode& node, const Space& space) {
    if (space.minHeight == space.maxHeight) return space.minHeight;
    auto& heights = node.answers.heights;
    for (const FlexNode::Measured& known : heights)
        if (known.space == space) return known.height;
    float height = FlexContainer(node, space).Arrange(nullptr);
    if (heights.back().space != Space()) node.answers.isMissingHeights = true;
    std::move_backward(heights.begin(), heights.end() - 1, heights.end());
    heights[0] = {space, height};
    return height;
}

void FlexContainer::Place(FlexNode& node, const Space& space, Vector2 at, Changed& changed) {
    float height = node.box.height;
    if (node.placed != space || node.isRearranged) {
        node.padding = node.item.padding;
        node.placed = space;
        height = Rearrange(node, changed);
    }
    Rect box{at.x, at.y, space.width, height};
    if (node.box == box) return;
    node.box = box;
    changed.push_back(&node);
}

float FlexContainer::Rearrange(FlexNode& node, Changed& changed) {
    node.isRearranged = false;
    return FlexContainer(node, node.placed).Arrange(&changed);
}

void FlexContainer::LayOut(FlexNode& root, Vector2 available, Changed& changed) {
    if (root.style.IsHidden()) return;
    std::vector<FlexNode*> rearranged; // deepest first
    Settle(root, true, rearranged);

    Prepare(root, {}, available);
    const Item& item = root.item;
    float width = item.size.x == OpenSize ? available.x : item.size.x;
    width = width == OpenSize ? FitWidth(root, width) : Limited(item, width, false);
    float height = Limited(item, item.size.y == OpenSize ? available.y : item.size.y, true);
    bool open = height == OpenSize;
    Place(root, {width, open ? item.min.y : height, height, item.edges, !open}, {}, changed);

    // A parent may have arranged some of these in the meantime.
    for (size_t i = rearranged.size(); i-- > 0;)
        if (rearranged[i]->isRearranged) Rearrange(*rearranged[i], changed);
}

float FlexContainer::Arrange(Changed* changed) {
    if (!node.measure || first) {
        ArrangeItems(changed);
    } else if (inner.y == OpenSize) {
        bool roomy = inner.x >= node.answers.natural; // if so, its natural height is already known
        float height = roomy ? node.naturalHeight : node.measure(node.owner, inner.x).y;
        inner.y = Limit(height, minHeight, maxHeight);
    }
    if (changed)
        for (FlexNode* child = node.firstChild; child; child = child->next)
            if (child->style.IsAbsolute() && !child->style.IsHidden()) PlaceAbsolute(*child, *changed);
    return inner.y + space.edges.y;
}

void FlexContainer::ArrangeItems(Changed* changed) {
    FindBaseSizes();
    BreakLines();
    if (vertical) inner.y = Limit(longest, minHeight, maxHeight);
    if (vertical && !changed) return;
    for (FlexNode* line = first; line; line = line->item.lineEnd) Flex({line, line->item.lineEnd});
    FindCrossSizes();
    if (!vertical) inner.y = Limit(across, minHeight, maxHeight);
    if (changed) PlaceItems(*changed);
}

// Finds each item's preferred size along the main axis.
void FlexContainer::FindBaseSizes() {
    for (FlexNode& child : Items{first}) {
        Prepare(child, style, whole);
        Item& item = child.item;
        if (vertical) {
            float room = inner.x - Sum(item.margin, false);
            if (item.fills) item.size.x = room;
            item.size.x = item.size.x == OpenSize ? FitWidth(child, room) : Limited(item, item.size.x, false);
        } else if (item.fills && whole.y != OpenSize) {
            item.size.y = Limited(item, whole.y - Sum(item.margin, true), true);
            item.definite = true;
        }

        Length basis = child.style.flexBasis;
        item.base = basis.IsAuto() ? item.size.Along(vertical) : Resolve(basis, whole.Along(vertical));
        float ratio = child.style.aspectRatio;
        if (vertical) item.definite = whole.y != OpenSize || item.base != OpenSize || ratio > 0;
        if (item.base == OpenSize) {
            float most = WrapsColumns(child.style) ? item.max.y : OpenSize; // where its columns wrap
            if (!vertical)
                item.base = OwnWidth(child, false);
            else if (ratio > 0)
                item.base = item.size.x / ratio;
            else
                item.base = Height(child, {item.size.x, 0, most, item.edges});
        }
        item.base = std::max(item.base, item.edges.Along(vertical));
        item.size.Along(vertical) = Limited(item, item.base, vertical);
    }
}

void FlexContainer::BreakLines() {
    float room = vertical ? maxHeight : inner.x;
    for (FlexNode* line = first; line; line = line->item.lineEnd, lines++) {
        float length = 0;
        line->item.lineEnd = nullptr;
        for (FlexNode& child : Items{line}) {
            float size = child.item.size.Along(vertical) + Sum(child.item.margin, vertical);
            if (wraps && &child != line && length + size > room) {
                line->item.lineEnd = &child;
                break;
            }
            length += size;
        }
        longest = std::max(longest, length);
    }
}

// Grows or shrinks the items of a line until they fill it.
void FlexContainer::Flex(Items line) {
    float hypothetical = 0;
    for (FlexNode& child : line)
        hypothetical += child.item.size.Along(vertical) + Sum(child.item.margin, vertical);
    float length = inner.Along(vertical);
    if (hypothetical == length) return; // always the case for a column as tall as its content
    bool grows = hypothetical < length;

    // When an item shrinks, its padding and borders don't.
    auto weight = [&](const FlexNode& child) {
        if (grows) return child.style.flexGrow;
        return child.style.flexShrink * (child.item.base - child.item.edges.Along(vertical));
    };
    auto free = [&] {
        float room = length;
        for (FlexNode& child : line) {
            const Item& item = child.item;
            room -= (item.frozen ? item.size.Along(vertical) : item.base) + Sum(item.margin, vertical);
        }
        return room;
    };

    for (FlexNode& child : line) {
        float size = child.item.size.Along(vertical);
        child.item.frozen = grows ? child.style.flexGrow == 0 || child.item.base > size
                                  : child.style.flexShrink == 0 || child.item.base < size;
    }
    float initialFree = free();
    for (;;) {
        float factors = 0, weights = 0, room = free();
        for (FlexNode& child : line) {
            if (child.item.frozen) continue;
            factors += grows ? child.style.flexGrow : child.style.flexShrink;
            weights += weight(child);
        }
        if (factors == 0) return;
        if (factors < 1 && std::abs(initialFree * factors) < std::abs(room)) room = initialFree * factors;

        float violation = 0;
        for (FlexNode& child : line) {
            Item& item = child.item;
            if (item.frozen) continue;
            float size = item.base + (weights > 0 ? room * weight(child) / weights : 0);
            item.size.Along(vertical) = size;
            violation += Limited(item, size, vertical) - size;
        }
        // Items that went past a limit stay at it, and the others share the space again.
        for (FlexNode& child : line) {
            Item& item = child.item;
            if (item.frozen) continue;
            float& size = item.size.Along(vertical);
            float limited = Limited(item, size, vertical);
            item.frozen = violation > 0 ? limited > size : violation < 0 ? limited < size : true;
            size = limited;
        }
    }
}

void FlexContainer::FindCrossSizes() {
    for (FlexNode* line = first; line; line = line->item.lineEnd) {
        float size = 0;
        for (FlexNode& child : Items{line, line->item.lineEnd}) {
            Item& item = child.item;
            float ratio = child.style.aspectRatio;
            if (vertical) {
                // A width that depends on the height can only be found now.
                bool open = !item.fills && child.style.width.IsAuto();
                if (open && (ratio > 0 || (child.answers.widthsNeedHeight && item.definite)))
                    item.size.x = FitWidth(child, inner.x - Sum(item.margin, false));
            } else if (item.fills && inner.y != OpenSize) {
                continue;
            } else if (item.size.y == OpenSize && ratio > 0) {
                item.size.y = Limited(item, item.size.x / ratio, true);
                item.definite = true;
            } else if (item.size.y == OpenSize) {
                item.size.y = Height(child, {item.size.x, item.min.y, item.max.y, item.edges});
            } else {
                item.size.y = Limited(item, item.size.y, true);
            }
            size = std::max(size, item.size.Along(!vertical) + Sum(item.margin, !vertical));
        }
        // A single line is as large as the container.
        if (!wraps) size = vertical ? inner.x : Limit(size, minHeight, maxHeight);
        line->item.lineSize = size;
        across += size;
    }
}

void FlexContainer::PlaceItems(Changed& changed) {
    float extent = inner.Along(!vertical), free = extent - across, extra = 0;
    bool reversed = style.flexWrap == FlexWrap::WrapReverse;
    Distribution spread;
    if (wraps && lines && style.alignContent == FlexAlign::Stretch)
        extra = std::max(0.f, free / float(lines));
    else if (wraps && lines)
        spread = Distribute(style.alignContent, free, lines, reversed);

    float start = spread.start;
    for (FlexNode* line = first; line; line = line->item.lineEnd) {
        float size = line->item.lineSize + extra;
        PlaceLine({line, line->item.lineEnd}, reversed ? extent - start - size : start, size, changed);
        start += size + spread.between;
    }
}

void FlexContainer::PlaceLine(Items line, float start, float size, Changed& changed) {
    float length = inner.Along(vertical), free = length, share = 0;
    int count = 0, autos = 0;
    for (FlexNode& child : line) {
        free -= child.item.size.Along(vertical) + Sum(child.item.margin, vertical);
        autos += Autos(child.style.margin, vertical);
        count++;
    }
    bool reversed = IsReversed(style), linesReversed = style.flexWrap == FlexWrap::WrapReverse;
    Distribution spread;
    if (autos && free > 0)
        share = free / float(autos);
    else
        spread = Distribute(style.justifyContent, free, count, reversed);

    float position = spread.start;
    for (FlexNode& child : line) {
        Item& item = child.item;
        const Sides<Length>& margins = child.style.margin;
        if (item.stretches) {
            item.size.Along(!vertical) = Limited(item, size - Sum(item.margin, !vertical), !vertical);
            if (!vertical) item.definite = true;
        }

        Vector2 at;
        float before = Start(item.margin, vertical) + (Start(margins, vertical).IsAuto() ? share : 0);
        float after = End(item.margin, vertical) + (End(margins, vertical).IsAuto() ? share : 0);
        float outer = before + item.size.Along(vertical) + after;
        at.Along(vertical) = before + (reversed ? length - position - outer : position);
        position += outer + spread.between;

        float crossFree = size - item.size.Along(!vertical) - Sum(item.margin, !vertical), offset = 0;
        FlexAlign align = AlignOf(child.style, style);
        if (int crossAutos = Autos(margins, !vertical))
            offset = Start(margins, !vertical).IsAuto() ? std::max(0.f, crossFree) / float(crossAutos) : 0;
        else if (align == FlexAlign::Center)
            offset = crossFree / 2;
        else if ((align == FlexAlign::FlexEnd) != linesReversed)
            offset = crossFree;
        at.Along(!vertical) = start + offset + Start(item.margin, !vertical);

        at += Vector2{node.padding.left + style.border.left, node.padding.top + style.border.top};
        at += Shift(child.style.inset, whole);
        Space inside{item.size.x, item.size.y, item.size.y, item.edges, item.definite};
        if (!vertical && !item.definite) {
            inside.minHeight = item.min.y;
            inside.maxHeight = item.max.y;
        }
        Place(child, inside, at, changed);
    }
}

// Positions a child in the padding box using its insets. Along an axis without insets, it goes where it would
// be as the only item in the flow.
void FlexContainer::PlaceAbsolute(FlexNode& child, Changed& changed) {
    const FlexStyle& wish = child.style;
    Vector2 box{space.width - Sum(style.border, false), inner.y + space.edges.y - Sum(style.border, true)};
    Prepare(child, style, box);
    Item& item = child.item;

    Vector2 anchor, side; // the point it's attached to, and by which side: start (0), middle or end (1)
    Vector2 room;
    bool between[2];
    for (bool y : {false, true}) {
        float extent = box.Along(y);
        float start = Resolve(Start(wish.inset, y), extent), end = Resolve(End(wish.inset, y), extent);
        between[y] = start != OpenSize && end != OpenSize;
        if (start != OpenSize) {
            anchor.Along(y) = start;
        } else if (end != OpenSize) {
            anchor.Along(y) = extent - end;
            side.Along(y) = 1;
        } else {
            side.Along(y) = OnlyItemsPlace(wish, style, y);
            anchor.Along(y) = Start(node.padding, y) + side.Along(y) * inner.Along(y);
        }
        float before = anchor.Along(y), after = extent - before;
        if (between[y])
            room.Along(y) = std::max(0.f, after - end);
        else
            room.Along(y) = side.Along(y) == 0   ? after
                            : side.Along(y) == 1 ? before
                                                 : 2 * std::min(before, after);
        room.Along(y) -= Sum(item.margin, y);

        // Between two insets, it fills the space unless its aspect ratio determines that side.
        bool settled =
            item.size.Along(y) != OpenSize || (wish.aspectRatio > 0 && item.size.Along(!y) != OpenSize);
        if (between[y] && !settled) item.size.Along(y) = room.Along(y);
    }

    item.definite = item.size.y != OpenSize || wish.aspectRatio > 0;
    item.size.x = item.size.x == OpenSize ? FitWidth(child, room.x) : Limited(item, item.size.x, false);
    if (item.size.y == OpenSize)
        item.size.y = wish.aspectRatio > 0 ? item.size.x / wish.aspectRatio
                                           : Height(child, {item.size.x, item.min.y, item.max.y, item.edges});
    item.size.y = Limited(item, item.size.y, true);

    Vector2 at{style.border.left, style.border.top};
    for (bool y : {false, true}) {
        float size = item.size.Along(y), free = room.Along(y) - size;
        at.Along(y) += anchor.Along(y) - side.Along(y) * (size + Sum(item.margin, y)) + Start(item.margin, y);
        int autos = Autos(wish.margin, y);
        if (between[y] && Start(wish.margin, y).IsAuto() && (free > 0 || y || autos == 1))
            at.Along(y) += free / float(autos);
    }
    Place(child, {item.size.x, item.size.y, item.size.y, item.edges, item.definite}, at, changed);
}

float OnlyItemsPlace(const FlexStyle& child, const FlexStyle& parent, bool vertical) {
    bool main = vertical != IsRow(parent);
    bool reversed = main ? IsReversed(parent) : parent.flexWrap == FlexWrap::WrapReverse;
    switch (main ? parent.justifyContent : AlignOf(child, parent)) {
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

FlexNode::~FlexNode() {
    while (firstChild) firstChild->Remove();
    Remove();
}

void FlexNode::Insert(FlexNode& child, FlexNode* before) {
    if (before == &child) return; // it's already there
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

bool FlexNode::SetStyle(const FlexStyle& style_) {
    if (style == style_) return false;
    style = style_;
    MarkDirty();
    if (parent) parent->MarkDirty();
    return true;
}

void FlexNode::MarkDirty() {
    isDirty = true;
    waiting.clear();
    // A hidden element may be waiting while its parents aren't. The parents are marked once it's shown.
    for (FlexNode* node = this; !node->isWaiting; node = node->parent) {
        node->isWaiting = true;
        if (!node->parent) return;
        if (!node->parent->isDirty) node->parent->waiting.push_back(node);
    }
}

void Layout(FlexNode& root, float width, float height, std::vector<FlexNode*>& changed) {
    FlexContainer::LayOut(root, {width, height}, changed);
}
