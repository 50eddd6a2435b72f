#include "engine/canvas/CanvasPass.h"

#include "engine/base/Log.h"
#include "engine/base/MainLoop.h"
#include "engine/canvas/CanvasLayout.h"
#include "engine/canvas/CanvasText.h"

// Runs before the pages, whose scheduled steps may read positions.
static const StepHook layOut(Step::Layout, &CanvasPass::Run, -1);

void CanvasPart::Register() {
    lastDigest = 0;
    active.push_back(this);
}

void CanvasPart::Unregister() { std::erase(active, this); }

// The rectangle of the group that arranges this one, or null if none does.
static Ref<CanvasRect> GroupAround(const CanvasRect& rect) {
    const Ref<Object> parent = rect.GetObject()->Parent();
    const Ref<CanvasLayout> group = parent ? parent->Get<CanvasLayout>() : nullptr;
    if (!group || !group->IsActive() || CanvasLayout::Ignores(*rect.GetObject())) return nullptr;
    return parent->Get<CanvasRect>();
}

void CanvasPass::ArrangeLater(CanvasRect& rect, bool vertical) {
    int depth = 0;
    for (Ref<Object> parent = rect.GetObject()->Parent(); parent; parent = parent->Parent()) ++depth;
    pending.Along(vertical).emplace(TreeOrder{depth, rect.serial}, &rect);
}

void CanvasPass::SizeHintChanged(CanvasRect& rect, bool vertical) {
    rect.sizeHints.Along(vertical).reset();
    ArrangeLater(rect, vertical);
    if (const Ref<CanvasRect> group = GroupAround(rect)) SizeHintChanged(*group, vertical);
}

static void ReplaceIfSet(float& length, float requested) {
    if (requested != CanvasItem::FromContent) length = requested;
}

const CanvasSizeHint& CanvasPass::SizeHintOf(CanvasRect& rect, bool vertical) {
    std::optional<CanvasSizeHint>& cached = rect.sizeHints.Along(vertical);
    if (cached) return *cached;
    CanvasSizeHint hint = ContentSizeHint(rect, vertical);

    const Ref<CanvasItem> item = rect.GetObject()->Get<CanvasItem>();
    if (item && item->IsActive()) {
        ReplaceIfSet(hint.min, item->minSize.Along(vertical));
        ReplaceIfSet(hint.preferred, item->preferredSize.Along(vertical));
        ReplaceIfSet(hint.flexible, item->flexible.Along(vertical));
        hint.preferred = std::max(hint.preferred, hint.min);
    }
    cached = hint;
    return *cached;
}

CanvasSizeHint CanvasPass::ContentSizeHint(CanvasRect& rect, bool vertical) {
    const Object& object = *rect.GetObject();
    const Ref<CanvasLayout> group = object.Get<CanvasLayout>();
    if (group && group->IsActive()) {
        group->PrepareChildren();
        return group->SizeHint(rect, vertical);
    }
    const Ref<CanvasText> text = object.Get<CanvasText>();
    if (text && text->IsActive()) {
        const float wrapWidth = vertical ? rect.Size().x : 0; // 0: doesn't wrap
        return {.preferred = text->PreferredSize(wrapWidth).Along(vertical)};
    }
    return {.preferred = rect.givenSize.Along(vertical)};
}

void CanvasPass::Run() {
    const Parts changed = TakeChangedParts();
    for (const Ref<Component>& part : changed) QueueLayoutFor(*part);
    LayOutPending();
    for (const Ref<Component>& part : changed)
        if (part) dynamic_cast<CanvasPart&>(*part).LaidOut();
}

CanvasPass::Parts CanvasPass::TakeChangedParts() {
    Parts changed;
    for (CanvasPart* part : CanvasPart::active) {
        Digest digest;
        digest.Add(1); // without this, a new part whose values are all 0 would seem unchanged
        part->Describe(digest);
        if (part->lastDigest == digest.Value()) continue;
        part->lastDigest = digest.Value();
        changed.push_back(&dynamic_cast<Component&>(*part));
    }
    return changed;
}

void CanvasPass::QueueLayoutFor(const Component& changedPart) {
    const Ref<CanvasRect> rect = changedPart.GetObject()->GetInParents<CanvasRect>();
    if (!rect) return;
    rect->SizeHintsChanged(); // queues it, and the group that arranges it
    // If a CanvasItem has just made the group ignore this rectangle, the group wasn't queued. But it has to
    // give the rectangle's space to its other children.
    const bool isItem = dynamic_cast<const CanvasItem*>(&changedPart) != nullptr;
    if (!isItem) return;
    const Ref<Object> parent = rect->GetObject()->Parent();
    const Ref<CanvasRect> group = parent ? parent->Get<CanvasRect>() : nullptr;
    if (group) group->SizeHintsChanged();
}

void CanvasPass::LayOutPending() {
    constexpr int MaxSteps = 100'000;
    int steps = 0;
    while (!pending.horizontal.empty() || !pending.vertical.empty()) {
        const bool vertical = pending.horizontal.empty(); // widths first, since narrower text is taller
        Queue& queue = pending.Along(vertical);
        const Ref<CanvasRect> rect = queue.begin()->second;
        queue.erase(queue.begin());
        if (steps == MaxSteps) {
            Log::Error("The layout around '{}' never comes to rest", rect ? rect->GetObject()->name : "");
            pending = {};
            return;
        }
        if (rect) Guarded([&] { LayOut(*rect, vertical); });
        ++steps;
    }
}

void CanvasPass::LayOut(CanvasRect& rect, bool vertical) {
    ++layoutCount;
    const Object& object = *rect.GetObject();
    if (!object.IsActive()) return;
    // An object with a CanvasFit takes the size of its content, unless it's in a group, which sets its size.
    if (CanvasFit::Fits(object, vertical) && !GroupAround(rect))
        rect.StretchTo(vertical, SizeHintOf(rect, vertical).preferred);
    const Ref<CanvasLayout> group = object.Get<CanvasLayout>();
    if (!group || !group->IsActive()) return;
    group->PrepareChildren();
    group->Arrange(rect, vertical);
}
