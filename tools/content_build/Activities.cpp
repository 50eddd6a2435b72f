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
#include <optional>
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
    "Write the word “{}” on a note and hide it.",         "Spell “{}” on somebody’s back. Can they feel it?",
    "Write the word “{}” in the air, as big as you can.", "Spell “{}” with spoons, pencils or socks.",
    "Write “{}” on the table with a wet finger.",         "Say “{}” like a robot, one sound at a time.",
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
    const char *name, *text; // cards of printed games have no text

    bool IsPrinted() const { return std::string_view(text).empty(); }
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

using LastLessons = std::map<std::string, int>; // the last lesson that suggested each game, by its name

const char* InRotation(const Texts& texts, int lessonIndex) {
    return texts[size_t(lessonIndex) % texts.size()];
}

// The recording of a sound, drawn out if possible: "Mmm" for m, "AaaLong" for a*.
std::string SoundOf(std::string_view unit) {
    const auto sounds = SoundButtonData::SoundsOf(unit);
    if (sounds.empty()) return {};
    const std::string name = EnumName(sounds.front());
    const std::string letter = LowerAscii(name.substr(0, 1));
    const std::string drawnOut = name.substr(0, 1) + letter + letter + name.substr(1);
    const bool isSingleLetter = name.size() == 1;
    // A drawn-out w would sound like oo, and y like ee. An x is two sounds, k and s.
    const bool canBeDrawnOut =
        isSingleLetter ? name.find_first_of("WXY") == name.npos : name.ends_with("Long");
    return canBeDrawnOut && FindEnum<SoundFileType>(drawnOut) ? drawnOut : name;
}

class Suggestions {
public:
    // `planEntry` is the lesson's entry in the plan, and `writtenLesson` the file with its tasks.
    Suggestions(const Taught& allTaught, const XmlElement& planEntry, const XmlElement& writtenLesson,
                int lessonIndex, const LastLessons& lastLessonsOfGames, fs::path picturesOfWords)
        : taught(allTaught), planned(planEntry), tasks(writtenLesson.children), index(lessonIndex),
          lastLessons(lastLessonsOfGames), pictures(std::move(picturesOfWords)) {
        const bool bringsSound = !Value(planned, "sound").empty();
        const bool bringsWords = !Value(planned, "words").empty();
        const bool bringsBook = !Value(planned, "book").empty();
        if (bringsSound)
            SuggestSound();
        else if (bringsWords)
            SuggestWord();
        if (bringsBook) Add("Book", {{"text", InRotation(book, index)}, {"book", Value(planned, "book")}});
        SuggestWriting();
        // The app shows three to five cards. Where there are enough already, a game to print comes with
        // every third lesson.
        if (bringsSound || list.children.size() < 3)
            SuggestGame("Game");
        else if (index % 3 == 0)
            SuggestGame("Printable");
    }

    XmlElement list{.name = "SuggestedActivitiesSO"};

private:
    const Taught& taught;
    const XmlElement& planned;
    const std::vector<XmlElement>& tasks;
    const int index;
    const LastLessons& lastLessons;
    const fs::path pictures;

    void Add(const std::string& type, std::vector<std::pair<std::string, std::string>> attributes) {
        list.children.push_back({.name = type, .attributes = std::move(attributes)});
    }

    void SuggestSound() {
        const std::string sound(Words(Value(planned, "sound")).front());
        const bool isCommonBeginning = std::ranges::count(Words(commonBeginnings), sound) > 0;
        const Texts& texts = isCommonBeginning ? beginsWithSound : hasSound;
        Add("Find", {{"text", InRotation(texts, index)}, {"sound", SoundOf(sound)}});
    }
    // The first word that has a picture, if any: "hat" is more fun to hide than "had".
    std::string MostTangible(const std::vector<std::string_view>& words) const {
        auto isDrawn = [&](std::string_view word) {
            return exists(pictures / (WithoutMarkup(word) + ".svg"));
        };
        const auto drawn = std::ranges::find_if(words, isDrawn);
        return WithoutMarkup(drawn == words.end() ? words.front() : *drawn);
    }
    void SuggestWord() {
        const std::string word = MostTangible(Words(Value(planned, "words")));
        Add("Find", {{"text", fmt::format(fmt::runtime(InRotation(withWord, index)), word)}});
    }

    // Repeats a task of the lesson in which the child writes or spells.
    void SuggestWriting() {
        for (auto& writing : writings) {
            const auto task = std::ranges::find(tasks, writing.task, &XmlElement::name);
            if (task == tasks.end()) continue;
            return Add("Task", {{"text", InRotation(writing.texts, index)},
                                {"lessonIndex", std::to_string(index)},
                                {"taskIndex", std::to_string(task - tasks.begin())},
                                {"taskType", writing.task}});
        }
    }

    // Suggests the unlocked game that was suggested longest ago. Those never suggested come first.
    void SuggestGame(const std::string& type) {
        const bool mustBePrinted = type == "Printable";
        const Game* best = nullptr;
        for (auto& game : games) {
            if (game.IsPrinted() != mustBePrinted || !IsUnlocked(game)) continue;
            if (!best || LastLessonOf(game) < LastLessonOf(*best)) best = &game;
        }
        if (!best) return;
        std::vector<std::pair<std::string, std::string>> attributes{
            {"game", fmt::format("Minigames/{}", best->name)}};
        if (type == "Game") attributes.emplace_back("text", best->text);
        Add(type, std::move(attributes));
    }
    bool IsUnlocked(const Game& game) const {
        const auto unlockedBy = taught.games.find(game.name);
        return unlockedBy != taught.games.end() && unlockedBy->second <= index + 1;
    }
    int LastLessonOf(const Game& game) const {
        const auto last = lastLessons.find(game.name);
        return last == lastLessons.end() ? -1 : last->second;
    }
};

void RememberGames(const XmlElement& suggestions, int lessonIndex, LastLessons& lastLessons) {
    for (auto& suggestion : suggestions.children)
        if (const std::string& game = Value(suggestion, "game"); !game.empty())
            lastLessons[fs::path(game).filename()] = lessonIndex;
}

} // namespace

void EachActivityList(const fs::path& plan, std::string_view content,
                      const std::function<void(std::string_view, std::string_view)>& file) {
    const XmlElement lessons = ReadPlan(plan, content);
    const Taught taught(lessons);
    const fs::path folder = ContentFolderOf(plan) / "Lessons";
    std::set<std::string> finished; // lessons whose file has been made
    LastLessons lastLessons;
    for (size_t i = 0; i < lessons.children.size(); ++i) {
        const XmlElement& lesson = lessons.children[i];
        const int index = int(i);
        const bool hasSuggestions = std::ranges::any_of(lesson.children, &IsSuggestion);
        if (hasSuggestions) { // the app uses these, but the next lessons should suggest other games
            RememberGames(lesson, index, lastLessons);
            continue;
        }

        const std::string name = "Lesson " + Value(lesson, "id");
        if (finished.contains(name)) continue; // the check of the plan reports duplicate ids
        const fs::path lessonFile = folder / "Data" / (name + ".xml");
        const auto writtenLesson =
            exists(lessonFile) ? ParseXml(Job().Read(lessonFile), lessonFile) : std::nullopt;
        if (!writtenLesson) continue;

        const Suggestions suggestions(taught, lesson, *writtenLesson, index, lastLessons,
                                      folder / "Pictures");
        RememberGames(suggestions.list, index, lastLessons);
        file(name, PrintXml(suggestions.list));
        finished.insert(name);
    }
}

void EachSaidActivity(const fs::path& plan, std::string_view content,
                      const std::function<void(std::string_view, std::string_view)>& voice) {
    auto addVoices = [&](const XmlElement& activities) {
        for (auto& activity : activities.children) {
            if (activity.name != "Find") continue; // other cards open something instead of speaking
            const std::string& text = Value(activity, "text");
            voice(VoiceClipName(text), text);
        }
    };
    const XmlElement lessons = ReadPlan(plan, content);
    for (auto& lesson : lessons.children) addVoices(lesson);
    EachActivityList(plan, content, [&](auto, std::string_view list) { addVoices(*ParseXml(list, plan)); });
}
