// MapLandscape: lays the regions of the map upon one another, and cuts their paths into a step a lesson.
#pragma once

#include "app/map/MapInfo.h"
#include "app/map/PathManager.h"
#include "engine/scene/ObjectTemplate.h"
#include "engine/scene/Script.h"

struct MapRegion;

class MapLandscape : public Script {
public:
    float Top() const { return top; } // of the highest region
    // The free place for a friend that is nearest to a lesson's stone; it is taken then.
    Ref<Object> TakePlaceNear(int lessonIndex);

    void Fields(Archive& archive) override;

private:
    void Created() override;
    void Stack(const std::string& name, int lessons);
    void LayPath();

    Ref<PathManager> pathManager;
    Asset<ObjectTemplate> pathNode;
    std::vector<Vector2> path;   // through all regions
    std::vector<size_t> stones;  // each one's place on the path
    std::vector<Vector2> places; // that are free
    float top = -15;             // the ground begins below all that can be seen
};
