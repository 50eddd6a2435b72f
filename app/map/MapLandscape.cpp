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

float MapLandscape::Top() const { return top - MapCameraManager::HardOffsetY; }

void MapLandscape::Created() {
    top = MapCameraManager::RawSoftMinY - MapCameraManager::HardOffsetY;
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
    const Vector2 corner{-region->size.x / 2, top};
    for (int i = 0; i < lessonCount; ++i) {
        const float progress = (float(i) + 0.5f) / float(lessonCount); // in the middle of the lesson's part
        stones.push_back(path.size() + size_t(progress * float(region->path.size())));
    }
    for (Vector2 point : region->path) path.push_back(corner + point);
    for (Vector2 spot : region->friends) freeSpots.push_back(corner + spot);
    for (auto& prop : region->props)
        if (prop.prop) prop.prop->Instantiate(AddSpot(corner + prop.place, PropDepth));
    top += region->size.y;
}

void MapLandscape::AddGround(const std::string& name, const MapRegion& region) {
    constexpr float overlap = 0.1f;     // overlaps the next region so that no gap shows
    constexpr float screenHeight = 20;  // roughly
    const float depth = 5 + top / 1000; // behind everything else, and the next region behind this one
    auto ground = Object::New(name, GetObject());
    ground->localPosition = {0, top + (region.size.y + overlap) / 2, depth};
    auto addPicture = [&](const Ref<Object>& object, Vector2 size, int order) {
        auto picture = object->Add<SpriteRenderer>();
        picture->sprite = Sprite(Resources::Load<Picture>("Map/Regions/" + name).Shared());
        picture->size = size;
        picture->sortingLayer = SortingLayer::Background;
        picture->order = order;
    };
    addPicture(ground, region.size + Vector2{0, overlap}, 0);
    // A thin strip of it extends behind its neighbors, so that it loads before anyone scrolls there.
    addPicture(Object::New("Thread", ground), {0.01f, region.size.y + 2 * screenHeight}, -1);
}

void MapLandscape::BuildPath() {
    constexpr size_t pieces = 4;           // between two stones
    constexpr float pointDistance = 0.25f; // between two points of the path, in world units
    for (size_t stone = 0; stone + 1 < stones.size(); ++stone) {
        auto node = pathNode->Instantiate(GetObject())->Get<PathNodeSingle>();
        node->GetObject()->name = fmt::format("Path {}", stone + 1);
        const size_t start = stones[stone], pointCount = stones[stone + 1] - start;
        const float pieceLength = float(pointCount) / float(pieces) * pointDistance;
        const float handleLength = pieceLength / 3; // makes the curve follow the path's points
        // The line passes through some of the path's points, in the direction that the path has there.
        for (size_t i = 0; i <= pieces; ++i) {
            const size_t point = start + pointCount * i / pieces;
            const size_t previous = point > 0 ? point - 1 : 0;
            const size_t next = std::min(point + 1, path.size() - 1);
            const Vector2 handle = (path[next] - path[previous]).Normalized() * handleLength;
            node->pathShape->spline.Add({.position = path[point], .left = handle * -1, .right = handle});
        }
        pathManager->pathNodes.push_back(node);
    }
}

Ref<Object> MapLandscape::ClaimSpotNear(int lessonIndex) {
    const Vector2 stone = path.at(stones.at(size_t(lessonIndex)));
    auto distance = [stone](Vector2 spot) { return (spot - stone).Length(); };
    const auto nearest = std::ranges::min_element(freeSpots, {}, distance);
    if (nearest == freeSpots.end()) return AddSpot(stone + Vector2{0, 2}, FriendDepth);
    const Vector2 position = *nearest;
    freeSpots.erase(nearest);
    return AddSpot(position, FriendDepth);
}

// Objects further down the map are closer, so they're drawn in front.
Ref<Object> MapLandscape::AddSpot(Vector2 position, float depth) {
    auto spot = Object::New("Place", GetObject());
    spot->localPosition = {position, depth + position.y / 1000};
    return spot;
}
