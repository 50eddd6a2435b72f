// SpaceObjects: what drifts by behind the letters, drawn anew for each round: a few small things, now and
// then a larger one.
#pragma once

#include "app/games/dozuz_avivu/OuterSpaceObject.h"
#include "engine/scene/ObjectTemplate.h"

// Ways of which one is taken.
struct ObjectTravelLineSet {
    std::vector<Ref<ObjectTravelLine>> travelLines;
    FIELDS(travelLines)
};

class SpaceObjects : public Script {
public:
    void SpawnSpaceObjects(size_t lettersOnShow); // beside a long word there is no room for much
    void RushPast();

    void Fields(Archive& archive) override;

private:
    using Templates = std::vector<Asset<ObjectTemplate>>;
    using Lines = std::vector<Ref<ObjectTravelLine>>;

    void Spawn(int count, const Templates& templates, Lines lines); // a line for each

    Templates smallSpaceObjects, mediumSpaceObjects, largeSpaceObjects;
    Lines smallObjTravelLines1, smallObjTravelLines2, mediumObjTravelLines;
    std::vector<ObjectTravelLineSet> largeObjTravelLineSets; // on different sides
    int maxNumSmallObjects = 8;
    float minChanceMediumObject = 33, minChanceLargeObject = 50; // in percent
    std::vector<Ref<OuterSpaceObject>> outerSpaceObjects;
};
