#include "tools/content_build/Build.h"
#include "app/base/ChildTexts.h"
#include "engine/assets/Bundle.h"
#include "tools/content_build/Activities.h"
#include "tools/content_build/Cache.h"
#include "tools/content_build/Curriculum.h"
#include "tools/content_build/DrawingCheck.h"
#include "tools/content_build/Figure.h"
#include "tools/content_build/Film.h"
#include "tools/content_build/FilmCheck.h"
#include "tools/content_build/Job.h"
#include "tools/content_build/JobList.h"
#include "tools/content_build/LastBuild.h"
#include "tools/content_build/Letters.h"
#include "tools/content_build/NewLetters.h"
#include "tools/content_build/Packs.h"
#include "tools/content_build/Picture.h"
#include "tools/content_build/Recording.h"
#include "tools/content_build/Region.h"
#include "tools/content_build/Sound.h"
#include "tools/content_build/SourceKind.h"
#include "tools/content_build/SpokenTexts.h"
#include "tools/content_build/Tune.h"
#include "tools/content_build/Tutorials.h"
#include "tools/content_build/Variables.h"
#include "tools/content_build/Xml.h"
#include <algorithm>
#include <atomic>
#include <cctype>
#include <cstdio>
#include <exception>
#include <fmt/format.h>
#include <functional>
#include <map>
#include <mutex>
#include <nlohmann/json.hpp>
#include <regex>
#include <set>
#include <string>
#include <thread>
#include <vector>

namespace fs = std::filesystem;

namespace {

void Copy(Job& job) { job.Write(job.Read(job.source)); }

// Unknown placeholders would show up on the page. Up to three characters in braces, or four including marks,
// are part of a word: {ll}, {e*e*}.
void CheckPlaceholders(const Job& job, std::string_view text) {
    static const std::set<std::string, std::less<>> placeholdersOfSinglePages{
        "direction", "grownupname", "lessonCount",          "num",         "relationship",
        "school",    "teachername", "stay_engaged_methods", "teachernames"};
    for (size_t at = text.find('{'); at != text.npos; at = text.find('{', at + 1)) {
        std::string inBraces(text.substr(at + 1, text.find('}', at) - at - 1));
        const bool hasMarks = inBraces.find_first_of("*^") != inBraces.npos;
        const size_t maxSizeInWord = hasMarks ? 4 : 3;
        const bool isPartOfWord = inBraces.size() <= maxSizeInWord && inBraces.find('/') == inBraces.npos;
        const bool isDoubled = inBraces.starts_with('{'); // the second brace is checked next
        if (isPartOfWord || isDoubled || placeholdersOfSinglePages.contains(inBraces)) continue;
        inBraces[0] = char(std::tolower(inBraces[0])); // {Gendersubject} is {gendersubject}, capitalized
        if (!ChildTexts::TextFor(inBraces, "", ""))
            throw Broken(job.source, text, at, fmt::format("there is no placeholder '{{{}}}'", inBraces));
    }
}

// A {b}, {bw}, {f}, <b> or <u> that isn't closed in the same text would apply to everything after it.
void CheckClosingMarks(const Job& job, const std::string& xml) {
    static const std::regex mark(R"((\{|&lt;)(/?)(bw?|f|u)(\}|>|&gt;))");
    std::set<size_t> closingOffsets; // of marks that close an earlier one
    for (std::sregex_iterator found(xml.begin(), xml.end(), mark), none; found != none; ++found) {
        const auto offset = size_t(found->position());
        const bool isClosing = found->length(2) > 0;
        if (isClosing) {
            if (!closingOffsets.contains(offset))
                throw Broken(job.source, xml, offset, fmt::format("'{}' closes nothing", found->str()));
            continue;
        }
        const std::string closing = fmt::format("{}/{}{}", found->str(1), found->str(3), found->str(4));
        const size_t closingOffset = xml.find(closing, offset);
        // A text is an attribute's value or an element's content. In a mark, < is written as &lt;.
        const size_t textEnd = xml.find_first_of("\"<", offset);
        if (closingOffset >= textEnd)
            throw Broken(job.source, xml, offset, fmt::format("'{}' isn't closed", found->str()));
        closingOffsets.insert(closingOffset);
    }
}

void CopyXml(Job& job) {
    std::string text = job.Read(job.source);
    ParseDocument(job.source, text);
    CheckPlaceholders(job, text);
    CheckClosingMarks(job, text);
    if (!FindCall(text, "var")) return job.Write(text);
    auto colors = ReadPalette(job);
    auto find = [&](std::string_view name) {
        auto color = colors.find(name);
        return color == colors.end() ? nullptr : &color->second;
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
    CheckDrawing(job);
    MakeFilm(job);
}

void MakeCheckedFigure(Job& job) {
    CheckDrawing(job);
    MakeFigure(job);
}

void DrawCheckedPicture(Job& job) {
    CheckDrawing(job);
    DrawPicture(job);
}

void MakeCheckedPlan(Job& job) {
    CheckLessons(job);
    MakeWhatsNext(job);
}

// A style sheet in a subfolder of Styles is part of a larger one, and has no effect unless that one imports
// it.
void CopySheet(Job& job) {
    const fs::path folder = job.source.parent_path(), parentFolder = folder.parent_path();
    if (parentFolder.filename() == "Styles") {
        const std::string import =
            fmt::format("@import \"{}\"", (folder.filename() / job.source.filename()).string());
        auto isImported = [&](const fs::directory_entry& entry) {
            return entry.is_regular_file() && job.Read(entry.path()).find(import) != std::string::npos;
        };
        if (std::none_of(fs::directory_iterator(parentFolder), {}, isImported))
            throw Broken(job.source, fmt::format("no sheet in {} has {}", parentFolder.string(), import));
    }
    Copy(job);
}

// Makes a single style sheet, with a class for each icon: .icon--mail shows UI/Textures/icon--mail.png.
// Without its class, an icon would stay blank.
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

// To add a kind of source, or a check for one, write a function and list it here.
const SourceKinds kinds{
    // clang-format off
    {"*.svg",    ".png",  DrawCheckedPicture},
    {"*.png",    ".png",  Copy},
    {"*.jpg",    ".jpg",  Copy},
    {"*.voices", ".ogg",  Speak, EachLine},
    {"*.tune",   ".ogg",  PlayTune},
    {"*.wav",    ".ogg",  EncodeRecording},
    {"*.ogg",    ".ogg",  Copy},
    {"*.film",   ".mp4",  MakeCheckedFilm},
    {"*.mp4",    ".mp4",  Copy},
    {"*.figure", ".xml",  MakeCheckedFigure},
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
    {"Data/Curriculum.xml", "Data/WhatsNext.json", MakeCheckedPlan},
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

bool IsFilm(const Job& job) { return job.source.extension() == ".film"; }

// Prints the progress of large builds in steps of 10 percent.
class Progress {
public:
    explicit Progress(const std::vector<Job*>& jobs)
        : total(jobs.size()), isLong(total >= 100 || (total >= 10 && IsFilm(*jobs[0]))) {}
    void AddFinishedJob() {
        const size_t previousTenths = finished * 10 / total;
        ++finished;
        const size_t tenths = finished * 10 / total;
        if (!isLong || tenths == previousTenths || finished == total) return;
        fmt::print("Content: {} %\n", tenths * 10);
        std::fflush(stdout);
    }

private:
    const size_t total;
    const bool isLong;
    size_t finished = 0;
};

// Builds one product, or copies it from the cache. Returns the error, or "" if it worked.
std::string MakeProduct(Job& job, const Cache& cache) {
    try {
        if (cache.Restore(job)) return {};
        job.make(job);
        cache.Store(job);
        return {};
    } catch (const std::exception& thrown) {
        fs::remove(job.product);
        return thrown.what();
    }
}

// Builds all products, using all cores. Prints the errors and returns how many products failed.
size_t MakeAll(const std::vector<Job*>& jobs, const Cache& cache, LastBuild& lastBuild) {
    std::atomic<size_t> nextJob = 0;
    std::mutex mutex; // guards lastBuild and everything below
    Progress progress(jobs);
    std::set<std::string> printedErrors; // many products may fail for the same reason
    size_t failures = 0;
    auto work = [&] {
        while (true) {
            const size_t index = nextJob++;
            if (index >= jobs.size()) return;
            Job& job = *jobs[index];
            const std::string error = MakeProduct(job, cache);
            std::scoped_lock lock(mutex);
            progress.AddFinishedJob();
            if (error.empty()) {
                lastBuild.Add(job);
                continue;
            }
            ++failures;
            const bool isNewError = printedErrors.insert(error).second;
            if (isNewError) fmt::print(stderr, "{}\n", error);
        }
    };
    std::vector<std::jthread> workers(std::min<size_t>(jobs.size(), std::thread::hardware_concurrency()));
    for (auto& worker : workers) worker = std::jthread(work);
    workers.clear(); // joins the threads
    return failures;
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
    JobList list(sources, products, [](const Broken& broken) { throw broken; });
    std::map<std::string, Job>& jobs = list.jobs;
    LastBuild lastBuild(products, program);
    const size_t removedCount = lastBuild.RemoveOthers(jobs);
    // Films take minutes, so they come last: the app can be opened before they're done.
    std::vector<Job*> films, otherJobs;
    for (auto& [product, job] : jobs) {
        job.path = job.product.lexically_relative(products).replace_extension();
        if (lastBuild.IsUpToDate(job)) continue;
        lastBuild.Forget(job);
        fs::create_directories(job.product.parent_path());
        if (IsFilm(job))
            films.push_back(&job);
        else
            otherJobs.push_back(&job);
    }
    const size_t outdatedCount = films.size() + otherJobs.size();
    const bool hasChanges = outdatedCount > 0 || removedCount > 0;
    const bool needsNewBundle = hasChanges || !Bundle::IsWholeIn(products);
    // If the build is interrupted, the app mustn't use the old bundle.
    if (needsNewBundle) Bundle::Remove(products);
    const Cache cache(program);
    size_t failures = MakeAll(otherJobs, cache, lastBuild);
    if (!films.empty()) {
        lastBuild.Save(); // if the build is interrupted now, only films are missing
        if (!otherJobs.empty()) fmt::print("Content: everything but the films is ready\n");
        std::fflush(stdout);
        failures += MakeAll(films, cache, lastBuild);
    }
    if (needsNewBundle) Bundle::Write(products);
    lastBuild.Save();
    CompareRecordings(sources, jobs);
    if (hasChanges)
        fmt::print("Content: {} made, {} removed, {} broken\n", outdatedCount - failures, removedCount,
                   failures);
    return failures == 0;
}
