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
        if (overflows || count == 1) return {};
        return {.gap = freeSpace / float(count - 1)};
    case FlexAlign::SpaceAround:
    case FlexAlign::SpaceEvenly: {
        // Overflowing items start at the left or top, even if their order is reversed.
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
float SpaceAt(float position, float alignment, float extent) {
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
    static Items ItemsOf(FlexNode& line) { return {&line, line.item.nextLine}; }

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
        return {.width = item.size.x, .minHeight = item.min.y, .maxHeight = item.max.y, .edges = item.edges};
    }
    static Constraints WithKnownHeight(const Item& item) {
        return {.width = item.size.x,
                .minHeight = item.size.y,
                .maxHeight = item.size.y,
                .edges = item.edges,
                .hasDefiniteHeight = item.hasDefiniteHeight};
    }

    static bool Update(FlexNode& node, bool isParentDirty, Nodes& nodesToRearrange);
    static void UpdateChild(FlexNode& child, Nodes& nodesToRearrange);
    static bool HasSameSizes(FlexNode& node, const CachedSizes& previous);
    static void ResolveStyle(FlexNode& child, const FlexStyle& parent, Vector2 percentBase);
    static float ContentWidth(FlexNode& node, WidthKind kind, float height);
    static float MeasureContentWidth(FlexNode& node, WidthKind kind, float height);
    static float OwnContentWidth(FlexNode& node, WidthKind kind);
    static float PreferredWidth(FlexNode& child, const FlexStyle& parent, WidthKind kind, float parentHeight);
    static float WidthInRow(const FlexNode& child, float preferredWidth);
    static float ColumnsWidth(FlexNode& node, float height);
    static float AutoWidth(FlexNode& child, WidthKind kind);
    static float FitWidth(FlexNode& child, float available);
    static float FindWidth(FlexNode& child, float available);
    static float Height(FlexNode& node, const Constraints& constraints);
    static void Place(FlexNode& node, const Constraints& constraints, Vector2 position, Nodes& changedNodes);
    static float Rearrange(FlexNode& node, Nodes& changedNodes);

    FlexContainer(FlexNode& node_, const Constraints& constraints_)
        : node(node_), constraints(constraints_) {}
    float Arrange(Nodes* changedNodes);
    float OwnContentHeight() const;
    void ArrangeItems(Nodes* changedNodes);

    void FindBaseSizes() const;
    void FindKnownCrossSize(FlexNode& child) const;
    void FindBaseSize(FlexNode& child) const;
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
    Anchor FindAnchor(const FlexNode& child, float extent, Axis axis) const;
    static void FillBetweenInsets(FlexNode& child, const Anchor& anchor, Axis axis);
    float AnchoredStart(const FlexNode& child, const Anchor& anchor, Axis axis) const;

    FlexNode& node;
    const Constraints& constraints;
    const FlexStyle& style = node.style;
    const bool isColumn = !IsRow(style), wraps = Wraps(style);
    const Axis mainAxis = MainAxis(style), crossAxis = Other(mainAxis);
    FlexNode* const firstItem = Items::FirstInFlow(node.firstChild);
    // Inner sizes, excluding padding and borders.
    const float minHeight = std::max(0.f, constraints.minHeight - constraints.edges.y);
    const float maxHeight = std::max(0.f, constraints.maxHeight - constraints.edges.y);
    Vector2 inner{std::max(0.f, constraints.width - constraints.edges.x),
                  minHeight == maxHeight ? minHeight : OpenSize};
    const Vector2 percentBase{inner.x, constraints.hasDefiniteHeight ? inner.y : OpenSize};
    int lineCount = 0;
    float longestLine = 0, totalThickness = 0; // of all lines
};

// Finds out what a change affects, from the innermost changed nodes up. If a node still gives its parent the
// same sizes as before, only its own items are rearranged. Returns whether the parent needs to rearrange its
// items too.
bool FlexContainer::Update(FlexNode& node, bool isParentDirty, Nodes& nodesToRearrange) {
    node.needsUpdate = false;
    if (node.isDirty) { // then it has no list of the children to update
        for (FlexNode* child = node.firstChild; child; child = child->next)
            UpdateChild(*child, nodesToRearrange);
    } else {
        for (FlexNode* child : std::exchange(node.childrenToUpdate, {}))
            UpdateChild(*child, nodesToRearrange);
    }
    const bool isAffected = node.isDirty; // it has changed, or one of its children affects it
    if (!isAffected) return false;

    node.isDirty = false;
    node.needsRearranging = true;
    const CachedSizes previous = std::exchange(node.cached, {});
    if (isParentDirty) return true; // it measures this node again anyway
    if (!HasSameSizes(node, previous)) return true;
    nodesToRearrange.push_back(&node);
    return false;
}

// Also marks the parent as dirty if the child's change affects it.
void FlexContainer::UpdateChild(FlexNode& child, Nodes& nodesToRearrange) {
    if (!child.needsUpdate || child.style.IsHidden()) return;
    FlexNode& parent = *child.parent;
    const bool affectsParent = Update(child, parent.isDirty, nodesToRearrange);
    if (affectsParent) parent.isDirty = true;
}

// Measures a changed node as its parent did before, and returns whether all results are the same.
bool FlexContainer::HasSameSizes(FlexNode& node, const CachedSizes& previous) {
    const bool areAllKnown = !previous.hasDroppedHeights && !previous.widthsDependOnHeight;
    if (!areAllKnown || !node.arrangedFor.AreSet()) return false;

    auto isSameWidth = [&](WidthKind kind, float width) {
        const bool wasUsed = width != OpenSize;
        return !wasUsed || ContentWidth(node, kind, previous.heightForWidths) == width;
    };
    if (!isSameWidth(WidthKind::Natural, previous.naturalWidth)) return false;
    if (!isSameWidth(WidthKind::Narrowest, previous.narrowestWidth)) return false;
    if (node.cached.widthsDependOnHeight) return false;

    // Oldest first, so that they're cached in the same order again.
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
    item.edges = {Sum(item.padding, Horizontal) + Sum(style.border, Horizontal),
                  Sum(item.padding, Vertical) + Sum(style.border, Vertical)};
    item.size = {Resolve(style.width, percentBase.x), Resolve(style.height, percentBase.y)};
    item.min = {std::max(item.edges.x, ResolveOrZero(style.minWidth, percentBase.x)),
                std::max(item.edges.y, ResolveOrZero(style.minHeight, percentBase.y))};
    item.max = {Resolve(style.maxWidth, percentBase.x), Resolve(style.maxHeight, percentBase.y)};
    item.hasDefiniteHeight = item.size.y != OpenSize;

    const Axis crossAxis = Other(MainAxis(parent));
    const Length crossSize = crossAxis == Vertical ? style.height : style.width;
    const bool isCrossSizeOpen = crossSize.IsAuto() && AutoCount(style.margin, crossAxis) == 0;
    item.isStretched = isCrossSizeOpen && AlignOf(style, parent) == FlexAlign::Stretch;
    item.fillsContainer = item.isStretched && !Wraps(parent);
}

// The width of a node's content. `height` is the inner height, if it's definite; it matters where aspect
// ratios turn heights into widths.
float FlexContainer::ContentWidth(FlexNode& node, WidthKind kind, float height) {
    CachedSizes& cached = node.cached;
    const bool areOutdated = cached.widthsDependOnHeight && cached.heightForWidths != height;
    if (areOutdated) {
        cached.naturalWidth = OpenSize;
        cached.narrowestWidth = OpenSize;
    }
    cached.heightForWidths = height;
    float& width = kind == WidthKind::Natural ? cached.naturalWidth : cached.narrowestWidth;
    if (width == OpenSize) width = MeasureContentWidth(node, kind, height);
    return width;
}

float FlexContainer::MeasureContentWidth(FlexNode& node, WidthKind kind, float height) {
    const bool isNatural = kind == WidthKind::Natural;
    FlexNode* const firstItem = Items::FirstInFlow(node.firstChild);
    if (node.measure && !firstItem) return OwnContentWidth(node, kind);
    if (isNatural && WrapsColumns(node.style)) return ColumnsWidth(node, height);

    float widestItem = 0, totalWidth = 0;
    for (FlexNode& child : Items{firstItem}) {
        const float preferredWidth = PreferredWidth(child, node.style, kind, height);
        const float margins = Sum(child.item.margin, Horizontal);
        widestItem = std::max(widestItem, Limited(child.item, preferredWidth, Horizontal) + margins);
        totalWidth += WidthInRow(child, preferredWidth) + margins;
        if (child.style.aspectRatio > 0 || child.cached.widthsDependOnHeight)
            node.cached.widthsDependOnHeight = true;
    }
    if (!IsRow(node.style)) return widestItem;
    if (!Wraps(node.style)) return totalWidth;
    if (!isNatural) return widestItem; // with a line for each item
    if (totalWidth >= widestItem) return totalWidth;
    // With negative margins, the total may be less than a single item needs.
    return std::max(totalWidth, ContentWidth(node, WidthKind::Narrowest, height));
}

float FlexContainer::OwnContentWidth(FlexNode& node, WidthKind kind) {
    if (kind == WidthKind::Narrowest) return RoundUp(node.measure(node.owner, 0).x);
    const Vector2 naturalSize = node.measure(node.owner, OpenSize);
    node.naturalHeight = naturalSize.y; // saves measuring it again for the height
    return RoundUp(naturalSize.x);
}

// Resolves an item's style and returns the width it asks for, before any limits.
float FlexContainer::PreferredWidth(FlexNode& child, const FlexStyle& parent, WidthKind kind,
                                    float parentHeight) {
    ResolveStyle(child, parent, {OpenSize, parentHeight});
    Item& item = child.item;
    // An aspect ratio may turn its height into a width.
    const bool fillsHeight = IsRow(parent) && item.fillsContainer;
    if (fillsHeight && parentHeight != OpenSize) item.size.y = parentHeight - Sum(item.margin, Vertical);
    return item.size.x == OpenSize ? AutoWidth(child, kind) : item.size.x;
}

// An item that can't grow or shrink from its base size counts at that size.
float FlexContainer::WidthInRow(const FlexNode& child, float preferredWidth) {
    const Item& item = child.item;
    const float width = Limited(item, preferredWidth, Horizontal);
    const float basis = Resolve(child.style.flexBasis, OpenSize);
    const float baseWidth = basis == OpenSize ? preferredWidth : std::max(basis, item.edges.x);
    const bool cannotGrow = width > baseWidth && child.style.flexGrow == 0;
    const bool cannotShrink = width < baseWidth && child.style.flexShrink == 0;
    return cannotGrow || cannotShrink ? Limited(item, baseWidth, Horizontal) : width;
}

// Wrapped columns are side by side, and the height determines how many there are.
float FlexContainer::ColumnsWidth(FlexNode& node, float height) {
    node.cached.widthsDependOnHeight = true;
    Constraints constraints = WithOpenHeight(node.item);
    constraints.width = OpenSize;
    if (height != OpenSize) {
        constraints.minHeight = height + constraints.edges.y;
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
        innerHeight = height - item.edges.y;
    }
    const float width = ContentWidth(child, kind, innerHeight) + item.edges.x;
    return ratio > 0 ? Limit(width, item.min.y * ratio, item.max.y * ratio) : width;
}

// As wide as the content, but no wider than the available width if the content can be narrower.
float FlexContainer::FitWidth(FlexNode& child, float available) {
    float width = AutoWidth(child, WidthKind::Natural);
    if (width > available) width = std::max(available, AutoWidth(child, WidthKind::Narrowest));
    return Limited(child.item, width, Horizontal);
}

// The width that's already known, or one that fits its content.
float FlexContainer::FindWidth(FlexNode& child, float available) {
    const float width = child.item.size.x;
    return width == OpenSize ? FitWidth(child, available) : Limited(child.item, width, Horizontal);
}

float FlexContainer::Height(FlexNode& node, const Constraints& constraints) {
    if (constraints.minHeight == constraints.maxHeight) return constraints.minHeight;
    auto& heights = node.cached.heights;
    for (const FlexNode::KnownHeight& known : heights)
        if (known.constraints == constraints) return known.height;

    const float height = FlexContainer(node, constraints).Arrange(nullptr);
    const bool isCacheFull = heights.back().constraints.AreSet();
    if (isCacheFull) node.cached.hasDroppedHeights = true;
    std::move_backward(heights.begin(), heights.end() - 1, heights.end()); // the oldest one drops out
    heights.front() = {constraints, height};
    return height;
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
    return FlexContainer(node, node.arrangedFor).Arrange(&changedNodes);
}

void FlexContainer::LayOut(FlexNode& root, Vector2 available, Nodes& changedNodes) {
    if (root.style.IsHidden()) return;
    Nodes nodesToRearrange;          // deepest first
    const bool isParentDirty = true; // the root is placed again in any case
    Update(root, isParentDirty, nodesToRearrange);

    // The root fills the available size unless its style says otherwise.
    const FlexStyle noParent;
    ResolveStyle(root, noParent, available);
    Item& item = root.item;
    if (item.size.x == OpenSize) item.size.x = available.x;
    item.size.x = FindWidth(root, available.x);
    if (item.size.y == OpenSize) item.size.y = available.y;
    item.size.y = Limited(item, item.size.y, Vertical);
    item.hasDefiniteHeight = item.size.y != OpenSize;
    const Constraints constraints = item.hasDefiniteHeight ? WithKnownHeight(item) : WithOpenHeight(item);
    const Vector2 position{0, 0};
    Place(root, constraints, position, changedNodes);

    // A parent may have arranged some of these in the meantime.
    for (FlexNode* node : nodesToRearrange | std::views::reverse)
        if (node->needsRearranging) Rearrange(*node, changedNodes);
}

// Places everything in the node and returns its height. If `changedNodes` is null, it only finds the height.
float FlexContainer::Arrange(Nodes* changedNodes) {
    const bool hasOwnContent = node.measure && !firstItem;
    if (!hasOwnContent)
        ArrangeItems(changedNodes);
    else if (inner.y == OpenSize)
        inner.y = Limit(OwnContentHeight(), minHeight, maxHeight);

    if (changedNodes) {
        for (FlexNode* child = node.firstChild; child; child = child->next)
            if (child->style.IsAbsolute() && !child->style.IsHidden()) PlaceAbsolute(*child, *changedNodes);
    }
    return inner.y + constraints.edges.y;
}

float FlexContainer::OwnContentHeight() const {
    const bool hasNaturalWidth = inner.x >= node.cached.naturalWidth;
    return hasNaturalWidth ? node.naturalHeight : node.measure(node.owner, inner.x).y;
}

void FlexContainer::ArrangeItems(Nodes* changedNodes) {
    FindBaseSizes();
    BreakLines();
    if (isColumn) {
        inner.y = Limit(longestLine, minHeight, maxHeight);
        if (!changedNodes) return; // the remaining steps don't affect a column's height
    }
    for (FlexNode* line = firstItem; line; line = line->item.nextLine) Flex(ItemsOf(*line));
    FindCrossSizes();
    if (!isColumn) inner.y = Limit(totalThickness, minHeight, maxHeight);
    if (changedNodes) PlaceLines(*changedNodes);
}

// Finds each item's preferred size along the main axis.
void FlexContainer::FindBaseSizes() const {
    for (FlexNode& child : Items{firstItem}) {
        ResolveStyle(child, style, percentBase);
        FindKnownCrossSize(child);
        FindBaseSize(child);
    }
}

// Heights depend on widths, so a column's items get their widths first. In a row, an item's height is only
// known yet if it fills a container with a definite height.
void FlexContainer::FindKnownCrossSize(FlexNode& child) const {
    Item& item = child.item;
    if (isColumn) {
        const float available = inner.x - Sum(item.margin, Horizontal);
        if (item.fillsContainer) item.size.x = available;
        item.size.x = FindWidth(child, available);
    } else if (item.fillsContainer && percentBase.y != OpenSize) {
        item.size.y = Limited(item, percentBase.y - Sum(item.margin, Vertical), Vertical);
        item.hasDefiniteHeight = true;
    }
}

void FlexContainer::FindBaseSize(FlexNode& child) const {
    Item& item = child.item;
    const Length basis = child.style.flexBasis;
    float baseSize = basis.IsAuto() ? item.size.Along(mainAxis) : Resolve(basis, percentBase.Along(mainAxis));
    if (isColumn) {
        // In a column of definite height, items have one as well, even if they grow or shrink.
        const bool isParentDefinite = percentBase.y != OpenSize;
        const bool isSetByStyle = baseSize != OpenSize || child.style.aspectRatio > 0;
        item.hasDefiniteHeight = isParentDefinite || isSetByStyle;
    }
    if (baseSize == OpenSize) baseSize = isColumn ? AutoHeight(child) : AutoWidth(child, WidthKind::Natural);
    item.baseSize = std::max(baseSize, item.edges.Along(mainAxis));
    item.size.Along(mainAxis) = Limited(item, item.baseSize, mainAxis);
}

// The height of a column's item if its style doesn't set one, before any limits.
float FlexContainer::AutoHeight(FlexNode& child) {
    const Item& item = child.item;
    if (child.style.aspectRatio > 0) return item.size.x / child.style.aspectRatio;
    Constraints constraints = WithOpenHeight(item);
    constraints.minHeight = 0;
    if (!WrapsColumns(child.style)) constraints.maxHeight = OpenSize; // wrapped columns break there
    return Height(child, constraints);
}

void FlexContainer::BreakLines() {
    for (FlexNode* line = firstItem; line; line = line->item.nextLine) {
        const float length = FillLine(*line);
        longestLine = std::max(longestLine, length);
        lineCount++;
    }
}

// Finds out how many items fit into a line, notes where the next one starts, and returns this one's length.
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
    if (length == available) return; // always the case for a column as tall as its content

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
        FreezeItemsAtLimits(line);
    }
}

// Of the items that can still grow or shrink.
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
    const float shrinkableSize = child.item.baseSize - child.item.edges.Along(mainAxis);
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

// Puts items that are too small or too large at their limits. If that makes the line longer, there's less
// space to share, and items that were too large may no longer be. So only those that were too small are
// frozen. If it makes the line shorter, it's the other way round.
void FlexContainer::FreezeItemsAtLimits(Items line) const {
    float totalChange = 0; // in the line's length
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
            item.isFrozen = limitedSize > size;
        else if (totalChange < 0)
            item.isFrozen = limitedSize < size;
        else
            item.isFrozen = true;
        item.size.Along(mainAxis) = limitedSize;
    }
}

void FlexContainer::FindCrossSizes() {
    const bool hasKnownHeight = !isColumn && inner.y != OpenSize;
    for (FlexNode* line = firstItem; line; line = line->item.nextLine) {
        float thickness = 0;
        for (FlexNode& child : ItemsOf(*line)) {
            if (hasKnownHeight && child.item.fillsContainer) continue; // PlaceLine stretches it
            if (isColumn)
                UpdateWidthInColumn(child);
            else
                FindHeightInRow(child);
            thickness = std::max(thickness, OuterSize(child.item, crossAxis));
        }
        // A single line is as large as the container.
        if (!wraps) thickness = isColumn ? inner.x : Limit(thickness, minHeight, maxHeight);
        line->item.lineThickness = thickness;
        totalThickness += thickness;
    }
}

// A width that depends on the height can only be found once the column's items have their heights.
void FlexContainer::UpdateWidthInColumn(FlexNode& child) const {
    Item& item = child.item;
    if (item.fillsContainer || !child.style.width.IsAuto()) return;
    const bool hasRatio = child.style.aspectRatio > 0;
    const bool doesContentDependOnHeight = child.cached.widthsDependOnHeight && item.hasDefiniteHeight;
    if (hasRatio || doesContentDependOnHeight)
        item.size.x = FitWidth(child, inner.x - Sum(item.margin, Horizontal));
}

void FlexContainer::FindHeightInRow(FlexNode& child) {
    Item& item = child.item;
    const float ratio = child.style.aspectRatio;
    if (item.size.y != OpenSize) {
        item.size.y = Limited(item, item.size.y, Vertical);
    } else if (ratio > 0) {
        item.size.y = Limited(item, item.size.x / ratio, Vertical);
        item.hasDefiniteHeight = true;
    } else {
        item.size.y = Height(child, WithOpenHeight(item));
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
    for (FlexNode* line = firstItem; line; line = line->item.nextLine) {
        const float thickness = line->item.lineThickness + extraThickness;
        const float lineStart = isReversed ? available - offset - thickness : offset;
        PlaceLine(ItemsOf(*line), lineStart, thickness, changedNodes);
        offset += thickness + distribution.gap;
    }
}

// Along the main axis. Automatic margins take all free space, if there are any.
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

        float startMargin = Start(item.margin, mainAxis), endMargin = End(item.margin, mainAxis);
        if (Start(child.style.margin, mainAxis).IsAuto()) startMargin = distribution.autoMargin;
        if (End(child.style.margin, mainAxis).IsAuto()) endMargin = distribution.autoMargin;
        const float outerLength = startMargin + item.size.Along(mainAxis) + endMargin;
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
    // In a row, a height that isn't definite still depends on the content.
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
    const Vector2 paddingBoxSize{constraints.width - Sum(style.border, Horizontal),
                                 inner.y + constraints.edges.y - Sum(style.border, Vertical)};
    ResolveStyle(child, style, paddingBoxSize);
    const Anchor anchorX = FindAnchor(child, paddingBoxSize.x, Horizontal);
    const Anchor anchorY = FindAnchor(child, paddingBoxSize.y, Vertical);
    FillBetweenInsets(child, anchorX, Horizontal);
    FillBetweenInsets(child, anchorY, Vertical);

    Item& item = child.item;
    const float ratio = child.style.aspectRatio;
    item.hasDefiniteHeight = item.size.y != OpenSize || ratio > 0;
    item.size.x = FindWidth(child, anchorX.availableSize);
    if (item.size.y == OpenSize)
        item.size.y = ratio > 0 ? item.size.x / ratio : Height(child, WithOpenHeight(item));
    item.size.y = Limited(item, item.size.y, Vertical);

    const Vector2 position{AnchoredStart(child, anchorX, Horizontal),
                           AnchoredStart(child, anchorY, Vertical)};
    Place(child, WithKnownHeight(item), position, changedNodes);
}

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

    float space = SpaceAt(anchor.position, anchor.alignment, extent);
    if (anchor.isBetweenInsets) space = std::max(0.f, space - endInset);
    anchor.availableSize = space - Sum(child.item.margin, axis);
    return anchor;
}

// A child fills the space between two insets unless its aspect ratio determines that side.
void FlexContainer::FillBetweenInsets(FlexNode& child, const Anchor& anchor, Axis axis) {
    if (!anchor.isBetweenInsets) return;
    float& size = child.item.size.Along(axis);
    const bool isOtherSizeKnown = child.item.size.Along(Other(axis)) != OpenSize;
    const bool isSetByRatio = child.style.aspectRatio > 0 && isOtherSizeKnown;
    if (size == OpenSize && !isSetByRatio) size = anchor.availableSize;
}

// Where an absolute child starts in its parent's box.
float FlexContainer::AnchoredStart(const FlexNode& child, const Anchor& anchor, Axis axis) const {
    const Item& item = child.item;
    const float outerStart = anchor.position - anchor.alignment * OuterSize(item, axis); // in the padding box
    const float start = outerStart + Start(item.margin, axis) + Start(style.border, axis);
    const bool isStartAuto = Start(child.style.margin, axis).IsAuto();
    if (!anchor.isBetweenInsets || !isStartAuto) return start;

    // Automatic margins share what's left between the insets. A child that's too wide starts at the left.
    const float freeSpace = anchor.availableSize - item.size.Along(axis);
    const int autoMarginCount = AutoCount(child.style.margin, axis);
    if (axis == Horizontal && autoMarginCount == 2 && freeSpace <= 0) return start;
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
    childrenToUpdate.clear();
    // Marks the parents too, up to one that's already marked: then the rest are as well. A hidden element can
    // be marked while its parents aren't, but SetStyle marks them once it's shown.
    for (FlexNode* node = this; !node->needsUpdate; node = node->parent) {
        node->needsUpdate = true;
        if (!node->parent) return;
        if (!node->parent->isDirty) node->parent->childrenToUpdate.push_back(node);
    }
}

void Layout(FlexNode& root, float width, float height, std::vector<FlexNode*>& changedNodes) {
    FlexContainer::LayOut(root, {width, height}, changedNodes);
}
