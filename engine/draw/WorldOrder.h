// WorldOrder: all that is seen of the world, from the back to the front.
//
// One walk of the tree hands down places, alpha and masks. What belongs to a group stays together. Inside,
// higher layers lie over lower ones, then higher orders, then what is nearer, then what comes later in the
// tree.
#pragma once

#include "engine/draw/Renderer.h"

class SpriteMask;

class WorldOrder {
public:
    WorldOrder(); // as the world is now

    struct Thing {
        Renderer* renderer;
        Affine toWorld; // from painters' points, with y downwards
        float depth;
        float alpha;
        int masks; // the group whose masks cut it, or -1
    };
    const std::vector<Thing>& Things() const { return things; }
    void DrawMasks(Painter& painter, int group) const; // as a shape

    // What lies on top has the highest rank. It is that of the foremost thing on the object or below it, or,
    // where there is none, around it.
    int RankOf(const Object& object) const;

    // For components, about their own object and all below it.
    enum class Within { Orders, Tree }; // as members of a canvas, whose nearness doesn't count
    void Group(SortingLayer layer, int order, Within within = Within::Orders);
    void Fade(float alpha) { here.alpha *= alpha; }
    void Mask(const SpriteMask& mask) { masks.push_back(&mask); }
    void Add(Renderer& renderer) { renderers.push_back(&renderer); }

private:
    struct Place {
        Affine toWorld;
        float depth = 0, depthScale = 1;
        float alpha = 1;
        size_t group = 0;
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
    void List(size_t group);

    std::vector<Grouping> groups;
    std::vector<Thing> found; // in the order of the tree
    std::vector<Thing> things;

    // Of the object that the walk has come to.
    Place here;
    std::vector<Renderer*> renderers;
    std::vector<const SpriteMask*> masks;
};
