// FullMapInfo: everything the map is built from, such as a stone for each lesson and any pending gifts.
#pragma once

#include "app/curriculum/LessonSequenceSO.h"
#include "app/map_pages/RewardsOverlayView.h"
#include "app/map_pages/StoneState.h"
#include "engine/draw/Picture.h"
#include "engine/scene/Object.h"

class SoundClip;

ENUM(LessonMapInitialState, Default, Rewards, SkipAhead)
ENUM(RewardType, Letter, Character, Book, Video, Game, GameContent)

struct StonePlacementInfo {
    ::LessonType LessonType = ::LessonType::Normal;
    ::StoneState StoneState = ::StoneState::LOCKED;
    int VisibleLessonNumber = 0;
    float Position = 0; // on the path: stone 3 is at 3; negative means evenly between its neighbors
};

struct CharacterPlacementInfo {
    int CharacterIndex = 0; // ID of the earned letter or character
    bool EnabledByDefault = true;
};

struct RewardsGiftboxInfo {
    RewardType Type = RewardType::Letter;
    int Index = 0;
    ::Sprite Sprite;
    Color SpriteColor = Color::White();
    bool EnableTag = true;
    Ref<Object> SpriteDestination; // the tab it flies to
    std::string CharacterPrefabName;
    Vector3 CharacterDestination; // where a letter or a character lands
    Asset<SoundClip> OpenAudioClip;

    bool IsCharacter() const { return Type == RewardType::Letter || Type == RewardType::Character; }
};

struct FullMapInfo {
    LessonMapInitialState InitialState = LessonMapInitialState::Default;
    int CurrentStoneIndex = 0;
    int TransitionFromIndex = -1; // -1 if none
    std::vector<RewardsGiftboxInfo> RewardsInfo;
    std::vector<RewardsGrownupGuideCardInfo> RewardsGrownupGuideCardsInfo;
    std::vector<StonePlacementInfo> StonesInfo;
    std::vector<CharacterPlacementInfo> LettersInfo, CharactersInfo;
    std::vector<Asset<LessonSO>> LessonSequence;
};
