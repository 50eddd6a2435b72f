#include "tools/content_build/Recording.h"

#include "app/media/VoiceClip.h"
#include "tools/content_build/Job.h"

#include <algorithm>
#include <vector>

namespace fs = std::filesystem;

namespace {

constexpr const char* endings[] = {".wav", ".flac", ".ogg", ".opus"}; // human recordings, then generated ones

// All files that may contain the recording. The first one that exists is used.
std::vector<fs::path> PossibleFiles(const fs::path& source, std::string_view text) {
    const fs::path recording = FindInContent(source, "Recordings") / RecordingName(text);
    std::vector<fs::path> files;
    for (auto ending : endings) files.push_back(recording.string() + ending);
    return files;
}

} // namespace

// The sound of a letter, "/m/", has the name "sound-m", since "m" is the recording of the letter's name.
std::string RecordingName(std::string_view text) {
    return (text.starts_with('/') ? "sound-" : "") + VoiceClipName(text);
}

bool IsRecorded(const fs::path& source, std::string_view text) {
    return std::ranges::any_of(PossibleFiles(source, text), [](auto& file) { return exists(file); });
}

Sound Spoken(Job& job, std::string_view text) {
    for (auto& file : PossibleFiles(job.source, text)) {
        job.DependOn(file); // even if it's missing, since it may be recorded later
        if (!exists(file)) continue;
        Sound sound = Sound::Load(file);
        sound.ConvertToMono(SpeechRate);
        sound.CutSilence();
        sound.SpreadPeaks();
        sound.Level();
        return sound;
    }
    constexpr size_t lettersPerSecond = 15;
    return {SpeechRate, 1, std::vector<float>(SpeechRate * text.size() / lettersPerSecond)};
}

void Speak(Job& job) { Spoken(job, job.text).Save(job.product); }
