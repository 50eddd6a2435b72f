#include "engine/sound/SoundRecording.h"

#include "engine/base/Clock.h"
#include "engine/sound/SoundOutput.h"

#include <fmt/format.h>
#include <sndfile.hh>

#include <stdexcept>

SoundRecording::SoundRecording(const std::filesystem::path& wavFile) {
    if (!Clock::IsStepped()) throw std::runtime_error("Sound is recorded only while the clock is stepped.");
    SndfileHandle file(wavFile.string(), SFM_WRITE, SF_FORMAT_WAV | SF_FORMAT_PCM_16, 2, SoundOutput::Rate);
    if (file.error())
        throw std::runtime_error(fmt::format("{} cannot be written: {}", wavFile.string(), file.strError()));
    SoundOutput::Listen([file](std::span<const int16_t> samples) mutable {
        file.write(samples.data(), sf_count_t(samples.size()));
    });
}

SoundRecording::~SoundRecording() { SoundOutput::Listen(nullptr); }
