// MapRegion: a part of the map's landscape, as whoever drew it has laid out its path. Lengths are units of
// the world, from the region's lower left corner.
#pragma once

#include "engine/assets/DataAsset.h"
#include "engine/base/Vector.h"
#include "engine/scene/ObjectTemplate.h"

struct MapProp {
    Asset<ObjectTemplate> prop;
    Vector2 place;
    FIELDS(prop, place)
};

struct MapRegion : DataAsset {
    Vector2 size;
    std::vector<Vector2> path;    // from its lower end, in even steps
    std::vector<Vector2> friends; // where those stay who are earned
    std::vector<MapProp> props;   // what moves, or answers a tap
    FIELDS(size, path, friends, props)
};
