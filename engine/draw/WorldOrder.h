// WorldOrder: all that is seen of the world, from the back to the front.
//
// One walk of the tree hands down places, alpha and masks. What belongs to a group stays together. Inside,
// higher layers lie over lower ones, then higher orders, then what is nearer, then what comes later in the
// tree.
#pragma once

#include "engine/draw/Renderer.h"

#include <functional>

class SpriteMask;

class WorldOrder {
public:
    WorldOrder(); // as the world is now

    struct Thing {
        Renderer* renderer;
        Affine toWorld; // from painters' points, with y downwards
        float depth;
        float alpha;
        int cut; // by what it is cut, or -1
    };
    const std::vector<Thing>& Things() const { return things; }

    // Renderers below a cut show only inside of its shape, and that inside of the one around it.
    struct Cut {
        int around;                          // or -1
        std::function<void(Painter&)> begin; // ends with PopClip
        int group;                           // whose SpriteMasks it is made of, or -1
    };
    const std::vector<Cut>& Cuts() const { return cuts; }

    // Whoever is on top has the highest rank, and gets the finger. A card with a picture and a button on it:
    //     button   the rank of its own picture, which lies on top
    //     card     the same, since the button belongs to it; so the inner one of both wins
    //     sound    an object without anything to see has the rank of the card around it
    struct Rank {
        int thing = -1;      // the place of the foremost thing among Things()
        int depthInTree = 0; // of the object
        auto operator<=>(const Rank&) const = default;
    };
    Rank RankOf(const Object& object) const;
    Rank RankOf(const Renderer& renderer) const;

    // For components, about their own object and all below it.
    enum class Within { Orders, Tree }; // as members of a canvas, whose nearness doesn't count
    void Group(SortingLayer layer, int order, Within within = Within::Orders);
    // The next Group is a part of the world, not of the groups around it, and no shape cuts it.
    void LiftOut() { here.group = 0, here.cut = -1; }
    void Fade(float alpha) { here.alpha *= alpha; }
    // Cuts what lies below the object. What the object itself shows stays whole, or vanishes.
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
    struct Member { // a thing, or a group within a group
        SortingLayer layer;
        int order;
        float depth;
        size_t place; // among the group's members in the tree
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
    void Forget(); // the object
    void List(size_t group);
    void DrawMasks(Painter& painter, size_t group) const; // as a shape
    int CutByMasks(size_t group, int around);
    int TurnRound(int cut);

    std::vector<Grouping> groups;
    std::vector<Thing> found; // in the order of the tree
    std::vector<Thing> things;
    std::vector<Cut> cuts;

    // Of the object that the walk has come to.
    Place here;
    std::vector<Renderer*> renderers;
    std::vector<const SpriteMask*> masks;
    std::function<void(Painter&)> cutBelow;
    bool showsOwn = true;
};
