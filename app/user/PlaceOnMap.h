// PlaceOnMap: where the child who plays was on the map, so that she comes back there. It is forgotten once
// another child plays, or another lesson is next.
#pragma once

#include "app/user/SameLesson.h"
#include "engine/base/Singletons.h"

#include <optional>

enum class MapTab : int32_t;

struct PlaceOnMap {
    static PlaceOnMap& Now() {
        auto& place = Single<PlaceOnMap>();
        if (!place.lesson) place = {};
        return place;
    }

    // Where a map that closes notes its place: nowhere if the child has gone on while it was open.
    static PlaceOnMap* ToLeave() {
        auto& place = Single<PlaceOnMap>();
        return place.lesson ? &place : nullptr;
    }

    SameLesson lesson;
    std::optional<MapTab> tab = {};
    float shelfOffset = 0; // how far the tab's shelf was scrolled
    std::optional<float> height = {};
    bool showsStone = false;            // the one of her lesson, at that height
    std::optional<int> lessonCard = {}; // the index of a lesson whose card opens again
};
