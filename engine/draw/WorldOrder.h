// WorldOrder: everything visible in the world, from back to front.
//
// A single walk through the tree passes down positions, alpha and masks. The members of a group stay
// together. Higher layers are on top, then higher orders, then nearer members, then later ones in the tree.
#pragma once

#include "engine/draw/Renderer.h"

#include <functional>

class SpriteMask;

class WorldOrder {
public:
    WorldOrder(); // a snapshot of the current world

    struct Thing {
        Renderer* renderer;
        Affine toWorld; // from painter coordinates, with y down
        float depth;
        float alpha;
        int cut; // index of the Cut that applies to it, or -1
    };
    const std::vector<Thing>& Things() const { return things; }

    // Renderers below a cut are visible only inside its shape, which is clipped by the enclosing cut.
    struct Cut {
        int around;                          // the enclosing cut, or -1
        std::function<void(Painter&)> begin; // undone by PopClip
        int group;                           // the group whose SpriteMasks make up the cut, or -1
    };
    const std::vector<Cut>& Cuts() const { return cuts; }

    // The topmost object has the highest rank and gets the touch. For a card with a picture and a button:
    //     button   takes the rank of its own picture, which is on top
    //     card     same rank, since the button is part of it; the inner one wins
    //     sound    an invisible object has the rank of the card around it
    struct Rank {
        int thing = -1;      // the index of its topmost thing in Things()
        int depthInTree = 0; // the object's depth
        auto operator<=>(const Rank&) const = default;
    };
    Rank RankOf(const Object& object) const;
    Rank RankOf(const Renderer& renderer) const;

    // Components call these in Compose. Each applies to the component's object and everything below it.
    enum class Within { Orders, Tree }; // Tree: for a canvas, where distance doesn't matter
    void Group(SortingLayer layer, int order, Within within = Within::Orders);
    // Makes the next Group part of the world instead of the surrounding groups. No shape clips it.
    void LiftOut() { here.group = 0, here.cut = -1; }
    void Fade(float alpha) { here.alpha *= alpha; }
    // Clips everything below the object. The object's own renderers are either fully visible or hidden.
    void CutBelow(std::function<void(Painter&)> begin, bool showsOwn);
    void Mask(const SpriteMask& mask) { masks.push_back(&mask); }
    void Add(Renderer& renderer) { renderers.push_back(&renderer); }

private:
    struct Place {
        Affine toWorld;
        float depth = 0, depthScale = 1;
        float alpha = 1;
        size_t group = 0;
        int cut = -1;
    };
    struct Member { // a thing or a nested group
        SortingLayer layer;
        int order;
        float depth;
        size_t place; // position among the group's members, in tree order
        size_t index;
        bool isGroup;
    };
    struct Grouping {
        size_t parent = 0;
        Within within = Within::Orders;
        std::vector<Member> members;
        std::vector<std::pair<const SpriteMask*, Affine>> masks;
    };

    void Walk(const Object& object, Place place);
    void Forget(); // clears what was collected for the object
    void List(size_t group);
    void DrawMasks(Painter& painter, size_t group) const; // draws them as a shape
    int CutByMasks(size_t group, int around);
    int TurnRound(int cut);

    std::vector<Grouping> groups;
    std::vector<Thing> found; // in tree order
    std::vector<Thing> things;
    std::vector<Cut> cuts;

    // State of the object the walk has reached.
    Place here;
    std::vector<Renderer*> renderers;
    std::vector<const SpriteMask*> masks;
    std::function<void(Painter&)> cutBelow;
    bool showsOwn = true;
};
