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
    const bool waits = !Users().IsTeacher() && Child()->IsNextLessonTimelocked();
    return waits ? StoneState::TOMORROW : StoneState::AVAILABLE;
}

static void AddStoneAndRewardInfo(FullMapInfo& info, const Asset<LessonSO>& lesson, int visibleLessonNumber) {
    const int index = int(info.StonesInfo.size());
    if (index < Child()->CurrentLessonIndex()) {
        const int last = Child()->LastCompletedLessonIndex();
        const bool isShown =
            info.InitialState == LessonMapInitialState::Rewards ? index < last : index <= last;
        for (size_t i = 0; i < lesson->rewardDataObjects.size(); ++i) {
            auto& reward = lesson->rewardDataObjects[i];
            if (!reward) {
                Log::Error("[LessonsMapMiddleware] reward[{}] is NULL in lesson '{}' at stone index {}", i,
                           lesson->name, index);
                continue;
            }
            if (reward->Type() == LessonRewardType::Character)
                info.CharactersInfo.push_back({reward->id, isShown});
            if (reward->Type() == LessonRewardType::Letter) info.LettersInfo.push_back({reward->id, isShown});
        }
    }
    info.StonesInfo.push_back(
        {lesson->lesson.type, GetStoneState(info, index), visibleLessonNumber, float(index)});
    info.LessonSequence.push_back(lesson);
}

FullMapInfo LessonsMapMiddleware::GetMapInfo() {
    FullMapInfo info{.CurrentStoneIndex = Child()->CurrentLessonIndex()};
    if (TemporaryData().PlacementAssessmentNewLessonIndex >
        TemporaryData().PlacementAssessmentOriginalLessonIndex) {
        info.InitialState = LessonMapInitialState::SkipAhead;
        info.TransitionFromIndex = std::exchange(TemporaryData().PlacementAssessmentOriginalLessonIndex, -1);
        TemporaryData().PlacementAssessmentNewLessonIndex = -1;
    } else if (std::exchange(TemporaryData().ShouldSkipRewardsAfterMigration, false)) {
        TemporaryData().LessonToReward = {};
    } else if (Child()->ShouldRewardCompletedLesson()) {
        info.InitialState = LessonMapInitialState::Rewards;
        info.TransitionFromIndex = Child()->LastCompletedLessonIndex();
    }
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
    return content && std::ranges::any_of(rewards, [&](auto& other) {
               auto game = dynamic_cast<const MinigameDataObjectSO*>(other.Get());
               return game && game->minigameType == content->minigameType;
           });
}

// In the order they're given.
Rewards LessonsMapMiddleware::GetCurrentRewards() const {
    using enum LessonRewardType;
    const int completed = Child()->CurrentLessonIndex() - 1;
    LessonDataManager::I()->RecordAllGameContentAsNewlyUnlocked(completed);
    Rewards rewards;
    for (auto type : {Book, Letter, Character, SoundStory, Game, GameContent})
        for (auto& reward :
             LessonDataManager::I()->DefaultLessonSequence()->GetLessonSO(completed)->rewardDataObjects)
            if (reward && reward->Type() == type && !reward->hiddenReward &&
                !BelongsToNewGame(rewards, *reward))
                rewards.push_back(reward);
    return rewards;
}

std::vector<RewardsGiftboxInfo> LessonsMapMiddleware::GetRewardsGiftboxInfo() const {
    std::vector<RewardsGiftboxInfo> infos;
    for (auto& reward : GetCurrentRewards()) {
        RewardsGiftboxInfo info{.Index = reward->id};
        AddReward(*reward, info);
        const std::string clip = reward->GetRewardAudioClipResourcePath();
        if (!clip.empty()) info.OpenAudioClip = Resources::Load<SoundClip>(clip);
        infos.push_back(std::move(info));
    }
    return infos;
}

void LessonsMapMiddleware::AddReward(const LessonRewardDataObjectSO& reward, RewardsGiftboxInfo& info) const {
    auto picture = [](const std::string& path) { return Sprite(Resources::Load<Picture>(path).Shared()); };
    auto stand = [&](RewardType type, const RewardsData* data) {
        info.Type = type;
        if (!data) return;
        info.CharacterPrefabName = data->prefabName;
        info.CharacterDestination = data->location->Position();
    };
    if (dynamic_cast<const LetterDataObjectSO*>(&reward)) {
        stand(RewardType::Letter, friends->GetLetterData(reward.id));
    } else if (dynamic_cast<const CharacterDataObjectSO*>(&reward)) {
        stand(RewardType::Character, friends->GetCharacterData(reward.id));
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
        if (!guide || guide->hiddenReward || GrownupGuideUtil::IsGrownupTaskTypeUnlocked(guide->taskType))
            continue;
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
    const int last = Child()->LastCompletedLessonIndex();
    // No survey after a placement's first lesson: there, "Too hard" doesn't suggest another assessment yet.
    const int number = last + 1;
    return Child()->placementLessonIndex != number && !Users().IsTeacher() &&
           !LessonDataManager::I()->LessonSequence()->IsLastLesson(last);
}

bool LessonsMapMiddleware::ShouldRequestReview() {
    const int number = LessonDataManager::LessonNumber(Child()->LastCompletedLessonIndex());
    static constexpr int early[] = {1, 4, 8, 10, 18, 26, 32, 42, 56};
    return std::ranges::find(early, number) != std::end(early) || (number >= 57 && number % 5 == 1);
}
