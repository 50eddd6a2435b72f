#include "engine/ui/Flex.h"

#include <ranges>
#include <utility>

namespace {

// As in browsers, percentages are rounded down and text widths rounded up to 1/64 of a point. This keeps sums
// exact and stops rounding errors from breaking lines.
constexpr float LayoutUnit = 1 / 64.f;
float RoundDown(float points) { return std::floor(points / LayoutUnit) * LayoutUnit; }
float RoundUp(float points) { return std::ceil(points / LayoutUnit) * LayoutUnit; }

float Resolve(Length length, float whole) {
    if (length.unit == Length::Unit::Points) return length.value;
    if (length.IsAuto() || whole == OpenSize) return OpenSize;
    return RoundDown(whole * length.value / 100);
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
enum Axis : bool { Horizontal, Vertical }; // as the argument of Vector2::Along
Axis Other(Axis axis) { return axis == Vertical ? Horizontal : Vertical; }

template <class T> T Start(const Sides<T>& sides, Axis axis) {
    return axis == Vertical ? sides.top : sides.left;
}
template <class T> T End(const Sides<T>& sides, Axis axis) {
    return axis == Vertical ? sides.bottom : sides.right;
}
float Sum(const Sides<float>& sides, Axis axis) { return Start(sides, axis) + End(sides, axis); }
int AutoCount(const Sides<Length>& sides, Axis axis) {
    return Start(sides, axis).IsAuto() + End(sides, axis).IsAuto();
}

bool IsRow(const FlexStyle& style) {
    return style.flexDirection == FlexDirection::Row || style.flexDirection == FlexDirection::RowReverse;
}
bool IsReversed(const FlexStyle& style) {
    return style.flexDirection == FlexDirection::ColumnReverse ||
           style.flexDirection == FlexDirection::RowReverse;
}
bool HasReversedLines(const FlexStyle& style) { return style.flexWrap == FlexWrap::WrapReverse; }
bool Wraps(const FlexStyle& style) { return style.flexWrap != FlexWrap::NoWrap; }
bool WrapsColumns(const FlexStyle& style) { return !IsRow(style) && Wraps(style); }
Axis MainAxis(const FlexStyle& style) { return IsRow(style) ? Horizontal : Vertical; }

FlexAlign AlignOf(const FlexStyle& child, const FlexStyle& parent) {
    return child.alignSelf == FlexAlign::Auto ? parent.alignItems : child.alignSelf;
}

// Where a parent's only item goes, from 0 (the left or top) to 1.
float AlignmentAlong(Axis axis, const FlexStyle& child, const FlexStyle& parent) {
    const bool isMainAxis = axis == MainAxis(parent);
    const bool isReversed = isMainAxis ? IsReversed(parent) : HasReversedLines(parent);
    const FlexAlign align = isMainAxis ? parent.justifyContent : AlignOf(child, parent);
    switch (align) {
    case FlexAlign::Center:
    case FlexAlign::SpaceAround:
    case FlexAlign::SpaceEvenly:
        return 0.5f;
    case FlexAlign::FlexEnd:
        return isReversed ? 0 : 1;
    default:
        return isReversed ? 1 : 0;
    }
}

// How free space is shared out among several boxes.
struct Distribution {
    float start = 0;      // where the first box starts, from the right or bottom if they're reversed
    float gap = 0;        // between boxes
    float autoMargin = 0; // for each side of a box whose margin is automatic
};

Distribution Distribute(FlexAlign align, float freeSpace, int count, bool isReversed) {
    const bool overflows = freeSpace < 0;
    switch (align) {
    case FlexAlign::Center:
        return {.start = freeSpace / 2};
    case FlexAlign::FlexEnd:
        return {.start = freeSpace};
    case FlexAlign::SpaceBetween:
        if (overflows || count == 1) return {}; // as with FlexStart
        return {.gap = freeSpace / float(count - 1)};
    case FlexAlign::SpaceAround:
    case FlexAlign::SpaceEvenly: {
        // As in browsers, and unlike with SpaceBetween, overflowing items start at the left or top even if
        // their order is reversed.
        if (overflows) return {.start = isReversed ? freeSpace : 0};
        if (align == FlexAlign::SpaceAround) {
            const float gap = freeSpace / float(count);
            return {.start = gap / 2, .gap = gap};
        }
        const float gap = freeSpace / float(count + 1);
        return {.start = gap, .gap = gap};
    }
    default:
        return {};
    }
}

// How large a box can be if its start (alignment 0), middle (0.5) or end (1) is at this position.
float LargestSizeAt(float position, float alignment, float extent) {
    const float spaceBefore = position, spaceAfter = extent - position;
    if (alignment == 0) return spaceAfter;
    if (alignment == 1) return spaceBefore;
    return 2 * std::min(spaceBefore, spaceAfter);
}

// How far an item in the flow is shifted by its insets.
Vector2 ShiftByInsets(const Sides<Length>& inset, Vector2 whole) {
    Vector2 shift{Resolve(inset.left, whole.x), Resolve(inset.top, whole.y)};
    if (shift.x == OpenSize) shift.x = -ResolveOrZero(inset.right, whole.x);
    if (shift.y == OpenSize) shift.y = -ResolveOrZero(inset.bottom, whole.y);
    return shift;
}

} // namespace

// Lays out a node's items, following the steps in CSS. The node's own `item` belongs to its parent.
class FlexContainer {
public:
    using Nodes = std::vector<FlexNode*>;

    static void LayOut(FlexNode& root, Vector2 available, Nodes& changedNodes);

private:
    using CachedSizes = FlexNode::CachedSizes;
    using Constraints = FlexNode::Constraints;
    using Item = FlexNode::Item;

    // The items from `first` up to `afterLast`, except hidden and absolute children.
    struct Items {
        FlexNode *first, *afterLast = nullptr;
        struct Iterator {
            FlexNode* node;
            FlexNode& operator*() const { return *node; }
            Iterator& operator++() {
                node = FirstInFlow(node->next);
                return *this;
            }
            bool operator!=(const Iterator& o) const { return node != o.node; }
        };
        static FlexNode* FirstInFlow(FlexNode* node) {
            while (node && (node->style.IsHidden() || node->style.IsAbsolute())) node = node->next;
            return node;
        }
        Iterator begin() const { return {first}; }
        Iterator end() const { return {afterLast}; }
    };
    static Items ItemsOfLine(FlexNode& firstInLine) { return {&firstInLine, firstInLine.item.nextLine}; }

    // Which width of a node's content: the one it would like to have, or the smallest possible.
    enum class WidthKind { Natural, Narrowest };

    // What the items of a line do to fill it.
    enum class FlexKind { Grow, Shrink };
    static float FactorOf(const FlexNode& child, FlexKind kind) {
        return kind == FlexKind::Grow ? child.style.flexGrow : child.style.flexShrink;
    }

    // Where an absolute child is attached to its parent along an axis.
    struct Anchor {
        float position = 0;      // in the padding box
        float alignment = 0;     // the part of the child that's there: its start (0), middle (0.5) or end (1)
        float availableSize = 0; // for the child, excluding its margins
        bool isBetweenInsets = false;
    };

    static float Limited(const Item& item, float size, Axis axis) {
        return Limit(size, item.min.Along(axis), item.max.Along(axis));
    }
    static float OuterSize(const Item& item, Axis axis) {
        return item.size.Along(axis) + Sum(item.margin, axis);
    }
    // For an item whose height depends on its content.
    static Constraints WithOpenHeight(const Item& item) {
        return {.width = item.size.x,
                .minHeight = item.min.y,
                .maxHeight = item.max.y,
                .paddingAndBorder = item.paddingAndBorder};
    }
    static Constraints WithKnownHeight(const Item& item) {
        return {.width = item.size.x,
                .minHeight = item.size.y,
                .maxHeight = item.size.y,
                .paddingAndBorder = item.paddingAndBorder,
                .hasDefiniteHeight = item.hasDefiniteHeight};
    }

    static bool Update(FlexNode& node, bool isMeasuredLater, Nodes& nodesToRearrange);
    static void UpdateChild(FlexNode& child, Nodes& nodesToRearrange);
    static bool MeasureAgain(FlexNode& node, const CachedSizes& previous);
    static void ResolveStyle(FlexNode& child, const FlexStyle& parent, Vector2 percentBase);
    static float ContentWidth(FlexNode& node, WidthKind kind, float height);
    static float MeasureContentWidth(FlexNode& node, WidthKind kind, float height);
    static float OwnContentWidth(FlexNode& node, WidthKind kind);
    static void ResolveStyleAndHeight(FlexNode& child, const FlexStyle& parent, float parentHeight);
    static float WidthInRow(const FlexNode& child, float preferredWidth);
    static float ColumnsWidth(FlexNode& node, float height);
    static float AutoWidth(FlexNode& child, WidthKind kind);
    static float FitWidth(FlexNode& child, float available);
    static float LimitOrFitWidth(FlexNode& child, float width, float available);
    static float Height(FlexNode& node, const Constraints& constraints);
    static Constraints SizeRoot(FlexNode& root, Vector2 available);
    static void Place(FlexNode& node, const Constraints& constraints, Vector2 position, Nodes& changedNodes);
    static float Rearrange(FlexNode& node, Nodes& changedNodes);

    FlexContainer(FlexNode& node_, const Constraints& constraints_)
        : node(node_), constraints(constraints_) {}
    float FindHeight();
    float Arrange(Nodes& changedNodes);
    float OwnContentHeight() const;
    void SizeItems();

    void FindBaseSizes() const;
    void FindKnownCrossSize(FlexNode& child) const;
    void FindBaseSize(FlexNode& child) const;
    bool HasDefiniteHeight(const FlexNode& child, float baseSize) const;
    static float AutoHeight(FlexNode& child);
    void BreakLines();
    float FillLine(FlexNode& firstInLine) const;
    void Flex(Items line) const;
    static float TotalFactor(Items line, FlexKind kind);
    void FreezeRigidItems(Items line, FlexKind kind) const;
    void ShareSpace(Items line, FlexKind kind, float freeSpace) const;
    float WeightOf(const FlexNode& child, FlexKind kind) const;
    float FreeSpace(Items line) const;
    void FreezeItemsAtLimits(Items line) const;
    void FindCrossSizes();
    void UpdateWidthInColumn(FlexNode& child) const;
    static void FindHeightInRow(FlexNode& child);

    void PlaceLines(Nodes& changedNodes) const;
    Distribution DistributeItems(Items line) const;
    void PlaceLine(Items line, float lineStart, float thickness, Nodes& changedNodes) const;
    void PlaceItem(FlexNode& child, Vector2 positionInContent, Nodes& changedNodes) const;
    void StretchAcross(Item& item, float lineThickness) const;
    float CrossOffset(const FlexNode& child, float lineThickness) const;
    void PlaceAbsolute(FlexNode& child, Nodes& changedNodes) const;
    static void FindAbsoluteSize(FlexNode& child, float availableWidth);
    Anchor FindAnchor(const FlexNode& child, float extent, Axis axis) const;
    static void StretchBetweenInsets(FlexNode& child, const Anchor& anchor, Axis axis);
    float AnchoredStart(const FlexNode& child, const Anchor& anchor, Axis axis) const;

    FlexNode& node;
    const Constraints& constraints;
    const FlexStyle& style = node.style;
    const bool isColumn = !IsRow(style), wraps = Wraps(style);
    const Axis mainAxis = MainAxis(style), crossAxis = Other(mainAxis);
    FlexNode* const firstItem = Items::FirstInFlow(node.firstChild);
    // Inner sizes, excluding padding and borders.
    const float minHeight = std::max(0.f, constraints.minHeight - constraints.paddingAndBorder.y);
    const float maxHeight = std::max(0.f, constraints.maxHeight - constraints.paddingAndBorder.y);
    Vector2 inner{std::max(0.f, constraints.width - constraints.paddingAndBorder.x),
                  minHeight == maxHeight ? minHeight : OpenSize};
    const Vector2 percentBase{inner.x, constraints.hasDefiniteHeight ? inner.y : OpenSize};
    int lineCount = 0;
    float longestLine = 0, totalThickness = 0; // of all lines
};

// Finds out what a change affects, from the innermost changed nodes up. If a node still gives its parent the
// same sizes as before, only its own items are rearranged. Returns whether the parent needs to rearrange its
// items too. `isMeasuredLater` means that the node will be measured in any case.
bool FlexContainer::Update(FlexNode& node, bool isMeasuredLater, Nodes& nodesToRearrange) {
    node.needsUpdate = false;
    if (node.isDirty) { // then `childrenToUpdate` is empty, so all children are checked
        for (FlexNode* child = node.firstChild; child; child = child->next)
            UpdateChild(*child, nodesToRearrange);
    } else {
        for (FlexNode* child : std::exchange(node.childrenToUpdate, {}))
            UpdateChild(*child, nodesToRearrange);
    }
    // By now, UpdateChild has also marked the node as dirty if a child's change affects it.
    if (!node.isDirty) return false;

    node.isDirty = false;
    node.needsRearranging = true;
    const CachedSizes previous = std::exchange(node.cached, {});
    if (isMeasuredLater) return true;
    const bool hasSameSizes = MeasureAgain(node, previous);
    if (!hasSameSizes) return true;
    nodesToRearrange.push_back(&node);
    return false;
}

// Updates a child if it needs that, and marks the parent as dirty if the child's change affects the parent.
void FlexContainer::UpdateChild(FlexNode& child, Nodes& nodesToRearrange) {
    if (!child.needsUpdate || child.style.IsHidden()) return;
    FlexNode& parent = *child.parent;
    const bool isMeasuredLater = parent.isDirty; // a dirty parent measures all of its children again
    const bool affectsParent = Update(child, isMeasuredLater, nodesToRearrange);
    if (affectsParent) parent.isDirty = true;
}

// Measures a changed node again as its parent did before, which also refills the node's cache. Returns
// whether all results are the same as before the change.
bool FlexContainer::MeasureAgain(FlexNode& node, const CachedSizes& previous) {
    // The cache keeps only some heights, and the widths for only one height. The parent may have used others.
    const bool areAllKnown = !previous.hasDroppedHeights && !previous.widthsDependOnHeight;
    if (!areAllKnown || !node.arrangedFor.AreSet()) return false;

    auto isSameWidth = [&](WidthKind kind, float width) {
        const bool wasUsed = width != CachedSizes::NotMeasured;
        return !wasUsed || ContentWidth(node, kind, previous.heightForWidths) == width;
    };
    if (!isSameWidth(WidthKind::Natural, previous.naturalWidth)) return false;
    if (!isSameWidth(WidthKind::Narrowest, previous.narrowestWidth)) return false;
    // If the widths have turned out to depend on the height, those for other heights may have changed.
    if (node.cached.widthsDependOnHeight) return false;

    // The oldest height comes first, so that the cache has them in the same order again.
    for (const auto& [constraints, height] : previous.heights | std::views::reverse) {
        const bool wasUsed = constraints.AreSet();
        if (wasUsed && Height(node, constraints) != height) return false;
    }
    return Height(node, node.arrangedFor) == node.box.height;
}

// Records what the child's style alone says about its size.
void FlexContainer::ResolveStyle(FlexNode& child, const FlexStyle& parent, Vector2 percentBase) {
    const FlexStyle& style = child.style;
    Item& item = child.item;
    item.padding = ResolveSides(style.padding, percentBase.x);
    item.margin = ResolveSides(style.margin, percentBase.x);
    item.paddingAndBorder = {Sum(item.padding, Horizontal) + Sum(style.border, Horizontal),
                             Sum(item.padding, Vertical) + Sum(style.border, Vertical)};
    item.size = {Resolve(style.width, percentBase.x), Resolve(style.height, percentBase.y)};
    item.min = {std::max(item.paddingAndBorder.x, ResolveOrZero(style.minWidth, percentBase.x)),
                std::max(item.paddingAndBorder.y, ResolveOrZero(style.minHeight, percentBase.y))};
    item.max = {Resolve(style.maxWidth, percentBase.x), Resolve(style.maxHeight, percentBase.y)};
    item.hasDefiniteHeight = item.size.y != OpenSize;

    const Axis crossAxis = Other(MainAxis(parent));
    const Length crossSize = crossAxis == Vertical ? style.height : style.width;
    const bool hasAutoMargin = AutoCount(style.margin, crossAxis) > 0; // takes the free space instead
    item.isStretched = crossSize.IsAuto() && !hasAutoMargin && AlignOf(style, parent) == FlexAlign::Stretch;
    item.fillsContainer = item.isStretched && !Wraps(parent); // if the parent wraps, it only fills its line
}

// The width of a node's content. `height` is the inner height, if it's definite; it matters for aspect ratios
// and wrapped columns.
float FlexContainer::ContentWidth(FlexNode& node, WidthKind kind, float height) {
    CachedSizes& cached = node.cached;
    // MeasureContentWidth notes whether the widths depend on the height. If so, another height changes them.
    const bool areOutdated = cached.widthsDependOnHeight && cached.heightForWidths != height;
    if (areOutdated) {
        cached.naturalWidth = CachedSizes::NotMeasured;
        cached.narrowestWidth = CachedSizes::NotMeasured;
    }
    cached.heightForWidths = height;
    float& width = kind == WidthKind::Natural ? cached.naturalWidth : cached.narrowestWidth;
    if (width == CachedSizes::NotMeasured) width = MeasureContentWidth(node, kind, height);
    return width;
}

// Measures the width of a node's content, and notes in `widthsDependOnHeight` whether it would be different
// at another height.
float FlexContainer::MeasureContentWidth(FlexNode& node, WidthKind kind, float height) {
    const bool isNatural = kind == WidthKind::Natural;
    FlexNode* const firstItem = Items::FirstInFlow(node.firstChild);
    if (node.measure && !firstItem) return OwnContentWidth(node, kind);
    if (isNatural && WrapsColumns(node.style)) return ColumnsWidth(node, height);

    float widestItem = 0, totalWidth = 0;
    for (FlexNode& child : Items{firstItem}) {
        ResolveStyleAndHeight(child, node.style, height);
        const Item& item = child.item;
        const float preferredWidth = item.size.x == OpenSize ? AutoWidth(child, kind) : item.size.x;
        const float margins = Sum(item.margin, Horizontal);
        widestItem = std::max(widestItem, Limited(item, preferredWidth, Horizontal) + margins);
        totalWidth += WidthInRow(child, preferredWidth) + margins;
        const bool dependsOnHeight = child.style.aspectRatio > 0 || child.cached.widthsDependOnHeight;
        if (dependsOnHeight) node.cached.widthsDependOnHeight = true;
    }
    // A row that wraps is narrowest with a line for each item.
    const bool isOneItemWide = !IsRow(node.style) || (Wraps(node.style) && !isNatural);
    if (isOneItemWide) return widestItem;
    if (!Wraps(node.style) || totalWidth >= widestItem) return totalWidth;
    // With negative margins or a small flexBasis, the total may be less than a single item needs.
    return std::max(totalWidth, ContentWidth(node, WidthKind::Narrowest, height));
}

float FlexContainer::OwnContentWidth(FlexNode& node, WidthKind kind) {
    if (kind == WidthKind::Narrowest) return RoundUp(node.measure(node.owner, 0).x);
    const Vector2 naturalSize = node.measure(node.owner, OpenSize);
    node.naturalHeight = naturalSize.y; // saves measuring it again for the height
    return RoundUp(naturalSize.x);
}

// Resolves the style of an item whose parent's width isn't known yet. An item that fills its parent's height
// also gets that height, since AutoWidth may depend on it.
void FlexContainer::ResolveStyleAndHeight(FlexNode& child, const FlexStyle& parent, float parentHeight) {
    ResolveStyle(child, parent, {OpenSize, parentHeight});
    Item& item = child.item;
    const bool fillsHeight = IsRow(parent) && item.fillsContainer;
    if (fillsHeight && parentHeight != OpenSize) item.size.y = parentHeight - Sum(item.margin, Vertical);
}

// How much an item adds to the content width of its row: its preferred width or, if it can't grow or shrink
// to that, its base width.
float FlexContainer::WidthInRow(const FlexNode& child, float preferredWidth) {
    const Item& item = child.item;
    const float limitedWidth = Limited(item, preferredWidth, Horizontal);
    // The row's width isn't known yet, so a percentage resolves to OpenSize, just like auto.
    const float rowWidth = OpenSize;
    const float basis = Resolve(child.style.flexBasis, rowWidth);
    const bool hasBasis = basis != OpenSize;
    const float baseWidth = hasBasis ? std::max(basis, item.paddingAndBorder.x) : preferredWidth;
    const bool cannotGrow = limitedWidth > baseWidth && child.style.flexGrow == 0;
    const bool cannotShrink = limitedWidth < baseWidth && child.style.flexShrink == 0;
    return cannotGrow || cannotShrink ? Limited(item, baseWidth, Horizontal) : limitedWidth;
}

// Wrapped columns are side by side, and the height determines how many there are.
float FlexContainer::ColumnsWidth(FlexNode& node, float height) {
    node.cached.widthsDependOnHeight = true; // so that ContentWidth measures again for another height
    Constraints constraints = WithOpenHeight(node.item);
    constraints.width = OpenSize;
    if (height != OpenSize) {
        constraints.minHeight = height + constraints.paddingAndBorder.y;
        constraints.maxHeight = constraints.minHeight;
        constraints.hasDefiniteHeight = true;
    }
    FlexContainer columns(node, constraints);
    columns.FindBaseSizes();
    columns.BreakLines();
    columns.FindCrossSizes();
    return columns.totalThickness;
}

// An item's width if its style doesn't set one: from its aspect ratio if the height is known, otherwise from
// its content.
float FlexContainer::AutoWidth(FlexNode& child, WidthKind kind) {
    const Item& item = child.item;
    const float ratio = child.style.aspectRatio;
    float innerHeight = OpenSize;
    if (item.size.y != OpenSize) {
        const float height = Limited(item, item.size.y, Vertical);
        if (ratio > 0) return height * ratio;
        innerHeight = height - item.paddingAndBorder.y;
    }
    const float width = ContentWidth(child, kind, innerHeight) + item.paddingAndBorder.x;
    // With an aspect ratio, the limits of the height also limit the width.
    return ratio > 0 ? Limit(width, item.min.y * ratio, item.max.y * ratio) : width;
}

// As wide as the content, but no wider than the available width if the content can be narrower.
float FlexContainer::FitWidth(FlexNode& child, float available) {
    float width = AutoWidth(child, WidthKind::Natural);
    if (width > available) width = std::max(available, AutoWidth(child, WidthKind::Narrowest));
    return Limited(child.item, width, Horizontal);
}

// Applies the item's limits to a known width. An open width is made to fit the content.
float FlexContainer::LimitOrFitWidth(FlexNode& child, float width, float available) {
    return width == OpenSize ? FitWidth(child, available) : Limited(child.item, width, Horizontal);
}

// The node's height, as measured for these constraints now or earlier.
float FlexContainer::Height(FlexNode& node, const Constraints& constraints) {
    if (constraints.minHeight == constraints.maxHeight) return constraints.minHeight;
    for (const FlexNode::KnownHeight& known : node.cached.heights)
        if (known.constraints == constraints) return known.height;

    const float height = FlexContainer(node, constraints).FindHeight();
    node.cached.AddHeight({constraints, height});
    return height;
}

void FlexNode::CachedSizes::AddHeight(const KnownHeight& added) {
    // Without the oldest height, MeasureAgain can't tell whether the node still has the same sizes.
    const bool isFull = heights.back().constraints.AreSet();
    if (isFull) hasDroppedHeights = true;
    std::move_backward(heights.begin(), heights.end() - 1, heights.end());
    heights.front() = added;
}

void FlexContainer::Place(FlexNode& node, const Constraints& constraints, Vector2 position,
                          Nodes& changedNodes) {
    float height = node.box.height;
    if (node.arrangedFor != constraints || node.needsRearranging) {
        node.padding = node.item.padding;
        node.arrangedFor = constraints;
        height = Rearrange(node, changedNodes);
    }
    const Rect box{position.x, position.y, constraints.width, height};
    if (node.box == box) return;
    node.box = box;
    changedNodes.push_back(&node);
}

float FlexContainer::Rearrange(FlexNode& node, Nodes& changedNodes) {
    node.needsRearranging = false;
    return FlexContainer(node, node.arrangedFor).Arrange(changedNodes);
}

void FlexContainer::LayOut(FlexNode& root, Vector2 available, Nodes& changedNodes) {
    if (root.style.IsHidden()) return;
    Nodes nodesToRearrange;            // deepest first
    const bool isMeasuredLater = true; // by SizeRoot and Place
    Update(root, isMeasuredLater, nodesToRearrange);
    const Constraints constraints = SizeRoot(root, available);
    const Vector2 position{0, 0};
    Place(root, constraints, position, changedNodes);

    // Parents come first, since arranging a node may also arrange others inside it. Those are then skipped.
    for (FlexNode* node : nodesToRearrange | std::views::reverse)
        if (node->needsRearranging) Rearrange(*node, changedNodes);
}

// Finds the root's size, and returns what follows from it for the root's inner layout. The root fills the
// available size unless its style says otherwise.
FlexContainer::Constraints FlexContainer::SizeRoot(FlexNode& root, Vector2 available) {
    const FlexStyle noParent;
    ResolveStyle(root, noParent, available);
    Item& item = root.item;
    const float width = item.size.x == OpenSize ? available.x : item.size.x;
    const float height = item.size.y == OpenSize ? available.y : item.size.y;
    item.size.x = LimitOrFitWidth(root, width, available.x);
    item.size.y = Limited(item, height, Vertical);
    item.hasDefiniteHeight = item.size.y != OpenSize;
    return item.hasDefiniteHeight ? WithKnownHeight(item) : WithOpenHeight(item);
}

// Finds the height of the node's content, `inner.y`, without placing anything, and returns the node's height.
float FlexContainer::FindHeight() {
    const bool hasOwnContent = node.measure && !firstItem;
    if (hasOwnContent) {
        if (inner.y == OpenSize) inner.y = Limit(OwnContentHeight(), minHeight, maxHeight);
    } else {
        FindBaseSizes();
        BreakLines();               // sets longestLine
        if (!isColumn) SizeItems(); // sets totalThickness
        inner.y = Limit(isColumn ? longestLine : totalThickness, minHeight, maxHeight);
    }
    return inner.y + constraints.paddingAndBorder.y;
}

// Places everything in the node and returns the node's height.
float FlexContainer::Arrange(Nodes& changedNodes) {
    const float height = FindHeight();
    if (isColumn) SizeItems(); // in a row, FindHeight has already done this
    PlaceLines(changedNodes);
    for (FlexNode* child = node.firstChild; child; child = child->next)
        if (child->style.IsAbsolute() && !child->style.IsHidden()) PlaceAbsolute(*child, changedNodes);
    return height;
}

float FlexContainer::OwnContentHeight() const {
    const bool hasNaturalWidth = inner.x >= node.cached.naturalWidth;
    return hasNaturalWidth ? node.naturalHeight : node.measure(node.owner, inner.x).y;
}

// Finds the final sizes of all items, apart from those that are stretched across their line.
void FlexContainer::SizeItems() {
    for (FlexNode* firstInLine = firstItem; firstInLine; firstInLine = firstInLine->item.nextLine)
        Flex(ItemsOfLine(*firstInLine));
    FindCrossSizes();
}

// Finds each item's preferred size along the main axis.
void FlexContainer::FindBaseSizes() const {
    for (FlexNode& child : Items{firstItem}) {
        ResolveStyle(child, style, percentBase);
        FindKnownCrossSize(child);
        FindBaseSize(child);
    }
}

// Sets an item's cross size if that's already known. In a column, it's the width, which always comes first,
// since heights depend on it. In a row, it's the height: unless the style sets it, it's only known if the
// item fills a container with a definite height.
void FlexContainer::FindKnownCrossSize(FlexNode& child) const {
    Item& item = child.item;
    if (isColumn) {
        const float available = inner.x - Sum(item.margin, Horizontal);
        const float width = item.fillsContainer ? available : item.size.x;
        item.size.x = LimitOrFitWidth(child, width, available);
    } else if (item.fillsContainer && percentBase.y != OpenSize) {
        item.size.y = Limited(item, percentBase.y - Sum(item.margin, Vertical), Vertical);
        item.hasDefiniteHeight = true;
    }
}

void FlexContainer::FindBaseSize(FlexNode& child) const {
    Item& item = child.item;
    const Length basis = child.style.flexBasis;
    float baseSize = basis.IsAuto() ? item.size.Along(mainAxis) : Resolve(basis, percentBase.Along(mainAxis));
    if (isColumn) item.hasDefiniteHeight = HasDefiniteHeight(child, baseSize);
    if (baseSize == OpenSize) baseSize = isColumn ? AutoHeight(child) : AutoWidth(child, WidthKind::Natural);
    item.baseSize = std::max(baseSize, item.paddingAndBorder.Along(mainAxis));
    item.size.Along(mainAxis) = Limited(item, item.baseSize, mainAxis);
}

// Whether percentage heights inside a column's item are based on the item's height.
bool FlexContainer::HasDefiniteHeight(const FlexNode& child, float baseSize) const {
    // In a column of definite height, all items have a definite height, even if they grow or shrink.
    const bool isColumnDefinite = percentBase.y != OpenSize;
    const bool isSetByRatio = child.style.aspectRatio > 0; // together with the width, which is already known
    return isColumnDefinite || isSetByRatio || baseSize != OpenSize;
}

// The height of a column's item if its style doesn't set one, before any limits.
float FlexContainer::AutoHeight(FlexNode& child) {
    const Item& item = child.item;
    if (child.style.aspectRatio > 0) return item.size.x / child.style.aspectRatio;
    Constraints constraints = WithOpenHeight(item);
    constraints.minHeight = 0;
    // Wrapped columns need their maximum height, since that's where they break.
    if (!WrapsColumns(child.style)) constraints.maxHeight = OpenSize;
    return Height(child, constraints);
}

void FlexContainer::BreakLines() {
    for (FlexNode* firstInLine = firstItem; firstInLine; firstInLine = firstInLine->item.nextLine) {
        const float length = FillLine(*firstInLine); // also sets nextLine
        longestLine = std::max(longestLine, length);
        lineCount++;
    }
}

// Ends the line before the first item that doesn't fit, and notes that item as `nextLine`. Returns the length
// of the line.
float FlexContainer::FillLine(FlexNode& firstInLine) const {
    const float available = isColumn ? maxHeight : inner.x;
    firstInLine.item.nextLine = nullptr;
    float length = 0;
    for (FlexNode& child : Items{&firstInLine}) {
        const float size = OuterSize(child.item, mainAxis);
        const bool isFirst = &child == &firstInLine;
        if (wraps && !isFirst && length + size > available) {
            firstInLine.item.nextLine = &child;
            break;
        }
        length += size;
    }
    return length;
}

// Grows or shrinks the items of a line until they fill it. An item that reaches a limit is frozen, and the
// others share the space again.
void FlexContainer::Flex(Items line) const {
    const float available = inner.Along(mainAxis);
    float length = 0;
    for (FlexNode& child : line) length += OuterSize(child.item, mainAxis);
    if (length == available) return; // as in a column that's as tall as its content

    const FlexKind kind = length < available ? FlexKind::Grow : FlexKind::Shrink;
    FreezeRigidItems(line, kind);
    const float initialFreeSpace = FreeSpace(line);
    for (;;) {
        const float totalFactor = TotalFactor(line, kind);
        if (totalFactor == 0) return; // all are frozen

        // Factors that add up to less than 1 leave some of the space free.
        float freeSpace = FreeSpace(line);
        const float partialSpace = initialFreeSpace * totalFactor;
        if (totalFactor < 1 && std::abs(partialSpace) < std::abs(freeSpace)) freeSpace = partialSpace;

        ShareSpace(line, kind, freeSpace);
        FreezeItemsAtLimits(line); // at least one in each round, so the loop ends
    }
}

// Adds up the factors of the items that can still grow or shrink.
float FlexContainer::TotalFactor(Items line, FlexKind kind) {
    float totalFactor = 0;
    for (FlexNode& child : line)
        if (!child.item.isFrozen) totalFactor += FactorOf(child, kind);
    return totalFactor;
}

// Freezes the items that don't take part: those whose style forbids it, and those that a limit already makes
// smaller than their base size while others grow, or larger while others shrink.
void FlexContainer::FreezeRigidItems(Items line, FlexKind kind) const {
    for (FlexNode& child : line) {
        Item& item = child.item;
        const float size = item.size.Along(mainAxis);
        const bool isHeldByLimit = kind == FlexKind::Grow ? size < item.baseSize : size > item.baseSize;
        item.isFrozen = FactorOf(child, kind) == 0 || isHeldByLimit;
    }
}

// Adds a share of the free space to the base size of each item that isn't frozen.
void FlexContainer::ShareSpace(Items line, FlexKind kind, float freeSpace) const {
    float totalWeight = 0;
    for (FlexNode& child : line)
        if (!child.item.isFrozen) totalWeight += WeightOf(child, kind);
    for (FlexNode& child : line) {
        if (child.item.isFrozen) continue;
        const float share = totalWeight > 0 ? freeSpace * WeightOf(child, kind) / totalWeight : 0;
        child.item.size.Along(mainAxis) = child.item.baseSize + share;
    }
}

// Items grow by their factor alone, but larger ones shrink more. Their padding and borders don't shrink.
float FlexContainer::WeightOf(const FlexNode& child, FlexKind kind) const {
    if (kind == FlexKind::Grow) return child.style.flexGrow;
    const float shrinkableSize = child.item.baseSize - child.item.paddingAndBorder.Along(mainAxis);
    return child.style.flexShrink * shrinkableSize;
}

// What the items of a line leave free, or how far they overflow it if negative. Those that may still grow or
// shrink count at their base size.
float FlexContainer::FreeSpace(Items line) const {
    float freeSpace = inner.Along(mainAxis);
    for (FlexNode& child : line) {
        const Item& item = child.item;
        const float size = item.isFrozen ? item.size.Along(mainAxis) : item.baseSize;
        freeSpace -= size + Sum(item.margin, mainAxis);
    }
    return freeSpace;
}

// Puts items that are too small or too large at their limits, and freezes those that are sure to stay there.
// Limits that make the line longer leave less space for the next round, so the items at their minimum stay
// there. If the limits make the line shorter, the items at their maximum do.
void FlexContainer::FreezeItemsAtLimits(Items line) const {
    float totalChange = 0; // how much longer the limits make the line
    for (FlexNode& child : line) {
        const Item& item = child.item;
        if (item.isFrozen) continue;
        const float size = item.size.Along(mainAxis);
        totalChange += Limited(item, size, mainAxis) - size;
    }
    for (FlexNode& child : line) {
        Item& item = child.item;
        if (item.isFrozen) continue;
        const float size = item.size.Along(mainAxis);
        const float limitedSize = Limited(item, size, mainAxis);
        if (totalChange > 0)
            item.isFrozen = limitedSize > size; // at its minimum
        else if (totalChange < 0)
            item.isFrozen = limitedSize < size; // at its maximum
        else
            item.isFrozen = true; // the line already has the right length
        item.size.Along(mainAxis) = limitedSize;
    }
}

void FlexContainer::FindCrossSizes() {
    const bool isRowOfKnownHeight = !isColumn && inner.y != OpenSize;
    for (FlexNode* firstInLine = firstItem; firstInLine; firstInLine = firstInLine->item.nextLine) {
        float thickness = 0;
        for (FlexNode& child : ItemsOfLine(*firstInLine)) {
            // A row of known height doesn't depend on this item. PlaceLine stretches the item to that height.
            if (isRowOfKnownHeight && child.item.fillsContainer) continue;
            if (isColumn)
                UpdateWidthInColumn(child);
            else
                FindHeightInRow(child);
            thickness = std::max(thickness, OuterSize(child.item, crossAxis));
        }
        // Without wrapping, the only line is as thick as its container. A column already has its width. A row
        // is as high as its highest item, within the limits. If its height is known, both limits are equal.
        if (!wraps) thickness = isColumn ? inner.x : Limit(thickness, minHeight, maxHeight);
        firstInLine->item.lineThickness = thickness;
        totalThickness += thickness;
    }
}

// Updates the width of a column's item if it depends on the item's height, which wasn't known until now.
void FlexContainer::UpdateWidthInColumn(FlexNode& child) const {
    Item& item = child.item;
    if (item.fillsContainer || !child.style.width.IsAuto()) return;
    const bool hasRatio = child.style.aspectRatio > 0;
    const bool doesContentWidthDependOnHeight = child.cached.widthsDependOnHeight && item.hasDefiniteHeight;
    if (hasRatio || doesContentWidthDependOnHeight)
        item.size.x = FitWidth(child, inner.x - Sum(item.margin, Horizontal));
}

void FlexContainer::FindHeightInRow(FlexNode& child) {
    Item& item = child.item;
    const float ratio = child.style.aspectRatio;
    if (item.size.y != OpenSize) {
        item.size.y = Limited(item, item.size.y, Vertical);
    } else if (ratio > 0) {
        item.size.y = Limited(item, item.size.x / ratio, Vertical);
        item.hasDefiniteHeight = true; // as if the style had set it
    } else {
        item.size.y = Height(child, WithOpenHeight(item)); // within the limits, which are in the constraints
    }
}

void FlexContainer::PlaceLines(Nodes& changedNodes) const {
    const float available = inner.Along(crossAxis);
    const float freeSpace = available - totalThickness;
    const bool isReversed = HasReversedLines(style);
    float extraThickness = 0; // for each line
    Distribution distribution;
    if (wraps && lineCount > 0) {
        if (style.alignContent == FlexAlign::Stretch)
            extraThickness = std::max(0.f, freeSpace / float(lineCount));
        else
            distribution = Distribute(style.alignContent, freeSpace, lineCount, isReversed);
    }

    float offset = distribution.start;
    for (FlexNode* firstInLine = firstItem; firstInLine; firstInLine = firstInLine->item.nextLine) {
        const float thickness = firstInLine->item.lineThickness + extraThickness;
        const float lineStart = isReversed ? available - offset - thickness : offset;
        PlaceLine(ItemsOfLine(*firstInLine), lineStart, thickness, changedNodes);
        offset += thickness + distribution.gap;
    }
}

// Shares out a line's free space along the main axis. If there are automatic margins, they take all of it.
Distribution FlexContainer::DistributeItems(Items line) const {
    float freeSpace = inner.Along(mainAxis);
    int itemCount = 0, autoMarginCount = 0;
    for (FlexNode& child : line) {
        freeSpace -= OuterSize(child.item, mainAxis);
        autoMarginCount += AutoCount(child.style.margin, mainAxis);
        itemCount++;
    }
    if (autoMarginCount > 0 && freeSpace > 0) return {.autoMargin = freeSpace / float(autoMarginCount)};
    return Distribute(style.justifyContent, freeSpace, itemCount, IsReversed(style));
}

void FlexContainer::PlaceLine(Items line, float lineStart, float thickness, Nodes& changedNodes) const {
    const float available = inner.Along(mainAxis);
    const bool isReversed = IsReversed(style);
    const Distribution distribution = DistributeItems(line);
    float offset = distribution.start;
    for (FlexNode& child : line) {
        Item& item = child.item;
        if (item.isStretched) StretchAcross(item, thickness);

        // In `item`, automatic margins are 0. Here, each of them gets its share of the free space.
        float startMargin = Start(item.margin, mainAxis), endMargin = End(item.margin, mainAxis);
        if (Start(child.style.margin, mainAxis).IsAuto()) startMargin = distribution.autoMargin;
        if (End(child.style.margin, mainAxis).IsAuto()) endMargin = distribution.autoMargin;
        const float outerLength = startMargin + item.size.Along(mainAxis) + endMargin;
        // A reversed line is filled from the right or bottom.
        const float outerStart = isReversed ? available - offset - outerLength : offset;
        offset += outerLength + distribution.gap;

        Vector2 position;
        position.Along(mainAxis) = outerStart + startMargin;
        position.Along(crossAxis) = lineStart + CrossOffset(child, thickness) + Start(item.margin, crossAxis);
        PlaceItem(child, position, changedNodes);
    }
}

void FlexContainer::PlaceItem(FlexNode& child, Vector2 positionInContent, Nodes& changedNodes) const {
    const Vector2 contentStart{node.padding.left + style.border.left, node.padding.top + style.border.top};
    const Vector2 position = positionInContent + contentStart + ShiftByInsets(child.style.inset, percentBase);
    // In a column, each item already has its final height. In a row, an item's height still depends on its
    // content unless it's definite.
    const bool hasOpenHeight = !isColumn && !child.item.hasDefiniteHeight;
    const Constraints itemConstraints =
        hasOpenHeight ? WithOpenHeight(child.item) : WithKnownHeight(child.item);
    Place(child, itemConstraints, position, changedNodes);
}

void FlexContainer::StretchAcross(Item& item, float lineThickness) const {
    const float size = lineThickness - Sum(item.margin, crossAxis);
    item.size.Along(crossAxis) = Limited(item, size, crossAxis);
    if (crossAxis == Vertical) item.hasDefiniteHeight = true;
}

// How far an item, including its margins, is from the left or top of its line.
float FlexContainer::CrossOffset(const FlexNode& child, float lineThickness) const {
    const Item& item = child.item;
    const float freeSpace = lineThickness - item.size.Along(crossAxis) - Sum(item.margin, crossAxis);
    const int autoMarginCount = AutoCount(child.style.margin, crossAxis);
    if (autoMarginCount > 0) { // they share the free space
        const bool isStartAuto = Start(child.style.margin, crossAxis).IsAuto();
        return isStartAuto ? std::max(0.f, freeSpace) / float(autoMarginCount) : 0;
    }
    const FlexAlign align = AlignOf(child.style, style);
    if (align == FlexAlign::Center) return freeSpace / 2;
    const bool isAtEnd = align == FlexAlign::FlexEnd;
    const bool isRightOrBottom = HasReversedLines(style) ? !isAtEnd : isAtEnd;
    return isRightOrBottom ? freeSpace : 0;
}

// Positions a child in the padding box using its insets. Along an axis without insets, it goes where it would
// be as the only item in the flow.
void FlexContainer::PlaceAbsolute(FlexNode& child, Nodes& changedNodes) const {
    // By now, `inner.y` is known, even if the constraints left the height open.
    const float height = inner.y + constraints.paddingAndBorder.y;
    const Vector2 paddingBoxSize{constraints.width - Sum(style.border, Horizontal),
                                 height - Sum(style.border, Vertical)};
    ResolveStyle(child, style, paddingBoxSize);
    const Anchor anchorX = FindAnchor(child, paddingBoxSize.x, Horizontal);
    const Anchor anchorY = FindAnchor(child, paddingBoxSize.y, Vertical);
    StretchBetweenInsets(child, anchorX, Horizontal);
    StretchBetweenInsets(child, anchorY, Vertical);
    FindAbsoluteSize(child, anchorX.availableSize);

    const Vector2 position{AnchoredStart(child, anchorX, Horizontal),
                           AnchoredStart(child, anchorY, Vertical)};
    Place(child, WithKnownHeight(child.item), position, changedNodes);
}

// Finds the width and height that neither the style nor the insets have set, and applies the limits.
void FlexContainer::FindAbsoluteSize(FlexNode& child, float availableWidth) {
    Item& item = child.item;
    const float ratio = child.style.aspectRatio;
    item.hasDefiniteHeight = item.size.y != OpenSize || ratio > 0;
    item.size.x = LimitOrFitWidth(child, item.size.x, availableWidth);
    if (item.size.y == OpenSize)
        item.size.y = ratio > 0 ? item.size.x / ratio : Height(child, WithOpenHeight(item));
    item.size.y = Limited(item, item.size.y, Vertical);
}

// `extent` is the size of the parent's padding box along the axis.
FlexContainer::Anchor FlexContainer::FindAnchor(const FlexNode& child, float extent, Axis axis) const {
    const float startInset = Resolve(Start(child.style.inset, axis), extent);
    const float endInset = Resolve(End(child.style.inset, axis), extent);
    const bool hasStart = startInset != OpenSize, hasEnd = endInset != OpenSize;

    Anchor anchor;
    anchor.isBetweenInsets = hasStart && hasEnd;
    if (hasStart) {
        anchor.position = startInset;
        anchor.alignment = 0;
    } else if (hasEnd) {
        anchor.position = extent - endInset;
        anchor.alignment = 1;
    } else {
        anchor.alignment = AlignmentAlong(axis, child.style, style);
        anchor.position = Start(node.padding, axis) + anchor.alignment * inner.Along(axis);
    }

    // LargestSizeAt measures up to the edge of the box, but an end inset has to stay free.
    float availableSize = LargestSizeAt(anchor.position, anchor.alignment, extent);
    if (anchor.isBetweenInsets) availableSize = std::max(0.f, availableSize - endInset);
    anchor.availableSize = availableSize - Sum(child.item.margin, axis);
    return anchor;
}

// A child without a size fills the space between two insets, unless its aspect ratio determines its size.
void FlexContainer::StretchBetweenInsets(FlexNode& child, const Anchor& anchor, Axis axis) {
    if (!anchor.isBetweenInsets) return;
    float& size = child.item.size.Along(axis);
    const bool isOtherSizeKnown = child.item.size.Along(Other(axis)) != OpenSize;
    const bool isSetByRatio = child.style.aspectRatio > 0 && isOtherSizeKnown;
    if (size == OpenSize && !isSetByRatio) size = anchor.availableSize;
}

// Where an absolute child starts in its parent's box.
float FlexContainer::AnchoredStart(const FlexNode& child, const Anchor& anchor, Axis axis) const {
    const Item& item = child.item;
    // In the padding box. With alignment 0, the child starts at the anchor, and with 1, it ends there.
    const float outerStart = anchor.position - anchor.alignment * OuterSize(item, axis);
    const float start = outerStart + Start(item.margin, axis) + Start(style.border, axis);
    const bool isStartAuto = Start(child.style.margin, axis).IsAuto();
    if (!anchor.isBetweenInsets || !isStartAuto) return start;

    // Automatic margins are still 0. Between the insets, they share what the child and its other margin leave
    // free.
    const float freeSpace = anchor.availableSize - item.size.Along(axis);
    const int autoMarginCount = AutoCount(child.style.margin, axis);
    // As in CSS, a child that's too wide starts at the left instead, but one that's too tall stays centered.
    const bool isCentered = autoMarginCount == 2;
    if (isCentered && axis == Horizontal && freeSpace <= 0) return start;
    return start + freeSpace / float(autoMarginCount);
}

Vector2 OnlyItemAlignment(const FlexStyle& child, const FlexStyle& parent) {
    return {AlignmentAlong(Horizontal, child, parent), AlignmentAlong(Vertical, child, parent)};
}

FlexNode::~FlexNode() {
    while (firstChild) firstChild->Remove();
    Remove();
}

void FlexNode::Insert(FlexNode& child, FlexNode* before) {
    if (before == &child) return; // it's already there
    child.Remove();
    FlexNode* const previousChild = before ? before->previous : lastChild;
    child.parent = this;
    Connect(previousChild, &child);
    Connect(&child, before);
    MarkDirty();
}

void FlexNode::Remove() {
    if (!parent) return;
    parent->MarkDirty();
    parent->Connect(previous, next);
    parent = nullptr;
    previous = nullptr;
    next = nullptr;
}

// Makes two children neighbors. Null stands for the end of the list on that side.
void FlexNode::Connect(FlexNode* child, FlexNode* nextChild) {
    if (child)
        child->next = nextChild;
    else
        firstChild = nextChild;
    if (nextChild)
        nextChild->previous = child;
    else
        lastChild = child;
}

bool FlexNode::SetStyle(const FlexStyle& newStyle) {
    if (style == newStyle) return false;
    style = newStyle;
    MarkDirty();
    if (parent) parent->MarkDirty();
    return true;
}

void FlexNode::MarkDirty() {
    isDirty = true;
    childrenToUpdate.clear(); // the next update checks all children of a dirty node
    // The next layout finds this node by way of its parents, so they're marked, too. The loop stops at a node
    // that's already marked, since its parents are as well. Only those of a hidden node may not be: layouts
    // skip hidden nodes, and SetStyle marks the parent once the node is shown.
    for (FlexNode* node = this; !node->needsUpdate; node = node->parent) {
        node->needsUpdate = true;
        if (!node->parent) return;
        if (!node->parent->isDirty) node->parent->childrenToUpdate.push_back(node);
    }
}

void Layout(FlexNode& root, float width, float height, std::vector<FlexNode*>& changedNodes) {
    FlexContainer::LayOut(root, {width, height}, changedNodes);
}
