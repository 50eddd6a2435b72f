#include "app/books/TableDetailsManager.h"

#include "engine/base/Random.h"
#include "engine/device/Screen.h"

COMPONENT(TableDetailsManager)

void TableDetailsManager::Fields(Archive& archive) {
    EACH_FIELD(archive, tableCamera, leftAnchors, rightAnchors, detailGroups);
}

void TableDetailsManager::Created() {
    PlaceAnchors();
    Screen::Changed.Add(*this, [this] { PlaceAnchors(); });

    if (detailGroups.empty()) return;
    const size_t chosen = size_t(Random::Range(0, int(detailGroups.size())));
    for (size_t i = 0; i < detailGroups.size(); ++i) detailGroups[i]->SetActive(i == chosen);
}

void TableDetailsManager::PlaceAnchors() const {
    const float halfWidth = tableCamera->halfHeight * tableCamera->Aspect();
    for (auto& anchor : leftAnchors) anchor->localPosition.x = -halfWidth;
    for (auto& anchor : rightAnchors) anchor->localPosition.x = halfWidth;
}
