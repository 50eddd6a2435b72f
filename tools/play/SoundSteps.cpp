// Steps for sounds.

#include "engine/sound/SoundRecording.h"
#include "tools/play/Steps.h"

#include <memory>

static std::string Record(App&, PlayWords& words) {
    static std::unique_ptr<SoundRecording> recording;
    recording = nullptr;
    if (std::string file = words.Word("a file, or end"); file != "end")
        recording = std::make_unique<SoundRecording>(file);
    return "";
}

static const PlaySteps steps{
    {"record", "FILE.wav - writes what is heard from now on, until 'record end'", &Record},
};
