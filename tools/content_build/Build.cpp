#include "tools/content_build/Build.h"
#include "app/base/ChildTexts.h"
#include "engine/assets/Bundle.h"
#include "engine/base/Log.h"
#include "tools/content_build/Activities.h"
#include "tools/content_build/Cache.h"
#include "tools/content_build/Curriculum.h"
#include "tools/content_build/Figure.h"
#include "tools/content_build/Film.h"
#include "tools/content_build/FilmCheck.h"
#include "tools/content_build/Job.h"
#include "tools/content_build/Letters.h"
#include "tools/content_build/NewLetters.h"
#include "tools/content_build/Packs.h"
#include "tools/content_build/Picture.h"
#include "tools/content_build/Recording.h"
#include "tools/content_build/Region.h"
#include "tools/content_build/Script.h"
#include "tools/content_build/Sound.h"
#include "tools/content_build/SourceKind.h"
#include "tools/content_build/Tune.h"
#include "tools/content_build/Tutorials.h"
#include "tools/content_build/Variables.h"
#include "tools/content_build/Xml.h"
#include <atomic>
#include <fmt/format.h>
#include <fnmatch.h>
#include <fstream>
#include <mutex>
#include <nlohmann/json.hpp>
#include <set>
#include <thread>
#include <vector>

namespace fs = std::filesystem;

namespace {

void Copy(Job& job) { job.Write(job.Read(job.source)); }

// A placeholder that nobody fills in would stand on the page. Up to four letters in braces are letters of a
// word.
void CheckPlaceholders(const Job& job, std::string_view text) {
    static const std::set<std::string, std::less<>> ofSinglePages{
        "direction", "grownupname", "lessonCount",          "num",         "relationship",
        "school",    "teachername", "stay_engaged_methods", "teachernames"};
    for (size_t at = text.find('{'); at != text.npos; at = text.find('{', at + 1)) {
        std::string word(text.substr(at + 1, text.find('}', at) - at - 1));
        const bool isOfWord = word.size() <= 4 && word.find('/') == word.npos;
        if (isOfWord || word.starts_with('{') || ofSinglePages.contains(word)) continue;
        word[0] = char(std::tolower(word[0]));
        if (!ChildTexts::Say(word, "", ""))
            throw Broken(job.source, text, at, fmt::format("no text has the placeholder '{{{}}}'", word));
    }
}

void CopyXml(Job& job) {
    std::string text = job.Read(job.source);
    ParseDocument(job.source, text);
    CheckPlaceholders(job, text);
    if (!FindCall(text, "var")) return job.Write(text);
    auto colours = ReadPalette(job);
    auto find = [&](std::string_view name) {
        auto colour = colours.find(name);
        return colour == colours.end() ? nullptr : &colour->second;
    };
    job.Write(Fill(text, find, [&](size_t offset, const std::string& error) {
        throw Broken(job.source, text, offset, error);
    }));
}

void CopyJson(Job& job) {
    std::string text = job.Read(job.source);
    try {
        (void)nlohmann::json::parse(text);
    } catch (const nlohmann::json::parse_error& error) {
        throw Broken(job.source, text, error.byte, error.what());
    }
    job.Write(text);
}

void MakeCheckedFilm(Job& job) {
    CheckNames(job);
    MakeFilm(job);
}

// A sheet in a folder below Styles is part of a larger one: without an @import there, no page would follow
// it.
void CopySheet(Job& job) {
    const fs::path folder = job.source.parent_path(), around = folder.parent_path();
    if (around.filename() == "Styles") {
        const std::string import =
            fmt::format("@import \"{}\"", (folder.filename() / job.source.filename()).string());
        auto isImported = [&](const fs::directory_entry& entry) {
            return entry.is_regular_file() && job.Read(entry.path()).find(import) != std::string::npos;
        };
        if (std::none_of(fs::directory_iterator(around), {}, isImported))
            throw Broken(job.source, fmt::format("no sheet in {} has {}", around.string(), import));
    }
    Copy(job);
}

// A class for each icon, so that none stays blank: .icon--mail shows UI/Textures/icon--mail.svg.
void EachIconSheet(const fs::path& pages, std::string_view,
                   const std::function<void(std::string_view, std::string_view)>& sheet) {
    std::set<std::string> icons;
    const fs::path folder = pages.parent_path() / "../UI/Textures";
    if (!exists(folder)) return;
    for (auto& entry : fs::directory_iterator(folder))
        if (const std::string name = entry.path().stem(); name.starts_with("icon--")) icons.insert(name);
    std::string rules;
    for (auto& icon : icons)
        rules += fmt::format(".{0} {{ background-image: url(\"../UI/Textures/{0}.png\"); }}\n", icon);
    sheet("Icons", rules);
}

// To add a kind of source, or a check of one, write a function and name it here.
const SourceKinds kinds{
    // clang-format off
    {"*.svg",    ".png",  DrawPicture},
    {"*.png",    ".png",  Copy},
    {"*.jpg",    ".jpg",  Copy},
    {"*.voices", ".ogg",  Speak, EachLine},
    {"*.tune",   ".ogg",  PlayTune},
    {"*.wav",    ".ogg",  EncodeRecording},
    {"*.ogg",    ".ogg",  Copy},
    {"*.film",   ".mp4",  MakeCheckedFilm},
    {"*.mp4",    ".mp4",  Copy},
    {"*.figure", ".xml",  MakeFigure},
    {"*.figure", ".xml",  PlaceParts, EachLook},
    {"*.figure", ".png",  DrawParts, EachLook},
    {"*.xml",    ".xml",  CopyXml},
    {"*.css",    ".css",  CopySheet},
    {"Styles/Pages.css", "Styles/*.css", WriteText, EachIconSheet},
    {"*.glsl",   ".glsl", Copy},
    {"*.json",   ".json", CopyJson},
    {"*.txt",    ".txt",  Copy},
    {"*.md",     "",      nullptr},
    {"Letters/Shapes/Traced.xml", "UI/Tracing/New/Trace_*.xml", CopyXml, EachTracedLetter},
    {"Letters/Shapes/Traced.svg", "UI/Tracing/New/Trace_*.png", DrawPicture, EachTracedLetter},
    {"Letters/Shapes/Track.svg",  "UI/Tracing/New/Track_*.png", DrawPicture, EachTracedLetter},
    {"Letters/Shapes/Dashed.svg", "UI/Tracing/Freehand Dashed Letters/letter--*.png", DrawPicture, EachDashedLetter},
    {"Map/Regions/*.svg",   ".xml",                MakeRegion},
    {"Letters/Shapes/Character.xml", "Prefabs/Letters/*.xml", CopyXml, EachLetterCharacter},
    {"Letters/Shapes/Flown.xml", "Minigames/Space Trace/Letters/*.xml", CopyXml, EachLetterCharacter},
    {"Letters/Shapes/Flown.svg", "Minigames/Space Trace/Letters/*.png", DrawPicture, EachTracedLetter},
    {"Letters/Shapes/CharacterCard.xml", "Prefabs/RewardsSequence/CharacterCards/RewardCard_*.xml", CopyXml, EachTracedLetter},
    {"Letters/Shapes/Character.svg", "Map/Letters/*.png", DrawPicture, EachTracedLetter},
    {"Letters/Shapes/Rim.svg", "Map/Letter Rims/*.png", DrawPicture, EachTracedLetter},
    {"Lessons/Tasks/new-letter.svg", "Lessons/Tasks/new-letter/*.png", DrawPicture, EachNewLetter},
    {"Lessons/Tasks/sound-story.svg", "Lessons/Tasks/sound-story/*.png", DrawPicture, EachNewLetter},
    {"Lessons/Tasks/saying-sounds.svg", "Lessons/Tasks/saying-sounds/*.png", DrawPicture, EachSaidSound},
    {"Lessons/Data/*.xml",  ".ogg",                Speak, EachVoice},
    {"Books/*.xml",         ".ogg",                Speak, EachTitle},
    {"Data/Curriculum.xml", "Data/WhatsNext.json", MakeWhatsNext},
    {"Data/Curriculum.xml", "Minigames/*.xml",     WriteText, EachPackFile},
    {"Data/Curriculum.xml", "Lessons/Activities/*.xml", WriteText, EachActivityList},
    {"Data/Curriculum.xml", "Lessons/Activities/*.ogg", Speak, EachSaidActivity},
    {"Data/Curriculum.xml", "Data/*.xml", WriteText, EachTutorial},
    {"Minigames/Packs/Shapes/*.svg", "Minigames/gameContentRewardIcons/*.png", DrawPicture, EachPackPicture},
    {"Minigames/Printables/Shapes/*.svg", "Printables/*.pdf", DrawPage,    EachSheet},
    {"Minigames/Printables/Shapes/*.svg", "Printables/*.png", DrawPicture, EachSheet},
    {"Data/Curriculum.xml", "Minigames/Reward Audio/Content Unlocks/*.ogg", Speak, EachPackVoice},
    // clang-format on
};

bool AreUnchanged(const Inputs& inputs) {
    return std::ranges::all_of(inputs, [](auto& input) {
        std::error_code isMissing;
        return fs::last_write_time(input.first, isMissing).time_since_epoch().count() == input.second;
    });
}

// The jobs for all files below some folders, by their product.
class Plan {
public:
    // What is wrong with the texts of a file is handed to `fault`, which decides whether the others are read.
    Plan(const std::vector<fs::path>& folders, const fs::path& products, void (*fault)(const Broken&))
        : tell(fault) {
        for (const fs::path& folder : folders) AddFolder(folder, products);
        jobs.merge(fromTexts); // a file of its own takes the place of a text
    }

    std::map<std::string, Job> jobs;

private:
    void (*const tell)(const Broken&);
    std::map<std::string, Job> fromTexts;

    void AddFolder(const fs::path& sources, const fs::path& products) {
        for (auto& entry : fs::recursive_directory_iterator(sources)) {
            const fs::path& source = entry.path();
            const fs::path path = source.lexically_relative(sources);
            bool isHidden = source.filename().string().starts_with('.');
            bool isPart = std::ranges::find(path, "Shapes") != path.end() || *path.begin() == "Recordings";
            if (!entry.is_regular_file() || isHidden) continue;

            bool isKnown = isPart;
            for (const SourceKind& kind : SourceKind::All()) {
                if (fnmatch(kind.source, path.c_str(), 0) != 0 || (isPart && !kind.each)) continue;
                isKnown = true;
                if (kind.each)
                    AddTexts({source, products / path, kind.make}, kind, products);
                else if (kind.make && kind.product.starts_with('.'))
                    Add(jobs, {source, (products / path).replace_extension(kind.product), kind.make});
                else if (kind.make)
                    Add(jobs, {source, products / kind.product, kind.make});
            }
            if (!isKnown) throw Broken(source, "this kind of file has no use in the content");
        }
    }

    static void Add(std::map<std::string, Job>& to, const Job& job) {
        auto [other, isNew] = to.try_emplace(job.product, job);
        if (!isNew && (job.text.empty() || job.text != other->second.text))
            throw Broken(job.source, fmt::format("gives {}, as does {}", job.product.filename().string(),
                                                 other->second.source.string()));
    }

    void AddTexts(Job job, const SourceKind& kind, const fs::path& products) {
        const size_t star = kind.product.find('*');
        const fs::path folder = job.product.parent_path();
        const auto add = [&](std::string_view name, std::string_view text) {
            if (star == kind.product.npos)
                job.product = (folder / name) += kind.product;
            else
                job.product = products / std::string(kind.product).replace(star, 1, name);
            job.text = text;
            Add(fromTexts, job);
        };
        try {
            kind.each(job.source, Job(job).Read(job.source), add);
        } catch (const Broken& broken) { tell(broken); }
    }
};

// What the last build has made. Products are named by their place in the folder, so that a copy of the folder
// never touches what lies in the original.
class Record {
public:
    Record(const fs::path& productFolder, const Inputs& programFiles)
        : products(productFolder), program(programFiles) {
        try {
            auto last = nlohmann::json::parse(std::ifstream(File()));
            last.at("products").get_to(made);
            isSameProgram = last.at("program") == nlohmann::json(program);
        } catch (const nlohmann::json::exception&) {
        } // missing, cut short or an older program's: all is made anew
    }
    void Save() const { std::ofstream(File()) << nlohmann::json{{"program", program}, {"products", made}}; }

    bool IsUpToDate(const Job& job) const {
        const auto last = made.find(NameOf(job));
        return isSameProgram && last != made.end() && last->second.first == SourceOf(job) &&
               AreUnchanged(last->second.second) && fs::exists(job.product);
    }
    void Add(const Job& job) { made[NameOf(job)] = {SourceOf(job), job.inputs}; }
    void Forget(const Job& job) { made.erase(NameOf(job)); }

    // Removes the products that no job makes any more, and returns how many.
    size_t RemoveOthers(const std::map<std::string, Job>& jobs) {
        return std::erase_if(made, [&](auto& entry) {
            const fs::path product = (products / entry.first).lexically_normal();
            if (jobs.contains(product)) return false;
            if (product.lexically_relative(products).string().starts_with(".."))
                return true; // lies outside: never touch that
            std::error_code isUsed;
            for (fs::path path = product; path != products && fs::remove(path, isUsed);)
                path = path.parent_path();
            return true;
        });
    }

private:
    const fs::path products;
    const Inputs& program;
    std::map<std::string, std::pair<std::string, Inputs>> made; // each product's SourceOf and inputs
    bool isSameProgram = false;                                 // another may make other things

    fs::path File() const { return products.string() + ".made"; }
    std::string NameOf(const Job& job) const { return job.product.lexically_relative(products); }
    static std::string SourceOf(const Job& job) { return job.source.string() + job.text; }
};

// Tells each tenth of a build that makes many things.
class Progress {
public:
    explicit Progress(const std::vector<Job*>& jobs) : isLong(jobs.size() >= 100) {
        for (const Job* job : jobs) all += WorkOf(*job);
    }
    void Add(const Job& job) {
        const size_t before = done * 10 / all;
        done += WorkOf(job);
        const size_t tenths = done * 10 / all;
        if (!isLong || tenths == before || done == all) return;
        fmt::print("Content: {} %\n", tenths * 10);
        std::fflush(stdout);
    }

private:
    // A film takes as long as so many pictures or voices.
    static size_t WorkOf(const Job& job) { return job.source.extension() == ".film" ? 150 : 1; }

    const bool isLong;
    size_t all = 0, done = 0;
};

// Makes all products, on all cores. Tells what is broken, and returns how many products are.
size_t MakeAll(const std::vector<Job*>& jobs, const Cache& cache, Record& record) {
    std::atomic<size_t> next = 0;
    std::mutex mutex;
    Progress progress(jobs);
    size_t broken = 0;
    auto work = [&] {
        for (size_t i; (i = next++) < jobs.size();) {
            Job& job = *jobs[i];
            std::string error;
            try {
                if (!cache.Take(job)) {
                    job.make(job);
                    cache.Keep(job);
                }
            } catch (const std::exception& thrown) {
                error = thrown.what();
                fs::remove(job.product);
            }
            std::scoped_lock lock(mutex);
            progress.Add(job);
            if (error.empty()) {
                record.Add(job);
            } else {
                ++broken;
                fmt::print(stderr, "{}\n", error);
            }
        }
    };
    std::vector<std::jthread> workers(std::min<size_t>(jobs.size(), std::thread::hardware_concurrency()));
    for (auto& worker : workers) worker = std::jthread(work);
    workers.clear(); // waits for them
    return broken;
}

struct Text {
    fs::path source;
    std::string text;
};

// All that is said, by the names of the recordings. Calls for each film that can't be read.
std::map<std::string, Text> TextsOf(const std::map<std::string, Job>& jobs, void (*fault)(const Broken&)) {
    std::map<std::string, Text> texts;
    auto add = [&](const fs::path& source, std::string_view text) {
        texts.try_emplace(RecordingName(text), Text{source, std::string(text)});
    };
    for (auto& [product, job] : jobs) {
        if (job.make == Speak) add(job.source, job.text);
        if (job.make != MakeCheckedFilm) continue;
        try {
            Job film{.source = job.source};
            EachSaid(film, [&](auto text) { add(job.source, text); });
        } catch (const Broken& broken) { fault(broken); }
    }
    return texts;
}

// Its file, and the line if it stands there: after a colon or a quotation mark, or alone in an element.
// Others are made from several.
std::string PlaceOf(const Text& said) {
    const std::string content = Job().Read(said.source);
    const std::string& text = said.text;
    for (size_t at = content.find(text, 1); at != text.npos; at = content.find(text, at + 1)) {
        const char before = content[content.find_last_not_of(' ', at - 1)];
        const auto after = content.substr(at + text.size(), 1);
        const bool isWhole = std::string_view(":\"'>").find(before) != text.npos &&
                             std::string_view("\n\"'<").find(after) != text.npos;
        if (isWhole) return fmt::format("{}:{}", said.source.string(), LineAt(content, at));
    }
    return said.source;
}

void NameUnrecorded(const std::map<std::string, Text>& texts) {
    for (auto& [name, said] : texts)
        if (!IsRecorded(said.source, said.text))
            fmt::print("{}: nobody has recorded \"{}\"; ./record does\n", PlaceOf(said), said.text);
}

} // namespace

void WriteText(Job& job) { job.Write(job.text); }

std::vector<SourceKind>& SourceKind::All() {
    static std::vector<SourceKind> all;
    return all;
}

SourceKinds::SourceKinds(std::initializer_list<SourceKind> more) {
    SourceKind::All().insert(SourceKind::All().end(), more);
}

bool BuildContent(const std::vector<fs::path>& sources, const fs::path& products, const Inputs& program) {
    auto jobs = std::move(Plan(sources, products, [](const Broken& broken) { throw broken; }).jobs);
    Record record(products, program);
    const size_t removed = record.RemoveOthers(jobs);
    std::vector<Job*> changed;
    for (auto& [product, job] : jobs) {
        job.path = job.product.lexically_relative(products).replace_extension();
        if (record.IsUpToDate(job)) continue;
        record.Forget(job);
        fs::create_directories(job.product.parent_path());
        changed.push_back(&job);
    }
    const size_t broken = MakeAll(changed, Cache(program), record);
    if (!changed.empty() || removed > 0 || !Bundle::IsWholeIn(products)) Bundle::Write(products);
    record.Save();
    NameUnrecorded(TextsOf(jobs, [](const Broken&) {})); // MakeAll has told it
    if (!changed.empty() || removed > 0)
        fmt::print("Content: {} made, {} removed, {} broken\n", changed.size() - broken, removed, broken);
    return broken == 0;
}

bool ListTexts(const fs::path& sources) {
    std::set<std::string> faults; // some files are read more than once
    const HandlerId listener = Log::Written.Add([&](LogKind kind, const std::string& text) {
        if (kind == LogKind::Error || kind == LogKind::Exception) faults.insert(text);
    });
    const auto logBroken = [](const Broken& broken) { Log::Error("{}", broken.what()); };
    const Plan plan({sources}, {}, logBroken);
    for (auto& [name, said] : TextsOf(plan.jobs, logBroken))
        fmt::print("{}\t{}\t{}\n", name, said.text, PlaceOf(said));
    Log::Written.Remove(listener);
    for (auto& fault : faults) fmt::print(stderr, "{}\n", fault);
    return faults.empty();
}
