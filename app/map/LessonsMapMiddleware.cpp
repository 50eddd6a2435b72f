#include "app/map/LessonsMapMiddleware.h"

#include "app/curriculum/LessonDataManager.h"
#include "app/map/MapFriends.h"
#include "app/map_pages/MapTabsManager.h"
#include "app/user/GrownupGuideUtil.h"
#include "app/user/TemporaryDataPersistence.h"
#include "app/user/UserManager.h"
#include "engine/base/Log.h"
#include "engine/sound/SoundClip.h"

COMPONENT(LessonsMapMiddleware)

void LessonsMapMiddleware::Fields(Archive& archive) { EACH_FIELD(archive, friends, mapTabsManager); }

// The first matching rule applies.
static StoneState GetStoneState(const FullMapInfo& info, int index) {
    if (index == info.TransitionFromIndex && info.InitialState == LessonMapInitialState::Rewards)
        return StoneState::JUST_COMPLETED;
    if (index <= Child()->LastCompletedLessonIndex()) return StoneState::COMPLETED;
    if (index != info.CurrentStoneIndex) return StoneState::LOCKED;
    const bool opensTomorrow = !Users().IsTeacher() && Child()->IsNextLessonTimelocked();
    return opensTomorrow ? StoneState::TOMORROW : StoneState::AVAILABLE;
}

// Consumes the data left by the previous scene. LessonToReward stays until the gifts are over.
static void SetInitialState(FullMapInfo& info) {
    auto& data = TemporaryData();
    if (data.PlacementAssessmentNewLessonIndex > data.PlacementAssessmentOriginalLessonIndex) {
        info.InitialState = LessonMapInitialState::SkipAhead;
        info.TransitionFromIndex = data.PlacementAssessmentOriginalLessonIndex;
        data.PlacementAssessmentOriginalLessonIndex = -1;
        data.PlacementAssessmentNewLessonIndex = -1;
    } else if (data.ShouldSkipRewardsAfterMigration) {
        // The order of the lessons has changed, so the gifts would be another lesson's.
        data.ShouldSkipRewardsAfterMigration = false;
        data.LessonToReward = {};
    } else if (Child()->ShouldRewardCompletedLesson()) {
        info.InitialState = LessonMapInitialState::Rewards;
        info.TransitionFromIndex = Child()->LastCompletedLessonIndex();
    }
}

static void AddLettersAndCharacters(FullMapInfo& info, const LessonSO& lesson, int lessonIndex) {
    const int lastCompleted = Child()->LastCompletedLessonIndex();
    // What's in a gift appears once the gift has been opened.
    const bool isInGift = info.InitialState == LessonMapInitialState::Rewards && lessonIndex == lastCompleted;
    const bool isShown = lessonIndex <= lastCompleted && !isInGift;
    for (size_t i = 0; i < lesson.rewardDataObjects.size(); ++i) {
        auto& reward = lesson.rewardDataObjects[i];
        if (!reward) {
            Log::Error("[LessonsMapMiddleware] reward[{}] is NULL in lesson '{}' at stone index {}", i,
                       lesson.name, lessonIndex);
            continue;
        }
        if (reward->Type() == LessonRewardType::Character)
            info.CharactersInfo.push_back({reward->id, isShown});
        if (reward->Type() == LessonRewardType::Letter) info.LettersInfo.push_back({reward->id, isShown});
    }
}

static void AddStoneAndRewardInfo(FullMapInfo& info, const Asset<LessonSO>& lesson, int visibleLessonNumber) {
    const int index = int(info.StonesInfo.size());
    if (index < info.CurrentStoneIndex) AddLettersAndCharacters(info, *lesson, index);
    info.StonesInfo.push_back({.LessonType = lesson->lesson.type,
                               .StoneState = GetStoneState(info, index),
                               .VisibleLessonNumber = visibleLessonNumber,
                               .Position = float(index)});
    info.LessonSequence.push_back(lesson);
}

FullMapInfo LessonsMapMiddleware::GetMapInfo() {
    FullMapInfo info{.CurrentStoneIndex = Child()->CurrentLessonIndex()};
    SetInitialState(info);
    int visibleNumber = 0;
    for (auto& lesson : LessonDataManager::I()->DefaultLessonSequence()->ModelSos()) {
        if (!lesson->lesson.IsOnboarding()) ++visibleNumber;
        AddStoneAndRewardInfo(info, lesson, visibleNumber);
    }
    if (info.InitialState == LessonMapInitialState::Rewards) {
        info.RewardsInfo = GetRewardsGiftboxInfo();
        info.RewardsGrownupGuideCardsInfo = GetRewardsGrownupGuideCardInfo();
    }
    return info;
}

// --- What the completed lesson unlocks ---

using Rewards = std::vector<Asset<LessonRewardDataObjectSO>>;

// The lesson that the child has just completed. The map always shows the default sequence of lessons.
static Asset<LessonSO> CompletedLesson() {
    return LessonDataManager::I()->DefaultLessonSequence()->GetLessonSO(Child()->LastCompletedLessonIndex());
}

// Whether a reward is content for a game that's itself one of the rewards. Such content comes with the game,
// and isn't a gift of its own.
static bool BelongsToNewGame(const Rewards& rewards, const LessonRewardDataObjectSO& reward) {
    auto content = dynamic_cast<const GameContentRewardSO*>(&reward);
    if (!content) return false;
    return std::ranges::any_of(rewards, [content](auto& other) {
        auto game = dynamic_cast<const MinigameDataObjectSO*>(other.Get());
        return game && game->minigameType == content->minigameType;
    });
}

// Returns the gifts in the order they're given. Also records which games have new content, so that the games'
// shelf can mark them.
Rewards LessonsMapMiddleware::GetCurrentRewards() const {
    using enum LessonRewardType;
    LessonDataManager::I()->RecordAllGameContentAsNewlyUnlocked(Child()->LastCompletedLessonIndex());
    const auto lesson = CompletedLesson();
    Rewards rewards;
    // Games have to come before their content, so that BelongsToNewGame finds them.
    for (auto type : {Book, Letter, Character, SoundStory, Game, GameContent})
        for (auto& reward : lesson->rewardDataObjects) {
            const bool isGift = reward && reward->Type() == type && !reward->hiddenReward;
            if (isGift && !BelongsToNewGame(rewards, *reward)) rewards.push_back(reward);
        }
    return rewards;
}

std::vector<RewardsGiftboxInfo> LessonsMapMiddleware::GetRewardsGiftboxInfo() const {
    std::vector<RewardsGiftboxInfo> infos;
    for (auto& reward : GetCurrentRewards()) {
        RewardsGiftboxInfo info{.Index = reward->id};
        FillIn(info, *reward);
        const std::string clip = reward->GetRewardAudioClipResourcePath();
        if (!clip.empty()) info.OpenAudioClip = Resources::Load<SoundClip>(clip);
        infos.push_back(std::move(info));
    }
    return infos;
}

// For a letter or a character, which flies to its place on the map, if it has one.
static void FillInCharacter(RewardsGiftboxInfo& info, RewardType type, const RewardsData* place) {
    info.Type = type;
    if (!place) return;
    info.CharacterPrefabName = place->prefabName;
    info.CharacterDestination = place->location->Position();
}

// For anything else, whose picture flies to a tab.
static void FillInItem(RewardsGiftboxInfo& info, RewardType type, const Asset<Picture>& picture,
                       const Ref<Object>& tab) {
    info.Type = type;
    info.Sprite = Sprite(picture.Shared());
    info.SpriteDestination = tab;
}

void LessonsMapMiddleware::FillIn(RewardsGiftboxInfo& info, const LessonRewardDataObjectSO& reward) const {
    using enum RewardType;
    auto load = [](const std::string& path) { return Resources::Load<Picture>(path); };
    if (dynamic_cast<const LetterDataObjectSO*>(&reward)) {
        FillInCharacter(info, Letter, friends->GetLetterData(reward.id));
    } else if (dynamic_cast<const CharacterDataObjectSO*>(&reward)) {
        FillInCharacter(info, Character, friends->GetCharacterData(reward.id));
    } else if (auto book = dynamic_cast<const BookDataObjectSO*>(&reward)) {
        FillInItem(info, Book, load(book->GetCoverSpriteResourcePath()),
                   mapTabsManager->BookButtonTransform());
        info.SpriteColor = book->coverColor();
        info.EnableTag = book->isCoRead();
    } else if (auto video = dynamic_cast<const VideoDataObjectSO*>(&reward)) {
        FillInItem(info, Video, load(video->thumbnail), mapTabsManager->VideoButtonTransform());
    } else if (auto game = dynamic_cast<const MinigameDataObjectSO*>(&reward)) {
        FillInItem(info, Game, load(game->rewardIconSprite), mapTabsManager->GameButtonTransform());
    } else if (auto content = dynamic_cast<const GameContentRewardSO*>(&reward)) {
        FillInItem(info, GameContent, content->LoadRewardSprite(), mapTabsManager->GameButtonTransform());
    } else {
        Log::Error("Reward {} not handled", reward.name);
    }
}

std::vector<RewardsGrownupGuideCardInfo> LessonsMapMiddleware::GetRewardsGrownupGuideCardInfo() const {
    std::vector<RewardsGrownupGuideCardInfo> cards;
    const auto lesson = CompletedLesson();
    for (auto& reward : lesson->rewardDataObjects) {
        auto guide = std::dynamic_pointer_cast<GrownupGuideDataObjectSO>(reward.Shared());
        if (!guide || guide->hiddenReward) continue;
        const GrownupGuideTaskType guideType = guide->taskType;
        if (GrownupGuideUtil::IsGrownupTaskTypeUnlocked(guideType)) continue; // the family already has it
        auto task = Make<LessonTask>();
        task->taskData = std::make_shared<TaskData>();
        task->taskData->type = GrownupGuideUtil::GetTaskType(guideType);
        cards.push_back({guideType, task});
    }
    return cards;
}

// --- Map queries ---

const Lesson& LessonsMapMiddleware::GetLesson(int lessonIndex) {
    return LessonDataManager::I()->LessonSequence()->GetLesson(lessonIndex);
}

bool LessonsMapMiddleware::IsCurrentLesson(int lessonIndex) {
    return lessonIndex == Child()->CurrentLessonIndex();
}

bool LessonsMapMiddleware::ShouldShowLessonOneSpotlight() { return Child()->CurrentLessonIndex() == 0; }

bool LessonsMapMiddleware::ShouldShowPostLessonSurvey() {
    if (Users().IsTeacher()) return false;
    const int completedIndex = Child()->LastCompletedLessonIndex();
    // The survey may suggest an assessment. One lesson after the previous assessment, that's too early.
    const int completedNumber = completedIndex + 1; // placementLessonIndex also counts from 1
    const bool isFirstSincePlacement = Child()->placementLessonIndex == completedNumber;
    if (isFirstSincePlacement) return false;
    // After the last lesson, the survey would have nothing to suggest.
    return !LessonDataManager::I()->LessonSequence()->IsLastLesson(completedIndex);
}

bool LessonsMapMiddleware::ShouldRequestReview() {
    const int number = LessonDataManager::LessonNumber(Child()->LastCompletedLessonIndex());
    if (number > 56) return number % 5 == 1; // after lessons 61, 66, 71 and so on
    static constexpr int earlyLessons[] = {1, 4, 8, 10, 18, 26, 32, 42, 56};
    return std::ranges::find(earlyLessons, number) != std::end(earlyLessons);
}
