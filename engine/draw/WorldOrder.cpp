#include "engine/draw/WorldOrder.h"

#include "engine/draw/Painter.h"
#include "engine/draw/SpriteMask.h"
#include "engine/scene/Scenes.h"

#include <algorithm>
#include <tuple>

WorldOrder::WorldOrder() : groups(1) {
    for (auto& root : Scenes::AllRoots()) Walk(*root, {});
    List(0);
}

void WorldOrder::Walk(const Object& object, Place place) {
    if (!object.active || !object.IsAlive()) return;
    place.toWorld = place.toWorld * object.ToParent();
    place.depth += object.localPosition.z * place.depthScale;
    place.depthScale *= object.localScale.z;
    here = place;
    for (auto& component : object.components) {
        if (!component->IsAlive()) continue;
        if (component->IsEnabled())
            component->Compose(*this);
        else if (component->HidesWhileOff())
            return Forget();
    }

    place = here; // including the components' changes
    const Affine toWorld = place.toWorld * Affine::Scale({1, -1});
    Grouping& group = groups[place.group];
    for (const SpriteMask* mask : masks) group.masks.emplace_back(mask, toWorld);
    for (Renderer* renderer : renderers) {
        group.members.push_back({renderer->sortingLayer, renderer->order, place.depth, group.members.size(),
                                 found.size(), false});
        found.push_back({renderer, toWorld, place.depth, showsOwn ? place.alpha : 0, place.cut});
    }
    if (cutBelow) {
        cuts.push_back({place.cut,
                        [toWorld, begin = std::move(cutBelow)](Painter& painter) {
                            painter.PushTransform(toWorld);
                            begin(painter);
                            painter.PopTransform();
                        },
                        -1});
        place.cut = int(cuts.size()) - 1;
    }
    Forget();
    for (auto& child : object.children) Walk(*child, place);
}

void WorldOrder::Forget() {
    masks.clear();
    renderers.clear();
    cutBelow = nullptr;
    showsOwn = true;
}

void WorldOrder::CutBelow(std::function<void(Painter&)> begin, bool ownIsSeen) {
    cutBelow = std::move(begin);
    showsOwn = ownIsSeen;
}

void WorldOrder::Group(SortingLayer layer, int order, Within within) {
    auto& around = groups[here.group].members;
    around.push_back({layer, order, here.depth, around.size(), groups.size(), true});
    groups.push_back({.parent = here.group, .within = within});
    here.group = groups.size() - 1;
}

void WorldOrder::List(size_t number) {
    Grouping& group = groups[number];
    std::ranges::sort(group.members, {}, [&](const Member& member) {
        float nearness = group.within == Within::Orders ? -member.depth : 0;
        return std::tuple(member.layer, member.order, nearness, member.place);
    });
    for (const Member& member : group.members) {
        if (member.isGroup) {
            List(member.index);
            continue;
        }
        Thing thing = found[member.index];
        const bool isInside = thing.renderer->insideMask, isOutside = thing.renderer->outsideMask;
        if (isInside || isOutside) {
            // Uses the masks of its own group or, if it has none, of the nearest enclosing group that does.
            size_t masking = number;
            while (masking > 0 && groups[masking].masks.empty()) masking = groups[masking].parent;
            const bool hasMasks = !groups[masking].masks.empty();
            if (isInside && !hasMasks) continue;
            if (hasMasks) thing.cut = CutByMasks(masking, thing.cut);
            if (isOutside && thing.cut >= 0) thing.cut = TurnRound(thing.cut);
        }
        things.push_back(thing);
    }
}

int WorldOrder::CutByMasks(size_t group, int around) {
    for (size_t i = cuts.size(); i-- > 0;)
        if (cuts[i].group == int(group) && cuts[i].around == around) return int(i);
    const auto begin = [this, group](Painter& painter) {
        painter.PushMask([&] { DrawMasks(painter, group); });
    };
    cuts.push_back({around, begin, int(group)});
    return int(cuts.size()) - 1;
}

// The inverse of a cut: it shows what the given one hides, and vice versa.
int WorldOrder::TurnRound(int cut) {
    const Cut& inside = cuts[size_t(cut)];
    cuts.push_back({inside.around,
                    [begin = inside.begin](Painter& painter) {
                        painter.PushHole([&] {
                            begin(painter);
                            constexpr float Far = 1e4f;
                            painter.Draw(
                                Box{.rect = {-Far, -Far, 2 * Far, 2 * Far}, .color = Color::White()});
                            painter.PopClip();
                        });
                    },
                    -1});
    return int(cuts.size()) - 1;
}

void WorldOrder::DrawMasks(Painter& painter, size_t group) const {
    for (const auto& [mask, toWorld] : groups[group].masks) {
        painter.PushTransform(toWorld);
        mask->Draw(painter);
        painter.PopTransform();
    }
}

static int DepthInTree(const Object& object) {
    return object.Parent() ? DepthInTree(*object.Parent()) + 1 : 0;
}

WorldOrder::Rank WorldOrder::RankOf(const Renderer& renderer) const {
    const auto thing = std::ranges::find(things, &renderer, &Thing::renderer);
    if (thing == things.end()) return {};
    return {int(thing - things.begin()), DepthInTree(*renderer.GetObject())};
}

WorldOrder::Rank WorldOrder::RankOf(const Object& object) const {
    for (int thing = int(things.size()); thing-- > 0;)
        if (things[size_t(thing)].renderer->GetObject()->IsBelow(object)) return {thing, DepthInTree(object)};
    return object.Parent() ? Rank{RankOf(*object.Parent()).thing, DepthInTree(object)} : Rank{};
}
