// MapRegion: a part of the map's landscape, with its path. Positions are in world units, relative to the
// region's lower left corner.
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
    std::vector<Vector2> path;    // evenly spaced points, from the bottom up
    std::vector<Vector2> friends; // spots for friends that a child earns
    std::vector<MapProp> props;   // objects that move or respond to taps
    FIELDS(size, path, friends, props)
};
