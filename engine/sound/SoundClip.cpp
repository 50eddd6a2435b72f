#include "engine/sound/SoundClip.h"

#include "engine/base/Log.h"
#include "engine/sound/SoundOutput.h"

#include <sndfile.hh>

#include <cstring>
#include <fstream>

SoundReader::SoundReader(const std::filesystem::path& file)
    : sound(std::make_unique<SndfileHandle>(file.string())) {
    if (sound->error() || sound->samplerate() <= 0)
        throw std::runtime_error(fmt::format("{} cannot be played: {}", file.string(), sound->strError()));
}
SoundReader::~SoundReader() = default;

int64_t SoundReader::Frames() const { return sound->frames(); }
int SoundReader::Rate() const { return sound->samplerate(); }
void SoundReader::Seek(int64_t frame) { sound->seek(frame, SEEK_SET); }

size_t SoundReader::Read(std::span<int16_t> stereo) {
    const size_t channels = size_t(sound->channels()), right = channels > 1 ? 1 : 0;
    std::vector<float> some(4096 * channels);
    size_t at = 0;
    while (at < stereo.size()) {
        const auto count =
            size_t(sound->readf(some.data(), std::min<sf_count_t>(4096, sf_count_t(stereo.size() - at) / 2)));
        if (count == 0) break;
        for (size_t i = 0; i < count; ++i)
            for (size_t channel : {size_t(0), right})
                stereo[at++] =
                    int16_t(std::lrint(std::clamp(some[i * channels + channel], -1.f, 1.f) * 32767));
    }
    return at;
}

// An Ogg file has its rate on the first page and its length on the last. A decoder takes 30 times as long to
// find them, since it builds its tables first, and a scene may request dozens of sounds.
bool SoundClip::ReadPages() {
    std::ifstream pages(file, std::ios::binary);
    char first[44] = {};
    pages.read(first, sizeof first);
    if (std::string_view(first, 4) != "OggS" || std::string_view(first + 28, 7) != "\1vorbis") return false;
    constexpr size_t LongestPage = 65307;
    std::string end(std::min<size_t>(std::filesystem::file_size(file), LongestPage), '\0');
    pages.seekg(-std::streamoff(end.size()), std::ios::end);
    pages.read(end.data(), std::streamsize(end.size()));
    const size_t last = end.rfind("OggS");
    if (last == std::string::npos || last + 14 > end.size()) return false;
    std::memcpy(&rate, first + 40, sizeof rate);
    std::memcpy(&frames, end.data() + last + 6, sizeof frames);
    return rate > 0 && frames >= 0 && !IsLong(); // long ones are few, so check those fully
}

SoundClip::SoundClip(std::filesystem::path soundFile) : file(std::move(soundFile)) {
    if (ReadPages()) return;
    const SoundReader sound(file);
    frames = sound.Frames();
    rate = sound.Rate();
}

std::vector<int16_t> SoundClip::Decode() const {
    std::vector<int16_t> stereo(size_t(frames) * 2);
    try {
        SoundReader(file).Read(stereo);
    } catch (const std::exception& error) { Log::Error("{}", error.what()); }
    return stereo;
}

SoundClip::~SoundClip() { SoundOutput::Forget(*this); }
