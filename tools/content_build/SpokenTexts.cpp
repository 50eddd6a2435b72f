#include "tools/content_build/SpokenTexts.h"
#include "engine/base/LogListener.h"
#include "engine/base/Nearest.h"
#include "engine/base/Text.h"
#include "tools/content_build/JobList.h"
#include "tools/content_build/Recording.h"
#include "tools/content_build/Script.h"
#include <algorithm>
#include <fmt/format.h>
#include <functional>
#include <set>

namespace fs = std::filesystem;

namespace {

struct Text {
    fs::path source;
    std::string text;
};
using Texts = std::map<std::string, Text>; // by recording name

// All spoken texts. Calls `onError` for each film that can't be read.
Texts SpokenTexts(const std::map<std::string, Job>& jobs, void (*onError)(const Broken&)) {
    Texts texts;
    auto add = [&](const fs::path& source, std::string_view text) {
        texts.try_emplace(RecordingName(text), Text{source, std::string(text)});
    };
    for (auto& [product, job] : jobs) {
        if (job.make == Speak) add(job.source, job.text);
        if (job.source.extension() != ".film") continue;
        try {
            Job film{.source = job.source};
            EachSaid(film, [&](auto text) { add(job.source, text); });
        } catch (const Broken& broken) { onError(broken); }
    }
    return texts;
}

// "FILE:LINE" if the file contains the whole text: after a colon or a quotation mark, or alone in an element.
// Just "FILE" if the text was assembled from several parts.
std::string LocationOf(const Text& spoken) {
    const std::string content = Job().Read(spoken.source);
    const std::string& text = spoken.text;
    // From 1, since there must be something before the text.
    for (size_t begin = content.find(text, 1); begin != text.npos; begin = content.find(text, begin + 1)) {
        const char before = content[content.find_last_not_of(' ', begin - 1)];
        const size_t end = begin + text.size();
        const bool isWholeBefore = std::string_view(":\"'>").find(before) != text.npos;
        const bool isWholeAfter =
            end == content.size() || std::string_view("\n\"'<").find(content[end]) != text.npos;
        if (isWholeBefore && isWholeAfter)
            return fmt::format("{}:{}", spoken.source.string(), LineAt(content, begin));
    }
    return spoken.source;
}

// Recordings of texts that aren't spoken anywhere.
std::vector<fs::path> UnusedRecordings(const fs::path& sources, const Texts& spokenTexts) {
    std::vector<fs::path> unused;
    if (const fs::path folder = sources / "Recordings"; exists(folder))
        for (auto& entry : fs::directory_iterator(folder))
            if (!spokenTexts.contains(entry.path().stem())) unused.push_back(entry.path());
    return unused;
}

bool IsGenerated(const fs::path& recording) { return recording.extension() == ".opus"; }

// Everything between quotation marks or tags, spoken or not. Skips ids, which may look like the text of a
// recording: <say id="moose">.
Texts AllTexts(const fs::path& sources) {
    Texts texts;
    for (auto& entry : fs::recursive_directory_iterator(sources)) {
        const fs::path& file = entry.path();
        if (file.extension() != ".xml" && file.extension() != ".film") continue;
        const std::string content = Job().Read(file);
        for (size_t begin = 0, end; begin < content.size(); begin = end + 1) {
            end = std::min(content.find_first_of("\"<>", begin), content.size());
            if (std::string_view(content).substr(0, begin).ends_with(" id=\"")) continue;
            const std::string text = content.substr(begin, end - begin);
            texts.try_emplace(RecordingName(text), Text{file, text});
        }
    }
    return texts;
}

} // namespace

void CompareRecordings(const std::vector<fs::path>& sources, const std::map<std::string, Job>& jobs) {
    const Texts texts = SpokenTexts(jobs, [](const Broken&) {}); // already reported when the film was built
    for (auto& [name, spoken] : texts)
        if (!IsRecorded(spoken.source, spoken.text))
            fmt::print("{}: nobody has recorded \"{}\"; ./record will\n", LocationOf(spoken), spoken.text);
    std::vector<std::string> names;
    for (auto& [name, spoken] : texts) names.push_back(name);
    for (auto& folder : sources)
        for (auto& recording : UnusedRecordings(folder, texts)) {
            if (IsGenerated(recording)) continue;
            const std::string name = recording.stem();
            fmt::print("{}: nobody says '{}'{}\n", recording.string(), name, NearestNameHint(name, names));
        }
}

// Calls `useTexts` with all spoken texts, and returns whether all files could be read.
static bool ReadTexts(const fs::path& sources, const std::function<void(const Texts&)>& useTexts) {
    // Errors in files are logged. They're collected here, since some files are read more than once.
    std::set<std::string> faults;
    const LogListener listener([&](LogKind kind, const std::string& text) {
        if (kind != LogKind::Error && kind != LogKind::Exception) return;
        for (auto fault : Split(text, '\n')) faults.emplace(fault); // plan errors arrive as one text
    });
    const auto logBroken = [](const Broken& broken) { Log::Error("{}", broken.what()); };
    const JobList list({sources}, {}, logBroken);
    useTexts(SpokenTexts(list.jobs, logBroken));
    for (auto& fault : faults) fmt::print(stderr, "{}\n", fault);
    return faults.empty();
}

bool ListTexts(const fs::path& sources) {
    return ReadTexts(sources, [](const Texts& texts) {
        for (auto& [name, spoken] : texts) fmt::print("{}\t{}\t{}\n", name, spoken.text, LocationOf(spoken));
    });
}

// ./record deletes the recordings listed on standard output. Those whose text is still in a file aren't
// listed there, since the text may just be in the wrong attribute.
bool ListUnsaid(const fs::path& sources) {
    return ReadTexts(sources, [&](const Texts& spokenTexts) {
        const Texts allTexts = AllTexts(sources);
        for (auto& recording : UnusedRecordings(sources, spokenTexts)) {
            if (!IsGenerated(recording)) continue;
            const auto remainingText = allTexts.find(recording.stem());
            if (remainingText == allTexts.end())
                fmt::print("{}\n", recording.string());
            else
                fmt::print(stderr, "{}: nothing says \"{}\" here any more; its recording stays\n",
                           LocationOf(remainingText->second), remainingText->second.text);
        }
    });
}
