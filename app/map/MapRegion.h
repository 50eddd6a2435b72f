// MapRegion: a part of the map's landscape, as whoever drew it has laid out its path. Lengths are units of
// the world, from the region's lower left corner.
#pragma once

#include "engine/assets/DataAsset.h"
#include "engine/base/Vector.h"

struct MapRegion : DataAsset {
    Vector2 size;
    std::vector<Vector2> path;    // from its lower end, in even steps
    std::vector<Vector2> friends; // where those stay who are earned
    FIELDS(size, path, friends)
};
