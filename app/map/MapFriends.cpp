#include "app/map/MapFriends.h"

#include "app/curriculum/LessonDataManager.h"
#include "app/map/MapLandscape.h"
#include "app/map/TappableLetterCharacter.h"
#include "app/qvui/events/LessonsMapEvents.h"
#include "engine/base/Log.h"
#include "engine/motion/ObjectTweens.h"

#include <fmt/core.h>

COMPONENT(MapFriends)

static constexpr double StepSeconds = 0.4; // how long a friend takes to step aside

void MapFriends::Fields(Archive& archive) { EACH_FIELD(archive, landscape); }

void MapFriends::Started() {
    LessonsMapEvents::RevealCharacter.Add(*this, [this](int id) { characters.Reveal(id); });
    LessonsMapEvents::RevealLetter.Add(*this, [this](int id) { letters.Reveal(id); });
}

void MapFriends::FindSpots() {
    const auto& lessons = LessonDataManager::I()->DefaultLessonSequence()->ModelSos();
    for (int index = 0; index < int(lessons.size()); ++index)
        for (auto& reward : lessons[size_t(index)]->rewardDataObjects) {
            if (auto letter = std::dynamic_pointer_cast<LetterDataObjectSO>(reward.Shared()))
                letters.spots[letter->id] = {.location = landscape->ClaimSpotNear(index),
                                             .prefabName = fmt::format("lc_{}", letter->letterChar)};
            if (auto character = std::dynamic_pointer_cast<CharacterDataObjectSO>(reward.Shared()))
                characters.spots[character->id] = {
                    .location = landscape->ClaimSpotNear(index),
                    .prefabName = character->audioClipFileName}; // the prefab and the sound share a name
        }
}

void MapFriends::Build(const FullMapInfo& info) {
    letters.Build(info.LettersInfo);
    characters.Build(info.CharactersInfo);
}

void MapFriends::MakeRoomForPin(Vector2 stone) {
    letters.MakeRoomForPin(stone);
    characters.MakeRoomForPin(stone);
}

void MapFriends::WaveFromNearest(float height) {
    Ref<Object> nearest;
    auto distanceTo = [height](const Ref<Object>& letter) { return std::abs(letter->Position().y - height); };
    for (auto& [id, letter] : letters.objects) {
        if (!letter->IsActive()) continue;
        if (!nearest || distanceTo(letter) < distanceTo(nearest)) nearest = letter;
    }
    if (nearest) nearest->GetBelow<TappableLetterCharacter>()->WaveToCamera();
}

const RewardsData* MapFriends::Group::SpotOf(int id) const {
    auto found = spots.find(id);
    if (found != spots.end()) return &found->second;
    Log::Error("{} {} has no place on the map", kind, id);
    return nullptr;
}

void MapFriends::Group::Build(const std::vector<CharacterPlacementInfo>& infos) {
    for (auto& [id, object] : objects) object->Destroy();
    objects.clear();
    for (auto& info : infos) {
        if (objects.contains(info.CharacterIndex)) {
            Log::Error("Duplicate {} index {} in map data", kind, info.CharacterIndex);
            continue;
        }
        auto found = spots.find(info.CharacterIndex);
        if (found == spots.end()) continue;
        const RewardsData& spot = found->second;
        auto prefab = Resources::Load<ObjectTemplate>(prefabPrefix + spot.prefabName);
        if (!prefab) {
            Log::Error("Cannot find prefab for {}", spot.prefabName);
            continue;
        }
        auto object = prefab->Instantiate(spot.location);
        object->SetActive(info.EnabledByDefault);
        objects.emplace(info.CharacterIndex, object);
    }
}

// Moves friends aside if the pin would hide them.
void MapFriends::Group::MakeRoomForPin(Vector2 stone) {
    constexpr float pinHalfWidth = 1.3f, pinBottom = -1, pinTop = 4.2f; // relative to the stone
    for (auto& [id, object] : objects) {
        const Vector2 offset = object->Position().Flat() - stone;
        const bool isAtPinHeight = offset.y >= pinBottom && offset.y <= pinTop;
        const float halfWidth = Renderer::BoundsBelow(*object).width / 2;
        const float overlap = pinHalfWidth + halfWidth - std::abs(offset.x);
        if (!isAtPinHeight || overlap <= 0) continue;
        // The friend stands at x = 0 in its spot, so the distance it has to move is also its new x.
        const float newX = offset.x < 0 ? -overlap : overlap;
        ObjectTweens::LocalPosition(object, &Vector3::x, newX, StepSeconds);
    }
}

void MapFriends::Group::Reveal(int id) {
    if (auto found = objects.find(id); found != objects.end()) found->second->SetActive(true);
}
