#include "engine/canvas/CanvasLayout.h"

#include "engine/base/Maths.h"
#include "engine/canvas/CanvasImage.h"

#include <limits>

COMPONENT(CanvasRow)
COMPONENT(CanvasColumn)
COMPONENT(CanvasFlow)
COMPONENT(CanvasItem)
COMPONENT(CanvasFit)

void CanvasLayout::Fields(Archive& archive) { EACH_FIELD(archive, padding, align); }

void CanvasLayout::Enabled() {
    const Ref<Object> parent = GetObject()->Parent();
    const bool isInGroup = parent && parent->Get<CanvasLayout>(); // a group gives its children rectangles
    if (!isInGroup && !GetObject()->Get<CanvasRect>())
        GetObject()->Add<CanvasRect>()->SetAnchors({{0, 0}, {1, 1}}); // fills its parent
    // A group only moves a child whose place in it changes. But while this one was disabled, other code may
    // have moved its children, so it has to place all of them again.
    for (const Ref<Object>& child : GetObject()->Children())
        if (const Ref<CanvasRect> rect = child->Get<CanvasRect>()) rect->ForgetGroupPositions();
    Register();
}

void CanvasLayout::Disabled() { Unregister(); }

void CanvasLayout::Describe(Digest& digest) const {
    digest.Add(padding, align);
    const Object& object = *GetObject();
    for (size_t i = 0; i < object.ChildCount(); ++i)
        if (const Ref<Object> child = object.Child(i)) digest.Add(child.Get(), child->IsActiveSelf());
}

bool CanvasLayout::Ignores(const Object& child) {
    const Ref<CanvasItem> item = child.Get<CanvasItem>();
    return item && item->IsEnabled() && item->isIgnored;
}

void CanvasLayout::PrepareChildren() {
    for (const Ref<Object>& child : GetObject()->Children()) {
        if (!child->IsActiveSelf() || Ignores(*child)) continue;
        if (!child->Get<CanvasRect>()) AddFittingRectTo(*child);
        child->Get<CanvasRect>()->AnchorToUpperLeft();
    }
}

void CanvasLayout::AddFittingRectTo(Object& child) {
    const Ref<CanvasImage> image = child.Get<CanvasImage>();
    const Ref<CanvasRect> rect = child.Add<CanvasRect>();
    if (image) rect->SetSize(image->sprite.area.Size());
    // CanvasFit makes the child as large as its text or group. Without those, it stays as large as its
    // picture.
    const Ref<CanvasFit> fit = child.Add<CanvasFit>();
    fit->width = true;
    fit->height = true;
}

std::vector<CanvasLayout::Item> CanvasLayout::Items(bool vertical) const {
    std::vector<Item> items;
    for (const Ref<Object>& child : GetObject()->Children()) {
        const Ref<CanvasRect> rect = child->Get<CanvasRect>();
        if (!rect || !child->IsActiveSelf() || Ignores(*child)) continue;
        items.push_back({rect, HintFor(*rect, vertical)});
    }
    return items;
}

CanvasSizeHint CanvasLayout::HintFor(CanvasRect& child, bool vertical) const {
    if (ControlsSize(vertical)) return CanvasPass::SizeHintOf(child, vertical);
    const bool fitsContent = CanvasFit::Fits(*child.GetObject(), vertical);
    const float length =
        fitsContent ? CanvasPass::SizeHintOf(child, vertical).preferred : child.Size().Along(vertical);
    return {.min = length, .preferred = length};
}

Vector2 CanvasLayout::PaddingSize() const {
    return {padding.left + padding.right, padding.top + padding.bottom};
}

Vector2 CanvasLayout::AlignShare() const {
    const int column = int(align) % 3, row = int(align) / 3; // CanvasAlign lists them row by row
    return {float(column) / 2, float(row) / 2};
}

void CanvasLine::Fields(Archive& archive) {
    CanvasLayout::Fields(archive);
    EACH_FIELD(archive, spacing, isReversed);
    archive("controlsWidth", width.controlsSize);
    archive("controlsHeight", height.controlsSize);
    archive("expandsWidth", width.expands);
    archive("expandsHeight", height.expands);
}

void CanvasLine::Describe(Digest& digest) const {
    CanvasLayout::Describe(digest);
    digest.Add(spacing, width, height, isReversed);
}

std::vector<CanvasLayout::Item> CanvasLine::Items(bool vertical) const {
    auto items = CanvasLayout::Items(vertical);
    if (AxisOf(vertical).expands)
        for (Item& item : items) item.hint.flexible = std::max(item.hint.flexible, 1.f);
    if (isReversed) std::ranges::reverse(items);
    return items;
}

CanvasSizeHint CanvasLine::SizeHint(const CanvasRect&, bool vertical) const {
    const bool isAlongLine = vertical == isColumn;
    const auto items = Items(vertical);
    CanvasSizeHint total;
    for (const Item& item : items) {
        if (isAlongLine) {
            total.min += item.hint.min;
            total.preferred += item.hint.preferred;
            total.flexible += item.hint.flexible;
        } else {
            total.min = std::max(total.min, item.hint.min);
            total.preferred = std::max(total.preferred, item.hint.preferred);
            total.flexible = std::max(total.flexible, item.hint.flexible);
        }
    }
    float emptyLength = PaddingSize().Along(vertical);
    if (isAlongLine && !items.empty()) emptyLength += spacing * float(items.size() - 1);
    return {total.min + emptyLength, total.preferred + emptyLength, total.flexible};
}

void CanvasLine::Arrange(const CanvasRect& own, bool vertical) {
    const bool isAlongLine = vertical == isColumn;
    if (isAlongLine)
        ArrangeAlongLine(own);
    else
        ArrangeAcrossLine(own);
}

void CanvasLine::ArrangeAcrossLine(const CanvasRect& own) {
    const bool vertical = !isColumn;
    const float start = vertical ? padding.top : padding.left;
    const float innerLength = own.Size().Along(vertical) - PaddingSize().Along(vertical);
    for (const Item& item : Items(vertical)) PlaceItem(item, vertical, start, innerLength);
}

void CanvasLine::ArrangeAlongLine(const CanvasRect& own) {
    const bool vertical = isColumn;
    const CanvasSizeHint total = SizeHint(own, vertical);
    const float spareLength = own.Size().Along(vertical) - total.preferred;
    float start = vertical ? padding.top : padding.left;
    float preferredShare = 1; // 1: items keep their preferred length, 0: they shrink to their minimum
    float lengthPerShare = 0; // for items with a share of the remaining space

    if (spareLength < 0) { // all items shrink
        const float shrinkableLength = total.preferred - total.min;
        if (shrinkableLength > 0) preferredShare = std::max(0.f, 1 + spareLength / shrinkableLength);
    } else if (total.flexible > 0) { // flexible items grow
        lengthPerShare = spareLength / total.flexible;
    } else { // no item grows, so the line is aligned as a whole
        start += spareLength * AlignShare().Along(vertical);
    }

    for (const Item& item : Items(vertical)) {
        const float length =
            Lerp(item.hint.min, item.hint.preferred, preferredShare) + item.hint.flexible * lengthPerShare;
        PlaceItem(item, vertical, start, length);
        start += length + spacing;
    }
}

// Places an item in its own part of the group, which it doesn't always fill.
void CanvasLine::PlaceItem(const Item& item, bool vertical, float partStart, float partLength) const {
    const bool controlsSize = ControlsSize(vertical);
    // Inside a group, a CanvasFit leaves its object's size to the group.
    if (controlsSize || CanvasFit::Fits(*item.rect->GetObject(), vertical)) {
        const bool canGrow = controlsSize && item.hint.flexible > 0;
        const float wantedLength = canGrow ? partLength : std::min(partLength, item.hint.preferred);
        item.rect->StretchTo(vertical, std::max(wantedLength, item.hint.min));
    }
    const float spareLength = partLength - item.rect->Size().Along(vertical);
    item.rect->PlaceEdge(vertical, partStart + spareLength * AlignShare().Along(vertical));
}

void CanvasFlow::Fields(Archive& archive) {
    CanvasLayout::Fields(archive);
    EACH_FIELD(archive, spacing, perRow, isBalanced);
}

void CanvasFlow::Describe(Digest& digest) const {
    CanvasLayout::Describe(digest);
    digest.Add(spacing, perRow, isBalanced);
}

std::vector<CanvasFlow::Row> CanvasFlow::Rows(float width) const {
    const std::vector<Item> items = Items(Horizontal);
    auto rows = FillRows(items, width);
    if (!isBalanced || perRow > 0 || rows.size() < 2) return rows;
    // To even out the rows, finds the narrowest width that needs no extra row.
    float tooNarrow = 0, wideEnough = width;
    while (wideEnough - tooNarrow > 1) {
        const float middle = (tooNarrow + wideEnough) / 2;
        if (FillRows(items, middle).size() > rows.size())
            tooNarrow = middle;
        else
            wideEnough = middle;
    }
    return FillRows(items, wideEnough);
}

std::vector<CanvasFlow::Row> CanvasFlow::FillRows(const std::vector<Item>& items, float width) const {
    std::vector<Row> rows;
    for (const Item& item : items) {
        const Vector2 size = item.rect->Size();
        if (rows.empty() || IsFull(rows.back(), size.x, width)) rows.emplace_back();
        Row& row = rows.back();
        if (!row.items.empty()) row.size.x += spacing.x;
        row.size.x += size.x;
        row.size.y = std::max(row.size.y, size.y);
        row.items.push_back(item.rect);
    }
    return rows;
}

bool CanvasFlow::IsFull(const Row& row, float nextWidth, float width) const {
    if (perRow > 0) return int(row.items.size()) >= perRow;
    return row.size.x + spacing.x + nextWidth > width;
}

CanvasSizeHint CanvasFlow::SizeHint(const CanvasRect& own, bool vertical) const {
    const float infinity = std::numeric_limits<float>::infinity();
    // The preferred height is that of the rows at its current width. The preferred width is that of rows that
    // never wrap, except after `perRow` items.
    const float width = vertical ? own.Size().x - PaddingSize().x : infinity;
    Vector2 size;
    for (const Row& row : Rows(width)) {
        size.x = std::max(size.x, row.size.x);
        if (size.y > 0) size.y += spacing.y; // between this row and the one above
        size.y += row.size.y;
    }
    return {.preferred = size.Along(vertical) + PaddingSize().Along(vertical)};
}

float CanvasFlow::LongestRow() const {
    const float width = GetObject()->Get<CanvasRect>()->Size().x - PaddingSize().x;
    float longest = 0;
    for (const Row& row : Rows(width)) longest = std::max(longest, row.size.x);
    return longest + PaddingSize().x;
}

void CanvasFlow::Arrange(const CanvasRect& own, bool vertical) {
    for (const Item& item : Items(vertical))
        if (CanvasFit::Fits(*item.rect->GetObject(), vertical))
            item.rect->StretchTo(vertical, item.hint.preferred);
    if (vertical) PlaceRows(own); // by now, all widths are known, and so are the row breaks
}

void CanvasFlow::PlaceRows(const CanvasRect& own) const {
    const Vector2 innerSize = own.Size() - PaddingSize(), alignShare = AlignShare();
    const auto rows = Rows(innerSize.x);
    float height = spacing.y * (float(rows.size()) - 1);
    for (const Row& row : rows) height += row.size.y;
    float top = padding.top + std::max(0.f, innerSize.y - height) * alignShare.y;
    for (const Row& row : rows) {
        const float left = padding.left + (innerSize.x - row.size.x) * alignShare.x;
        PlaceRow(row, left, top);
        top += row.size.y + spacing.y;
    }
}

void CanvasFlow::PlaceRow(const Row& row, float left, float top) const {
    for (const Ref<CanvasRect>& item : row.items) {
        const float spareHeight = row.size.y - item->Size().y;
        item->PlaceEdge(Horizontal, left);
        item->PlaceEdge(Vertical, top + spareHeight * AlignShare().y);
        left += item->Size().x + spacing.x;
    }
}

void CanvasItem::Fields(Archive& archive) {
    EACH_FIELD(archive, minSize, preferredSize, flexible, isIgnored);
}

void CanvasItem::Describe(Digest& digest) const { digest.Add(minSize, preferredSize, flexible, isIgnored); }

// While its CanvasItem is disabled, the object requests its own size again.
void CanvasItem::Disabled() {
    Unregister();
    if (const Ref<CanvasRect> rect = GetObject()->Get<CanvasRect>()) rect->MarkForLayout();
}

void CanvasFit::Fields(Archive& archive) { EACH_FIELD(archive, width, height); }

bool CanvasFit::Fits(const Object& object, bool vertical) {
    const Ref<CanvasFit> fit = object.Get<CanvasFit>();
    return fit && fit->IsEnabled() && (vertical ? fit->height : fit->width);
}
