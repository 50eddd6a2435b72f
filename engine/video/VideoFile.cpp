#include "engine/video/VideoFile.h"

#include <fmt/format.h>

#include <algorithm>
#include <chrono>
#include <cmath>
#include <deque>
#include <mutex>
#include <span>
#include <utility>

extern "C" {
#include <libavcodec/avcodec.h>
#include <libavformat/avformat.h>
#include <libswresample/swresample.h>
#include <libswscale/swscale.h>
}

namespace {
// Throws the library's own message.
int Check(int result, const char* what) {
    if (result >= 0) return result;
    char text[AV_ERROR_MAX_STRING_SIZE] = "";
    av_strerror(result, text, sizeof text);
    throw VideoError(result, fmt::format("{}: {}", what, text));
}

template <auto Free> struct Freer {
    template <class T> void operator()(T* object) const { Free(&object); }
};
using Format = std::unique_ptr<AVFormatContext, Freer<avformat_close_input>>;
using Codec = std::unique_ptr<AVCodecContext, Freer<avcodec_free_context>>;
using Frame = std::unique_ptr<AVFrame, Freer<av_frame_free>>;
using Packet = std::unique_ptr<AVPacket, Freer<av_packet_free>>;
using Resampler = std::unique_ptr<SwrContext, Freer<swr_free>>;

// One of the file's two streams.
struct Track {
    AVStream* stream = nullptr;
    Codec codec;

    explicit operator bool() const { return stream; }
    void Open(AVFormatContext& file, AVMediaType type) {
        constexpr int AnyStream = -1, NoRelatedStream = -1;
        const AVCodec* decoder = nullptr;
        const int index = av_find_best_stream(&file, type, AnyStream, NoRelatedStream, &decoder, 0);
        if (index < 0 || !decoder) return;
        codec.reset(avcodec_alloc_context3(decoder));
        Check(avcodec_parameters_to_context(codec.get(), file.streams[index]->codecpar), "the stream");
        codec->thread_count = type == AVMEDIA_TYPE_VIDEO ? 2 : 1;
        codec->pkt_timebase = file.streams[index]->time_base;
        Check(avcodec_open2(codec.get(), decoder, nullptr), "the decoder");
        stream = file.streams[index];
    }
};

Format OpenVideo(const std::string& path) {
    AVDictionary* options = nullptr;
    av_dict_set(&options, "protocol_whitelist", "file", 0); // no network, whatever the video refers to
    AVFormatContext* file = nullptr;
    const int result = avformat_open_input(&file, ("file:" + path).c_str(), nullptr, &options);
    av_dict_free(&options);
    Check(result, path.c_str());
    return Format(file);
}
} // namespace

struct VideoFile::Decoding {
    bool isForgiving = false; // skips damaged parts instead of throwing
    Format file;
    Track pictures, sound;
    double begin = 0; // when pictures and sound begin, in the file's own time
    Packet packet{av_packet_alloc()};
    std::deque<Packet> picturePackets; // read but not yet decoded, since sound is read ahead
    double readUntil = 0;              // the end of the last picture read so far
    bool isAllRead = false;

    // Always one picture ahead, since a picture is shown until the time of the next one.
    Frame current{av_frame_alloc()}, next{av_frame_alloc()};
    bool hasCurrent = false, hasNext = false;
    bool isAtEnd = false; // no picture follows the current one
    int64_t number = 0;
    SwsContext* scaler = nullptr;

    Resampler resampler;
    Frame soundFrame{av_frame_alloc()};
    std::vector<int16_t> samples; // decoded but not yet returned
    std::vector<uint8_t> pixels;  // reused: allocating per picture can take ten times as long as filling it
    double soundUntil = 0;        // where the next samples start
    bool hasSoundBegun = false;

    ~Decoding() { sws_freeContext(scaler); }

    double Seconds(const Track& track, int64_t time) const {
        return double(time) * av_q2d(track.stream->time_base) - begin;
    }
    double TimeOf(const Track& track, const Frame& frame) const {
        return Seconds(track, frame->best_effort_timestamp);
    }

    // Returns whether the call with this result succeeded. Unless forgiving, throws if it failed.
    bool CheckUnlessForgiving(int result, const char* what) const {
        if (!isForgiving) Check(result, what);
        return result >= 0;
    }

    // Reads the next packet of the file. Decodes sound right away, but keeps pictures until they're needed.
    void ReadPacket() {
        const int result = av_read_frame(file.get(), packet.get());
        const bool hasPacket = result != AVERROR_EOF && CheckUnlessForgiving(result, "the file");
        if (!hasPacket) return FinishReading();
        if (packet->stream_index == pictures.stream->index) {
            readUntil = std::max(readUntil, Seconds(pictures, packet->pts + packet->duration));
            picturePackets.push_back(std::move(packet));
            packet.reset(av_packet_alloc());
            return;
        }
        if (sound && packet->stream_index == sound.stream->index) AddSound(packet.get());
        av_packet_unref(packet.get());
    }

    void FinishReading() {
        isAllRead = true;
        if (sound) AddSound(nullptr); // makes the decoder return what it still has
        if (!isForgiving) CheckPicturesAreComplete();
    }

    void CheckPicturesAreComplete() const {
        const AVStream& stream = *pictures.stream;
        if (stream.duration == AV_NOPTS_VALUE) return;
        const double end = Seconds(pictures, stream.start_time + stream.duration);
        constexpr double Tolerance = 0.5; // in seconds
        if (readUntil < end - Tolerance)
            throw VideoError(AVERROR_INVALIDDATA,
                             fmt::format("the file ends after {:.1f} of {:.1f} s", readUntil, end));
    }

    // Decodes the next picture into `next`; false after the last.
    bool DecodePicture() {
        while (true) {
            const int result = avcodec_receive_frame(pictures.codec.get(), next.get());
            if (result >= 0) return true;
            if (result == AVERROR_EOF) return false;
            const bool needsPacket = result == AVERROR(EAGAIN);
            // A damaged picture throws. If forgiving, it's left out, and the next packet follows.
            if (!needsPacket) CheckUnlessForgiving(result, "a picture");
            if (!SendPicturePacket()) return false;
        }
    }

    // Gives the decoder its next packet or, after the last one, asks it for the pictures it still has.
    // Returns false if it has already been asked.
    bool SendPicturePacket() {
        AVCodecContext* decoder = pictures.codec.get();
        while (picturePackets.empty() && !isAllRead) ReadPacket();
        if (picturePackets.empty()) return avcodec_send_packet(decoder, nullptr) >= 0;
        CheckUnlessForgiving(avcodec_send_packet(decoder, picturePackets.front().get()), "a picture");
        picturePackets.pop_front();
        return true;
    }

    bool IsCurrentAt(double time) const {
        constexpr double Tolerance = 1e-6; // in seconds
        return hasCurrent && hasNext && TimeOf(pictures, next) > time + Tolerance;
    }

    // At the start and after a seek, there's no next picture yet. The first call then only decodes it, and
    // the second one moves to it.
    void MoveToNextPicture() {
        if (hasNext) {
            std::swap(current, next);
            hasCurrent = true;
            ++number;
        }
        hasNext = DecodePicture();
        isAtEnd = !hasNext;
    }

    void AddSound(const AVPacket* data) {
        try {
            DecodeSound(data);
        } catch (const VideoError&) {
            if (!isForgiving) throw;
            // Without the damaged part, all later sound would come too early, so the film goes on in silence.
            sound.stream = nullptr;
        }
    }

    void DecodeSound(const AVPacket* data) {
        Check(avcodec_send_packet(sound.codec.get(), data), "the sound");
        while (avcodec_receive_frame(sound.codec.get(), soundFrame.get()) >= 0) {
            if (!resampler) OpenResampler();
            const std::vector<int16_t> stereo = Resample();
            if (hasSoundBegun)
                AddSamples(stereo);
            else
                BeginSound(stereo);
        }
    }

    // The first sound after a seek may start earlier or later than wanted, so this skips some or adds
    // silence. Later sound is simply added without gaps, since its timestamps may be slightly off.
    void BeginSound(std::span<const int16_t> stereo) {
        const int rate = soundFrame->sample_rate;
        // Negative if the sound starts too early.
        const auto samplesLate = std::lround((TimeOf(sound, soundFrame) - soundUntil) * rate);
        const bool endsTooEarly = samplesLate + soundFrame->nb_samples <= 0;
        if (endsTooEarly) return;
        hasSoundBegun = true;
        // Moves soundUntil to the start of this frame. AddSamples then adds the frame's whole length.
        soundUntil += double(samplesLate) / rate;
        if (samplesLate > 0) samples.assign(size_t(samplesLate) * 2, 0);        // silence until it starts
        if (samplesLate < 0) stereo = stereo.subspan(size_t(-samplesLate) * 2); // skips what's too early
        AddSamples(stereo);
    }

    void AddSamples(std::span<const int16_t> stereo) {
        soundUntil += double(soundFrame->nb_samples) / soundFrame->sample_rate;
        samples.insert(samples.end(), stereo.begin(), stereo.end());
    }

    // For turning sound like soundFrame's into 16-bit stereo.
    void OpenResampler() {
        const int rate = soundFrame->sample_rate;
        AVChannelLayout stereo = AV_CHANNEL_LAYOUT_STEREO;
        SwrContext* opened = nullptr;
        Check(swr_alloc_set_opts2(&opened, &stereo, AV_SAMPLE_FMT_S16, rate, &soundFrame->ch_layout,
                                  AVSampleFormat(soundFrame->format), rate, 0, nullptr),
              "the sound");
        resampler.reset(opened);
        const double bothSides[] = {1, 1}; // keeps mono at full volume
        if (soundFrame->ch_layout.nb_channels == 1) swr_set_matrix(opened, bothSides, 1);
        Check(swr_init(opened), "the sound");
    }

    std::vector<int16_t> Resample() {
        const int count = soundFrame->nb_samples;
        std::vector<int16_t> stereo(size_t(count) * 2);
        auto* output = reinterpret_cast<uint8_t*>(stereo.data());
        auto** input = const_cast<const uint8_t**>(soundFrame->extended_data);
        Check(swr_convert(resampler.get(), &output, count, input, count), "the sound");
        return stereo;
    }

    // For turning pictures like the current one into this size, at four bytes per pixel.
    void PrepareScaler(int pictureWidth, int pictureHeight) {
        const AVFrame& frame = *current;
        scaler =
            sws_getCachedContext(scaler, frame.width, frame.height, AVPixelFormat(frame.format), pictureWidth,
                                 pictureHeight, AV_PIX_FMT_RGBA, SWS_BILINEAR, nullptr, nullptr, nullptr);
        if (!scaler) throw VideoError(AVERROR_INVALIDDATA, "a picture has an unknown format");
        const bool isFullRange = frame.color_range == AVCOL_RANGE_JPEG;
        constexpr int ToFullRange = 1;
        constexpr int Brightness = 0, Contrast = 1 << 16, Saturation = 1 << 16; // all unchanged
        sws_setColorspaceDetails(scaler, sws_getCoefficients(frame.colorspace), isFullRange,
                                 sws_getCoefficients(SWS_CS_DEFAULT), ToFullRange, Brightness, Contrast,
                                 Saturation);
    }
};

VideoFile::VideoFile(const std::string& path, bool forgiving) : decoding(std::make_unique<Decoding>()) {
    static std::once_flag once;
    std::call_once(once, &av_log_set_level, AV_LOG_QUIET); // errors are thrown
    Decoding& d = *decoding;
    d.isForgiving = forgiving;
    d.file = OpenVideo(path);
    AVFormatContext& opened = *d.file;
    Check(avformat_find_stream_info(&opened, nullptr), path.c_str());
    d.pictures.Open(opened, AVMEDIA_TYPE_VIDEO);
    d.sound.Open(opened, AVMEDIA_TYPE_AUDIO);
    if (!d.pictures) throw VideoError(AVERROR_STREAM_NOT_FOUND, path + " has no pictures");

    if (opened.start_time != AV_NOPTS_VALUE) d.begin = double(opened.start_time) / AV_TIME_BASE;

    width = d.pictures.codec->width;
    height = d.pictures.codec->height;
    length = double(std::max<int64_t>(opened.duration, 0)) / AV_TIME_BASE;
    framesPerSecond = av_q2d(d.pictures.stream->avg_frame_rate);
    frameCount = d.pictures.stream->nb_frames;
}

VideoFile::~VideoFile() = default;

void VideoFile::Seek(double time) {
    Decoding& d = *decoding;
    const AVStream& stream = *d.pictures.stream;
    const auto timestamp = int64_t((time + d.begin) / av_q2d(stream.time_base));
    // Most pictures only store what has changed since the one before, so this goes back to one that's
    // complete. DecodeUntil then decodes those in between.
    Check(av_seek_frame(d.file.get(), stream.index, timestamp, AVSEEK_FLAG_BACKWARD),
          "the place in the file");

    // Drops what was read and decoded at the old position.
    avcodec_flush_buffers(d.pictures.codec.get());
    if (d.sound) avcodec_flush_buffers(d.sound.codec.get());
    d.picturePackets.clear();
    d.samples.clear();
    d.isAllRead = false;
    d.isAtEnd = false;
    d.hasCurrent = false;
    d.hasNext = false;
    // BeginSound makes the sound start at exactly this time.
    d.hasSoundBegun = false;
    d.soundUntil = time;
}

bool VideoFile::DecodeUntil(double time, double maxSeconds) {
    using namespace std::chrono;
    const auto deadline = steady_clock::now() + duration<double>(maxSeconds);
    Decoding& d = *decoding;
    while (!d.isAtEnd) {
        if (d.IsCurrentAt(time)) return true;
        d.MoveToNextPicture();
        if (steady_clock::now() > deadline) return false; // the next call continues
    }
    if (d.isForgiving) {
        // A damaged file may end earlier than it says. The player is already at `time`, so the video can't
        // end before that.
        const double actualEnd = std::max(d.readUntil, time);
        length = std::min(length, actualEnd);
    }
    return true;
}

int64_t VideoFile::PictureNumber() const { return decoding->number; }

const std::vector<uint8_t>* VideoFile::Picture(int pictureWidth, int pictureHeight) {
    Decoding& d = *decoding;
    if (!d.hasCurrent) return nullptr;
    d.PrepareScaler(pictureWidth, pictureHeight);
    constexpr int BytesPerPixel = 4;
    d.pixels.resize(size_t(pictureWidth) * size_t(pictureHeight) * BytesPerPixel);
    uint8_t* rows[] = {d.pixels.data()};
    const int strides[] = {pictureWidth * BytesPerPixel};
    const AVFrame& frame = *d.current;
    sws_scale(d.scaler, frame.data, frame.linesize, 0, frame.height, rows, strides);
    return &d.pixels;
}

double VideoFile::SoundDecodedUntil() const {
    const bool isAllDecoded = decoding->isAllRead || !decoding->sound;
    return isAllDecoded ? INFINITY : decoding->soundUntil;
}

int VideoFile::SoundRate() const { return decoding->sound ? decoding->sound.codec->sample_rate : 0; }

std::vector<int16_t> VideoFile::TakeSound(double until) {
    Decoding& d = *decoding;
    while (d.sound && d.soundUntil < until && !d.isAllRead) d.ReadPacket();
    return std::exchange(d.samples, {});
}
