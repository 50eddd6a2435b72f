// GamesToCome: games whose scenes are still empty. Nobody is led there: links end at the map, and the shelf
// doesn't show them. Whoever builds one takes it from the list.
#pragma once

#include "app/base/SceneIndex.h"

#include <algorithm>
#include <vector>

inline bool IsToCome(SceneIndex scene) {
    static const std::vector<SceneIndex> games{SceneIndex::VavoroVazur, SceneIndex::DozuzAvivu,
                                               SceneIndex::WordPinatas};
    return std::ranges::find(games, scene) != games.end();
}
