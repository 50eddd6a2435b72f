// LessonSequenceSO: the lessons in order. Lesson indexes start at 0, but users see index + 1. Each lesson has
// the same id in every sequence.
#pragma once

#include "app/curriculum/LessonRewards.h"
#include "app/curriculum/PlannedLesson.h"
#include "app/curriculum/SuggestedActivityInfo.h"

struct Lesson {
    static constexpr const char* ContentsTemplatesResourcesPath = "UI/Lessons/Contents Blueprints";
    static constexpr const char* NewTemplatesResourcesPath = "Lessons/Data";

    int id = -1;
    LessonType type = LessonType::Normal;
    std::string contentsTemplateName;           // for the older lesson screens
    std::string newTemplateName;                // the file with the lesson's tasks
    std::vector<VideoNameKey> downloadedVideos; // its films, which are downloaded in advance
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
    std::string region; // the map region that starts with this lesson

    // Returns the first suggestion if the index is out of range, or null if there are no suggestions.
    const PostLessonSuggestionInfo* GetPostLessonSuggestionInfo(int index) const;

    void Fields(Archive& archive) override;
};

class LessonSequenceSO : public DataAsset {
public:
    const std::vector<Asset<LessonSO>>& ModelSos() const { return lessonSequence; }
    std::vector<const Lesson*> Sequence() const; // only the records; logs an error if there are none
    int LessonCount() const { return int(lessonSequence.size()); }
    void OverwriteLessonSequence(std::vector<Asset<LessonSO>> lessons) {
        lessonSequence = std::move(lessons);
    }

    // Out-of-range indexes give the nearest lesson. There must be at least one.
    int ClampLessonIndex(int lessonIndex) const;
    Asset<LessonSO> GetLessonSO(int index) const;
    const Lesson& GetLesson(int index) const { return GetLessonSO(index)->lesson; }

    // Returns the first lesson for a negative id, and null for an unknown one.
    const Lesson* GetLessonById(int lessonId) const;
    int GetIndexOfLesson(int lessonId) const; // -1 if not found
    int GetIndexOfLesson(const Lesson& lesson) const { return GetIndexOfLesson(lesson.id); }
    const Lesson* GetLessonWhereRewarded(int lessonRewardId, LessonRewardType type) const;

    // Lesson numbers as shown to users, starting at 1.
    int ConvertLessonIndexToReadableNumber(int index) const;
    std::string ConvertLessonIndexToReadableString(int index) const;
    int ConvertReadableLessonNumberToIndex(int lessonNumber) const;
    int ConvertReadableLessonNumberToIndex(const std::string& lessonNumberString) const; // -1 if not a number

    // For the current child; false if there is none. Lessons that aren't in this sequence count as complete.
    bool IsLessonComplete(int lessonId) const;
    bool IsCurrentLesson(int lessonIndex) const;
    bool IsLastLesson(int currentLessonIndex) const { return currentLessonIndex >= LessonCount() - 1; }
    bool AllLessonsComplete(int currentLessonIndex) const { return currentLessonIndex >= LessonCount(); }

    void Fields(Archive& archive) override;

private:
    std::vector<Asset<LessonSO>> lessonSequence;
};
