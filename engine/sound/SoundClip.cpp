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

static int16_t ToSample(float value) { return int16_t(std::lrint(std::clamp(value, -1.f, 1.f) * 32767)); }

size_t SoundReader::Read(std::span<int16_t> stereo) {
    constexpr size_t FramesPerBlock = 4096;
    const auto channels = size_t(sound->channels());
    const size_t right = channels > 1 ? 1 : 0; // a mono sound's only channel plays on both sides
    std::vector<float> block(FramesPerBlock * channels);
    size_t written = 0;
    while (written < stereo.size()) {
        const size_t wanted = std::min(FramesPerBlock, (stereo.size() - written) / 2);
        const auto count = size_t(sound->readf(block.data(), sf_count_t(wanted)));
        if (count == 0) break;
        for (size_t i = 0; i < count; ++i) {
            const float* frame = &block[i * channels];
            stereo[written] = ToSample(frame[0]);
            stereo[written + 1] = ToSample(frame[right]);
            written += 2;
        }
    }
    return written;
}

// Reads an Ogg file's rate from its first page, and its length from the last one. Returns false if they
// aren't there, as in a WAV file. A decoder would take 30 times as long, since it builds its tables first,
// and a scene may request dozens of sounds.
bool SoundClip::ReadOggRateAndLength() {
    // In bytes from the start of a page. Only the first page has the type and rate.
    constexpr size_t LengthOffset = 6, TypeOffset = 28, RateOffset = 40;
    constexpr size_t MaxPageSize = 65307;

    std::ifstream pages(file, std::ios::binary);
    char firstPage[RateOffset + sizeof rate] = {};
    pages.read(firstPage, sizeof firstPage);
    const bool isOgg = std::string_view(firstPage, 4) == "OggS";
    const bool isVorbis = std::string_view(firstPage + TypeOffset, 7) == "\1vorbis";
    if (!isOgg || !isVorbis) return false;

    // Reads as much of the file's end as the last page can take up, and searches it for where that begins.
    std::string fileEnd(std::min<size_t>(std::filesystem::file_size(file), MaxPageSize), '\0');
    pages.seekg(-std::streamoff(fileEnd.size()), std::ios::end);
    pages.read(fileEnd.data(), std::streamsize(fileEnd.size()));
    const size_t lastPage = fileEnd.rfind("OggS");
    if (lastPage == std::string::npos) return false;
    const size_t lengthBegin = lastPage + LengthOffset;
    if (lengthBegin + sizeof frames > fileEnd.size()) return false;

    std::memcpy(&rate, firstPage + RateOffset, sizeof rate);
    std::memcpy(&frames, fileEnd.data() + lengthBegin, sizeof frames);
    return rate > 0 && frames >= 0;
}

SoundClip::SoundClip(std::filesystem::path soundFile) : file(std::move(soundFile)) {
    // Long sounds are few, so a decoder always opens them: a broken one then fails to load, instead of
    // failing when it's played.
    const bool needsDecoder = !ReadOggRateAndLength() || IsLong();
    if (!needsDecoder) return;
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
