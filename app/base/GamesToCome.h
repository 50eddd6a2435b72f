// GamesToCome: games whose scenes are still empty. Nobody is led there: links end at the map, and the shelf
// doesn't show them. Whoever builds one takes it from the list.
#pragma once

#include "app/base/SceneIndex.h"

#include <algorithm>
#include <vector>

inline bool IsToCome(SceneIndex scene) {
<<<<<<< HEAD
<<<<<<< HEAD
    static const std::vector<SceneIndex> games{SceneIndex::VavoroVazur, SceneIndex::DozuzAvivu};
=======
    static const std::vector<SceneIndex> games{SceneIndex::DozuzAvivu, SceneIndex::WordPinatas};
>>>>>>> cloud
=======
    static const std::vector<SceneIndex> games{SceneIndex::VavoroVazur, SceneIndex::PartyTime,
                                               SceneIndex::WordPinatas, SceneIndex::WordBuilding};
>>>>>>> space
    return std::ranges::find(games, scene) != games.end();
}
