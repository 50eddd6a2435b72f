#include "tools/content_build/LessonCheck.h"

#include "app/curriculum/ActivityDataFakeVideo.h"
#include "app/curriculum/ActivityDataTapSoundMultiple.h"
#include "app/curriculum/PageFields.h"
#include "app/media/SoundButtonData.h"
#include "app/media/TaughtSound.h"
#include "engine/base/LogListener.h"
#include "engine/base/Text.h"

#include <algorithm>
#include <fmt/format.h>
#include <memory>
#include <optional>
#include <span>

namespace fs = std::filesystem;

namespace {
// Stand-ins for the app's pages about a book, which aren't part of this program. They only check that there
// is a book and a question; Curriculum reads the book itself.
struct PageAboutBook : ActivityData {
    using ActivityData::ActivityData;
    void Read(Archive& archive) override {
        ActivityData::Read(archive);
        std::string book, question;
        EACH_FIELD(archive, book, question);
        if (book.empty()) archive.Report("there is no book");
        if (question.empty() && Type() == ActivityType::ComprehensionQuestion)
            archive.Report("there is no question");
    }
};
using BookPage = ActivityDataOfKind<ActivityType::Book, PageAboutBook>;
using QuestionPage = ActivityDataOfKind<ActivityType::ComprehensionQuestion, PageAboutBook>;
ACTIVITY(BookPage)
ACTIVITY(QuestionPage)

// Whether a sound story's name matches a sound: SoundStorySH is about "(sh)", SoundStoryLongA about "a*".
bool IsStoryOf(std::string_view story, std::string_view sound) {
    std::string letters = LowerAscii(story.substr(std::string_view("SoundStory").size()));
    if (letters.find_first_of("0123456789") != letters.npos) return true; // numbered stories match any sound
    const bool mustBeShort = letters.starts_with("short"), mustBeLong = letters.starts_with("long");
    if (mustBeShort) letters.erase(0, std::string_view("short").size());
    if (mustBeLong) letters.erase(0, std::string_view("long").size());
    return std::ranges::any_of(Words(sound), [&](std::string_view taught) {
        const bool isLong = taught.ends_with('*');
        const bool hasWrongLength = isLong ? mustBeShort : mustBeLong; // a name without a length fits both
        return WithoutMarkup(taught) == letters && !hasWrongLength;
    });
}

// The sounds that the lesson's tasks introduce.
std::set<SoundFileType> PresentedSounds(const XmlElement& lesson) {
    std::set<SoundFileType> sounds;
    for (auto& task : lesson.children) {
        if (task.name != "NewLetter" && task.name != "NewSound") continue;
        for (auto skill : Split(Value(task, "skills"), ','))
            if (const auto taught = TaughtSound::Find(skill)) sounds.insert(taught->sound);
    }
    return sounds;
}
} // namespace

const std::string& Value(const XmlElement& element, std::string_view name) {
    static const std::string none;
    const std::string* value = element.Attribute(name);
    return value ? *value : none;
}

bool IsSuggestion(const XmlElement& element) {
    static constexpr std::string_view kinds[] = {"Find", "Printable", "Book", "Task", "Game"};
    return std::ranges::count(kinds, element.name) > 0;
}

bool TeachesSounds(std::string_view task) {
    constexpr std::string_view all[] = {"NewLetter", "NewSound", "LetterReview", "SoundStory", "QuickCheck"};
    return std::ranges::count(all, task) > 0;
}

void LessonCheck::Fault(const fs::path& file, int line, const std::string& text) {
    faults.push_back(fmt::format("{}:{}: {}", file.string(), line, text));
}

void LessonCheck::Read(const fs::path& file, const XmlElement& lesson, const XmlElement* planned,
                       const ChildReads& childReads) {
    for (auto& task : lesson.children) CheckTask(file, task, childReads);
    if (planned) CheckPlanned(file, lesson, *planned);
}

fs::path LessonCheck::FileOf(const XmlElement& sequence, int lessonIndex) const {
    const bool isPlanned = lessonIndex >= 0 && lessonIndex < int(sequence.children.size());
    const std::string id = isPlanned ? Value(sequence.children[size_t(lessonIndex)], "id") : "";
    return content / "Lessons/Data" / fmt::format("Lesson {}.xml", id);
}

// The app shows three to five suggestions as cards.
void LessonCheck::ReadSuggestions(const XmlElement& lesson, const XmlElement& sequence) {
    const std::span lessonsSoFar(sequence.children.data(), &lesson + 1); // up to this one
    int count = 0;
    for (auto& suggestion : lesson.children) {
        if (!IsSuggestion(suggestion)) continue;
        ++count;
        CheckSuggestion(suggestion, lessonsSoFar, sequence);
    }
    if (count != 0 && (count < 3 || count > 5))
        Fault(job.source, lesson.line, fmt::format("a lesson suggests three to five things, not {}", count));
}

void LessonCheck::CheckSuggestion(const XmlElement& suggestion, std::span<const XmlElement> lessonsSoFar,
                                  const XmlElement& sequence) {
    constexpr size_t maxTextSize = 60;
    const std::string& text = Value(suggestion, "text");
    if (text.size() > maxTextSize)
        Fault(job.source, suggestion.line, fmt::format("'{}' is too long for a card", text));
    if (suggestion.name == "Find" && text.empty()) Fault(job.source, suggestion.line, "there is no text");
    for (auto attribute : {"book", "game"}) {
        const std::string& name = Value(suggestion, attribute);
        const auto brings = [&](const XmlElement& lesson) { return Value(lesson, attribute) == name; };
        if (!name.empty() && std::ranges::none_of(lessonsSoFar, brings))
            Fault(job.source, suggestion.line, fmt::format("no lesson has brought '{}' by then", name));
    }
    if (suggestion.name == "Task") CheckRepeatedTask(suggestion, lessonsSoFar, sequence);
}

// A suggestion to repeat a task gives the position of its lesson in the plan, and that of the task in the
// lesson's file.
void LessonCheck::CheckRepeatedTask(const XmlElement& suggestion, std::span<const XmlElement> lessonsSoFar,
                                    const XmlElement& sequence) {
    int lessonIndex = 0, taskIndex = 0;
    ParseNumber(Value(suggestion, "lessonIndex"), lessonIndex);
    ParseNumber(Value(suggestion, "taskIndex"), taskIndex);
    if (lessonIndex >= int(lessonsSoFar.size()))
        Fault(job.source, suggestion.line, fmt::format("lesson {} comes later", lessonIndex + 1));
    const fs::path file = FileOf(sequence, lessonIndex);
    const auto lesson = fs::exists(file) ? ParseXml(job.Read(file), file) : std::nullopt;
    const std::string& type = Value(suggestion, "taskType");
    const bool isInLesson = lesson && taskIndex >= 0 && taskIndex < int(lesson->children.size());
    if (!isInLesson || lesson->children[size_t(taskIndex)].name != type)
        Fault(job.source, suggestion.line, fmt::format("lesson {} has no {} there", lessonIndex + 1, type));
}

void LessonCheck::ReadTips() {
    const fs::path file = content / "Data/Task Tips.xml";
    const auto tips = exists(file) ? ParseXml(job.Read(file), file) : std::nullopt;
    if (!tips) return;
    for (auto& task : tips->children)
        for (auto& tip : task.children) {
            const std::string& page = Value(tip, "page");
            if (!page.empty() && !pagesOfTasks.contains({task.name, page}))
                Fault(file, tip.line, fmt::format("no '{}' has a page '{}'", task.name, page));
        }
}

void LessonCheck::ReadPlacements(const XmlElement& sequence) {
    const fs::path results = content / "PlacementAssessment";
    if (!exists(results)) return;
    job.DependOn(results); // so that new files are noticed
    for (auto& entry : fs::directory_iterator(results)) {
        const fs::path& file = entry.path();
        if (file.extension() != ".xml") continue;
        const auto result = ParseXml(job.Read(file), file);
        if (!result) continue;
        int number = -1; // -1 if the result names no lesson
        ParseNumber(Value(*result, "placementLessonIndex"), number);
        if (number != -1 && !exists(FileOf(sequence, number - 1)))
            Fault(file, result->line, fmt::format("lesson {} is not written yet", number));
    }
}

// Loads the task with the app's own code, which reports anything it doesn't recognize.
void LessonCheck::CheckTask(const fs::path& file, const XmlElement& element, const ChildReads& childReads) {
    std::shared_ptr<TaskData> task;
    {
        const LogListener listener([&](LogKind, const std::string& text) {
            // Messages without the file's name are about marks. Curriculum reports them, with their line.
            if (text.starts_with(file.string())) faults.push_back(text);
        });
        FromXml(element, file.string(), task);
    }
    if (task->activities.empty()) Fault(file, element.line, fmt::format("'{}' has no pages", element.name));
    if (task->activities.size() != element.children.size())
        return; // an unknown page was skipped, and has already been reported
    for (size_t i = 0; i < task->activities.size(); ++i) {
        pagesOfTasks.emplace(element.name, element.children[i].name); // for ReadTips
        CheckPage(file, element.children[i], *task->activities[i], childReads);
    }
    if (TeachesSounds(element.name)) CheckSkills(file, element, *task);
    CheckSounds(file, element, *task);
}

void LessonCheck::CheckPage(const fs::path& file, const XmlElement& page, const ActivityData& loaded,
                            const ChildReads& childReads) {
    const ActivityType type = loaded.Type();
    // The app has no view for these two kinds of pages.
    if (type == ActivityType::LetterDisplay || type == ActivityType::Writing)
        Fault(file, page.line, fmt::format("'{}' would show an empty page", page.name));
    const std::string& layout = loaded.activityTemplate;
    if (!layout.empty() && !exists(content / (layout + ".xml")))
        Fault(file, page.line, fmt::format("there is no layout '{}'", layout));
    for (auto& text : loaded.textsForChild) childReads(page.line, text);
    CheckOrder(file, page);
    for (auto& path : DrawingsOf(page, loaded))
        if (!IsDrawn(path))
            notes.insert(fmt::format("{}:{}: '{}' is still to be drawn", file.string(), page.line, path));
}

// All sounds that the task's pages play must exist.
void LessonCheck::CheckSounds(const fs::path& file, const XmlElement& element, const TaskData& task) {
    std::set<std::string> sounds;
    for (auto sound : task.requiredSoundFiles) sounds.insert(SoundButtonData::GetPath(sound));
    for (auto& page : task.activities) {
        if (auto pictures = dynamic_cast<ActivityDataTapSoundMultiple*>(page.get()))
            for (auto& image : pictures->images) sounds.insert(image.audioClip);
        if (auto show = dynamic_cast<ActivityDataFakeVideo*>(page.get()))
            for (auto& slide : show->slides)
                for (auto& event : slide.timedEvents) sounds.insert(event.sfx);
    }
    for (auto& sound : sounds)
        if (!sound.empty() && !sound.ends_with("_none") && !clips.Has(sound))
            Fault(file, element.line, fmt::format("there is no sound '{}'", sound));
}

// Children put the pictures in the same order as in the book.
void LessonCheck::CheckOrder(const fs::path& file, const XmlElement& page) {
    const fs::path path = content / (Value(page, "book") + ".xml");
    if (page.name != "ComprehensionSorting" || !exists(path)) return;
    const auto book = ParseXml(job.Read(path), path);
    const int pictureCount = book ? int(book->children.size()) : 0;
    int previous = 0;
    for (auto picture : Words(Value(page, "pictures"))) {
        int number = 0;
        if (!ParseNumber(picture, number) || number <= previous || number > pictureCount)
            return Fault(
                file, page.line,
                fmt::format("'{}' isn't a later picture of the book, which has {}", picture, pictureCount));
        previous = number;
    }
}

// The dialogs that describe a task name its sounds, so the child has to see each of them on a page.
void LessonCheck::CheckSkills(const fs::path& file, const XmlElement& element, const TaskData& task) {
    std::set<SoundFileType> shown;
    for (auto& page : task.activities)
        for (auto& text : page->textsForChild)
            for (auto sound : SoundButtonData::SoundsOf(text)) shown.insert(sound);
    const bool showsLetters = !shown.empty(); // a film doesn't
    for (auto skill : Split(task.skillsLearned, ',')) {
        if (Trim(skill).empty()) continue;
        if (const auto taught = TaughtSound::Find(skill); !taught)
            Fault(file, element.line, fmt::format("there is no sound '{}'", skill));
        else if (showsLetters && !shown.contains(taught->sound))
            Fault(file, element.line, fmt::format("no page has the sound '{}'", skill));
    }
}

// Compares a lesson's file with its entry in the plan.
void LessonCheck::CheckPlanned(const fs::path& file, const XmlElement& lesson, const XmlElement& planned) {
    const std::string& sound = Value(planned, "sound");
    const std::string& story = Value(planned, "story");
    const std::string& newBook = Value(planned, "book");
    if (!story.empty() && !IsStoryOf(story, sound))
        Fault(job.source, planned.line, fmt::format("{} isn't a story about {}", story, sound));
    for (auto& task : lesson.children)
        for (auto& page : task.children) {
            if (task.name == "SoundStory" && Value(page, "video") != story)
                Fault(file, page.line, fmt::format("the story of this lesson is {}", story));
            const std::string& book = Value(page, "book");
            if (page.name == "Book" && !book.empty() && !newBook.empty() && book != newBook)
                Fault(file, page.line, fmt::format("the book of this lesson is {}", newBook));
        }
    const auto newSounds = SoundButtonData::SoundsOf(sound);
    if (!newSounds.empty() && !PresentedSounds(lesson).contains(newSounds.front()))
        Fault(file, lesson.line, fmt::format("nothing presents the new sound {}", sound));
}

std::vector<std::string> LessonCheck::DrawingsOf(const XmlElement& element, const ActivityData& page) {
    std::vector<std::string> paths;
    for (auto& [name, value] : element.attributes)
        if (name == "picture" || name.starts_with("image")) paths.push_back(value);

    const std::string& book = Value(element, "book");
    const std::string illustrations = Replace(book, "Books/", "Books/Illustrations/");
    const std::string folder = book.empty() ? "Lessons/Pictures" : illustrations;
    for (auto picture : Words(Value(element, "pictures")))
        paths.push_back(fmt::format("{}/{}", folder, picture));

    if (page.videoNameKey != VideoNameKey::None) {
        const std::string film = EnumName(page.videoNameKey);
        paths.push_back("Videos/" + film);
        paths.push_back("Videos/Thumbnails/" + film);
    }

    // The page that shows a book also needs its cover, and a picture for each of its pages.
    const fs::path bookFile = content / (book + ".xml");
    if (element.name != "Book" || !exists(bookFile)) return paths;
    paths.push_back(Replace(book, "Books/", "Books/Covers/"));
    const auto pages = ParseXml(job.Read(bookFile), book);
    const size_t pageCount = pages ? pages->children.size() : 0;
    for (size_t i = 1; i <= pageCount; ++i) paths.push_back(fmt::format("{}/{}", illustrations, i));
    return paths;
}

bool LessonCheck::IsDrawn(const std::string& path) const {
    static constexpr const char* extensions[] = {".svg", ".png", ".jpg", ".film", ".mp4"};
    return std::ranges::any_of(extensions,
                               [&](const char* extension) { return exists(content / (path + extension)); });
}
