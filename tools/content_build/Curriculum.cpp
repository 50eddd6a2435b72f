#include "tools/content_build/Curriculum.h"

#include "app/curriculum/PageFields.h"
#include "app/grownups/WhatsNextData.h"
#include "app/media/SoundButtonData.h"
#include "app/media/TextboxData.h"
#include "app/media/VoiceClip.h"
#include "engine/base/Json.h"
#include "engine/base/Text.h"
#include "engine/base/Xml.h"
#include "tools/content_build/LessonCheck.h"
#include "tools/content_build/Packs.h"
#include "tools/content_build/Taught.h"
#include "tools/content_build/Xml.h"

#include <algorithm>
#include <fmt/ranges.h>
#include <map>
#include <regex>
#include <set>
#include <stdexcept>
#include <vector>

namespace fs = std::filesystem;

namespace {
// Splits a text into the units that lessons teach: "m", "(sh)", a long vowel "a*", a silent "e^", letters
// that share a sound "{ll}", and a sight word "[the]". The y in "my" is "y*", and the one in "happy" "-y*".
std::vector<std::string> Units(std::string_view text) {
    std::vector<std::string> units;
    const GraphemeData* previous = nullptr;
    const auto graphemes = GraphemeData::ParseGraphemesFromString(text);
    for (size_t i = 0; i < graphemes.size(); ++i) {
        using enum GraphemeTopStyle;
        const GraphemeData& grapheme = graphemes[i];
        const bool isPunctuation =
            std::string_view(" !\"',.?/…-").find(grapheme.letter) != std::string_view::npos;
        if (isPunctuation) continue;
        std::string letter = LowerAscii(grapheme.letter);
        if (grapheme.topStyle == Digraph) letter = '(' + letter + ')';
        if (grapheme.topStyle == Long) letter += '*';
        if (grapheme.topStyle == SilentE) letter += '^';
        if (letter == "y*" && SoundButtonData::FindSoundFileType(graphemes, i) == SoundFileType::ELong)
            letter = "-y*";

        const bool continuesUnit = previous && previous->mergeBottomBarRight && grapheme.mergeBottomBarLeft;
        if (continuesUnit)
            units.back().insert(units.back().size() - 1, letter); // before the closing bracket
        else if (grapheme.bottomStyle == GraphemeBottomStyle::SightWord)
            units.push_back('[' + letter + ']');
        else if (grapheme.mergeBottomBarRight)
            units.push_back('{' + letter + '}');
        else
            units.push_back(letter);
        previous = &grapheme;
    }
    return units;
}

// Whether the e in a word's last two letters is silent, as in "jumped" but not in "bed" or "landed".
bool IsSilentIn(const std::vector<std::string>& units, size_t e) {
    if (e + 2 != units.size()) return false;
    const bool hasVowelBefore = std::any_of(units.begin(), units.begin() + long(e), [](auto& unit) {
        return unit.find_first_of("aeiouy") != unit.npos;
    });
    return hasVowelBefore && units[e - 1] != "t" && units[e - 1] != "d";
}

// Some units begin with a bracket: "(ou)".
bool BeginsWithVowel(const std::string& unit) { return unit.find_first_of("aeiou") <= 1; }

// The first two letters that make one sound but have no marks around them, or "". `twins` are letter pairs
// that lessons teach as one sound.
std::string FindUnmarkedPair(const std::vector<std::string>& units, const std::set<std::string>& twins) {
    for (size_t i = 0; i + 1 < units.size(); ++i) {
        std::string pair = units[i] + units[i + 1];
        if (pair.size() != 2 || pair == "al") continue; // two sounds in "pal", one in "b(al)l"
        const bool canBeOneSound = FindEnum<SoundFileType>(pair) || twins.contains(pair);
        if (!canBeOneSound) continue;
        const bool beginsSyllable = (pair[1] == 'r' || pair[1] == 'w') && i + 2 < units.size() &&
                                    BeginsWithVowel(units[i + 2]); // as in a-round and a-way
        const bool isHeard = pair == "ed" && !IsSilentIn(units, i);
        const bool isDrawnOut = pair[0] == pair[1] && std::ranges::count(units, units[i]) > 2; // "Mmm"
        if (!beginsSyllable && !isHeard && !isDrawnOut) return pair;
    }
    return "";
}

// What's wrong with a word's marks, or "". Without marks, a child would sound out "read" as re-ad, and "duck"
// with separate c and k sounds.
std::string FindFaultyMarks(const std::string& word, const std::set<std::string>& twins) {
    // Each bracket is closed, and has letters in it but no other brackets.
    static const std::regex wellMarked(R"(([^()[\]{}]|\([^()[\]{}]+\)|\[[^()[\]{}]+\]|\{[^()[\]{}]+\})*)");
    if (!std::regex_match(word, wellMarked)) return "has a mistake in its marks";

    const auto units = Units(word);
    if (units.size() == 2 && units[0] == units[1]) return ""; // "Mm": a capital letter and its small one
    const std::string pair = FindUnmarkedPair(units, twins);
    if (!pair.empty()) return fmt::format("needs marks around '{}'", pair);

    // At the end of a word, these letters are long or silent, as in "go*" and "ca*ke^". An a isn't: "Mama".
    if (units.size() > 1 && units.back().size() == 1 &&
        std::string_view("eiouy").find(units.back()) != std::string_view::npos)
        return fmt::format("needs a mark for its last {}", units.back());
    return "";
}

// Attributes with texts that the grown-up reads, some of them aloud to the child.
constexpr std::string_view grownupTexts[] = {"say",   "hint",      "text",  "question",
                                             "trace", "traceHint", "write", "writeHint"};

// Tracks when a child has read each unit. Units that don't come up again in time are forgotten.
class Memory {
public:
    std::set<std::string> notes;

    void BeginLesson(int number, const std::string& location) {
        lesson = number;
        lessonLocation = location;
    }
    // Whatever is read after this doesn't count.
    void End() {
        for (auto& [unit, reading] : lastReadings) NoteIfForgotten(unit, reading);
        isOver = true;
    }
    // Notes that the child has read this unit in the current lesson.
    void Read(const std::string& unit) {
        // {ll} needs no practice, since it sounds like a single l, and neither does q, since words have {qu}.
        const bool isDouble = unit.size() == 4 && unit[0] == '{' && unit[1] == unit[2];
        if (isOver || isDouble || unit == "q") return;
        Reading& last = lastReadings[unit];
        if (last.lesson == lesson) return;
        if (last.lessonCount > 0) NoteIfForgotten(unit, last);
        last = {lesson, lessonLocation, last.lessonCount + 1};
    }

private:
    struct Reading {
        int lesson = 0;
        std::string location; // of the lesson in the plan
        int lessonCount = 0;  // in how many lessons it has been read
    };
    std::map<std::string, Reading> lastReadings; // by unit
    int lesson = 0;
    std::string lessonLocation;
    bool isOver = false;

    // Within how many lessons a unit has to come up again: one at first, then more each time.
    static int MaxInterval(int lessonCount) {
        static constexpr int first[] = {1, 3, 7};
        return lessonCount <= int(std::size(first)) ? first[lessonCount - 1] : 12;
    }
    void NoteIfForgotten(const std::string& unit, const Reading& reading) {
        const int interval = lesson - reading.lesson;
        if (interval > MaxInterval(reading.lessonCount))
            notes.insert(fmt::format("{}: after lesson {}, {} is not read for {} lessons", reading.location,
                                     reading.lesson, unit, interval));
    }
};

std::string TitleOf(const XmlElement& book, const fs::path& file) {
    const std::string& title = Value(book, "title");
    return title.empty() ? file.stem().string() : title;
}

class Curriculum {
public:
    explicit Curriculum(Job& j)
        : job(j), content(ContentFolderOf(job.source)), check(job, content), clips(job, content) {}

    // Returns problems that aren't errors, such as missing pictures.
    std::set<std::string> Check() {
        job.DependOn(content / "Lessons/Data"); // so that new files are noticed
        job.DependOn(content / "Books");
        const XmlElement plan = ReadPlan(job.source, job.Read(job.source));
        // Teach comes before all checks, so that errors can say in which later lesson something is taught.
        for (size_t i = 0; i < plan.children.size(); ++i) Teach(plan.children[i], int(i) + 1);
        for (size_t i = 0; i < plan.children.size(); ++i) {
            currentLesson = int(i) + 1;
            CheckLesson(plan.children[i], plan);
        }
        CheckDefinitions();
        check.ReadPlacements(plan);
        memory.End();
        // These aren't in the plan: guides for grown-ups, and tutorials for children who start partway
        // through. The current lesson is the last one by now, so nothing in them is reported as too early.
        for (auto name : {"Grownup Guides", "../ConditionalTasks/Sound Sliders",
                          "../ConditionalTasks/Sounding Out Words"})
            ReadLesson(name);
        check.ReadTips();
        for (auto& [unit, errors] : untaught) { // one line per unit
            const size_t others = errors.size() - 1;
            faults.push_back(*errors.begin() + (others > 0 ? fmt::format(" (and {} more)", others) : ""));
        }
        faults.insert(faults.end(), check.faults.begin(), check.faults.end());
        if (!faults.empty()) throw std::runtime_error(fmt::format("{}", fmt::join(faults, "\n")));
        std::set<std::string> notes = check.notes;
        notes.insert(memory.notes.begin(), memory.notes.end());
        return notes;
    }

private:
    Job& job;
    fs::path content;
    std::map<std::string, int> taught; // the first lesson that teaches each unit
    std::map<std::string, int> books;  // the first lesson that brings each book
    std::set<std::string> twins;       // letter pairs that share a sound: ck, ll
    std::map<std::string, int> ids;    // the first lesson with each id
    int currentLesson = 0;             // the child's, starting at 1
    Memory memory;
    LessonCheck check;
    Clips clips;
    std::vector<std::string> faults;
    std::map<std::string, std::set<std::string>> untaught; // for each untaught unit, errors about its words

    static std::string Located(const fs::path& file, int line, const std::string& text) {
        return fmt::format("{}:{}: {}", file.string(), line, text);
    }
    void Fault(const fs::path& file, int line, const std::string& text) {
        const std::string fault = Located(file, line, text);
        if (!std::ranges::count(faults, fault)) faults.push_back(fault); // books are checked more than once
    }
    XmlElement Load(const fs::path& file) {
        const std::string text = job.Read(file);
        ParseDocument(file, text); // throws the same errors as the file's own build
        return *ParseXml(text, file);
    }

    void Teach(const XmlElement& lesson, int number) {
        const std::string& id = Value(lesson, "id");
        if (id.empty()) Fault(job.source, lesson.line, "a lesson needs an id");
        const auto [first, isNew] = ids.try_emplace(id, number);
        if (!isNew)
            Fault(job.source, lesson.line, fmt::format("lesson {} has the id {} as well", first->second, id));
        books.try_emplace(Value(lesson, "book"), number);
        for (auto sound : Words(Value(lesson, "sound"))) {
            if (SoundButtonData::SoundsOf(sound).empty() && sound != "e^") // silent e has no sound
                Fault(job.source, lesson.line, fmt::format("there is no sound '{}'", sound));
            for (auto& unit : Units(sound)) {
                taught.try_emplace(unit, number);
                const bool sharesSound = unit.starts_with('{'); // such as {ck}
                if (sharesSound) twins.insert(WithoutMarkup(unit));
            }
        }
        for (auto word : Words(Value(lesson, "sight")))
            taught.try_emplace(LowerAscii(fmt::format("[{}]", word)), number);
    }

    void CheckLesson(const XmlElement& lesson, const XmlElement& plan) {
        memory.BeginLesson(currentLesson, fmt::format("{}:{}", job.source.string(), lesson.line));
        for (auto word : Words(Value(lesson, "sound"))) Remember(word);
        for (auto word : Words(Value(lesson, "sight"))) Remember(fmt::format("[{}]", word));
        CheckGame(lesson);
        ReadText(job.source, lesson.line, Value(lesson, "words"), /*isOnPage*/ false);
        CheckVoices(lesson);
        if (std::ranges::count(lesson.children, "GrownupGuideDataObjectSO", &XmlElement::name) > 1)
            Fault(job.source, lesson.line, "the map presents only one guide after a lesson");
        check.ReadSuggestions(lesson, plan);
        ReadBook(job.source, lesson);
        ReadLesson("Lesson " + Value(lesson, "id"), &lesson);
    }

    void CheckDefinitions() {
        for (auto& word : WordsToBuild(job))
            if (!clips.Has(fmt::format("Sounds/WordDefinitions/{}_definition", word)))
                Fault(content / "Sounds/WordDefinitions/Definitions.voices", 1,
                      fmt::format("'{}' can be built in a game, but nobody explains it", word));
    }

    // Games say every taught word aloud.
    void CheckVoices(const XmlElement& lesson) {
        for (auto attribute : {"words", "sight"})
            for (auto word : Words(Value(lesson, attribute)))
                if (const std::string text = WithoutMarkup(word);
                    text.size() > 1 && !clips.Has(SoundButtonData::GetPathOfWord(text)))
                    Fault(job.source, lesson.line, fmt::format("there is no voice for '{}'", text));
    }

    void Remember(std::string_view word) {
        for (auto& unit : Units(word)) memory.Read(unit);
        // Some sight words can be sounded out later. Then they're written without brackets, but still count.
        const std::string asSightWord = '[' + LettersOf(word) + ']';
        if (taught.contains(asSightWord) && word.find('[') == word.npos) memory.Read(asSightWord);
    }

    // Reports each word that a child can't read yet in the current lesson. Only words on a page count as
    // practice, not those that the plan just lists.
    void ReadText(const fs::path& file, int line, std::string_view text, bool isOnPage = true) {
        for (auto word : Words(text)) {
            if (std::string fault = FindFaultyMarks(std::string(word), twins); !fault.empty()) {
                const std::string asSightWord = '[' + LettersOf(word) + ']';
                if (taught.contains(asSightWord)) fault += "; as a sight word, it's " + asSightWord;
                Fault(file, line, fmt::format("'{}' {}", word, fault));
                continue;
            }
            if (isOnPage) Remember(word);
            for (auto& unit : Units(word)) {
                auto lesson = taught.find(unit);
                if (lesson == taught.end())
                    untaught[unit].insert(
                        Located(file, line, fmt::format("'{}' needs {}, which is never taught", word, unit)));
                else if (lesson->second > currentLesson)
                    Fault(file, line,
                          fmt::format("'{}' in lesson {} needs {}, which is taught in lesson {}", word,
                                      currentLesson, unit, lesson->second));
            }
        }
    }

    void CheckGame(const XmlElement& lesson) {
        const std::string& game = Value(lesson, "game");
        if (!game.empty() && (!game.starts_with("Minigames/") || !exists(content / (game + ".xml"))))
            Fault(job.source, lesson.line, fmt::format("there is no game '{}'", game));
    }

    void CheckGrownupTexts(const fs::path& file, const XmlElement& element) {
        // Pages for tracing load no sounds for their texts, and don't fill in the child's name.
        const bool isTracing = element.name == "TracingAndWriting";
        for (auto name : grownupTexts) {
            const std::string& text = Value(element, name);
            auto parsed = TextboxData::ParseSoundButtonsAndGreyText(text);
            if (!parsed.ParsedCorrectly)
                Fault(file, element.line, fmt::format("'{}' has a mistake in its marks", text));
            // A lesson only loads the sounds in these texts, so a button in any other would stay silent.
            bool canSound = !isTracing && (name == "say" || name == "hint" || name == "text");
            if (!canSound && !parsed.GetSoundButtons().empty())
                Fault(file, element.line, fmt::format("'{}' cannot play a sound here", text));
            bool isPersonal = !isTracing && name == "say";
            if (!isPersonal && text.find("{child") != text.npos)
                Fault(file, element.line, fmt::format("'{}' cannot name the child here", text));
        }
    }

    // The longest text in a book determines the font size on all its pages. Below 16 points, it would be
    // unreadable on a phone.
    void CheckLength(const fs::path& file, const XmlElement& page) {
        constexpr size_t maxLetters = 40, maxLines = 12;
        size_t lines = 1, letters = 0; // so far, and in the current line
        for (auto word : Words(page.text)) {
            if (word == "/") {
                ++lines;
                letters = 0;
            } else {
                const size_t space = letters > 0 ? 1 : 0;
                letters += space + WithoutMarkup(word).size();
            }
            if (letters <= maxLetters && lines <= maxLines) continue;
            return Fault(file, page.line,
                         fmt::format("a page has room for {} lines of {} letters; \" / \" begins a new line",
                                     maxLines, maxLetters));
        }
    }

    // Children pause at each "/", where a new slider begins. It can't come where nobody would pause: after
    // "the", or within "said the dog".
    void CheckBreaks(const fs::path& file, const XmlElement& page) {
        static constexpr std::string_view leadOn[] = {"a",    "an", "the", "of",   "at",  "from",
                                                      "with", "my", "his", "your", "our", "their"};
        const auto words = Words(page.text);
        for (size_t i = 1; i + 1 < words.size(); ++i) {
            if (words[i] != "/") continue;
            const std::string before = LowerAscii(WithoutMarkup(words[i - 1]));
            const std::string after = LowerAscii(WithoutMarkup(words[i + 1]));
            if (std::ranges::count(leadOn, before) || (before == "said" && after == "the"))
                Fault(file, page.line, fmt::format("a slider can't end with '{}'", before));
        }
    }

    void ReadBook(const fs::path& file, const XmlElement& element) {
        const std::string& name = Value(element, "book");
        if (name.empty()) return;
        const fs::path path = content / (name + ".xml");
        if (!exists(path)) return Fault(file, element.line, fmt::format("there is no '{}'", name));
        const auto firstLesson = books.find(name);
        const bool isUnlocked = firstLesson != books.end() && firstLesson->second <= currentLesson;
        if (!isUnlocked) Fault(file, element.line, fmt::format("no lesson has brought '{}' by then", name));
        const XmlElement book = Load(path);
        for (auto& page : book.children) {
            const std::string textWithoutName = Replace(page.text, "<child>", "");
            ReadText(path, page.line, textWithoutName);
            CheckBreaks(path, page);
            CheckLength(path, page);
        }
    }

    // `planned` is the lesson's entry in the plan, which says what the lesson must contain.
    void ReadLesson(const std::string& name, const XmlElement* planned = nullptr) {
        const fs::path file = (content / "Lessons/Data" / (name + ".xml")).lexically_normal();
        if (!exists(file)) return; // planned, but not written yet
        const XmlElement lesson = Load(file);
        ReadPages(file, lesson);
        check.Read(file, lesson, planned,
                   [&](int line, const std::string& text) { ReadText(file, line, text); });
    }

    void ReadPages(const fs::path& file, const XmlElement& element) {
        CheckGrownupTexts(file, element);
        ReadBook(file, element);
        for (auto& child : element.children) ReadPages(file, child);
    }
};
} // namespace

std::set<std::string> CheckLessons(Job& plan) { return Curriculum(plan).Check(); }

void MakeWhatsNext(Job& plan) {
    WhatsNextData next;
    const XmlElement lessons = ReadPlan(plan.source, plan.Read(plan.source));
    for (auto& lesson : lessons.children) {
        std::string news = "A new sound";
        if (const std::string& name = Value(lesson, "book"); !name.empty()) {
            const fs::path file = ContentFolderOf(plan.source) / (name + ".xml");
            news = "A new book: " + TitleOf(*ParseXml(plan.Read(file), file), file);
        }
        const WhatsNextItem lessonItem{news, Value(lesson, "about")};
        const WhatsNextItem homeItem{"Afterwards", Value(lesson, "home")};
        next.entries.push_back({.items = {lessonItem, homeItem}});
    }
    plan.Write(ToJson(next));
}

static void EachVoiceIn(const XmlElement& element,
                        const std::function<void(std::string_view, std::string_view)>& voice) {
    if (auto text = element.Attribute("voice")) voice(VoiceClipName(*text), *text);
    for (auto& child : element.children) EachVoiceIn(child, voice);
}

void EachVoice(const fs::path& file, std::string_view content,
               const std::function<void(std::string_view, std::string_view)>& voice) {
    if (auto lesson = ParseXml(content, file)) EachVoiceIn(*lesson, voice);
}

static int IdOfBook(const fs::path& file) {
    int id = 0;
    if (const auto book = ParseXml(Job().Read(file), file)) ParseNumber(Value(*book, "id"), id);
    return id;
}

// A new book usually starts as a copy of another one, including its id. The more recent file is taken to be
// the copy, which needs a new id.
void ReportDuplicateBookId(const fs::path& book, const fs::path& other) {
    if (book.parent_path().filename() != "Books" || book.extension() != ".xml") return;
    const bool isCopy = last_write_time(book) >= last_write_time(other);
    const fs::path &copy = isCopy ? book : other, &original = isCopy ? other : book;
    int highestId = 0;
    for (auto& entry : fs::directory_iterator(book.parent_path()))
        if (entry.path().extension() == ".xml") highestId = std::max(highestId, IdOfBook(entry.path()));
    const std::string text = Job().Read(copy);
    throw Broken(copy, text, std::min(text.find("id="), text.size()),
                 fmt::format("the id {} belongs to {}; {} is free", IdOfBook(copy), original.stem().string(),
                             highestId + 1));
}

void EachTitle(const fs::path& file, std::string_view content,
               const std::function<void(std::string_view, std::string_view)>& voice) {
    auto book = ParseXml(content, file);
    if (!book) return;
    auto id = book->Attribute("id");
    voice(fmt::format("Title Voice Overs/VO_BookTitle_{}", id ? *id : "0"), TitleOf(*book, file));
}
