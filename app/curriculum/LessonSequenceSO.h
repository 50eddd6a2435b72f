// LessonSequenceSO: the lessons in their order. A lesson index is a place in it, from 0; people read index
// + 1. The same lesson has the same id in every sequence.
#pragma once

#include "app/curriculum/LessonRewards.h"
#include "app/curriculum/PlannedLesson.h"
#include "app/curriculum/SuggestedActivityInfo.h"

struct Lesson {
    static constexpr const char* ContentsTemplatesResourcesPath = "UI/Lessons/Contents Blueprints";
    static constexpr const char* NewTemplatesResourcesPath = "Lessons/Data";

    int id = -1;
    LessonType type = LessonType::Normal;
    std::string contentsTemplateName; // for the older lesson screens
    std::string newTemplateName;
    std::vector<VideoNameKey> downloadedVideos;
    std::string description;

    bool IsOnboarding() const { return type == LessonType::Onboarding; }
    std::string GetNewTemplateResourcesPath() const;
    std::string GetContentsTemplateResourcesPath() const;
};

struct LessonSO : DataAsset {
    Lesson lesson;
    std::vector<PostLessonSuggestionInfo> postLessonTasks; // cards for the older pages
    std::vector<SuggestedActivityInfo> suggestedActivitiesInfoList;
    std::vector<Asset<LessonRewardDataObjectSO>> rewardDataObjects; // what completing it unlocks
    std::string region; // the region of the map that begins with this lesson

    // A place outside of the list gives the first suggestion; none if there are none.
    const PostLessonSuggestionInfo* GetPostLessonSuggestionInfo(int index) const;

    void Fields(Archive& archive) override;
};

class LessonSequenceSO : public DataAsset {
public:
    const std::vector<Asset<LessonSO>>& ModelSos() const { return lessonSequence; }
    std::vector<const Lesson*> Sequence() const; // the records alone; none is an error
    int LessonCount() const { return int(lessonSequence.size()); }
    void OverwriteLessonSequence(std::vector<Asset<LessonSO>> lessons) {
        lessonSequence = std::move(lessons);
    }

    // Any index will do: the nearest lesson is used. Ask LessonCount first.
    int ClampLessonIndex(int lessonIndex) const;
    Asset<LessonSO> GetLessonSO(int index) const;
    const Lesson& GetLesson(int index) const { return GetLessonSO(index)->lesson; }

    // A negative id gives the first lesson, an unknown one none.
    const Lesson* GetLessonById(int lessonId) const;
    int GetIndexOfLesson(int lessonId) const; // -1: none
    int GetIndexOfLesson(const Lesson& lesson) const { return GetIndexOfLesson(lesson.id); }
    const Lesson* GetLessonWhereRewarded(int lessonRewardId, LessonRewardType type) const;

    // Numbers as people read them, from 1.
    int ConvertLessonIndexToReadableNumber(int index) const;
    std::string ConvertLessonIndexToReadableString(int index) const;
    int ConvertReadableLessonNumberToIndex(int lessonNumber) const;
    int ConvertReadableLessonNumberToIndex(const std::string& lessonNumberString) const; // -1: no number

    // Of the current child; false without one. A lesson that is missing here counts as complete.
    bool IsLessonComplete(int lessonId) const;
    bool IsCurrentLesson(int lessonIndex) const;
    bool IsLastLesson(int currentLessonIndex) const { return currentLessonIndex >= LessonCount() - 1; }
    bool AllLessonsComplete(int currentLessonIndex) const { return currentLessonIndex >= LessonCount(); }

    void Fields(Archive& archive) override;

private:
    std::vector<Asset<LessonSO>> lessonSequence;
};
