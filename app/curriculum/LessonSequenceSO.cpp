#include "app/curriculum/LessonSequenceSO.h"

#include "app/curriculum/CurrentLesson.h"
#include "app/curriculum/ReadType.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"

#include <algorithm>

DATA_ASSET(LessonSO)
DATA_ASSET(LessonSequenceSO)

std::string Lesson::GetNewTemplateResourcesPath() const {
    return std::string(NewTemplatesResourcesPath) + "/" + newTemplateName;
}
std::string Lesson::GetContentsTemplateResourcesPath() const {
    return std::string(ContentsTemplatesResourcesPath) + "/" + contentsTemplateName;
}

int LessonSequenceSO::ClampLessonIndex(int lessonIndex) const {
    return lessonIndex < 0 ? 0 : std::min(lessonIndex, LessonCount() - 1);
}

Asset<LessonSO> LessonSequenceSO::GetLessonSO(int index) const {
    return lessonSequence.at(size_t(ClampLessonIndex(index)));
}

std::vector<const Lesson*> LessonSequenceSO::Sequence() const {
    if (lessonSequence.empty()) Log::Error("NULL LESSONS");
    std::vector<const Lesson*> lessons;
    for (auto& so : lessonSequence) lessons.push_back(&so->lesson);
    return lessons;
}

const Lesson* LessonSequenceSO::GetLessonById(int lessonId) const {
    const auto lessons = Sequence();
    if (lessons.empty()) return nullptr;
    if (lessonId < 0) {
        Log::Info("Invalid LessonID {}: returning first lesson", lessonId);
        return lessons.front();
    }
    const auto found = std::ranges::find(lessons, lessonId, &Lesson::id);
    if (found != lessons.end()) return *found;
    Log::Info("Couldn't find Lesson {} in this lesson sequence", lessonId);
    return nullptr;
}

int LessonSequenceSO::GetIndexOfLesson(int lessonId) const {
    auto found = std::ranges::find_if(lessonSequence, [&](auto& so) { return so->lesson.id == lessonId; });
    return found == lessonSequence.end() ? -1 : int(found - lessonSequence.begin());
}

const Lesson* LessonSequenceSO::GetLessonWhereRewarded(int lessonRewardId, LessonRewardType type) const {
    for (auto& so : lessonSequence)
        for (auto& reward : so->rewardDataObjects)
            if (reward->Type() == type && reward->id == lessonRewardId) return &so->lesson;
    return nullptr;
}

int LessonSequenceSO::ConvertLessonIndexToReadableNumber(int index) const {
    return ClampLessonIndex(index) + 1;
}
std::string LessonSequenceSO::ConvertLessonIndexToReadableString(int index) const {
    return std::to_string(ConvertLessonIndexToReadableNumber(index));
}

int LessonSequenceSO::ConvertReadableLessonNumberToIndex(int lessonNumber) const {
    return ClampLessonIndex(lessonNumber - 1);
}
int LessonSequenceSO::ConvertReadableLessonNumberToIndex(const std::string& lessonNumberString) const {
    int number;
    if (!ParseNumber(Trim(lessonNumberString), number)) return -1;
    return ConvertReadableLessonNumberToIndex(number);
}

bool LessonSequenceSO::IsLessonComplete(int lessonId) const {
    const auto current = CurrentLesson::Index();
    return current && *current > GetIndexOfLesson(lessonId);
}
bool LessonSequenceSO::IsCurrentLesson(int lessonIndex) const {
    return CurrentLesson::Index() == lessonIndex;
}

// The spellings of a lesson's sound, as the card of its story shows them: "k {ck}" becomes "k/(ck)".
static std::string DigraphOf(const std::string& sound) {
    std::string digraph;
    for (auto spelling : Words(sound)) {
        if (spelling.ends_with('^')) continue; // a silent letter
        std::string letters(spelling);
        const bool isGroup = letters.starts_with('(') || letters.starts_with('{');
        if (isGroup) { // shown as a unit
            letters.front() = '(';
            letters.back() = ')';
        }
        if (!digraph.empty()) digraph += '/';
        digraph += letters;
    }
    return digraph;
}

static Asset<VideoDataObjectSO> SoundStory(VideoNameKey key, int lessonId, const std::string& sound) {
    auto video = std::make_shared<VideoDataObjectSO>(key);
    // The stories are spread over the three presenters.
    video->videoActorType = VideoActorType(int(VideoActorType::PresenterOne) + lessonId % 3);
    video->digraph = DigraphOf(sound);
    return video;
}

static Lesson LessonOf(const PlannedLesson& plan, const std::string& name) {
    const std::string& fileName = plan.templateName.empty() ? name : plan.templateName;
    Lesson lesson{.id = plan.id,
                  .type = plan.type,
                  .contentsTemplateName = name, // for the older lesson screens
                  .newTemplateName = fileName,
                  .downloadedVideos = plan.videos,
                  .description = plan.about};
    if (plan.story != VideoNameKey::None) lesson.downloadedVideos.push_back(plan.story);
    return lesson;
}

// The new letters, and the story about their sound.
static std::vector<Asset<LessonRewardDataObjectSO>> RewardsOf(const PlannedLesson& plan) {
    std::vector<Asset<LessonRewardDataObjectSO>> rewards;
    for (auto unit : Words(plan.sound))
        if (unit.size() == 1) rewards.push_back(std::make_shared<LetterDataObjectSO>(unit[0]));
    if (plan.story != VideoNameKey::None) rewards.push_back(SoundStory(plan.story, plan.id, plan.sound));
    return rewards;
}

// A lesson's element contains suggestions, activities and rewards, in any order.
static void ReadContent(Archive& archive, LessonSO& lesson) {
    ReadMixedContent(archive, [&] {
        if (archive.Type() == "PostLessonSuggestionInfo")
            Field<PostLessonSuggestionInfo>::Visit(archive, lesson.postLessonTasks.emplace_back());
        else if (FindEnum<SuggestedActivityType>(archive.Type()))
            Field<SuggestedActivityInfo>::Visit(archive, lesson.suggestedActivitiesInfoList.emplace_back());
        else // a reward, such as a guide
            Field<Asset<LessonRewardDataObjectSO>>::Visit(archive, lesson.rewardDataObjects.emplace_back());
    });
    std::erase(lesson.rewardDataObjects, nullptr); // a reward that can't be read is null
}

// New content for the games. The content build makes it from what has been taught so far.
static std::vector<Asset<LessonRewardDataObjectSO>> GeneratedPacks(const std::string& lessonName) {
    std::vector<Asset<LessonRewardDataObjectSO>> packs;
    for (auto& [file, pack] : Resources::LoadAll<GameContentRewardSO>(
             fmt::format("{}/{}", GameContentRewardSO::PacksPath, lessonName)))
        packs.push_back(pack);
    return packs;
}

// What the content build suggests after a lesson whose author hasn't suggested anything.
static std::vector<SuggestedActivityInfo> GeneratedActivities(const std::string& lessonName) {
    const auto generated = Resources::Load<SuggestedActivitiesSO>(
        fmt::format("{}/{}", SuggestedActivitiesSO::ResourcesPath, lessonName));
    return generated ? generated->activities : std::vector<SuggestedActivityInfo>();
}

void LessonSO::Fields(Archive& archive) {
    PlannedLesson plan;
    plan.Fields(archive);
    name = fmt::format("Lesson {}", plan.id);
    lesson = LessonOf(plan, name);
    region = plan.region;
    rewardDataObjects = RewardsOf(plan);
    Asset<LessonRewardDataObjectSO> book, game;
    EACH_FIELD(archive, book, game);
    if (book) rewardDataObjects.push_back(book);
    if (game) rewardDataObjects.push_back(game);
    for (auto& pack : GeneratedPacks(name)) rewardDataObjects.push_back(pack);
    ReadContent(archive, *this);
    if (suggestedActivitiesInfoList.empty()) suggestedActivitiesInfoList = GeneratedActivities(name);
}

const PostLessonSuggestionInfo* LessonSO::GetPostLessonSuggestionInfo(int index) const {
    if (postLessonTasks.empty()) return nullptr;
    const bool isInRange = index >= 0 && index < int(postLessonTasks.size());
    return isInRange ? &postLessonTasks[size_t(index)] : &postLessonTasks.front();
}

void LessonSequenceSO::Fields(Archive& archive) {
    archive(Content, lessonSequence);
    std::erase(lessonSequence, nullptr);
}
