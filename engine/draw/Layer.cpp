#include "engine/draw/Layer.h"

#include <algorithm>

void Batch::Add(const Item& item) {
    bounds = bounds.Union(item.bounds);
    items.push_back(item);
}

bool Batch::Overlaps(const Rect& area) const {
    if (!bounds.Overlaps(area)) return false;
    return std::ranges::any_of(items, [&](const Item& item) { return item.bounds.Overlaps(area); });
}

void Layer::Add(const DrawState& state, const Item& item) {
    area = area.Union(item.bounds);
    FindOrAddBatch(state, item.bounds).Add(item);
}

// An item can join an earlier draw call if it overlaps nothing drawn since.
Batch& Layer::FindOrAddBatch(const DrawState& state, const Rect& bounds) {
    for (auto batch = batches.rbegin(); batch != batches.rend(); ++batch) {
        if (batch->state == state) return *batch;
        if (batch->Overlaps(bounds)) break; // joining any earlier one would put the item behind this one
    }
    batches.push_back({.state = state});
    return batches.back();
}

// Items that overlap would show through each other if they faded separately.
bool Layer::CanFadeInParts() const {
    constexpr size_t MaxItems = 17; // comparing more with each other would take too long
    std::vector<Rect> previousBounds;
    for (const Batch& batch : batches) {
        if (batch.state.traits & DrawState::Triangles) return false; // a mesh may overlap itself
        for (const Item& item : batch.items) {
            if (previousBounds.size() >= MaxItems) return false;
            for (const Rect& previous : previousBounds)
                if (previous.Overlaps(item.bounds)) return false;
            previousBounds.push_back(item.bounds);
        }
    }
    return true;
}
