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

// Consumes the data left by the previous scene.
static void SetInitialState(FullMapInfo& info) {
    auto& data = TemporaryData();
    if (data.PlacementAssessmentNewLessonIndex > data.PlacementAssessmentOriginalLessonIndex) {
        info.InitialState = LessonMapInitialState::SkipAhead;
        info.TransitionFromIndex = data.PlacementAssessmentOriginalLessonIndex;
        data.PlacementAssessmentOriginalLessonIndex = -1;
        data.PlacementAssessmentNewLessonIndex = -1;
    } else if (data.ShouldSkipRewardsAfterMigration) {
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

// A new game's content isn't given as separate gifts.
static bool BelongsToNewGame(const Rewards& rewards, const LessonRewardDataObjectSO& reward) {
    auto content = dynamic_cast<const GameContentRewardSO*>(&reward);
    if (!content) return false;
    return std::ranges::any_of(rewards, [content](auto& other) {
        auto game = dynamic_cast<const MinigameDataObjectSO*>(other.Get());
        return game && game->minigameType == content->minigameType;
    });
}

// In the order they're given. Games come before their content, or BelongsToNewGame wouldn't find them.
Rewards LessonsMapMiddleware::GetCurrentRewards() const {
    using enum LessonRewardType;
    const int completed = Child()->CurrentLessonIndex() - 1;
    LessonDataManager::I()->RecordAllGameContentAsNewlyUnlocked(completed);
    const auto lesson = LessonDataManager::I()->DefaultLessonSequence()->GetLessonSO(completed);
    Rewards rewards;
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

void LessonsMapMiddleware::FillIn(RewardsGiftboxInfo& info, const LessonRewardDataObjectSO& reward) const {
    auto picture = [](const std::string& path) { return Sprite(Resources::Load<Picture>(path).Shared()); };
    auto fillInCharacter = [&info](RewardType type, const RewardsData* data) {
        info.Type = type;
        if (!data) return; // it has no place on the map
        info.CharacterPrefabName = data->prefabName;
        info.CharacterDestination = data->location->Position();
    };
    if (dynamic_cast<const LetterDataObjectSO*>(&reward)) {
        fillInCharacter(RewardType::Letter, friends->GetLetterData(reward.id));
    } else if (dynamic_cast<const CharacterDataObjectSO*>(&reward)) {
        fillInCharacter(RewardType::Character, friends->GetCharacterData(reward.id));
    } else if (auto book = dynamic_cast<const BookDataObjectSO*>(&reward)) {
        info.Type = RewardType::Book;
        info.Sprite = picture(book->GetCoverSpriteResourcePath());
        info.SpriteColor = book->coverColor();
        info.EnableTag = book->isCoRead();
        info.SpriteDestination = mapTabsManager->BookButtonTransform();
    } else if (auto video = dynamic_cast<const VideoDataObjectSO*>(&reward)) {
        info.Type = RewardType::Video;
        info.Sprite = picture(video->thumbnail);
        info.SpriteDestination = mapTabsManager->VideoButtonTransform();
    } else if (auto game = dynamic_cast<const MinigameDataObjectSO*>(&reward)) {
        info.Type = RewardType::Game;
        info.Sprite = picture(game->rewardIconSprite);
        info.SpriteDestination = mapTabsManager->GameButtonTransform();
    } else if (auto content = dynamic_cast<const GameContentRewardSO*>(&reward)) {
        info.Type = RewardType::GameContent;
        info.Sprite = Sprite(content->LoadRewardSprite().Shared());
        info.SpriteDestination = mapTabsManager->GameButtonTransform();
    } else {
        Log::Error("Reward {} not handled", reward.name);
    }
}

std::vector<RewardsGrownupGuideCardInfo> LessonsMapMiddleware::GetRewardsGrownupGuideCardInfo() const {
    std::vector<RewardsGrownupGuideCardInfo> cards;
    auto completed =
        LessonDataManager::I()->DefaultLessonSequence()->GetLessonSO(Child()->CurrentLessonIndex() - 1);
    for (auto& reward : completed->rewardDataObjects) {
        auto guide = std::dynamic_pointer_cast<GrownupGuideDataObjectSO>(reward.Shared());
        if (!guide || guide->hiddenReward) continue;
        if (GrownupGuideUtil::IsGrownupTaskTypeUnlocked(guide->taskType)) continue;
        auto task = Make<LessonTask>();
        task->taskData = std::make_shared<TaskData>();
        task->taskData->type = GrownupGuideUtil::GetTaskType(guide->taskType);
        cards.push_back({guide->taskType, task});
    }
    return cards;
}

// --- Map queries ---

const Lesson& LessonsMapMiddleware::GetLesson(int placementIndex) {
    return LessonDataManager::I()->LessonSequence()->GetLesson(placementIndex);
}

bool LessonsMapMiddleware::IsCurrentLesson(int lessonIndex) {
    return lessonIndex == Child()->CurrentLessonIndex();
}

bool LessonsMapMiddleware::ShouldShowLessonOneSpotlight() { return Child()->CurrentLessonIndex() == 0; }

bool LessonsMapMiddleware::ShouldShowPostLessonSurvey() {
    if (Users().IsTeacher()) return false;
    const int completed = Child()->LastCompletedLessonIndex();
    // After a placement's first lesson, "Too hard" doesn't suggest another assessment yet.
    const bool isFirstSincePlacement = Child()->placementLessonIndex == completed + 1; // counted from 1
    return !isFirstSincePlacement && !LessonDataManager::I()->LessonSequence()->IsLastLesson(completed);
}

bool LessonsMapMiddleware::ShouldRequestReview() {
    const int number = LessonDataManager::LessonNumber(Child()->LastCompletedLessonIndex());
    if (number > 56) return number % 5 == 1; // after lessons 61, 66, 71 and so on
    static constexpr int earlyLessons[] = {1, 4, 8, 10, 18, 26, 32, 42, 56};
    return std::ranges::find(earlyLessons, number) != std::end(earlyLessons);
}
