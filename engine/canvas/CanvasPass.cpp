#include "engine/canvas/CanvasPass.h"

#include "engine/base/Log.h"
#include "engine/base/MainLoop.h"
#include "engine/canvas/CanvasLayout.h"
#include "engine/canvas/CanvasText.h"

// Runs before the pages, whose scheduled steps may read positions.
static const StepHook layOut(Step::Layout, &CanvasPass::Run, -1);

void CanvasPart::Join() {
    described = 0;
    active.push_back(this);
}

void CanvasPart::Leave() { std::erase(active, this); }

// The rectangle around it, if a group there arranges it.
static Ref<CanvasRect> GroupAround(const CanvasRect& rect) {
    const Ref<Object> parent = rect.GetObject()->Parent();
    const Ref<CanvasLayout> group = parent ? parent->Get<CanvasLayout>() : nullptr;
    return group && group->IsActive() && !CanvasLayout::Ignores(*rect.GetObject()) ? parent->Get<CanvasRect>()
                                                                                   : nullptr;
}

void CanvasPass::Arrange(CanvasRect& rect, bool vertical) {
    int depth = 0;
    for (Ref<Object> at = rect.GetObject()->Parent(); at; at = at->Parent()) ++depth;
    waiting[vertical].emplace(Place{depth, rect.serial}, &rect);
}

void CanvasPass::SizeHintChanged(CanvasRect& rect, bool vertical) {
    rect.sizeHints[vertical].reset();
    Arrange(rect, vertical);
    if (const Ref<CanvasRect> group = GroupAround(rect)) SizeHintChanged(*group, vertical);
}

const CanvasSizeHint& CanvasPass::SizeHintOf(CanvasRect& rect, bool vertical) {
    auto& hint = rect.sizeHints[vertical];
    if (hint) return *hint;
    const Object& object = *rect.GetObject();
    const Ref<CanvasLayout> group = object.Get<CanvasLayout>();
    const Ref<CanvasText> text = object.Get<CanvasText>();
    if (group && group->IsActive()) {
        group->TakeIn();
        hint = group->SizeHint(rect, vertical);
    } else if (text && text->IsActive()) {
        const Vector2 size = text->PreferredSize(vertical ? rect.Size().x : 0);
        hint = {.preferred = size.Along(vertical)};
    } else {
        hint = {.preferred = rect.givenSize.Along(vertical)};
    }
    const Ref<CanvasItem> item = object.Get<CanvasItem>();
    if (!item || !item->IsActive()) return *hint;
    const auto replace = [&](float& length, Vector2 by) {
        const float own = by.Along(vertical);
        if (own != CanvasItem::FromContent) length = own;
    };
    replace(hint->min, item->minSize);
    replace(hint->preferred, item->preferredSize);
    replace(hint->flexible, item->flexible);
    hint->preferred = std::max(hint->preferred, hint->min);
    return *hint;
}

void CanvasPass::Settle(CanvasRect& rect, bool vertical) {
    ++count;
    const Object& object = *rect.GetObject();
    if (!object.IsActive()) return;
    if (CanvasFit::Fits(object, vertical) && !GroupAround(rect))
        rect.Stretch(vertical, SizeHintOf(rect, vertical).preferred);
    const Ref<CanvasLayout> group = object.Get<CanvasLayout>();
    if (!group || !group->IsActive()) return;
    group->TakeIn();
    group->Arrange(rect, vertical);
}

void CanvasPass::Run() {
    std::vector<Ref<Component>> changed;
    for (CanvasPart* part : CanvasPart::active) {
        Digest digest;
        digest.Add(1);
        part->Describe(digest);
        if (std::exchange(part->described, digest.Value()) == digest.Value()) continue;
        auto& component = dynamic_cast<Component&>(*part);
        changed.push_back(&component);
        const Ref<CanvasRect> rect = component.GetObject()->GetInParents<CanvasRect>();
        if (!rect) continue;
        rect->AskAgain();
        // If the group now ignores it, the others get its space.
        const Ref<Object> around = rect->GetObject()->Parent();
        const Ref<CanvasRect> group = around ? around->Get<CanvasRect>() : nullptr;
        if (group && dynamic_cast<CanvasItem*>(part)) group->AskAgain();
    }

    // Widths first, since narrower text is taller.
    for (int steps = 0; !waiting[false].empty() || !waiting[true].empty(); ++steps) {
        const bool vertical = waiting[false].empty();
        const Ref<CanvasRect> next = waiting[vertical].extract(waiting[vertical].begin()).mapped();
        if (steps == 100'000) {
            Log::Error("The layout around '{}' never comes to rest", next ? next->GetObject()->name : "");
            waiting[false].clear(), waiting[true].clear();
        } else if (next) {
            Guarded([&] { Settle(*next, vertical); });
        }
    }

    for (const Ref<Component>& component : changed)
        if (component) dynamic_cast<CanvasPart&>(*component).Noticed();
}
