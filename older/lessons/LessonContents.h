// LessonContents: a lesson as the older pages show it: its tasks, groups of pages within them, and the pages.
// Each is a component on an object of its own in the lesson's template, in the order in which the child meets
// them. What is switched off there is left out.
//
// The content build makes the templates from the files of all lessons: UI/Lessons/Contents
// Blueprints/Lesson 7.
#pragma once

#include "app/curriculum/SuggestedActivityInfo.h"
#include "older/lessons/LessonActivityInfo.h"
#include "older/lessons/LessonTaskKinds.h"

class LessonSubTaskInfo : public Component {
public:
    std::string Label; // what it is about, in a word or two
    std::vector<Ref<LessonActivityInfo>> Activities;

    void Fields(Archive& archive) override { archive("label", Label); }
};

class LessonTaskInfo : public Component {
public:
    LessonTaskType Type = LessonTaskType::ALPHABET_SONG;
    std::string SoundBoardButtons; // names of sounds, divided by commas
    bool SetTaskCardColor = true;
    std::vector<Ref<LessonSubTaskInfo>> SubTasks;

    const LessonTaskKind& Kind() const { return LessonTaskKinds::Of(Type); }
    Color TransitionColor() const { return overridesColor ? color : Kind().color; }
    std::string GetSubTaskLabelsCombined() const; // "(Aa Bb)", or nothing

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
    bool SpecialCaseOnboardingLesson = false; // begins with its first task, and leads to the map at its end
    bool ShowTips = true, EnablePreviewView = true;

    const std::vector<Ref<LessonTaskInfo>>& LessonTasks() const { return tasks; }
    // Rewards have no card.
    int NumActualTasks() const { return int(tasks.size()) - int(std::ranges::count_if(tasks, IsReward)); }
    int RewardTaskNumber() const; // the last one, or 0
    // The words that a child needs for the lesson's book; -1 if it has no book, or no such task.
    int TaskOfWordsBeforeBook() const;
    // A place outside of the list gives the first suggestion; none if there are none.
    const PostLessonSuggestionInfo* GetPostLessonSuggestionInfo(int index) const;
    std::vector<VideoNameKey> GetRequiredVideos() const; // in the order of the pages

    void Fields(Archive& archive) override;

private:
    static bool IsReward(const Ref<LessonTaskInfo>& task) { return task->Type == LessonTaskType::REWARD; }
    void Created() override;

    std::vector<Ref<LessonTaskInfo>> tasks;
};
