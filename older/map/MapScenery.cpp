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

static std::string CurrentRegion() {
    const auto child = Users().CurrentChild();
    const int reached = child ? child->CurrentLessonIndex() : 0;
    const auto& lessons = LessonDataManager::I()->DefaultLessonSequence()->ModelSos();
    std::string region = lessons.front()->region;
    for (size_t i = 0; i < lessons.size() && int(i) <= reached; ++i)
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
    for (auto& [prop, place] : region->props) {
        if (!prop) continue; // an empty place
        const Vector2 at = place - region->size / 2;
        prop->Instantiate(GetObject())->localPosition = {at, at.y / 1000}; // lower ones are in front
    }
}

void MapScenery::PointerClicked(const WorldPointer& pointer) {
    const auto hit = Physics::At(pointer.world);
    const auto thing = hit ? hit->GetObject()->GetInParents<MapInputReceiver>() : Ref<MapInputReceiver>();
    if (thing) thing->TapUp({pointer.world, 0});
}
