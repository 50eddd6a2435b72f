#include "app/curriculum/LessonRewards.h"

#include "app/curriculum/LessonDataManager.h"

#include "engine/assets/LoadNamed.h"
#include "engine/base/Log.h"
#include "engine/draw/Picture.h"
#include "engine/sound/SoundClip.h"

#include <fmt/core.h>

#include <algorithm>
#include <cctype>

DATA_ASSET(BookDataObjectSO)
DATA_ASSET(VideoDataObjectSO)
DATA_ASSET(CharacterDataObjectSO)
DATA_ASSET(GrownupGuideDataObjectSO)
DATA_ASSET(GameContentRewardSO)
DATA_ASSET(MinigameDataObjectSO)

void DataObjectSO::Fields(Archive& archive) { EACH_FIELD(archive, id); }

void LessonRewardDataObjectSO::Fields(Archive& archive) {
    DataObjectSO::Fields(archive);
    EACH_FIELD(archive, hiddenReward);
}

std::string BookDataObjectSO::GetRewardAudioClipResourcePath() const {
    return fmt::format("{}/VO_BookTitle_{}", TitlesAudioClipsResourcesPath, id);
}
void BookDataObjectSO::Fields(Archive& archive) {
    LessonRewardDataObjectSO::Fields(archive);
    if (id == 0) archive.Report("a book needs an id of its own");
    auto contents = std::make_shared<BookContentsSO>();
    contents->title = name; // the file can replace it
    contents->coverImageResourceName = name;
    contents->illustrationFolderResourceName = name;
    contents->Fields(archive);
    bookContents = contents;
}

LetterDataObjectSO::LetterDataObjectSO(char letter) : letterChar(letter), voiceOverClipName(1, letter) {
    id = GetAlphabetIndex();
}
std::string LetterDataObjectSO::GetRewardAudioClipResourcePath() const {
    return fmt::format("{}/{}", VoiceOversResourcesPath, voiceOverClipName);
}
std::string LetterDataObjectSO::GetTemplateResourcesPath() const {
    return fmt::format("{}/LetterCharacter_{}", TemplatesResourcesPath, char('A' + GetAlphabetIndex()));
}
int LetterDataObjectSO::GetAlphabetIndex() const { return std::toupper(letterChar) - 'A'; }

void VideoDataObjectSO::SetKey(VideoNameKey key) {
    videoNameKey = key;
    id = int(key);
    videoFileName = EnumName(key) + ".mp4";
    thumbnail = "Videos/Thumbnails/" + EnumName(key);
}
void VideoDataObjectSO::Fields(Archive& archive) {
    archive("videoNameKey", videoNameKey);
    SetKey(videoNameKey);
    LessonRewardDataObjectSO::Fields(archive);
    EACH_FIELD(archive, videoActorType, displayedOnVideoListing);
}

std::string CharacterDataObjectSO::GetRewardAudioClipResourcePath() const {
    return fmt::format("{}/{}", AudioClipsResourcesPath, audioClipFileName);
}
void CharacterDataObjectSO::Fields(Archive& archive) {
    LessonRewardDataObjectSO::Fields(archive);
    EACH_FIELD(archive, audioClipFileName);
    if (!audioClipFileName.empty()) LoadNamed<SoundClip>(archive, GetRewardAudioClipResourcePath());
}

void GrownupGuideDataObjectSO::Fields(Archive& archive) {
    LessonRewardDataObjectSO::Fields(archive);
    EACH_FIELD(archive, taskType, expectedDurationInMinutes);
    id = int(taskType);
}

std::string GameContentRewardSO::GetRewardAudioClipResourcePath() const {
    return fmt::format("{}/{}", RewardAudioResourcesPath, rewardAudioClipName);
}
Asset<Picture> GameContentRewardSO::LoadRewardSprite() const {
    auto icons = Resources::NamesIn(RewardsSpriteSheetResourcesPath);
    if (icons.empty()) Log::Error("Couldn't load game rewards sprite sheet");
    if (std::ranges::find(icons, rewardIconSpriteName) == icons.end()) return {};
    return Resources::Load<Picture>(
        fmt::format("{}/{}", RewardsSpriteSheetResourcesPath, rewardIconSpriteName));
}
void GameContentRewardSO::Fields(Archive& archive) {
    LessonRewardDataObjectSO::Fields(archive);
    EACH_FIELD(archive, minigameType, rewardDescriptor, rewardIconSpriteName, rewardAudioClipName);
}

std::string MinigameDataObjectSO::GetRewardAudioClipResourcePath() const {
    return fmt::format("{}/{}", RewardAudioResourcesPath, rewardAudioName);
}

// The game's first pack. The content build makes it from what has been taught when the game unlocks.
static Asset<GameContentRewardSO> StartingPackOf(const std::string& game) {
    return Resources::Load<GameContentRewardSO>(
        fmt::format("{}/Start/{}", GameContentRewardSO::PacksPath, game));
}

void MinigameDataObjectSO::Fields(Archive& archive) {
    LessonRewardDataObjectSO::Fields(archive);
    // The clip and the pictures aren't in the file: they're named after the game.
    rewardAudioName = name;
    gameIconSprite = "Minigames/Icons/" + name;
    rewardIconSprite = gameIconSprite;
    EACH_FIELD(archive, title, description, contentRewardGiftColor, isPrintable, isDownloadable,
               downloadableSceneKey, gameScene, analyticsTitle, primaryColor, minigameType,
               startingUnlockedGameContentRewards);
    if (auto pack = StartingPackOf(name)) startingUnlockedGameContentRewards.push_back(pack);
}

Asset<UnlockCurriculumSo> MinigameDataObjectSO::GetUnlockCurriculum() {
    if (unlockCurriculum) return unlockCurriculum;
    auto table = std::make_shared<UnlockCurriculumSo>();
    for (auto& content : startingUnlockedGameContentRewards)
        if (content) table->AddToNewCurriculum(UnlockCurriculumSo::FromTheStart, content);
    auto& lessons = LessonDataManager::I()->DefaultLessonSequence()->ModelSos();
    for (size_t i = 0; i < lessons.size(); ++i)
        for (auto& reward : lessons[i]->rewardDataObjects) {
            const auto content = std::dynamic_pointer_cast<GameContentRewardSO>(reward.Shared());
            if (content && content->minigameType == minigameType) table->AddToNewCurriculum(int(i), content);
        }
    unlockCurriculum = table;
    return unlockCurriculum;
}
