#include "tools/content_build/Curriculum.h"

#include "app/base/VideoNameKey.h"
#include "app/curriculum/ActivityDataTapSoundMultiple.h"
#include "app/curriculum/PageFields.h"
#include "app/curriculum/TaskData.h"
#include "app/media/SoundButtonData.h"
#include "app/media/TextboxData.h"
#include "app/media/VoiceClip.h"
#include "app/user/WhatsNextData.h"
#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/base/Xml.h"

#include <algorithm>
#include <array>
#include <fmt/ranges.h>
#include <regex>
#include <set>

namespace fs = std::filesystem;

namespace {
// What is taught as one thing, in the marks that it is written in: "m", "(sh)", "a*", "{ll}", "[the]".
std::vector<std::string> Units(std::string_view text) {
    std::vector<std::string> units;
    const GraphemeData* previous = nullptr;
    auto graphemes = GraphemeData::ParseGraphemesFromString(text);
    for (auto& grapheme : graphemes) {
        using enum GraphemeTopStyle;
        if (std::string_view(" !\"',.?/…").find(grapheme.letter) != std::string_view::npos) continue;
        std::string letter = LowerAscii(grapheme.letter);
        if (grapheme.topStyle == Digraph) letter = '(' + letter + ')';
        if (grapheme.topStyle == Long) letter += '*';
        if (grapheme.topStyle == SilentE) letter += '^';

        char close = grapheme.bottomStyle == GraphemeBottomStyle::SightWord ? ']' : '}';
        if (previous && previous->mergeBottomBarRight && grapheme.mergeBottomBarLeft)
            units.back().insert(units.back().size() - 1, letter);
        else if (grapheme.mergeBottomBarRight || close == ']')
            units.push_back((close == ']' ? '[' : '{') + letter + close);
        else
            units.push_back(letter);
        previous = &grapheme;
    }
    return units;
}

// What is wrong with the marks of a word, or "". Without them a child would sound out "read" as re-ad.
std::string FindFaultyMarks(const std::string& word) {
    static const std::regex whole(R"(([^()[\]{}]|\([^()[\]{}]+\)|\[[^()[\]{}]+\]|\{[^()[\]{}]+\})*)");
    if (!std::regex_match(word, whole)) return "has a mistake in its marks";

    auto units = Units(word);
    if (units.size() == 2 && units[0] == units[1]) return ""; // a big letter and its small one
    for (size_t i = 0; i + 1 < units.size(); ++i) {
        std::string pair = units[i] + units[i + 1];
        if (pair.size() != 2 || pair == "al" || !FindEnum<SoundFileType>(pair)) continue; // pal, b(al)l
        bool beginsBeat = (pair[1] == 'r' || pair[1] == 'w') && i + 2 < units.size() &&
                          units[i + 2].find_first_of("aeiou") <= 1;
        if (!beginsBeat) return fmt::format("needs marks around '{}'", pair); // a-round, a-way
    }
    if (units.size() > 1 && units.back() == "e") return "needs a mark for its last e";
    return "";
}

// Attributes that hold what a child reads, and those that hold texts with sound buttons for the grown-up.
constexpr std::string_view childTexts[] = {"words", "sliders", "letters", "word",
                                           "extra", "root",    "prefixes"};
constexpr std::string_view grownupTexts[] = {"say",   "hint",      "text",  "question",
                                             "trace", "traceHint", "write", "writeHint"};
// Tasks whose skills are shown as sound buttons; others show them as they are written.
constexpr std::string_view soundTasks[] = {"NewLetter", "NewSound", "LetterReview", "SoundStory",
                                           "QuickCheck"};

// Pages about a book only name it here: the book itself is read as a child would.
struct PageAboutBook : ActivityData {
    using ActivityData::ActivityData;
    void Read(Archive& archive) override {
        ActivityData::Read(archive);
        std::string text;
        for (auto name : {"book", "question"}) archive(name, text);
    }
};
using BookPage = ActivityDataOfKind<ActivityType::Book, PageAboutBook>;
using QuestionPage = ActivityDataOfKind<ActivityType::ComprehensionQuestion, PageAboutBook>;
ACTIVITY(BookPage)
ACTIVITY(QuestionPage)

// The letters of a sound story that is named after them: "(sh)" of SoundStorySH, "a*" of SoundStoryLongA.
bool IsStoryOf(std::string_view story, std::string_view sound) {
    std::string letters = LowerAscii(story.substr(std::string_view("SoundStory").size()));
    if (letters.find_first_of("0123456789") != letters.npos) return true; // numbered
    bool isShort = letters.starts_with("short"), isLong = letters.starts_with("long");
    letters = letters.substr(isShort ? 5 : isLong ? 4 : 0);
    for (auto taught : Words(sound)) {
        bool saysItsName = taught.ends_with('*');
        if (WithoutMarks(taught) == letters && !(isShort && saysItsName) && !(isLong && !saysItsName))
            return true;
    }
    return false;
}

class Curriculum {
public:
    explicit Curriculum(Job& j) : job(j), content(job.source.parent_path().parent_path()) {}

    std::set<std::string> notes; // what is still to be done, and breaks nothing

    WhatsNextData Read() {
        job.DependOn(content / "Lessons/Data"); // new files are to be read as well
        job.DependOn(content / "Books");
        WhatsNextData next;
        const XmlElement plan = Load(job.source);
        for (auto& lesson : plan.children) Teach(lesson);
        for (auto& lesson : plan.children) {
            reader = int(next.entries.size()) + 1;
            lessonLine = lesson.line;
            ReadTexts(job.source, lesson);
            for (auto name : {"sound", "sight"})
                for (auto word : Words(Value(lesson, name)))
                    NoteAsRead(name == std::string_view("sight") ? fmt::format("[{}]", word)
                                                                 : std::string(word));
            const std::string book = ReadBook(job.source, lesson);
            ReadLesson("Lesson " + Value(lesson, "id"), &lesson);
            next.entries.push_back({{
                {book.empty() ? "A new sound" : "A new book: " + book, Value(lesson, "about")},
                {"Afterwards", Value(lesson, "home")},
            }});
        }
        for (auto& [unit, last] : lastRead) NoteIfFaded(unit, last, reader);
        for (auto name : {"Grownup Guides", "../ConditionalTasks/Sound Sliders",
                          "../ConditionalTasks/Sounding Out Words"}) // who can read all that is taught
            ReadLesson(name);
        if (!faults.empty()) throw std::runtime_error(fmt::format("{}", fmt::join(faults, "\n")));
        return next;
    }

private:
    Job& job;
    fs::path content;
    std::map<std::string, int> taught; // each unit, and the first lesson that teaches it
    std::map<std::string, int> ids;
    int reader = 0; // the lesson, counted from 1, at which texts are read
    int lessonLine = 0;
    struct Reading {
        int lesson, line;
    };
    std::map<std::string, Reading> lastRead; // each unit
    std::set<std::string> clips;             // by their resource paths, of the folders that were asked for
    std::vector<std::string> faults;

    static const std::string& Value(const XmlElement& element, std::string_view name) {
        static const std::string none;
        const std::string* value = element.Attribute(name);
        return value ? *value : none;
    }
    void Fault(const fs::path& file, int line, const std::string& text) {
        faults.push_back(fmt::format("{}:{}: {}", file.string(), line, text));
    }
    XmlElement Load(const fs::path& file) {
        auto root = ParseXml(job.Read(file), file);
        if (!root) throw std::runtime_error(file.string() + " is no XML");
        return *root;
    }

    void Teach(const XmlElement& lesson) {
        int number = ++reader;
        if (Value(lesson, "id").empty()) Fault(job.source, lesson.line, "a lesson needs an id");
        if (auto [other, isNew] = ids.try_emplace(Value(lesson, "id"), number); !isNew)
            Fault(job.source, lesson.line,
                  fmt::format("lesson {} has the id {} as well", other->second, other->first));
        for (auto sound : Words(Value(lesson, "sound"))) {
            for (auto& grapheme : GraphemeData::ParseGraphemesFromString(sound))
                if (grapheme.topStyle != GraphemeTopStyle::SilentE &&
                    !SoundButtonData::FindSoundFileType(grapheme))
                    Fault(job.source, lesson.line, fmt::format("there is no sound '{}'", sound));
            for (auto& unit : Units(sound)) taught.try_emplace(unit, number);
        }
        for (auto word : Words(Value(lesson, "sight")))
            taught.try_emplace(LowerAscii(fmt::format("[{}]", word)), number);
    }

    // What is not read again within twelve lessons is forgotten. Double letters sound like single ones,
    // and q never stands alone.
    void NoteIfFaded(const std::string& unit, const Reading& last, int now) {
        if (now - last.lesson > 12)
            notes.insert(fmt::format("{}:{}: after lesson {}, {} is not read for {} lessons",
                                     job.source.string(), last.line, last.lesson, unit, now - last.lesson));
    }
    void NoteAsRead(const std::string& word) {
        auto note = [&](const std::string& unit) {
            if ((unit.size() == 4 && unit[1] == unit[2]) || unit == "q") return;
            auto [last, isNew] = lastRead.try_emplace(unit, Reading{reader, lessonLine});
            if (!isNew) NoteIfFaded(unit, last->second, reader);
            last->second = {reader, lessonLine};
        };
        for (auto& unit : Units(word)) note(unit);
        // Some words that were learned by heart can be sounded out later on.
        std::string whole = '[' + LowerAscii(WithoutMarks(word)) + ']';
        if (taught.contains(whole) && !word.starts_with('[')) note(whole);
    }

    void ReadText(const fs::path& file, int line, std::string_view text) {
        for (auto word : Words(text)) {
            if (std::string fault = FindFaultyMarks(std::string(word)); !fault.empty()) {
                Fault(file, line, fmt::format("'{}' {}", word, fault));
                continue;
            }
            if (reader <= int(ids.size())) NoteAsRead(std::string(word));
            for (auto& unit : Units(word)) {
                auto lesson = taught.find(unit);
                if (lesson == taught.end())
                    Fault(file, line, fmt::format("'{}' needs {}, which is never taught", word, unit));
                else if (lesson->second > reader)
                    Fault(file, line,
                          fmt::format("'{}' in lesson {} needs {}, which is taught in lesson {}", word,
                                      reader, unit, lesson->second));
            }
        }
    }

    template <class T>
    void CheckNames(const fs::path& file, const XmlElement& element, std::string_view attribute) {
        for (auto name : Words(Value(element, attribute)))
            if (!FindEnum<T>(name))
                Fault(file, element.line, fmt::format("there is no {} '{}'", attribute, name));
    }

    void ReadTexts(const fs::path& file, const XmlElement& element) {
        if (element.name != "LessonSO") CheckNames<SoundFileType>(file, element, "sound"); // letters there
        for (auto name : {"story", "video", "videos"}) CheckNames<VideoNameKey>(file, element, name);
        const std::string& game = Value(element, "game");
        if (!game.empty() && (!game.starts_with("Minigames/") || !exists(content / (game + ".xml"))))
            Fault(file, element.line, fmt::format("there is no game '{}'", game));
        if (std::ranges::find(soundTasks, element.name) != std::end(soundTasks))
            for (auto skill : Split(Value(element, "skills"), ','))
                if (!Trim(skill).empty() && !FindEnum<SoundFileType>(Replace(Trim(skill), "_", "")))
                    Fault(file, element.line, fmt::format("there is no sound '{}'", skill));
        for (auto name : childTexts) ReadText(file, element.line, Value(element, name));
        const bool isTracing = element.name == "TracingAndWriting";
        for (auto name : grownupTexts) {
            const std::string& text = Value(element, name);
            auto parsed = TextboxData::ParseSoundButtonsAndGreyText(text);
            if (!parsed.ParsedCorrectly)
                Fault(file, element.line, fmt::format("'{}' has a mistake in its marks", text));
            // The sounds of other texts are not loaded with the lesson.
            bool canSound = !isTracing && (name == "say" || name == "hint" || name == "text");
            if (!canSound && !parsed.GetSoundButtons().empty())
                Fault(file, element.line, fmt::format("'{}' cannot play a sound here", text));
            bool isPersonal = !isTracing && name == "say";
            if (!isPersonal && text.find("{child") != text.npos)
                Fault(file, element.line, fmt::format("'{}' cannot name the child here", text));
        }
    }

    // Returns its title.
    std::string ReadBook(const fs::path& file, const XmlElement& element) {
        const std::string& name = Value(element, "book");
        if (name.empty()) return name;
        fs::path path = content / (name + ".xml");
        if (!exists(path)) {
            Fault(file, element.line, fmt::format("there is no '{}'", name));
            return name;
        }
        const XmlElement book = Load(path);
        for (auto& page : book.children) ReadText(path, page.line, Replace(page.text, "<child>", ""));
        const std::string& title = Value(book, "title");
        return title.empty() ? path.stem().string() : title;
    }

    // Its entry in the plan tells what a lesson must hold; most are written later than the plan.
    void ReadLesson(const std::string& name, const XmlElement* planned = nullptr) {
        const fs::path file = (content / "Lessons/Data" / (name + ".xml")).lexically_normal();
        if (!exists(file)) return;
        const XmlElement lesson = Load(file);
        ReadPages(file, lesson);
        for (auto& task : lesson.children) CheckTask(file, task);
        if (planned) CheckSound(file, lesson, *planned);
    }

    // The app reads the task, and tells what it does not know.
    void CheckTask(const fs::path& file, const XmlElement& element) {
        std::shared_ptr<TaskData> task;
        const HandlerId listener =
            Log::Written.Add([&](LogKind, const std::string& text) { faults.push_back(text); });
        FromXml(element, file.string(), task);
        Log::Written.Remove(listener);
        if (task->activities.empty())
            Fault(file, element.line, fmt::format("'{}' has no pages", element.name));
        std::set<std::string> sounds;
        for (auto sound : task->requiredSoundFiles) sounds.insert(SoundButtonData::GetPath(sound));
        for (auto& page : task->activities)
            if (auto pictures = dynamic_cast<ActivityDataTapSoundMultiple*>(page.get()))
                for (auto& image : pictures->images) sounds.insert(image.audioClip);
        for (auto& sound : sounds)
            if (!sound.ends_with("_none") && !HasClip(sound))
                Fault(file, element.line, fmt::format("nobody speaks '{}'", sound));
    }

    bool HasClip(const std::string& path) {
        const fs::path folder = fs::path(path).parent_path();
        if (clips.insert(folder.string()).second && exists(content / folder))
            for (auto& entry : fs::directory_iterator(content / folder)) {
                clips.insert((folder / entry.path().stem()).string());
                if (entry.path().extension() == ".voices")
                    EachLine(entry.path(), job.Read(entry.path()),
                             [&](auto name, auto) { clips.insert((folder / name).string()); });
            }
        return clips.contains(path);
    }

    void CheckSound(const fs::path& file, const XmlElement& lesson, const XmlElement& planned) {
        const std::string &sound = Value(planned, "sound"), &story = Value(planned, "story");
        if (!story.empty() && !IsStoryOf(story, sound))
            Fault(job.source, planned.line, fmt::format("{} is no story about {}", story, sound));
        bool isPresented = sound.empty();
        for (auto& task : lesson.children) {
            if (task.name == "NewLetter" || task.name == "NewSound")
                for (auto skill : Split(Value(task, "skills"), ','))
                    isPresented |= Trim(skill) == WithoutMarks(Words(sound).empty() ? "" : Words(sound)[0]);
            for (auto& page : task.children)
                if (task.name == "SoundStory" && Value(page, "video") != story)
                    Fault(file, page.line, fmt::format("the story of this lesson is {}", story));
        }
        if (!isPresented) Fault(file, lesson.line, fmt::format("nothing presents the new sound {}", sound));
    }

    // Pictures and films are often drawn later than they are named.
    void NoteMissing(const fs::path& file, const XmlElement& element) {
        std::vector<std::string> paths;
        const std::string& book = Value(element, "book");
        for (auto& [name, value] : element.attributes)
            if (name == "picture" || name.starts_with("image")) paths.push_back(value);
        for (auto picture : Words(Value(element, "pictures")))
            paths.push_back(
                book.empty()
                    ? fmt::format("Lessons/Pictures/{}", picture)
                    : fmt::format("{}/{}", Replace(book, "Books/", "Books/Illustrations/"), picture));
        for (auto name : {"video", "story"})
            if (const std::string& video = Value(element, name); !video.empty())
                for (auto folder : {"Videos/", "Videos/Thumbnails/"}) paths.push_back(folder + video);
        for (auto& path : paths)
            if (std::ranges::none_of(std::array{".svg", ".png", ".jpg", ".film", ".mp4"},
                                     [&](auto ending) { return exists(content / (path + ending)); }))
                notes.insert(
                    fmt::format("{}:{}: '{}' is still to be drawn", file.string(), element.line, path));
    }

    void ReadPages(const fs::path& file, const XmlElement& element) {
        ReadTexts(file, element);
        ReadBook(file, element);
        NoteMissing(file, element);
        for (auto& child : element.children) ReadPages(file, child);
    }
};
} // namespace

void MakeWhatsNext(Job& job) { job.Write(ToJson(Curriculum(job).Read())); }

std::set<std::string> ReadLessons(const fs::path& sources) {
    Job job{sources / "Data/Curriculum.xml", {}, MakeWhatsNext};
    Curriculum curriculum(job);
    curriculum.Read();
    return curriculum.notes;
}

void EachVoice(const fs::path& file, std::string_view content,
               const std::function<void(std::string_view, std::string_view)>& voice) {
    auto visit = [&](const XmlElement& element, auto& self) -> void {
        if (auto text = element.Attribute("voice")) voice(VoiceClipName(*text), *text);
        for (auto& child : element.children) self(child, self);
    };
    if (auto lesson = ParseXml(content, file)) visit(*lesson, visit);
}

void EachTitle(const fs::path& file, std::string_view content,
               const std::function<void(std::string_view, std::string_view)>& voice) {
    auto book = ParseXml(content, file);
    if (!book) return;
    auto id = book->Attribute("id"), title = book->Attribute("title");
    voice(fmt::format("Title Voice Overs/VO_BookTitle_{}", id ? *id : "0"),
          title ? *title : file.stem().string());
}
