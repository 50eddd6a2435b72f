// SpaceObjects: picks random objects to drift behind the letters in each round: a few small ones and
// sometimes a larger one.
#pragma once

#include "app/games/dozuz_avivu/OuterSpaceObject.h"
#include "engine/scene/ObjectTemplate.h"

// A set of paths to choose from.
struct ObjectTravelLineSet {
    std::vector<Ref<ObjectTravelLine>> travelLines;
    FIELDS(travelLines)
};

class SpaceObjects : public Script {
public:
    void SpawnSpaceObjects(size_t lettersOnShow); // long words leave no room for medium-sized ones
    void RushPast();                              // the objects fly out of sight

    void Fields(Archive& archive) override;

private:
    using Templates = std::vector<Asset<ObjectTemplate>>;
    using Lines = std::vector<Ref<ObjectTravelLine>>;

    void Spawn(int count, const Templates& templates, Lines lines); // each on its own line

    Templates smallSpaceObjects, mediumSpaceObjects, largeSpaceObjects;
    Lines smallObjTravelLines1, smallObjTravelLines2; // to the left and to the right of the letters
    Lines mediumObjTravelLines;
    std::vector<ObjectTravelLineSet> largeObjTravelLineSets; // one set for each side
    int maxNumSmallObjects = 8;
    // The chance that a round has such an object, in percent. Despite the names, the chance never changes.
    float minChanceMediumObject = 33, minChanceLargeObject = 50;
    std::vector<Ref<OuterSpaceObject>> outerSpaceObjects;
};
