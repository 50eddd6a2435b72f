// MapScenery: shows the part of the landscape that the child has reached, with objects that move or respond
// to taps.

#include "app/curriculum/LessonDataManager.h"
#include "app/map/MapInputReceiver.h"
#include "app/map/MapRegion.h"
#include "app/user/UserManager.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/input/PointerHandler.h"
#include "engine/physics/Physics.h"

class MapScenery : public Script, public PointerHandler {
    void Created() override {
        ShowRegion();
        UserManager::ChildChanged.Add(*this, [this] { ShowRegion(); });
    }
    void ShowRegion();
    void PointerClicked(const WorldPointer& pointer) override;
};
COMPONENT(MapScenery)

// A lesson without a region is in the same one as the lesson before it.
static std::string CurrentRegion() {
    const auto child = Users().CurrentChild();
    const int currentLesson = child ? child->CurrentLessonIndex() : 0;
    const auto& lessons = LessonDataManager::I()->DefaultLessonSequence()->ModelSos();
    std::string region = lessons.front()->region;
    for (size_t i = 0; i < lessons.size() && int(i) <= currentLesson; ++i)
        if (!lessons[i]->region.empty()) region = lessons[i]->region;
    return region;
}

void MapScenery::ShowRegion() {
    const std::string path = "Map/Regions/" + CurrentRegion();
    const auto region = Resources::Load<MapRegion>(path);
    const auto picture = GetObject()->Get<SpriteRenderer>();
    picture->sprite = Sprite(Resources::Load<Picture>(path).Shared());
    picture->size = region->size;
    GetObject()->DestroyChildren();
    for (auto& [prop, cornerOffset] : region->props) {
        if (!prop) continue; // an empty place
        const Vector2 centerOffset = cornerOffset - region->size / 2;
        const float depth = centerOffset.y / 1000; // objects further down are in front
        prop->Instantiate(GetObject())->localPosition = {centerOffset, depth};
    }
}

void MapScenery::PointerClicked(const WorldPointer& pointer) {
    const auto hit = Physics::At(pointer.world);
    if (!hit) return;
    const auto receiver = hit->GetObject()->GetInParents<MapInputReceiver>();
    if (receiver) receiver->TapUp({pointer.world, 0});
}
