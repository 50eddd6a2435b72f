#include "engine/draw/Layer.h"

#include <algorithm>

void Batch::Add(const Item& item) {
    bounds = bounds.Union(item.bounds);
    items.push_back(item);
}

void Layer::Add(const DrawState& state, const Item& item) {
    area = area.Union(item.bounds);
    // The item can join an earlier draw call if it overlaps nothing drawn since.
    for (auto batch = batches.rbegin(); batch != batches.rend(); ++batch) {
        if (batch->state == state) return batch->Add(item);
        auto overlaps = [&](const Item& other) { return other.bounds.Overlaps(item.bounds); };
        if (batch->bounds.Overlaps(item.bounds) && std::ranges::any_of(batch->items, overlaps)) break;
    }
    batches.push_back({.state = state});
    batches.back().Add(item);
}

bool Layer::IsSparse() const {
    std::vector<Rect> seen;
    for (const Batch& batch : batches)
        for (const Item& item : batch.items) {
            if (batch.state.traits & DrawState::Triangles) return false; // a mesh may overlap itself
            if (seen.size() > 16) return false;
            if (std::ranges::any_of(seen, [&](const Rect& r) { return r.Overlaps(item.bounds); }))
                return false;
            seen.push_back(item.bounds);
        }
    return true;
}
