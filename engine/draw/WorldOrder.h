// WorldOrder: everything visible in the world, from back to front.
//
// A single walk through the tree passes down positions, alpha and masks. The members of a group stay
// together. Higher layers are on top, then higher orders, then nearer members, then later ones in the tree.
#pragma once

#include "engine/draw/Renderer.h"

#include <functional>
#include <optional>

class SpriteMask;

class WorldOrder {
public:
    WorldOrder(); // a snapshot of the current world

    struct Entry {
        Renderer* renderer;
        Affine toWorld; // from painter coordinates, with y down
        float alpha;
        int clip; // index of the Clip that applies to it, or NoClip
    };
    const std::vector<Entry>& Entries() const { return entries; }

    // Renderers below a clip are visible only inside its shape, and only inside the enclosing clip.
    struct Clip {
        int enclosingClip;                  // or NoClip
        std::function<void(Painter&)> push; // applies it to a painter, until PopClip
        std::optional<size_t> group = {};   // if the clip consists of a group's SpriteMasks, that group
    };
    static constexpr int NoClip = -1;
    const std::vector<Clip>& Clips() const { return clips; }

    // The topmost object has the highest rank and gets the touch. For a card with a picture and a button:
    //     button   has the entry of its own picture, which is on top
    //     card     has the same entry, since the button is part of it; the inner one wins
    //     sound    an invisible object has the entry of the card around it
    struct Rank {
        int entry = -1;      // the index of its topmost entry in Entries()
        int depthInTree = 0; // the object's depth
        auto operator<=>(const Rank&) const = default;
    };
    Rank RankOf(const Object& object) const;
    Rank RankOf(const Renderer& renderer) const;

    // How a group sorts members with the same layer and order: by distance or, on a canvas, where distance
    // doesn't matter, by their position in the tree.
    enum class TieBreak { Distance, Tree };
    // Components call these in Compose. Each applies to the component's object and everything below it.
    void Group(SortingLayer layer, int order, TieBreak tieBreak = TieBreak::Distance);
    // Makes the next Group part of the world instead of the surrounding groups. No shape clips it.
    void LeaveGroups() {
        current.group = 0;
        current.clip = NoClip;
    }
    void Fade(float alpha) { current.alpha *= alpha; }
    // Clips everything below the object. The object's own renderers are either fully visible or hidden.
    void ClipChildren(std::function<void(Painter&)> push, bool showsOwn);
    void Mask(const SpriteMask& mask) { masks.push_back(&mask); }
    void Add(Renderer& renderer) { renderers.push_back(&renderer); }

private:
    struct State { // of an object; its children start out with the same
        Affine toWorld;
        float depth = 0, depthScale = 1; // its z position and z scale in the world
        float alpha = 1;
        size_t group = 0;
        int clip = NoClip;
    };
    struct Member { // an entry or a nested group
        SortingLayer layer;
        int order;
        float depth;
        size_t treeIndex; // position among the group's members, in tree order
        bool isGroup;
        size_t index; // in `groups` or `unsortedEntries`
    };
    struct Grouping {
        size_t parent = 0;
        TieBreak tieBreak = TieBreak::Distance;
        std::vector<Member> members;
        std::vector<std::pair<const SpriteMask*, Affine>> masks;
    };

    void Walk(const Object& object, const State& parent);
    bool CollectIfVisible(const Object& object);
    void AddCollected();
    void AddChildClip(const Affine& toWorld);
    void ClearCollected();
    void AddSorted(size_t groupIndex);                         // adds the group's members to `entries`
    bool ApplyMasks(Entry& entry, size_t groupIndex);          // returns false if the entry is hidden
    void DrawMasks(Painter& painter, size_t groupIndex) const; // draws them as a shape
    size_t GroupWithMasks(size_t groupIndex) const;
    int FindOrAddMaskClip(size_t groupIndex, int enclosingClip);
    int AddInverse(int clip);

    std::vector<Grouping> groups;       // the first is the whole world
    std::vector<Entry> unsortedEntries; // in tree order
    std::vector<Entry> entries;
    std::vector<Clip> clips;

    // The object that the walk has reached, and what its components have reported.
    State current;
    std::vector<Renderer*> renderers;
    std::vector<const SpriteMask*> masks;
    std::function<void(Painter&)> childClip; // clips everything below the object, if set
    bool showsOwnRenderers = true;
};
