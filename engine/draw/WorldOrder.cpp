#include "engine/draw/WorldOrder.h"

#include "engine/draw/Painter.h"
#include "engine/draw/SpriteMask.h"
#include "engine/scene/Scenes.h"

#include <algorithm>
#include <tuple>

WorldOrder::WorldOrder() : groups(1) {
    for (auto& root : Scenes::AllRoots()) Walk(*root, {});
    AddSorted(0);
}

void WorldOrder::Walk(const Object& object, const State& parent) {
    if (!object.active || !object.IsAlive()) return;
    current = parent;
    current.toWorld = parent.toWorld * object.ToParent();
    current.depth += object.localPosition.z * parent.depthScale;
    current.depthScale *= object.localScale.z;

    ClearCollected();
    if (!CollectIfVisible(object)) return;
    AddCollected();
    const State own = current; // since the children change `current`
    for (auto& child : object.children) Walk(*child, own);
}

// Collects what the object's components add to the world, such as renderers and masks. Components can also
// change `current`, for example by fading it. Returns false if one of them hides the object and everything
// below it: whatever has been collected is then ignored.
bool WorldOrder::CollectIfVisible(const Object& object) {
    for (auto& component : object.components) {
        if (!component->IsAlive()) continue;
        if (component->IsEnabled())
            component->Compose(*this);
        else if (component->HidesWhileOff())
            return false;
    }
    return true;
}

// Adds the object's renderers and masks to its group, and its clip, if any, to `current` for its children.
void WorldOrder::AddCollected() {
    const Affine toWorld = current.toWorld * Affine::Scale({1, -1}); // renderers and masks draw with y down
    Grouping& group = groups[current.group];
    for (const SpriteMask* mask : masks) group.masks.emplace_back(mask, toWorld);
    for (Renderer* renderer : renderers) {
        group.members.push_back({.layer = renderer->sortingLayer,
                                 .order = renderer->order,
                                 .depth = current.depth,
                                 .treeIndex = group.members.size(),
                                 .isGroup = false,
                                 .index = unsortedEntries.size()});
        // Even an invisible renderer gets an entry, since touches need its rank.
        unsortedEntries.push_back({.renderer = renderer,
                                   .toWorld = toWorld,
                                   .alpha = showsOwnRenderers ? current.alpha : 0,
                                   .clip = current.clip});
    }
    if (childClip) AddChildClip(toWorld);
}

// Adds the clip that a component has passed to ClipChildren. The children get it from `current`.
void WorldOrder::AddChildClip(const Affine& toWorld) {
    auto push = [toWorld, pushInObject = std::move(childClip)](Painter& painter) {
        painter.PushTransform(toWorld);
        pushInObject(painter);
        painter.PopTransform(); // the clip stays where it was pushed
    };
    clips.push_back({.enclosingClip = current.clip, .push = std::move(push)});
    current.clip = int(clips.size()) - 1;
}

void WorldOrder::ClearCollected() {
    masks.clear();
    renderers.clear();
    childClip = nullptr;
    showsOwnRenderers = true;
}

void WorldOrder::ClipChildren(std::function<void(Painter&)> push, bool showsOwn) {
    childClip = std::move(push);
    showsOwnRenderers = showsOwn;
}

void WorldOrder::Group(SortingLayer layer, int order, TieBreak tieBreak) {
    std::vector<Member>& siblings = groups[current.group].members;
    siblings.push_back({.layer = layer,
                        .order = order,
                        .depth = current.depth,
                        .treeIndex = siblings.size(),
                        .isGroup = true,
                        .index = groups.size()});
    groups.push_back({.parent = current.group, .tieBreak = tieBreak});
    current.group = groups.size() - 1;
}

void WorldOrder::AddSorted(size_t groupIndex) {
    Grouping& group = groups[groupIndex];
    std::ranges::sort(group.members, {}, [&](const Member& member) {
        const bool usesDistance = group.tieBreak == TieBreak::Distance;
        const float nearness = usesDistance ? -member.depth : 0;
        return std::tuple(member.layer, member.order, nearness, member.treeIndex);
    });
    for (const Member& member : group.members) {
        if (member.isGroup) {
            AddSorted(member.index);
            continue;
        }
        Entry entry = unsortedEntries[member.index];
        const bool isVisible = ApplyMasks(entry, groupIndex);
        if (isVisible) entries.push_back(entry);
    }
}

// The group itself or, if it has no masks, the nearest enclosing one that does. If none does, it's the world.
size_t WorldOrder::GroupWithMasks(size_t groupIndex) const {
    while (groupIndex > 0 && groups[groupIndex].masks.empty()) groupIndex = groups[groupIndex].parent;
    return groupIndex;
}

// Clips the entry to the inside or outside of its group's masks, if its renderer asks for that. Returns false
// if nothing of it is visible.
bool WorldOrder::ApplyMasks(Entry& entry, size_t groupIndex) {
    const bool isInside = entry.renderer->insideMask, isOutside = entry.renderer->outsideMask;
    if (!isInside && !isOutside) return true;

    const size_t maskGroup = GroupWithMasks(groupIndex);
    const bool hasMasks = !groups[maskGroup].masks.empty();
    if (isInside && !hasMasks) return false;
    if (hasMasks) entry.clip = FindOrAddMaskClip(maskGroup, entry.clip);
    // Only the innermost clip is inverted: that of the masks or, without masks, that of the CanvasMask
    // around the renderer.
    if (isOutside && entry.clip != NoClip) entry.clip = AddInverse(entry.clip);
    return true;
}

// Returns the clip that shows only what's inside the group's masks. Renderers share it.
int WorldOrder::FindOrAddMaskClip(size_t groupIndex, int enclosingClip) {
    for (size_t i = 0; i < clips.size(); i++)
        if (clips[i].group == groupIndex && clips[i].enclosingClip == enclosingClip) return int(i);
    const auto push = [this, groupIndex](Painter& painter) {
        painter.PushMask([&] { DrawMasks(painter, groupIndex); });
    };
    clips.push_back({.enclosingClip = enclosingClip, .push = push, .group = groupIndex});
    return int(clips.size()) - 1;
}

// Adds a clip that shows what the given one hides, and vice versa.
int WorldOrder::AddInverse(int clip) {
    const Clip& original = clips[size_t(clip)];
    auto push = [pushOriginal = original.push](Painter& painter) {
        // The hole is everything that the original clip shows: a huge box, clipped by the original.
        painter.PushHole([&] {
            constexpr float far = 1e4f;
            constexpr Rect everywhere{-far, -far, 2 * far, 2 * far};
            pushOriginal(painter);
            painter.Draw(Box{.rect = everywhere, .color = Color::White()});
            painter.PopClip();
        });
    };
    clips.push_back({.enclosingClip = original.enclosingClip, .push = std::move(push)});
    return int(clips.size()) - 1;
}

void WorldOrder::DrawMasks(Painter& painter, size_t groupIndex) const {
    for (const auto& [mask, toWorld] : groups[groupIndex].masks) {
        painter.PushTransform(toWorld);
        mask->Draw(painter);
        painter.PopTransform();
    }
}

static int DepthInTree(const Object& object) {
    return object.Parent() ? DepthInTree(*object.Parent()) + 1 : 0;
}

WorldOrder::Rank WorldOrder::RankOf(const Renderer& renderer) const {
    const auto entry = std::ranges::find(entries, &renderer, &Entry::renderer);
    if (entry == entries.end()) return {};
    return {int(entry - entries.begin()), DepthInTree(*renderer.GetObject())};
}

WorldOrder::Rank WorldOrder::RankOf(const Object& object) const {
    for (int i = int(entries.size()) - 1; i >= 0; i--)
        if (entries[size_t(i)].renderer->GetObject()->IsSelfOrBelow(object)) return {i, DepthInTree(object)};
    // Nothing of it is visible, so it takes the rank of what's around it.
    if (!object.Parent()) return {};
    return {RankOf(*object.Parent()).entry, DepthInTree(object)};
}
