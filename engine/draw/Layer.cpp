#include "engine/draw/Layer.h"

#include <algorithm>

void Batch::Add(const Item& item) {
    bounds = bounds.Union(item.bounds);
    items.push_back(item);
}

void Layer::Add(const Way& way, const Item& item) {
    area = area.Union(item.bounds);
    // The item may go into an earlier draw call if nothing that came since lies below it.
    for (auto batch = batches.rbegin(); batch != batches.rend(); ++batch) {
        if (batch->way == way) return batch->Add(item);
        auto overlaps = [&](const Item& other) { return other.bounds.Overlaps(item.bounds); };
        if (batch->bounds.Overlaps(item.bounds) && std::ranges::any_of(batch->items, overlaps)) break;
    }
    batches.push_back({.way = way});
    batches.back().Add(item);
}

bool Layer::IsSparse() const {
    std::vector<Rect> seen;
    for (const Batch& batch : batches)
        for (const Item& item : batch.items) {
            if (batch.way.traits & Way::Triangles) return false; // a mesh may lie over itself
            if (seen.size() > 16) return false;
            if (std::ranges::any_of(seen, [&](const Rect& r) { return r.Overlaps(item.bounds); }))
                return false;
            seen.push_back(item.bounds);
        }
    return true;
}
