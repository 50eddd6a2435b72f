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

// Re-enabling it puts everything back in place.
void CanvasLayout::Enabled() {
    const Ref<Object> parent = GetObject()->Parent();
    if (!GetObject()->Get<CanvasRect>() && !(parent && parent->Get<CanvasLayout>()))
        GetObject()->Add<CanvasRect>()->SetAnchors({{0, 0}, {1, 1}});
    for (const Ref<Object>& child : GetObject()->Children())
        if (const Ref<CanvasRect> rect = child->Get<CanvasRect>())
            rect->places[false] = rect->places[true] = {};
    Join();
}

void CanvasLayout::Disabled() { Leave(); }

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

void CanvasLayout::TakeIn() {
    for (const Ref<Object>& child : GetObject()->Children()) {
        if (!child->IsActiveSelf() || Ignores(*child)) continue;
        if (!child->Get<CanvasRect>()) {
            const Ref<CanvasImage> image = child->Get<CanvasImage>();
            const Ref<CanvasRect> rect = child->Add<CanvasRect>();
            if (image) rect->SetSize(image->sprite.area.Size());
            const Ref<CanvasFit> fit = child->Add<CanvasFit>();
            fit->width = fit->height = true;
        }
        child->Get<CanvasRect>()->PutInGroup();
    }
}

std::vector<CanvasLayout::Item> CanvasLayout::Items(bool vertical, bool controlsSize) const {
    std::vector<Item> items;
    for (const Ref<Object>& child : GetObject()->Children()) {
        const Ref<CanvasRect> rect = child->Get<CanvasRect>();
        if (!rect || !child->IsActiveSelf() || Ignores(*child)) continue;
        if (controlsSize || CanvasFit::Fits(*child, vertical)) {
            const CanvasSizeHint& hint = CanvasPass::SizeHintOf(*rect, vertical);
            items.push_back({rect, controlsSize ? hint : CanvasSizeHint{hint.preferred, hint.preferred, 0}});
        } else {
            const float length = rect->Size().Along(vertical);
            items.push_back({rect, {length, length, 0}});
        }
    }
    return items;
}

float CanvasLayout::PaddingAlong(bool vertical) const {
    return vertical ? padding.top + padding.bottom : padding.left + padding.right;
}

float CanvasLayout::AlignShare(bool vertical) const {
    return float(vertical ? int(align) / 3 : int(align) % 3) / 2;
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
    const Axis& axis = vertical ? height : width;
    auto items = CanvasLayout::Items(vertical, axis.controlsSize);
    if (axis.expands)
        for (Item& item : items) item.hint.flexible = std::max(item.hint.flexible, 1.f);
    if (isReversed) std::ranges::reverse(items);
    return items;
}

CanvasSizeHint CanvasLine::SizeHint(const CanvasRect&, bool vertical) const {
    CanvasSizeHint all;
    const auto items = Items(vertical);
    for (const Item& item : items)
        if (vertical == isColumn)
            all = {all.min + item.hint.min, all.preferred + item.hint.preferred,
                   all.flexible + item.hint.flexible};
        else
            all = {std::max(all.min, item.hint.min), std::max(all.preferred, item.hint.preferred),
                   std::max(all.flexible, item.hint.flexible)};
    float taken = PaddingAlong(vertical);
    if (vertical == isColumn && !items.empty()) taken += spacing * float(items.size() - 1);
    return {all.min + taken, all.preferred + taken, all.flexible};
}

void CanvasLine::Arrange(const CanvasRect& own, bool vertical) {
    const bool controlsSize = (vertical ? height : width).controlsSize;
    const Vector2 size = own.Size();
    const float start = vertical ? padding.top : padding.left, alignShare = AlignShare(vertical);
    const float room = size.Along(vertical) - PaddingAlong(vertical);

    // Places an item in its own space.
    const auto put = [&](const Item& item, float from, float length) {
        if (controlsSize || CanvasFit::Fits(*item.rect->GetObject(), vertical)) {
            const float most = item.hint.flexible > 0 && controlsSize ? length : item.hint.preferred;
            item.rect->Stretch(vertical, std::clamp(length, item.hint.min, std::max(most, item.hint.min)));
        }
        const Vector2 has = item.rect->Size();
        item.rect->Place(vertical, from + (length - has.Along(vertical)) * alignShare);
    };

    const auto items = Items(vertical);
    if (vertical != isColumn) {
        for (const Item& item : items) put(item, start, room);
        return;
    }
    const CanvasSizeHint all = SizeHint(own, vertical);
    const float left = size.Along(vertical) - all.preferred;
    const float shrinks = all.preferred - all.min;
    const float kept = left >= 0 ? 1 : shrinks > 0 ? std::max(0.f, 1 + left / shrinks) : 1;
    const float share = left > 0 && all.flexible > 0 ? left / all.flexible : 0;
    float from = start + (left > 0 && all.flexible == 0 ? left * alignShare : 0);
    for (const Item& item : items) {
        const float length = Lerp(item.hint.min, item.hint.preferred, kept) + item.hint.flexible * share;
        put(item, from, length);
        from += length + spacing;
    }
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
    const std::vector<Item> all = Items(false, false);
    auto rows = Fill(all, width);
    if (!isBalanced || perRow > 0 || rows.size() < 2) return rows;
    // The narrowest width that needs no extra row.
    float tooNarrow = 0, wideEnough = width;
    while (wideEnough - tooNarrow > 1) {
        const float between = (tooNarrow + wideEnough) / 2;
        (Fill(all, between).size() > rows.size() ? tooNarrow : wideEnough) = between;
    }
    return Fill(all, wideEnough);
}

std::vector<CanvasFlow::Row> CanvasFlow::Fill(const std::vector<Item>& all, float width) const {
    std::vector<Row> rows;
    for (const Item& item : all) {
        const Vector2 size = item.rect->Size();
        const bool isFull = rows.empty() || (perRow > 0 ? int(rows.back().items.size()) >= perRow
                                                        : rows.back().size.x + spacing.x + size.x > width);
        if (isFull) rows.emplace_back();
        Row& row = rows.back();
        row.size = {row.size.x + (row.items.empty() ? 0 : spacing.x) + size.x, std::max(row.size.y, size.y)};
        row.items.push_back(item.rect);
    }
    return rows;
}

CanvasSizeHint CanvasFlow::SizeHint(const CanvasRect& own, bool vertical) const {
    const float room = vertical ? own.Size().x - PaddingAlong(false) : std::numeric_limits<float>::infinity();
    Vector2 size;
    for (const Row& row : Rows(room))
        size = {std::max(size.x, row.size.x), size.y + (size.y > 0 ? spacing.y : 0) + row.size.y};
    return {.preferred = size.Along(vertical) + PaddingAlong(vertical)};
}

float CanvasFlow::LongestRow() const {
    float longest = 0;
    for (const Row& row : Rows(GetObject()->Get<CanvasRect>()->Size().x - PaddingAlong(false)))
        longest = std::max(longest, row.size.x);
    return longest + PaddingAlong(false);
}

// Row breaks are only known once all widths are.
void CanvasFlow::Arrange(const CanvasRect& own, bool vertical) {
    for (const Item& item : Items(vertical, false))
        if (CanvasFit::Fits(*item.rect->GetObject(), vertical))
            item.rect->Stretch(vertical, item.hint.preferred);
    if (!vertical) return;

    const Vector2 room = own.Size() - Vector2{PaddingAlong(false), PaddingAlong(true)};
    const auto rows = Rows(room.x);
    float height = spacing.y * (float(rows.size()) - 1);
    for (const Row& row : rows) height += row.size.y;
    float top = padding.top + std::max(0.f, room.y - height) * AlignShare(true);
    for (const Row& row : rows) {
        float left = padding.left + (room.x - row.size.x) * AlignShare(false);
        for (const Ref<CanvasRect>& item : row.items) {
            item->Place(false, left);
            item->Place(true, top + (row.size.y - item->Size().y) * AlignShare(true));
            left += item->Size().x + spacing.x;
        }
        top += row.size.y + spacing.y;
    }
}

void CanvasItem::Fields(Archive& archive) {
    EACH_FIELD(archive, minSize, preferredSize, flexible, isIgnored);
}

void CanvasItem::Describe(Digest& digest) const { digest.Add(minSize, preferredSize, flexible, isIgnored); }

// Without a CanvasItem, the object requests its own size again.
void CanvasItem::Disabled() {
    Leave();
    if (const Ref<CanvasRect> rect = GetObject()->Get<CanvasRect>()) rect->MarkForLayout();
}

void CanvasFit::Fields(Archive& archive) { EACH_FIELD(archive, width, height); }

bool CanvasFit::Fits(const Object& object, bool vertical) {
    const Ref<CanvasFit> fit = object.Get<CanvasFit>();
    return fit && fit->IsEnabled() && (vertical ? fit->height : fit->width);
}
