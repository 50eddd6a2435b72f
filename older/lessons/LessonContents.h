// LessonContents: a lesson as shown by the older pages: its tasks, the groups of pages in them, and the
// pages. Each is a component on its own object in the lesson's template, in the order in which the child
// encounters them. Inactive objects are skipped.
//
// The content build generates the templates from the files of all lessons: UI/Lessons/Contents
// Blueprints/Lesson 7.
#pragma once

#include "app/curriculum/SuggestedActivityInfo.h"
#include "older/lessons/LessonActivityInfo.h"
#include "older/lessons/LessonTaskKinds.h"

class LessonSubTaskInfo : public Component {
public:
    std::string Label; // its topic, in a word or two
    std::vector<Ref<LessonActivityInfo>> Activities;

    void Fields(Archive& archive) override { archive("label", Label); }
};

class LessonTaskInfo : public Component {
public:
    LessonTaskType Type = LessonTaskType::ALPHABET_SONG;
    std::string SoundBoardButtons; // names of sounds, separated by commas
    bool SetTaskCardColor = true;
    std::vector<Ref<LessonSubTaskInfo>> SubTasks;

    const LessonTaskKind& Kind() const { return LessonTaskKinds::Of(Type); }
    Color TransitionColor() const { return overridesColor ? color : Kind().color; }
    std::string GetSubTaskLabelsCombined() const; // such as "(Aa Bb)", or ""

    void Fields(Archive& archive) override;

private:
    bool overridesColor = false;
    Color color{1, 0, 1, 1};
};

class LessonContents : public Component {
public:
    std::string LessonSummaryText;
    std::vector<SuggestedActivityInfo> SuggestedActivitiesInfoList;
    std::vector<PostLessonSuggestionInfo> PostLessonTasks;
    bool SpecialCaseOnboardingLesson = false; // starts with its first task, and leads to the map at the end
    bool ShowTips = true, EnablePreviewView = true;

    const std::vector<Ref<LessonTaskInfo>>& LessonTasks() const { return tasks; }
    // The number of tasks with a card. Rewards don't have one.
    int NumActualTasks() const { return int(tasks.size()) - int(std::ranges::count_if(tasks, IsReward)); }
    int RewardTaskNumber() const; // the last one, or 0 if there is none
    // The number of the task that practices the words for the lesson's book, or -1 if the lesson has no such
    // task or no book.
    int WordReadingTaskNumber() const;
    // An index outside the list gives the first suggestion. Returns null if the list is empty.
    const PostLessonSuggestionInfo* GetPostLessonSuggestionInfo(int index) const;
    std::vector<VideoNameKey> GetRequiredVideos() const; // in page order

    void Fields(Archive& archive) override;

private:
    static bool IsReward(const Ref<LessonTaskInfo>& task) { return task->Type == LessonTaskType::REWARD; }
    void Created() override;

    std::vector<Ref<LessonTaskInfo>> tasks;
};
