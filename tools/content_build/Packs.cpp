#include "tools/content_build/Packs.h"

#include "app/media/SoundButtonData.h"
#include "engine/base/Text.h"
#include "engine/base/Xml.h"
#include "tools/content_build/Clips.h"
#include "tools/content_build/PartySounds.h"
#include "tools/content_build/PrintedGames.h"
#include "tools/content_build/Pronunciation.h"
#include "tools/content_build/Taught.h"
#include "tools/content_build/WordLevels.h"

#include <algorithm>
#include <cctype>
#include <fmt/format.h>
#include <map>
#include <memory>
#include <span>
#include <stdexcept>
#include <utility>
#include <vector>

namespace fs = std::filesystem;

namespace {
constexpr int lessonsInPack = 10;
constexpr int scenes = 5; // to color, used in rotation

struct Pack {
    std::string game;
    std::string lesson; // id of the lesson that unlocks it; "" if it comes with the game
    int after, until;   // contains what's taught after the first of these lessons, up to the second
    XmlElement record = {};
    std::vector<std::string> news = {}; // what's new; grown-ups and children are only told the first few
    std::string spoken = {};
    std::string sheet = {}; // for printed games: variables for the drawing

    bool ComesWithGame() const { return lesson.empty(); }
    std::string Name() const { return ComesWithGame() ? game : game + ' ' + lesson; }
};

std::string Joined(const std::vector<std::string>& texts, std::string_view between) {
    return fmt::format("{}", fmt::join(texts, between));
}

// "a, b and c"
std::string Listed(std::vector<std::string> texts, size_t maxCount) {
    texts.resize(std::min(texts.size(), maxCount));
    if (texts.size() < 2) return Joined(texts, "");
    const std::string last = texts.back();
    texts.pop_back();
    return Joined(texts, ", ") + " and " + last;
}

XmlElement Element(std::string name, std::vector<std::pair<std::string, std::string>> attributes,
                   std::vector<XmlElement> children = {}) {
    return {.name = std::move(name), .attributes = std::move(attributes), .children = std::move(children)};
}

class Packing {
public:
    Job job; // tracks everything that packs depend on
    Clips clips;
    std::vector<Pack> packs;
    std::vector<SoundList> sounds;
    std::set<std::string> wordsToBuild;

    explicit Packing(const fs::path& plan);
    // Shared by the whole build.
    static Packing& Of(const fs::path& plan);

    std::string SoundAlikes() const;

private:
    struct Series {
        const char* game;
        const char* record;           // its type; for sheets to print, the type of game
        void (Packing::*fill)(Pack&); // leaves `news` empty if there isn't enough for a pack
        const char* about;            // for grown-ups
        const char* spoken;           // to the child
        int first = 0;                // the lesson of the first pack; 0: the one that unlocks the game
    };
    static const Series all[];

    const fs::path content;
    const Taught taught;
    const std::set<std::string> pictured;
    const PrintedGames printed;
    WordLevels levels;
    int levelCount = 0;

    std::set<std::string> RealWords();
    std::set<std::string> WordsInBooks();
    std::set<std::string> PicturedWithOneName();
    std::vector<std::string> NewWords(const Pack& pack, const std::function<bool(const Taught::Word&)>& fits);

    void AddPacks(const Series& series);
    static void Announce(Pack& pack, const Series& series);
    void FillPinata(Pack& pack);
    void FillParty(Pack& pack);
    void FillLettersToTrace(Pack& pack);
    void FillWordsToTrace(Pack& pack);
    void FillLevels(Pack& pack);
    std::vector<WordLevel> LevelsOf(const Pack& pack);
    void AddBucket(Pack& pack, const char* type);
    template <Sheet (PrintedGames::*makeSheet)(int lesson) const> void PlanSheet(Pack& pack);
};

const Packing::Series Packing::all[] = {
    {"Party Time", "PartyTimeRewardSO", &Packing::FillParty, "New sound{s} to sort gifts by: {}",
     "New gifts for the party!"},
    {"Space Trace", "DozuzAvivuRewardSO", &Packing::FillLettersToTrace, "New letter{s} to trace: {}",
     "New letters among the stars!"},
    {"Space Trace", "DozuzAvivuRewardSO", &Packing::FillWordsToTrace, "New words to trace, such as {}",
     "New words among the stars: {}!", 30},
    {"Word Pinata", "PinataWordListSO", &Packing::FillPinata, "New words to catch, such as {}",
     "New words fly out of the pinata: {}!"},
    {"Word Building", "WordBuildRewardSO", &Packing::FillLevels, "New levels, with words such as {}",
     "New words to build: {}!"},
    {"Rhyme Cards", "VadovIzed", &Packing::PlanSheet<&PrintedGames::RhymeCards>, "New cards, with {}",
     "New rhyme cards!"},
    {"Sound Bingo", "SoundBingo", &Packing::PlanSheet<&PrintedGames::SoundBingo>, "New bingo cards, with {}",
     "New bingo cards!"},
    {"Color by Word", "ColorByWord", &Packing::PlanSheet<&PrintedGames::ColorByWord>,
     "A new picture to color, with {}", "A new picture to color!"},
    {"Sight Word Pairs", "SightWordMemory", &Packing::PlanSheet<&PrintedGames::SightWordPairs>,
     "New pairs, with {}", "New pairs to find!"},
    {"Dragon Tower", "DragonTower", &Packing::PlanSheet<&PrintedGames::DragonTower>, "A new tower, with {}",
     "A new tower, and the dragon is asleep!"},
};

Packing& Packing::Of(const fs::path& plan) {
    static std::map<fs::path, std::unique_ptr<Packing>> packings;
    auto& packing = packings[plan];
    if (!packing) packing = std::make_unique<Packing>(plan);
    return *packing;
}

Packing::Packing(const fs::path& plan)
    : clips(job, ContentFolderOf(plan)), content(ContentFolderOf(plan)),
      taught(ReadPlan(plan, job.Read(plan))), pictured(PicturedWithOneName()), printed(taught, pictured),
      levels(taught, RealWords()) {
    sounds = ListSounds(taught, pictured);
    for (const Series& series : all) AddPacks(series);
}

void Packing::AddPacks(const Series& series) {
    const auto game = taught.games.find(series.game);
    if (game == taught.games.end()) return;
    const int unlockedAt = game->second, first = series.first ? series.first : unlockedAt;
    const int lastLesson = int(taught.lessons.size());
    int lessonOfPreviousPack = 0;
    for (int lesson = first; lesson <= lastLesson; lesson += lessonsInPack) {
        const bool comesWithGame = lesson == unlockedAt;
        Pack pack{.game = series.game,
                  .lesson = comesWithGame ? "" : taught.lessons[size_t(lesson - 1)],
                  .after = lessonOfPreviousPack,
                  .until = lesson};
        pack.record.name = series.record;
        (this->*series.fill)(pack);
        if (pack.news.empty()) continue; // the next pack has more lessons to draw on
        Announce(pack, series);
        packs.push_back(std::move(pack));
        lessonOfPreviousPack = lesson;
    }
}

// Adds the pack's id, and what grown-ups read and the child hears about its news.
void Packing::Announce(Pack& pack, const Series& series) {
    constexpr size_t maxRead = 6, maxHeard = 3; // how much of the news is listed
    const int seriesIndex = int(&series - all);
    const int id = seriesIndex * 1000 + (pack.ComesWithGame() ? 0 : pack.until); // unique
    const std::string about = Replace(series.about, "{s}", pack.news.size() == 1 ? "" : "s");
    auto& attributes = pack.record.attributes;
    attributes.emplace_back("id", std::to_string(id));
    attributes.emplace_back("rewardDescriptor", fmt::format(fmt::runtime(about), Listed(pack.news, maxRead)));
    attributes.emplace_back("rewardIconSpriteName", pack.Name());
    attributes.emplace_back("rewardAudioClipName", pack.Name());
    pack.spoken = fmt::format(fmt::runtime(series.spoken), Listed(pack.news, maxHeard));
}

// All words that a family might accept: taught words, words in books, and a list of others.
std::set<std::string> Packing::RealWords() {
    std::set<std::string> words = WordsInBooks();
    for (auto& word : taught.words) words.insert(LowerAscii(word.text));
    const fs::path file = content / "Minigames/Shapes/Words.txt";
    if (!exists(file)) return words;
    const std::string text = job.Read(file);
    for (auto line : Split(text, '\n'))
        if (!line.starts_with('#'))
            for (auto word : Words(line)) words.emplace(word);
    return words;
}

std::set<std::string> Packing::WordsInBooks() {
    std::set<std::string> words;
    const fs::path books = content / "Books";
    if (!exists(books)) return words;
    for (auto& entry : fs::directory_iterator(books)) {
        const fs::path& file = entry.path();
        if (file.extension() != ".xml") continue;
        const auto book = ParseXml(job.Read(file), file);
        if (!book) continue; // its own build reports the error
        for (auto& page : book->children)
            for (auto word : Words(page.text)) words.insert(LettersOf(word));
    }
    return words;
}

// Words with a picture that nobody would call anything else. "Two Names.txt" lists the other pictures.
std::set<std::string> Packing::PicturedWithOneName() {
    std::set<std::string> words;
    const fs::path folder = content / "Lessons/Pictures";
    if (exists(folder))
        for (auto& entry : fs::directory_iterator(folder)) words.insert(entry.path().stem());
    const fs::path file = content / "Minigames/Shapes/Two Names.txt";
    if (exists(file))
        EachLine(file, job.Read(file), [&](auto name, auto) {
            const bool hasPicture = words.erase(std::string(name)) > 0;
            if (!hasPicture) throw std::invalid_argument(fmt::format("there is no picture '{}'", name));
        });
    return words;
}

// The words since the previous pack that fit and have a recording, newest first.
std::vector<std::string> Packing::NewWords(const Pack& pack,
                                           const std::function<bool(const Taught::Word&)>& fits) {
    std::vector<std::string> words;
    for (auto& word : taught.words) {
        const bool isNew = word.lesson > pack.after && word.lesson <= pack.until;
        if (!isNew || word.text.size() <= 1 || !fits(word)) continue;
        if (clips.Has(SoundButtonData::GetPathOfWord(word.text))) words.push_back(word.text);
    }
    std::ranges::reverse(words);
    return words;
}

// The words that come with the game are ranked by age, so that newer ones appear more often. All words of
// later packs share the highest priority.
void Packing::FillPinata(Pack& pack) {
    pack.news = NewWords(pack, [](auto&) { return true; });
    XmlElement entries = Element("wordPriorityEntries", {});
    const std::vector<const char*> priorities =
        pack.ComesWithGame() ? std::vector{"Highest", "High", "Medium", "Low"} : std::vector{"Highest"};
    const size_t wordsPerPriority = (pack.news.size() + priorities.size() - 1) / priorities.size();
    std::span<const std::string> remaining(pack.news);
    for (const char* priority : priorities) {
        if (remaining.empty()) break;
        const auto words = remaining.first(std::min(wordsPerPriority, remaining.size()));
        remaining = remaining.subspan(words.size());
        entries.children.push_back(Element(
            "WordPriorityEntry",
            {{"priority", priority}, {"commaSeparatedWords", fmt::format("{}", fmt::join(words, ", "))}}));
    }
    pack.record.children = {entries};
}

// Sounds at the beginning of words are easiest to hear. Ending sounds start with the second pack, which has
// all that are known by then.
void Packing::FillParty(Pack& pack) {
    const auto addSounds = [&](const char* folder, const char* attribute, int afterLesson) {
        std::vector<std::string> names;
        for (auto& list : sounds) {
            if (list.folder != folder || list.lesson <= afterLesson || list.lesson > pack.until) continue;
            names.push_back(list.phoneme);
            const bool isNew = list.lesson > pack.after; // older ending sounds were news as beginning sounds
            if (isNew && std::ranges::count(pack.news, list.letters) == 0) pack.news.push_back(list.letters);
        }
        if (!names.empty()) pack.record.attributes.emplace_back(attribute, Joined(names, " "));
    };
    addSounds("Beginning Sounds", "beginningPhonemeNames", pack.after);
    addSounds("Middle Sounds", "middlePhonemeNames", pack.after);
    if (pack.ComesWithGame()) return;
    const bool isSecondPack = std::ranges::count(packs, pack.game, &Pack::game) == 1; // `packs` has the first
    const int endingsAfterLesson = isSecondPack ? 0 : pack.after;
    addSounds("Ending Sounds", "endingPhonemeNames", endingsAfterLesson);
}

void Packing::FillLettersToTrace(Pack& pack) {
    // Later packs of letters would be useless, since the game only uses words by then. They'd even do harm:
    // the game also shows letters from packs that are still to come, so beginners would get much harder ones.
    constexpr int onlyWordsAfterLesson = 49; // same as in Minigames/Space Trace/Rules.xml
    if (pack.until > onlyWordsAfterLesson) return;
    std::vector<std::pair<int, std::string>> letters;
    for (auto& [sound, lesson] : taught.sounds)
        if (sound.size() == 1 && lesson > pack.after && lesson <= pack.until)
            letters.emplace_back(lesson, sound);
    std::ranges::sort(letters, std::greater());
    if (letters.size() < 2) return; // too little for a pack, so the letter comes with the next one
    for (auto& letter : letters) pack.news.push_back(letter.second);
    AddBucket(pack, "Letter");
}

void Packing::FillWordsToTrace(Pack& pack) {
    pack.news = NewWords(pack, [](auto& word) {
        return word.text.size() <= 4 && std::ranges::all_of(word.text, [](char c) { return islower(c); });
    });
    AddBucket(pack, "Word");
}

void Packing::AddBucket(Pack& pack, const char* type) {
    pack.record.attributes.emplace_back("rewardType", type);
    pack.record.children = {
        Element("Buckets", {},
                {Element("DozuzAvivuBucketSO", {{"Weight", "High"}, {"Content", Joined(pack.news, " ")}})})};
}

// Adds the levels in the order of Levels.txt. That order must never change, since children's stars are stored
// by the level's number.
void Packing::FillLevels(Pack& pack) {
    const std::vector<WordLevel> newLevels = LevelsOf(pack);
    XmlElement list = Element("levels", {});
    for (auto& level : newLevels) {
        wordsToBuild.insert(level.words.begin(), level.words.end());
        static constexpr const char* environments[] = {"Lava", "River", "Space"};
        const char* environment = environments[levelCount % 3];
        ++levelCount;
        constexpr size_t maxWords = 6; // there is no room for more platforms
        list.children.push_back(
            Element("WordBuildLevelSO",
                    {{"environment", environment},
                     {"slots", level.slots},
                     {"playableLetters", level.letters},
                     {"targetWords", Joined(level.words, " ")},
                     {"requiredWordCount", std::to_string(std::min(level.words.size(), maxWords))}}));
    }
    // The first word of each level, then the second ones, so that those named first show a variety. Each
    // level has at least four words.
    for (size_t i = 0; i < 2; ++i)
        for (auto& level : newLevels) pack.news.push_back(level.words[i]);
    pack.record.children = {list};
}

std::vector<WordLevel> Packing::LevelsOf(const Pack& pack) {
    const fs::path file = content / "Minigames/Shapes/Levels.txt";
    if (!exists(file)) throw Broken(file, fmt::format("is missing, and {} has no levels", pack.game));
    const int first = taught.games.at(pack.game), last = int(taught.lessons.size());
    std::vector<WordLevel> newLevels;
    EachLine(file, job.Read(file), [&](auto lessonText, auto slotsOfLevels) {
        int lesson = 0;
        const bool isNumber = ParseNumber(lessonText, lesson);
        const bool hasPack =
            isNumber && lesson >= first && lesson <= last && (lesson - first) % lessonsInPack == 0;
        if (!hasPack) throw std::invalid_argument(fmt::format("no levels come with lesson {}", lessonText));
        if (lesson != pack.until) return; // these levels are in another pack
        for (auto slots : Words(slotsOfLevels))
            newLevels.push_back(levels.Make(std::string(slots), pack.until));
    });
    return newLevels;
}

template <Sheet (PrintedGames::*makeSheet)(int lesson) const> void Packing::PlanSheet(Pack& pack) {
    const Sheet sheet = (printed.*makeSheet)(pack.until);
    // The app has one type of record for all sheets, with the type of game as an attribute.
    pack.record.attributes.emplace_back("minigameType", pack.record.name);
    pack.record.name = "PrintableGameRewardSO";
    const auto previous = std::ranges::find(packs.rbegin(), packs.rend(), pack.game, &Pack::game);
    if (previous != packs.rend()) {
        const auto isKnown = [&](auto& word) { return std::ranges::count(previous->news, word) > 0; };
        const auto newCount = int(sheet.news.size()) - std::ranges::count_if(sheet.news, isKnown);
        if (newCount < 3) return; // too little for a new sheet; without news, there's no pack
    }
    pack.news = sheet.news;
    pack.sheet = fmt::format("--lesson: {}; --scene: {}; {}", pack.until,
                             pack.until / lessonsInPack % scenes + 1, sheet.variables);
}

std::string Packing::SoundAlikes() const {
    std::map<std::string, std::vector<std::string>> words;
    for (auto& word : taught.words) words[Joined(Phonemes(word.text), " ")].push_back(word.text);
    // Words that a child can't tell apart by ear, though the dictionary has different sounds for most of
    // them: "to" as it's said within a sentence, and "around" with a soft beginning.
    std::vector<std::string> groups = {"to,two,too", "round,around", "read,red"};
    for (auto& [phonemes, alike] : words)
        if (alike.size() > 1) groups.push_back(Joined(alike, ","));
    return PrintXml(Element("SoundAlikesSO", {{"groups", Joined(groups, " ")}}));
}
} // namespace

void EachPackFile(const fs::path& plan, std::string_view, const OnText& file) {
    Packing& packing = Packing::Of(plan);
    for (auto& pack : packing.packs)
        file(fmt::format("Packs/{}/{}", pack.lesson.empty() ? "Start" : "Lesson " + pack.lesson, pack.game),
             PrintXml(pack.record));
    EachSoundFile(packing.sounds, packing.clips, file);
    file("Sound Alikes", packing.SoundAlikes());
}

void EachPackVoice(const fs::path& plan, std::string_view, const OnText& voice) {
    for (auto& pack : Packing::Of(plan).packs) voice(pack.Name(), pack.spoken);
}

// Calls `found` for each pack of the game that a drawing is named after.
static void EachPackOf(const fs::path& drawing, const std::function<void(const Pack&)>& found) {
    const fs::path plan = (drawing.parent_path() / "../../../Data/Curriculum.xml").lexically_normal();
    if (!exists(plan)) return;
    for (auto& pack : Packing::Of(plan).packs)
        if (pack.game == drawing.stem()) found(pack);
}

void EachPackPicture(const fs::path& picture, std::string_view, const OnText& onPicture) {
    EachPackOf(picture, [&](const Pack& pack) {
        std::string variables;
        int count = 0;
        for (auto& word : pack.news) {
            const bool fits = word.size() <= 4;
            if (fits) variables += fmt::format("--{}: {}; ", ++count, word);
        }
        onPicture(pack.Name(), variables);
    });
}

void EachSheet(const fs::path& drawing, std::string_view, const OnText& onSheet) {
    EachPackOf(drawing,
               [&](const Pack& pack) { onSheet(fmt::format("{} {}", pack.game, pack.until), pack.sheet); });
}

std::set<std::string> WordsToBuild(Job& job) {
    const Packing& packing = Packing::Of(job.source);
    job.inputs.insert(packing.job.inputs.begin(), packing.job.inputs.end());
    return packing.wordsToBuild;
}
