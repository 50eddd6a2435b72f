#include "app/lessons/LessonTask.h"

#include "app/base/HelpersAndExtensions.h"
#include "engine/assets/DataAsset.h"
#include "engine/draw/Picture.h"
#include "engine/ui/InlineStyle.h"

#include <fmt/core.h>

#include <algorithm>
#include <map>

struct TaskTip {
    std::string text;
    ActivityType page = ActivityType::None; // limits the tip to tasks with such a page

    void Fields(Archive& archive) {
        EACH_FIELD(archive, page);
        archive(Content, text);
    }
};

// Texts for the grown-up about a type of task. Some types, such as guides for grown-ups, have none.
struct TaskText {
    std::string description, details;
    std::vector<TaskTip> tips;

    void Fields(Archive& archive) {
        EACH_FIELD(archive, description, details);
        archive(Content, tips);
    }
};
struct TaskTextSO : DataAsset {
    std::map<TaskType, TaskText> texts;
    void Fields(Archive& archive) override { archive(Content, texts); }
};
DATA_ASSET(TaskTextSO)

static const TaskText& TextOf(const LessonTask& task) {
    static const TaskText none;
    if (!task.taskData) return none;
    return Resources::Load<TaskTextSO>("Data/Task Tips")->texts[task.Type()];
}

namespace {
struct Kind {
    const char *name = "", *hue = "hue--sky";
    bool showsSounds = false;
};

const std::map<TaskType, Kind> kinds{
    {TaskType::AlphabetSong, {.name = "alphabet-song"}},
    {TaskType::NewLetter, {.name = "new-letter", .hue = "hue--coral", .showsSounds = true}},
    {TaskType::LetterReview, {.name = "letter-review", .showsSounds = true}},
    {TaskType::BlendingLetters, {.name = "blending-letters", .hue = "hue--leaf"}},
    {TaskType::SoundStory, {.name = "sound-story", .hue = "hue--coral", .showsSounds = true}},
    {TaskType::SayingSounds, {.name = "saying-sounds", .hue = "hue--sun"}},
    {TaskType::Rhyming, {.name = "rhyming", .hue = "hue--sun"}},
    {TaskType::SayingWords, {.name = "saying-words", .hue = "hue--leaf"}},
    {TaskType::SpellingAndWriting, {.name = "writing", .hue = "hue--violet"}},
    {TaskType::Book, {.name = "book", .hue = "hue--sun"}},
    {TaskType::BookComprehension, {.name = "book-comprehension", .hue = "hue--violet"}},
    {TaskType::WordReading, {.name = "word-reading", .hue = "hue--violet"}},
    {TaskType::QuickCheck, {.name = "quick-check", .showsSounds = true}},
    {TaskType::NewSound, {.name = "new-letter", .hue = "hue--coral", .showsSounds = true}},
    {TaskType::LetterWriting, {.name = "writing", .hue = "hue--violet"}},
    {TaskType::ProgramOverview, {.name = "program-overview", .hue = "hue--leaf"}},
    {TaskType::LessonsMadeEasy, {.name = "lessons-made-easy"}},
    {TaskType::SoundSliders, {.name = "sound-sliders", .hue = "hue--coral"}},
    {TaskType::Spelling, {.name = "spelling"}},
    {TaskType::WordParts, {.name = "word-parts", .hue = "hue--coral"}},
    {TaskType::HowToSoundSliders, {.name = "how-to-sound-sliders"}},
    {TaskType::HowToSoundingOutWords, {.name = "how-to-sounding-out-words"}},
};

const Kind& KindOf(const LessonTask& task) {
    static const Kind none;
    if (!task.taskData) return none;
    const auto found = kinds.find(task.Type());
    return found == kinds.end() ? none : found->second;
}
} // namespace

std::string LessonTask::KindName() const {
    const bool isGuide = taskData && taskData->IsGrownupGuideTask();
    if (isGuide) return Replace(EnumExtensions::ToSnakeCase(Type()), "_", "-");
    return KindOf(*this).name;
}

std::string LessonTask::GetClassForTaskType() const {
    const std::string name = KindName();
    return name.empty() ? "" : "task--" + name;
}

std::string LessonTask::GetHueClass() const { return KindOf(*this).hue; }

void LessonTask::ShowPicture(const Ref<Element>& element) const {
    const auto background = element->Style().backgroundImage;
    if (picture)
        background = picture;
    else
        background.Unset();
}

bool LessonTask::TaskInfoShowsSoundButtons() const { return KindOf(*this).showsSounds; }
std::string LessonTask::GetLessonPreviewDescription() const { return TextOf(*this).description; }
std::string LessonTask::GetTaskDetailsTitleText() const { return TextOf(*this).details; }

bool LessonTask::HasPage(ActivityType type) const {
    return std::ranges::any_of(taskData->activities, [&](auto& page) { return page->Type() == type; });
}

std::string LessonTask::GetTaskTipInfo() const {
    std::vector<std::string> tips;
    for (auto& tip : TextOf(*this).tips)
        if (tip.page == ActivityType::None || HasPage(tip.page)) tips.push_back(tip.text);
    if (tips.size() == 1) return tips.front();

    std::string numberedTips;
    for (size_t i = 0; i < tips.size(); ++i) {
        if (i > 0) numberedTips += "\n\n";
        numberedTips += fmt::format("{}. {}", i + 1, tips[i]);
    }
    return numberedTips;
}
