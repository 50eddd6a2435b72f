#include "older/lessons/LessonContents.h"

#include "older/lessons/LessonActivities.h"

COMPONENT(LessonContents)
COMPONENT(LessonTaskInfo)
COMPONENT(LessonSubTaskInfo)

void LessonTaskInfo::Fields(Archive& archive) {
    static const FieldNames names(
        "type, soundBoardButtons, setTaskCardColor, overrideTransitionColor, transitionColor");
    archive.Each(names, Type, SoundBoardButtons, SetTaskCardColor, overridesColor, color);
}

std::string LessonTaskInfo::GetSubTaskLabelsCombined() const {
    std::string labels;
    for (auto& subTask : SubTasks)
        if (!subTask->Label.empty()) labels += (labels.empty() ? "" : " ") + subTask->Label;
    return labels.empty() ? labels : "(" + labels + ")";
}

void LessonContents::Fields(Archive& archive) {
    static const FieldNames names(
        "about, postLessonTasks, specialCaseOnboardingVideoLesson, showTips, enablePreviewView");
    archive.Each(names, LessonSummaryText, PostLessonTasks, SpecialCaseOnboardingLesson, ShowTips,
                 EnablePreviewView);
    archive("suggestedActivities", SuggestedActivitiesInfoList);
}

void LessonContents::Created() {
    tasks = GetObject()->GetAllBelow<LessonTaskInfo>();
    for (auto& task : tasks) {
        task->SubTasks = task->GetObject()->GetAllBelow<LessonSubTaskInfo>();
        for (auto& subTask : task->SubTasks)
            subTask->Activities = subTask->GetObject()->GetAllBelow<LessonActivityInfo>();
    }
}

int LessonContents::RewardTaskNumber() const {
    int lastReward = 0;
    for (size_t i = 0; i < tasks.size(); ++i)
        if (IsReward(tasks[i])) lastReward = int(i);
    return lastReward;
}

int LessonContents::WordReadingTaskNumber() const {
    const auto indexOf = [this](LessonTaskType type) {
        const auto found = std::ranges::find(tasks, type, [](auto& task) { return task->Type; });
        return found == tasks.end() ? -1 : int(found - tasks.begin());
    };
    const bool hasBook = indexOf(LessonTaskType::BOOK) >= 0;
    return hasBook ? indexOf(LessonTaskType::WORD_READING) : -1;
}

const PostLessonSuggestionInfo* LessonContents::GetPostLessonSuggestionInfo(int index) const {
    return PostLessonTasks.empty() ? nullptr : &AtOrFirst(PostLessonTasks, index);
}

std::vector<VideoNameKey> LessonContents::GetRequiredVideos() const {
    std::vector<VideoNameKey> videos;
    for (auto& page : GetObject()->GetAllBelow<LessonActivityVideo>()) videos.push_back(page->VideoName);
    return videos;
}
