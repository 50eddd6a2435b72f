#include "tools/content_build/Curriculum.h"

#include "app/curriculum/VideoNameKey.h"
#include "app/curriculum/WhatsNextData.h"
#include "app/media/SoundButtonData.h"
#include "app/media/TextboxData.h"
#include "app/media/VoiceClip.h"
#include "engine/base/Json.h"
#include "engine/base/Text.h"
#include "engine/base/Xml.h"

#include <algorithm>
#include <fmt/ranges.h>
#include <regex>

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

class Curriculum {
public:
    explicit Curriculum(Job& j) : job(j), content(job.source.parent_path().parent_path()) {}

    WhatsNextData Read() {
        job.DependOn(content / "Lessons/Data"); // new files are to be read as well
        job.DependOn(content / "Books");
        WhatsNextData next;
        const XmlElement plan = Load(job.source);
        for (auto& lesson : plan.children) Teach(lesson);
        for (auto& lesson : plan.children) {
            reader = int(next.entries.size()) + 1;
            ReadTexts(job.source, lesson);
            const std::string book = ReadBook(job.source, lesson);
            ReadLesson("Lesson " + Value(lesson, "id"));
            next.entries.push_back({{
                {book.empty() ? "A new sound" : "A new book: " + book, Value(lesson, "about")},
                {"Afterwards", Value(lesson, "home")},
            }});
        }
        ReadLesson("Grownup Guides"); // who can read all that is taught
        if (!faults.empty()) throw std::runtime_error(fmt::format("{}", fmt::join(faults, "\n")));
        return next;
    }

private:
    Job& job;
    fs::path content;
    std::map<std::string, int> taught; // each unit, and the first lesson that teaches it
    std::map<std::string, int> ids;
    int reader = 0; // the lesson, counted from 1, at which texts are read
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

    void ReadText(const fs::path& file, int line, std::string_view text) {
        for (auto word : Words(text)) {
            if (std::string fault = FindFaultyMarks(std::string(word)); !fault.empty()) {
                Fault(file, line, fmt::format("'{}' {}", word, fault));
                continue;
            }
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

    void ReadLesson(const std::string& name) {
        fs::path file = content / "Lessons/Data" / (name + ".xml");
        if (exists(file)) ReadPages(file, Load(file)); // most are written later than the plan
    }
    void ReadPages(const fs::path& file, const XmlElement& element) {
        ReadTexts(file, element);
        ReadBook(file, element);
        for (auto& child : element.children) ReadPages(file, child);
    }
};
} // namespace

void MakeWhatsNext(Job& job) { job.Write(ToJson(Curriculum(job).Read())); }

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
