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
    int count = 0;
    for (auto& lesson : lessons) {
        if (!lesson->region.empty()) {
            if (count > 0) Stack(region, count);
            region = lesson->region;
            count = 0;
        }
        ++count;
    }
    Stack(region, count);
    LayPath();
}

// Adds a region whose path is divided evenly among the given number of lessons.
void MapLandscape::Stack(const std::string& name, int lessons) {
    auto region = Resources::Load<MapRegion>("Map/Regions/" + name);
    if (!region || region->path.empty()) return Log::Error("The map has no region '{}'", name);
    Paint(name, *region);
    const Vector2 corner{-region->size.x / 2, top};
    for (int i = 0; i < lessons; ++i)
        stones.push_back(path.size() +
                         size_t((float(i) + 0.5f) / float(lessons) * float(region->path.size())));
    for (Vector2 point : region->path) path.push_back(corner + point);
    for (Vector2 place : region->friends) places.push_back(corner + place);
    for (auto& prop : region->props)
        if (prop.prop) prop.prop->Instantiate(MakePlace(corner + prop.place, PropDepth));
    top += region->size.y;
}

void MapLandscape::Paint(const std::string& name, const MapRegion& region) {
    constexpr float overlap = 0.1f; // overlaps the next region so that no gap shows
    constexpr float ahead = 20;     // about one screen
    auto ground = Object::New(name, GetObject());
    ground->localPosition = {0, top + (region.size.y + overlap) / 2, 5 + top / 1000};
    auto paint = [&](const Ref<Object>& object, Vector2 size, int order) {
        auto picture = object->Add<SpriteRenderer>();
        picture->sprite = Sprite(Resources::Load<Picture>("Map/Regions/" + name).Shared());
        picture->size = size;
        picture->sortingLayer = SortingLayer::Background;
        picture->order = order;
    };
    paint(ground, region.size + Vector2{0, overlap}, 0);
    // A thin strip of it extends behind its neighbors, so that it loads before anyone scrolls there.
    paint(Object::New("Thread", ground), {0.01f, region.size.y + 2 * ahead}, -1);
}

void MapLandscape::LayPath() {
    constexpr size_t pieces = 4; // between two stones
    for (size_t stone = 0; stone + 1 < stones.size(); ++stone) {
        auto node = pathNode->Instantiate(GetObject())->Get<PathNodeSingle>();
        node->GetObject()->name = fmt::format("Path {}", stone + 1);
        const size_t from = stones[stone], length = stones[stone + 1] - from;
        for (size_t i = 0; i <= pieces; ++i) {
            const size_t at = from + length * i / pieces;
            const Vector2 way = path[std::min(at + 1, path.size() - 1)] - path[at - std::min<size_t>(at, 1)];
            const Vector2 tangent = way.Normalized() * (float(length) / float(pieces) * 0.25f / 3);
            node->pathShape->spline.Add({.position = path[at], .left = tangent * -1, .right = tangent});
        }
        pathManager->pathNodes.push_back(node);
    }
}

Ref<Object> MapLandscape::TakePlaceNear(int lessonIndex) {
    const Vector2 stone = path.at(stones.at(size_t(lessonIndex)));
    auto nearest =
        std::ranges::min_element(places, {}, [&](Vector2 place) { return (place - stone).Length(); });
    auto taken = MakePlace(nearest == places.end() ? stone + Vector2{0, 2} : *nearest, FriendDepth);
    if (nearest != places.end()) places.erase(nearest);
    return taken;
}

// Objects further down the map are closer, so they're drawn in front.
Ref<Object> MapLandscape::MakePlace(Vector2 position, float depth) {
    auto place = Object::New("Place", GetObject());
    place->localPosition = {position, depth + position.y / 1000};
    return place;
}
