#include "app/map/MapFriends.h"

#include "app/curriculum/LessonDataManager.h"
#include "app/map/MapLandscape.h"
#include "app/map/TappableLetterCharacter.h"
#include "app/qvui/events/LessonsMapEvents.h"
#include "engine/base/Log.h"
#include "engine/motion/ObjectTweens.h"

#include <fmt/core.h>

COMPONENT(MapFriends)

static constexpr double StepSeconds = 0.4;

void MapFriends::Fields(Archive& archive) { EACH_FIELD(archive, landscape); }

void MapFriends::Started() {
    LessonsMapEvents::RevealCharacter.Add(*this, [this](int id) { characters.Reveal(id); });
    LessonsMapEvents::RevealLetter.Add(*this, [this](int id) { letters.Reveal(id); });
}

void MapFriends::FindPlaces() {
    const auto& lessons = LessonDataManager::I()->DefaultLessonSequence()->ModelSos();
    for (int index = 0; index < int(lessons.size()); ++index)
        for (auto& reward : lessons[size_t(index)]->rewardDataObjects) {
            if (auto letter = std::dynamic_pointer_cast<LetterDataObjectSO>(reward.Shared()))
                letters.places[letter->id] = {landscape->TakePlaceNear(index),
                                              fmt::format("lc_{}", letter->letterChar)};
            if (auto character = std::dynamic_pointer_cast<CharacterDataObjectSO>(reward.Shared()))
                characters.places[character->id] = {landscape->TakePlaceNear(index),
                                                    character->audioClipFileName};
        }
}

void MapFriends::Invite(const FullMapInfo& info) {
    letters.Invite(info.LettersInfo);
    characters.Invite(info.CharactersInfo);
}

void MapFriends::MakeRoomForPin(Vector2 stone) {
    letters.MakeRoomForPin(stone);
    characters.MakeRoomForPin(stone);
}

void MapFriends::WaveFromNearest(float height) {
    Ref<Object> nearest;
    auto away = [height](const Ref<Object>& letter) { return std::abs(letter->Position().y - height); };
    for (auto& [id, letter] : letters.present)
        if (letter->IsActive() && (!nearest || away(letter) < away(nearest))) nearest = letter;
    if (nearest) nearest->GetBelow<TappableLetterCharacter>()->WaveToCamera();
}

const RewardsData* MapFriends::Group::PlaceOf(int id) const {
    auto found = places.find(id);
    if (found != places.end()) return &found->second;
    Log::Error("{} {} has no place on the map", kind, id);
    return nullptr;
}

void MapFriends::Group::Invite(const std::vector<CharacterPlacementInfo>& infos) {
    for (auto& [id, object] : present) object->Destroy();
    present.clear();
    for (auto& info : infos) {
        if (present.contains(info.CharacterIndex)) {
            Log::Error("Duplicate {} index {} in map data", kind, info.CharacterIndex);
            continue;
        }
        auto place = places.find(info.CharacterIndex);
        if (place == places.end()) continue;
        auto prefab = Resources::Load<ObjectTemplate>(prefabPrefix + place->second.prefabName);
        if (!prefab) {
            Log::Error("Cannot find prefab for {}", place->second.prefabName);
            continue;
        }
        auto object = prefab->Instantiate(place->second.location);
        object->SetActive(info.EnabledByDefault);
        present.emplace(info.CharacterIndex, object);
    }
}

// Moves friends aside if the pin would hide them.
void MapFriends::Group::MakeRoomForPin(Vector2 stone) {
    constexpr float pinTop = 4.2f, halfPin = 1.3f; // height above the stone, and half the width
    for (auto& [id, object] : present) {
        const Vector2 away = object->Position().Flat() - stone;
        const float aside = halfPin + Renderer::BoundsBelow(*object).width / 2 - std::abs(away.x);
        if (aside <= 0 || away.y < -1 || away.y > pinTop) continue;
        ObjectTweens::LocalPosition(object, &Vector3::x, away.x < 0 ? -aside : aside, StepSeconds);
    }
}

void MapFriends::Group::Reveal(int id) {
    if (auto found = present.find(id); found != present.end()) found->second->SetActive(true);
}
