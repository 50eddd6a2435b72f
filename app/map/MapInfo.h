// FullMapInfo: everything the map is built from, such as a stone for each lesson and any pending gifts.
#pragma once

#include "app/curriculum/LessonSequenceSO.h"
#include "app/map_pages/RewardsOverlayView.h"
#include "app/map_pages/StoneState.h"
#include "engine/draw/Picture.h"
#include "engine/scene/Object.h"

class SoundClip;

// Rewards is for gifts after a lesson, and SkipAhead for the jump after a placement.
ENUM(LessonMapInitialState, Default, Rewards, SkipAhead)
// GameContent is a new pack for a game that the child already has.
ENUM(RewardType, Letter, Character, Book, Video, Game, GameContent)

struct StonePlacementInfo {
    ::LessonType LessonType = ::LessonType::Normal;
    ::StoneState StoneState = ::StoneState::LOCKED;
    int VisibleLessonNumber = 0;
    // On the path, where the first stone is at 0. Negative means evenly between the stone's neighbors.
    float Position = 0;
};

struct CharacterPlacementInfo {
    int CharacterIndex = 0;       // ID of the earned letter or character
    bool EnabledByDefault = true; // false while it's still in a gift
};

struct RewardsGiftboxInfo {
    RewardType Type = RewardType::Letter;
    int Index = 0; // the reward's ID
    ::Sprite Sprite;
    Color SpriteColor = Color::White();
    bool EnableTag = true;         // on a book's card: whether it's a book to read together
    Ref<Object> SpriteDestination; // the tab it flies to
    std::string CharacterPrefabName;
    Vector3 CharacterDestination; // where a letter or a character lands
    Asset<SoundClip> OpenAudioClip;

    bool IsCharacter() const { return Type == RewardType::Letter || Type == RewardType::Character; }
};

struct FullMapInfo {
    LessonMapInitialState InitialState = LessonMapInitialState::Default;
    int CurrentStoneIndex = 0;
    int TransitionFromIndex = -1; // the stone that the child is moving on from; -1 if none
    std::vector<RewardsGiftboxInfo> RewardsInfo;
    std::vector<RewardsGrownupGuideCardInfo> RewardsGrownupGuideCardsInfo;
    std::vector<StonePlacementInfo> StonesInfo;
    std::vector<CharacterPlacementInfo> LettersInfo, CharactersInfo;
    std::vector<Asset<LessonSO>> LessonSequence;
};
