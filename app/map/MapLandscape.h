// MapLandscape: lays the regions of the map upon one another, and cuts their paths into a step a lesson.
#pragma once

#include "app/map/MapInfo.h"
#include "app/map/PathManager.h"
#include "engine/scene/ObjectTemplate.h"
#include "engine/scene/Script.h"

struct MapRegion;

class MapLandscape : public Script {
public:
    float Top() const; // as far up as the map is shown at rest
    // The free place for a friend that is nearest to a lesson's stone; it is taken then.
    Ref<Object> TakePlaceNear(int lessonIndex);

    void Fields(Archive& archive) override;

private:
    static constexpr float FriendDepth = 0.1f, PropDepth = 1; // fingers find stones first, then friends
    void Created() override;
    void Stack(const std::string& name, int lessons);
    void Paint(const std::string& name, const MapRegion& region);
    void LayPath();
    Ref<Object> MakePlace(Vector2 position, float depth);

    Ref<PathManager> pathManager;
    Asset<ObjectTemplate> pathNode;
    std::vector<Vector2> path;   // through all regions
    std::vector<size_t> stones;  // each one's place on the path
    std::vector<Vector2> places; // where friends can still be placed
    float top = 0;               // the upper edge of the highest region so far
};
