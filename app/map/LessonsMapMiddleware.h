// LessonsMapMiddleware: turns the child's progress and the curriculum into everything that the map shows.
#pragma once

#include "app/map/MapInfo.h"
#include "engine/scene/Script.h"

class MapFriends;
class MapTabsManager;

class LessonsMapMiddleware : public Script {
public:
    FullMapInfo GetMapInfo(); // consumes most of the data left by the previous scene

    // What the lesson just completed unlocks. After a lesson, GetMapInfo includes the gift boxes and guides.
    std::vector<Asset<LessonRewardDataObjectSO>> GetCurrentRewards() const; // also marks game content as new
    std::vector<RewardsGiftboxInfo> GetRewardsGiftboxInfo() const;
    std::vector<RewardsGrownupGuideCardInfo> GetRewardsGrownupGuideCardInfo() const;

    static const Lesson& GetLesson(int lessonIndex);
    static bool IsCurrentLesson(int lessonIndex);
    // The callout for children who don't know any letters yet. No family sees it at the moment.
    static bool ShouldShowPrereaderSpotlight() { return false; }
    static bool ShouldShowLessonOneSpotlight();
    static bool ShouldShowPostLessonSurvey();
    static bool ShouldRequestReview();

    void Fields(Archive& archive) override;

private:
    // Fills in everything that depends on the kind of reward.
    void FillIn(RewardsGiftboxInfo& info, const LessonRewardDataObjectSO& reward) const;

    Ref<MapFriends> friends;
    Ref<MapTabsManager> mapTabsManager;
};
