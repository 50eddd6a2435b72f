#include "app/games/dozuz_avivu/SpaceObjects.h"

#include "app/base/HelpersAndExtensions.h"

COMPONENT(SpaceObjects)

void SpaceObjects::Fields(Archive& archive) {
    EACH_FIELD(archive, smallSpaceObjects, mediumSpaceObjects, largeSpaceObjects, smallObjTravelLines1,
               smallObjTravelLines2, mediumObjTravelLines, largeObjTravelLineSets, maxNumSmallObjects,
               minChanceMediumObject, minChanceLargeObject);
}

static bool Happens(float percent) { return Random::Range(0.f, 100.f) < percent; }

void SpaceObjects::SpawnSpaceObjects(size_t lettersOnShow) {
    std::erase(outerSpaceObjects, nullptr); // forgets objects that have rushed past and been destroyed
    const int maxInGroup = maxNumSmallObjects / 2;
    Spawn(Random::Range(1, maxInGroup + 1), smallSpaceObjects, smallObjTravelLines1);
    Spawn(Random::Range(1, maxInGroup + 1), smallSpaceObjects, smallObjTravelLines2);
    // Medium-sized objects hover level with the letters, so they need some room beside them.
    const bool hasRoomForMedium = lettersOnShow < 3;
    if (hasRoomForMedium && Happens(minChanceMediumObject))
        Spawn(1, mediumSpaceObjects, mediumObjTravelLines);
    if (Happens(minChanceLargeObject))
        Spawn(1, largeSpaceObjects, CollectionExtensions::GetRandomEntry(largeObjTravelLineSets).travelLines);
}

void SpaceObjects::Spawn(int count, const Templates& templates, Lines lines) {
    int templateIndex = -1; // none yet
    for (int i = 0; i < count; ++i) {
        templateIndex = Random::IndexExcept(int(templates.size()), templateIndex);
        const auto made = templates[size_t(templateIndex)]->Instantiate(GetObject());
        outerSpaceObjects.push_back(made->Get<OuterSpaceObject>());
        outerSpaceObjects.back()->Setup(CollectionExtensions::PopRandomListEntry(lines));
    }
}

void SpaceObjects::RushPast() {
    for (auto& object : outerSpaceObjects)
        if (object) object->MoveAlongLine();
}
