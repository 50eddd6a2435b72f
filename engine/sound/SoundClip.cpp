#include "engine/sound/SoundClip.h"

#include "engine/base/Log.h"
#include "engine/sound/SoundOutput.h"

#include <sndfile.hh>

static SndfileHandle Open(const std::filesystem::path& file) {
    SndfileHandle sound(file.string());
    if (sound.error() || sound.samplerate() <= 0)
        throw std::runtime_error(fmt::format("{} cannot be played: {}", file.string(), sound.strError()));
    return sound;
}

SoundClip::SoundClip(std::filesystem::path soundFile) : file(std::move(soundFile)) {
    SndfileHandle sound = Open(file);
    frames = sound.frames();
    rate = sound.samplerate();
}

std::vector<int16_t> SoundClip::Decode() const {
    std::vector<int16_t> stereo(size_t(frames) * 2);
    try {
        SndfileHandle sound = Open(file);
        const size_t channels = size_t(sound.channels()), right = channels > 1 ? 1 : 0;
        std::vector<float> some(4096 * channels);
        size_t at = 0;
        while (auto count = size_t(sound.readf(some.data(), 4096)))
            for (size_t i = 0; i < count && at < stereo.size(); ++i)
                for (size_t channel : {size_t(0), right})
                    stereo[at++] =
                        int16_t(std::lrint(std::clamp(some[i * channels + channel], -1.f, 1.f) * 32767));
    } catch (const std::exception& error) { Log::Error("{}", error.what()); }
    return stereo;
}

void SoundClip::Release() const { SoundOutput::Forget(*this); }
