#include "tools/content_build/Activities.h"

#include "app/curriculum/PageFields.h"
#include "app/media/SoundButtonData.h"
#include "app/media/VoiceClip.h"
#include "engine/base/Text.h"
#include "engine/base/Xml.h"
#include "tools/content_build/Job.h"
#include "tools/content_build/LessonCheck.h"
#include "tools/content_build/Taught.h"

#include <algorithm>
#include <fmt/format.h>
#include <map>
#include <set>
#include <string>
#include <utility>
#include <vector>

namespace fs = std::filesystem;

namespace {

// Texts used in rotation. {} stands for a word from the lesson.
using Texts = std::vector<const char*>;

// Sounds that many everyday things begin with.
constexpr std::string_view commonBeginnings = "m a s t r i n d f o p c h g l b w k j (sh) (ch)";

const Texts beginsWithSound{
    "What in the kitchen begins with this sound?",  "Find a toy that begins with this sound.",
    "Which animal begins with this sound? Be one!", "Look out the window. What begins with this sound?",
    "Whose name begins with this sound?",           "Find three things that begin with this sound.",
};
const Texts hasSound{
    "Clap when you hear this sound in a word.",           "Who knows the silliest word with this sound?",
    "Say this sound like a ghost, a mouse and a king.",   "Sing a song. Is this sound in it?",
    "Whisper this sound. Say it again, a little louder.", "Which things at home have this sound in them?",
};
const Texts withWord{
    "Write the word “{}” on a note and hide it.",
    "Spell “{}” on somebody’s back. Can they feel it?",
    "Write the word “{}” in the air, as big as you can.",
    "Spell “{}” with spoons, pencils or socks.",
    "Write “{}” on the table with a wet finger.",
    "Say “{}” like a robot, one sound at a time.",
    "Whisper “{}” from ear to ear. What comes out?",
};
const Texts book{
    "Read it under a blanket, with a flashlight.",
    "Read it to a toy that has never heard it.",
    "You read, and somebody makes the noises.",
    "Read it as quietly as a mouse.",
    "Take turns: a page each.",
    "Read it under the table.",
    "Read it with a funny hat on.",
    "Read it to somebody on the phone.",
    "Read it on one leg. Switch legs on each page.",
    "Read it in the bathtub, without water.",
    "Read it to whoever comes home next.",
};

struct Writing {
    const char* task;
    Texts texts;
};
const Writing writings[] = {
    {"LetterWriting",
     {"Draw the new letter once more.", "Draw it again. Who else wants a turn?",
      "Draw it as slowly as a snail."}},
    {"Spelling",
     {"Build the same word again.", "Spell it again. Then spell it to somebody.",
      "Spell it again. Dance when you’re done.", "Spell it for a toy who can’t.",
      "Spell it as quickly as a rabbit."}},
    {"SpellingAndWriting",
     {"Write the word once more.", "Write it again. Then write it on paper.",
      "Write it, and say each sound as you do."}},
};

struct Game {
    const char *name, *text; // text is empty for printed games
};
const Game games[] = {
    {"Hungry Cloud", "Feed letters to the cloud."},
    {"Space Trace", "Trace letters among the stars."},
    {"Party Time", "Sort the gifts by sound."},
    {"Word Building", "Turn letters into words."},
    {"Word Pinata", "Catch the words that you hear."},
    {"Rhyme Cards", ""},
    {"Sound Bingo", ""},
    {"Color by Word", ""},
    {"Sight Word Pairs", ""},
    {"Dragon Tower", ""},
};

using Turns = std::map<std::string, int>; // the last lesson to suggest each game, by the game's name

template <class T> const T& InTurn(const std::vector<T>& all, int turn) {
    return all[size_t(turn) % all.size()];
}

// The recording of a sound, drawn out if possible: "Mmm" for m, "AaaLong" for a*. A drawn-out w would sound
// like oo, and y like ee.
std::string SoundOf(std::string_view unit) {
    const auto sounds = SoundButtonData::SoundsOf(unit);
    if (sounds.empty()) return {};
    const std::string name = EnumName(sounds.front()), letter = LowerAscii(name.substr(0, 1));
    const std::string held = name.substr(0, 1) + letter + letter + name.substr(1);
    const bool isHeld = name.size() == 1 ? name.find_first_of("WXY") == name.npos : name.ends_with("Long");
    return isHeld && FindEnum<SoundFileType>(held) ? held : name;
}

class Suggestions {
public:
    Suggestions(const Taught& all, const XmlElement& entry, const XmlElement& tasks, int lessonIndex,
                const Turns& before, fs::path picturesOfWords)
        : taught(all), lesson(entry), written(tasks), index(lessonIndex), turns(before),
          pictures(std::move(picturesOfWords)) {
        const bool bringsSound = !Value(lesson, "sound").empty(), bringsBook = !Value(lesson, "book").empty();
        if (bringsSound)
            FindSound();
        else
            FindWord();
        if (bringsBook) Add("Book", {{"text", InTurn(book, index)}, {"book", Value(lesson, "book")}});
        WriteAgain();
        if (bringsSound || list.children.size() < 3)
            Play("Game");
        else if (index % 3 == 0)
            Play("Printable");
    }

    XmlElement list{.name = "SuggestedActivitiesSO"};

private:
    const Taught& taught;
    const XmlElement &lesson, &written;
    const int index;
    const Turns& turns;
    const fs::path pictures;

    void Add(const char* type, std::vector<std::pair<std::string, std::string>> attributes) {
        list.children.push_back({.name = type, .attributes = std::move(attributes)});
    }

    void FindSound() {
        const std::string unit(Words(Value(lesson, "sound")).front());
        const bool canBegin = std::ranges::count(Words(commonBeginnings), unit) > 0;
        Add("Find",
            {{"text", InTurn(canBegin ? beginsWithSound : hasSound, index)}, {"sound", SoundOf(unit)}});
    }
    // The first word that has a picture, if any: "hat" is more fun to hide than "had".
    std::string MostTangible(const std::vector<std::string_view>& words) const {
        auto isDrawn = [&](std::string_view word) {
            return exists(pictures / (WithoutMarks(word) + ".svg"));
        };
        const auto drawn = std::ranges::find_if(words, isDrawn);
        return WithoutMarks(drawn == words.end() ? words.front() : *drawn);
    }
    void FindWord() {
        const std::string word = MostTangible(Words(Value(lesson, "words")));
        Add("Find", {{"text", fmt::format(fmt::runtime(InTurn(withWord, index)), word)}});
    }

    void WriteAgain() {
        for (auto& writing : writings) {
            auto task = std::ranges::find(written.children, writing.task, &XmlElement::name);
            if (task != written.children.end())
                return Add("Task", {{"text", InTurn(writing.texts, index)},
                                    {"lessonIndex", std::to_string(index)},
                                    {"taskIndex", std::to_string(task - written.children.begin())},
                                    {"taskType", writing.task}});
        }
    }

    // Suggests the unlocked game that was suggested longest ago. Those never suggested come first.
    void Play(std::string_view type) {
        auto lastTurn = [&](const Game& game) {
            auto found = turns.find(game.name);
            return found == turns.end() ? -1 : found->second;
        };
        const Game* next = nullptr;
        for (auto& game : games) {
            auto unlocked = taught.games.find(game.name);
            const bool isPrinted = std::string_view(game.text).empty();
            if (isPrinted == (type == "Printable") && unlocked != taught.games.end() &&
                unlocked->second <= index + 1 && (!next || lastTurn(game) < lastTurn(*next)))
                next = &game;
        }
        if (!next) return;
        std::vector<std::pair<std::string, std::string>> attributes{
            {"game", fmt::format("Minigames/{}", next->name)}};
        if (type == "Game") attributes.emplace_back("text", next->text);
        Add(type.data(), std::move(attributes));
    }
};

void NoteTurns(const XmlElement& suggestions, int lessonIndex, Turns& turns) {
    for (auto& suggestion : suggestions.children)
        if (const std::string& game = Value(suggestion, "game"); !game.empty())
            turns[fs::path(game).filename()] = lessonIndex;
}

} // namespace

void EachActivityList(const fs::path& plan, std::string_view content,
                      const std::function<void(std::string_view, std::string_view)>& file) {
    const XmlElement lessons = ReadPlan(plan, content);
    const Taught taught(lessons);
    std::set<std::string> names; // duplicate ids are reported by the check of the plan
    Turns turns;
    for (size_t i = 0; i < lessons.children.size(); ++i) {
        const XmlElement& lesson = lessons.children[i];
        NoteTurns(lesson, int(i), turns);
        const std::string name = "Lesson " + Value(lesson, "id");
        const fs::path folder = plan.parent_path().parent_path() / "Lessons";
        const fs::path tasks = folder / "Data" / (name + ".xml");
        if (std::ranges::any_of(lesson.children, &IsSuggestion) || !exists(tasks) ||
            !names.insert(name).second)
            continue;
        Job job{tasks, {}};
        const auto written = ParseXml(job.Read(tasks), tasks);
        if (!written) continue;
        const Suggestions suggestions(taught, lesson, *written, int(i), turns, folder / "Pictures");
        NoteTurns(suggestions.list, int(i), turns);
        file(name, PrintXml(suggestions.list));
    }
}

void EachSaidActivity(const fs::path& plan, std::string_view content,
                      const std::function<void(std::string_view, std::string_view)>& voice) {
    auto visit = [&](const XmlElement& list) {
        for (auto& activity : list.children)
            if (const std::string text = Value(activity, "text"); activity.name == "Find")
                voice(VoiceClipName(text), text);
    };
    std::ranges::for_each(ReadPlan(plan, content).children, visit);
    EachActivityList(plan, content, [&](auto, std::string_view list) { visit(*ParseXml(list, plan)); });
}
