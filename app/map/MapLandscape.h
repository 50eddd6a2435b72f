// MapLandscape: stacks the map's regions, and divides their paths into one step per lesson.
#pragma once

#include "app/map/MapInfo.h"
#include "app/map/PathManager.h"
#include "engine/scene/ObjectTemplate.h"
#include "engine/scene/Script.h"

struct MapRegion;

class MapLandscape : public Script {
public:
    float Top() const; // the highest point visible at rest
    // Claims the free spot nearest to a lesson's stone, for a friend.
    Ref<Object> ClaimSpotNear(int lessonIndex);

    void Fields(Archive& archive) override;

private:
    static constexpr float FriendDepth = 0.1f, PropDepth = 1; // taps hit stones first, then friends
    void Created() override;
    void AddRegion(const std::string& name, int lessonCount);
    void AddGround(const std::string& name, const MapRegion& region);
    void BuildPath();
    Vector2 DirectionAt(size_t pathPoint) const;
    Ref<Object> AddPlace(Vector2 position, float depth); // an empty object, for a friend or a prop

    Ref<PathManager> pathManager;
    Asset<ObjectTemplate> pathNode;
    std::vector<Vector2> path;            // the path's points, through all regions
    std::vector<size_t> stonePathIndexes; // for each stone, the point of the path where it is
    std::vector<Vector2> freeSpots;       // for friends
    float topOfRegions = 0;               // the top edge of the highest region so far
};
