#include "app/map/MapLandscape.h"

#include "app/curriculum/LessonDataManager.h"
#include "app/map/MapCameraManager.h"
#include "app/map/MapRegion.h"
#include "engine/base/Log.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/scene/Scenes.h"

#include <fmt/core.h>

COMPONENT(MapLandscape)
DATA_ASSET(MapRegion)

void MapLandscape::Fields(Archive& archive) { EACH_FIELD(archive, pathManager, pathNode); }

float MapLandscape::Top() const { return topOfRegions - MapCameraManager::HardOffsetY; }

void MapLandscape::Created() {
    // The landscape begins below the lowest point visible at rest, since the map can be dragged further than
    // that. Each region that's added then raises the top.
    topOfRegions = MapCameraManager::RawSoftMinY - MapCameraManager::HardOffsetY;
    const auto& lessons = LessonDataManager::I()->DefaultLessonSequence()->ModelSos();
    std::string region;
    int lessonCount = 0; // in this region
    for (auto& lesson : lessons) {
        const bool startsRegion = !lesson->region.empty();
        if (startsRegion) {
            if (lessonCount > 0) AddRegion(region, lessonCount);
            region = lesson->region;
            lessonCount = 0;
        }
        ++lessonCount;
    }
    AddRegion(region, lessonCount);
    BuildPath();
}

// Puts a region on top of the others, and divides its path evenly among its lessons.
void MapLandscape::AddRegion(const std::string& name, int lessonCount) {
    auto region = Resources::Load<MapRegion>("Map/Regions/" + name);
    if (!region || region->path.empty()) return Log::Error("The map has no region '{}'", name);
    AddGround(name, *region);
    const Vector2 corner{-region->size.x / 2, topOfRegions};
    const size_t firstPoint = path.size(); // where this region's points will start
    for (int i = 0; i < lessonCount; ++i) {
        const float progress = (float(i) + 0.5f) / float(lessonCount); // in the middle of the lesson's part
        stonePathIndexes.push_back(firstPoint + size_t(progress * float(region->path.size())));
    }
    for (Vector2 point : region->path) path.push_back(corner + point);
    for (Vector2 spot : region->friends) freeSpots.push_back(corner + spot);
    for (auto& [prop, place] : region->props)
        if (prop) prop->Instantiate(AddPlace(corner + place, PropDepth));
    topOfRegions += region->size.y;
}

static void AddRegionPicture(const std::string& region, const Ref<Object>& object, Vector2 size, int order) {
    auto picture = object->Add<SpriteRenderer>();
    picture->sprite = Sprite(Resources::Load<Picture>("Map/Regions/" + region).Shared());
    picture->size = size;
    picture->sortingLayer = SortingLayer::Background;
    picture->order = order;
}

// A region's picture loads once any part of it is in view. The strip is too thin to be seen, but extends a
// screen further than the ground, so the picture has loaded by the time someone scrolls there.
static void AddPreloadStrip(const std::string& region, const Ref<Object>& ground, float groundHeight) {
    constexpr float screenHeight = 20; // roughly
    AddRegionPicture(region, Object::New("Preload Strip", ground), {0.01f, groundHeight + 2 * screenHeight},
                     -1);
}

void MapLandscape::AddGround(const std::string& name, const MapRegion& region) {
    constexpr float behindEverything = 5;
    constexpr float overlap = 0.1f; // covers the lower edge of the next region, so that no gap shows
    auto ground = Object::New(name, GetObject());
    ground->localPosition = {0, topOfRegions + (region.size.y + overlap) / 2,
                             behindEverything + topOfRegions / 1000}; // higher regions are further back
    AddRegionPicture(name, ground, region.size + Vector2{0, overlap}, 0);
    AddPreloadStrip(name, ground, region.size.y);
}

Vector2 MapLandscape::DirectionAt(size_t pathPoint) const {
    const size_t previous = pathPoint > 0 ? pathPoint - 1 : 0;
    const size_t next = std::min(pathPoint + 1, path.size() - 1);
    return (path[next] - path[previous]).Normalized();
}

void MapLandscape::BuildPath() {
    constexpr size_t pieces = 4;           // between two stones
    constexpr float pointDistance = 0.25f; // between two points of the path, in world units
    for (size_t stone = 0; stone + 1 < stonePathIndexes.size(); ++stone) {
        auto node = pathNode->Instantiate(GetObject())->Get<PathNodeSingle>();
        node->GetObject()->name = fmt::format("Path {}", stone + 1);
        const size_t start = stonePathIndexes[stone], pointCount = stonePathIndexes[stone + 1] - start;
        const float pieceLength = float(pointCount) / float(pieces) * pointDistance;
        // The pieces are Bezier curves. With handles a third as long as a piece, they stay close to the path.
        const float handleLength = pieceLength / 3;
        for (size_t i = 0; i <= pieces; ++i) { // the last piece also needs a point at its end
            const size_t point = start + pointCount * i / pieces;
            const Vector2 handle = DirectionAt(point) * handleLength;
            node->pathShape->spline.Add({.position = path[point], .left = handle * -1, .right = handle});
        }
        pathManager->pathNodes.push_back(node);
    }
}

Ref<Object> MapLandscape::ClaimSpotNear(int lessonIndex) {
    const Vector2 stone = path.at(stonePathIndexes.at(size_t(lessonIndex)));
    auto distance = [stone](Vector2 spot) { return (spot - stone).Length(); };
    const auto nearest = std::ranges::min_element(freeSpots, {}, distance);
    const Vector2 aboveStone = stone + Vector2{0, 2};
    if (nearest == freeSpots.end()) return AddPlace(aboveStone, FriendDepth); // all spots are taken
    const Vector2 position = *nearest;
    freeSpots.erase(nearest);
    return AddPlace(position, FriendDepth);
}

// Objects further down the map are closer, so they're drawn in front.
Ref<Object> MapLandscape::AddPlace(Vector2 position, float depth) {
    auto place = Object::New("Place", GetObject());
    place->localPosition = {position, depth + position.y / 1000};
    return place;
}
