// Rewards that a completed lesson unlocks: books, games and their packs, letters, characters, sound-story
// videos and guides for grown-ups.
#pragma once

#include "app/base/SceneIndex.h"
#include "app/base/TaskType.h"
#include "app/base/VideoNameKey.h"
#include "app/curriculum/BookContentsSO.h"
#include "engine/assets/DataAsset.h"

class Picture;
class UnlockCurriculumSo;

ENUM(LessonRewardType, NONE, Book, Game, GameContent, Letter, SoundStory, Character, GrownupGuide)
ENUM(MinigameType, VavoroVazur, PartyTime, DozuzAvivu, WordPinata, ColorByWord, DragonTower, SightWordMemory,
     VadovIzed, SoundBingo, WordBuilding)
// The person presenting a video. Sets its card's color.
ENUM(VideoActorType, Default, Abc, PresenterOne, PresenterTwo, PresenterThree)

struct DataObjectSO : DataAsset {
    int id = 0; // unique within its type

    void Fields(Archive& archive) override;
};

struct LessonRewardDataObjectSO : DataObjectSO {
    bool hiddenReward = false; // not announced

    virtual LessonRewardType Type() const = 0;
    // The voice clip that announces the reward.
    virtual std::string GetRewardAudioClipResourcePath() const = 0;

    void Fields(Archive& archive) override;
};

struct BookDataObjectSO : LessonRewardDataObjectSO {
    static constexpr const char* TitlesAudioClipsResourcesPath = "Books/Title Voice Overs";

    Asset<BookContentsSO> bookContents;

    std::string title() const { return bookContents->title; }
    Color coverColor() const { return BookColors::ConvertCoverColorEnumToColor(bookContents->coverColor); }
    bool isCoRead() const { return bookContents->isCoRead; }
    std::string GetCoverSpriteResourcePath() const { return bookContents->GetCoverSpriteResourcePath(); }

    LessonRewardType Type() const override { return LessonRewardType::Book; }
    std::string GetRewardAudioClipResourcePath() const override;
    void Fields(Archive& archive) override;
};

struct LetterDataObjectSO : LessonRewardDataObjectSO {
    static constexpr const char* TemplatesResourcesPath = "Letters/Blueprints";
    static constexpr const char* VoiceOversResourcesPath = "Letters/Voice Overs";

    char letterChar;
    std::string voiceOverClipName;

    // The map tells letters apart by their ids, which are their positions in the alphabet.
    explicit LetterDataObjectSO(char letter);
    std::string GetRewardDescriptor() const { return {}; } // letters don't have one
    std::string GetTemplateResourcesPath() const;
    int GetAlphabetIndex() const; // from 0; the same for capitals

    LessonRewardType Type() const override { return LessonRewardType::Letter; }
    std::string GetRewardAudioClipResourcePath() const override;
};

struct VideoDataObjectSO : LessonRewardDataObjectSO {
    VideoNameKey videoNameKey = VideoNameKey::None;
    std::string videoFileName;
    std::string thumbnail; // its resource path
    VideoActorType videoActorType = VideoActorType::Default;
    std::string digraph; // the letters it teaches, with markup; "/" separates two spellings
    bool displayedOnVideoListing = true;

    explicit VideoDataObjectSO(VideoNameKey key = VideoNameKey::None) { SetKey(key); }
    void SetKey(VideoNameKey key); // also sets the names derived from it

    LessonRewardType Type() const override { return LessonRewardType::SoundStory; }
    std::string GetRewardAudioClipResourcePath() const override { return "Videos/Task_Title_Sound_Story"; }
    void Fields(Archive& archive) override;
};

struct CharacterDataObjectSO : LessonRewardDataObjectSO {
    static constexpr const char* AudioClipsResourcesPath = "Characters/Audio Clips";
    static constexpr const char* TemplatesResourcesPath = "Characters/Blueprints";
    static constexpr const char* RewardSpriteSheetResourcesPath = "Characters/rewards-card-characters";

    std::string audioClipFileName;

    LessonRewardType Type() const override { return LessonRewardType::Character; }
    std::string GetRewardAudioClipResourcePath() const override;
    void Fields(Archive& archive) override;
};

struct GrownupGuideDataObjectSO : LessonRewardDataObjectSO {
    GrownupGuideTaskType taskType = GrownupGuideTaskType::Introduction;
    int expectedDurationInMinutes = 3;

    LessonRewardType Type() const override { return LessonRewardType::GrownupGuide; }
    std::string GetRewardAudioClipResourcePath() const override { return {}; }
    void Fields(Archive& archive) override;
};

// Letters, words or lists for one of the games. Games can add types of their own.
struct GameContentRewardSO : LessonRewardDataObjectSO {
    // A folder for each lesson that unlocks packs, and one for the games' starting packs.
    static constexpr const char* PacksPath = "Minigames/Packs";
    static constexpr const char* RewardAudioResourcesPath = "Minigames/Reward Audio/Content Unlocks";
    static constexpr const char* RewardsSpriteSheetResourcesPath = "Minigames/gameContentRewardIcons";

    MinigameType minigameType = MinigameType::VavoroVazur;
    std::string rewardDescriptor;
    std::string rewardIconSpriteName;
    std::string rewardAudioClipName;

    std::string GetRewardDescriptor() const { return rewardDescriptor; }
    Asset<Picture> LoadRewardSprite() const; // null if the sheet has no such picture

    LessonRewardType Type() const override { return LessonRewardType::GameContent; }
    std::string GetRewardAudioClipResourcePath() const override;
    void Fields(Archive& archive) override;
};

struct MinigameDataObjectSO : LessonRewardDataObjectSO {
    static constexpr const char* RewardAudioResourcesPath = "Minigames/Reward Audio";
    MEMBER_ENUM(ContentUnlockGiftColor, Pink, LightBlue, DarkBlue)

    std::string title, description;
    ContentUnlockGiftColor contentRewardGiftColor = ContentUnlockGiftColor::Pink;
    bool isPrintable = false;    // true for worksheets
    bool isDownloadable = false; // if so, its scene is the content package with this key:
    std::string downloadableSceneKey;
    SceneIndex gameScene = SceneIndex::AppStart;
    std::string rewardAudioName;
    std::string analyticsTitle; // suggestions use it to open the game
    std::string gameIconSprite, rewardIconSprite;
    Color primaryColor{1, 1, 1, 1};
    MinigameType minigameType = MinigameType::VavoroVazur;
    std::vector<Asset<GameContentRewardSO>> startingUnlockedGameContentRewards;

    // The lessons that unlock content for this game.
    Asset<UnlockCurriculumSo> GetUnlockCurriculum();

    LessonRewardType Type() const override { return LessonRewardType::Game; }
    std::string GetRewardAudioClipResourcePath() const override;
    void Fields(Archive& archive) override;

private:
    Asset<UnlockCurriculumSo> unlockCurriculum;
};
