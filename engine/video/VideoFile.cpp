#include "engine/video/VideoFile.h"

#include <fmt/format.h>

#include <algorithm>
#include <chrono>
#include <cmath>
#include <deque>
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
        const AVCodec* decoder = nullptr;
        int index = av_find_best_stream(&file, type, -1, -1, &decoder, 0);
        if (index < 0 || !decoder) return;
        codec.reset(avcodec_alloc_context3(decoder));
        Check(avcodec_parameters_to_context(codec.get(), file.streams[index]->codecpar), "the stream");
        codec->thread_count = type == AVMEDIA_TYPE_VIDEO ? 2 : 1;
        codec->pkt_timebase = file.streams[index]->time_base;
        Check(avcodec_open2(codec.get(), decoder, nullptr), "the decoder");
        stream = file.streams[index];
    }
};
} // namespace

struct VideoFile::Decoding {
    bool forgiving = false;
    Format file;
    Track pictures, sound;
    double begin = 0; // of both, in the file's own time
    Packet packet{av_packet_alloc()};
    std::deque<Packet> waiting; // picture packets, since sound is read ahead
    double readUntil = 0;       // the end of the last picture read so far
    bool fileOver = false;

    Frame current{av_frame_alloc()}, next{av_frame_alloc()};
    bool hasCurrent = false, hasNext = false, picturesOver = false;
    int64_t number = 0;
    SwsContext* scaler = nullptr;

    Resampler resampler;
    Frame heard{av_frame_alloc()};
    std::vector<int16_t> samples; // decoded but not yet returned
    std::vector<uint8_t> pixels;  // reused: allocating per picture takes ten times as long as filling it
    double soundUntil = 0;        // where the next samples start
    bool soundBegun = false;

    ~Decoding() { sws_freeContext(scaler); }

    double Seconds(const Track& track, int64_t time) const {
        return double(time) * av_q2d(track.stream->time_base) - begin;
    }
    double TimeOf(const Track& track, const Frame& frame) const {
        return Seconds(track, frame->best_effort_timestamp);
    }

    // Whether it succeeded. Unless forgiving, failures throw.
    bool Try(int result, const char* what) const {
        return forgiving ? result >= 0 : Check(result, what) >= 0;
    }

    void Read() {
        int result = av_read_frame(file.get(), packet.get());
        if (result == AVERROR_EOF || !Try(result, "the file")) {
            fileOver = true;
            if (sound) Hear(nullptr);
            const AVStream& stream = *pictures.stream;
            double all = Seconds(pictures, stream.start_time + stream.duration);
            if (!forgiving && stream.duration != AV_NOPTS_VALUE && readUntil < all - 0.5)
                throw VideoError(AVERROR_INVALIDDATA,
                                 fmt::format("the file ends after {:.1f} of {:.1f} s", readUntil, all));
            return;
        }
        if (packet->stream_index == pictures.stream->index) {
            readUntil = std::max(readUntil, Seconds(pictures, packet->pts + packet->duration));
            waiting.push_back(std::exchange(packet, Packet(av_packet_alloc())));
        } else if (sound && packet->stream_index == sound.stream->index) {
            Hear(packet.get());
        }
        av_packet_unref(packet.get());
    }

    // Decodes the next picture into `next`; false after the last.
    bool Decode() {
        while (true) {
            int result = avcodec_receive_frame(pictures.codec.get(), next.get());
            if (result == AVERROR_EOF) return false;
            if (result != AVERROR(EAGAIN) && Try(result, "a picture")) return true;
            while (waiting.empty() && !fileOver) Read();
            if (waiting.empty()) {
                if (avcodec_send_packet(pictures.codec.get(), nullptr) < 0) return false;
            } else {
                Try(avcodec_send_packet(pictures.codec.get(), waiting.front().get()), "a picture");
                waiting.pop_front();
            }
        }
    }

    void Hear(const AVPacket* data) {
        try {
            DecodeSound(data);
        } catch (const VideoError&) {
            if (!forgiving) throw;
            sound.stream = nullptr; // silence is better than sound that lags behind
        }
    }

    void DecodeSound(const AVPacket* data) {
        Check(avcodec_send_packet(sound.codec.get(), data), "the sound");
        while (avcodec_receive_frame(sound.codec.get(), heard.get()) >= 0) {
            const int rate = heard->sample_rate;
            if (!resampler) {
                SwrContext* made = nullptr;
                AVChannelLayout stereo = AV_CHANNEL_LAYOUT_STEREO;
                Check(swr_alloc_set_opts2(&made, &stereo, AV_SAMPLE_FMT_S16, rate, &heard->ch_layout,
                                          AVSampleFormat(heard->format), rate, 0, nullptr),
                      "the sound");
                resampler.reset(made);
                const double bothSides[] = {1, 1}; // keeps mono at full volume
                if (heard->ch_layout.nb_channels == 1) swr_set_matrix(made, bothSides, 1);
                Check(swr_init(made), "the sound");
            }
            std::vector<int16_t> stereo(size_t(heard->nb_samples) * 2);
            auto* out = reinterpret_cast<uint8_t*>(stereo.data());
            Check(swr_convert(resampler.get(), &out, heard->nb_samples,
                              const_cast<const uint8_t**>(heard->extended_data), heard->nb_samples),
                  "the sound");
            size_t skipped = 0;
            if (!soundBegun) {
                // Only the first timestamp counts: others may jitter, but the sound has no gaps.
                auto late = std::lround((TimeOf(sound, heard) - soundUntil) * rate);
                if (late + heard->nb_samples <= 0) continue;
                soundBegun = true;
                if (late > 0) samples.resize(size_t(late) * 2);
                if (late < 0) skipped = size_t(-late) * 2;
                soundUntil += double(late) / rate;
            }
            soundUntil += double(heard->nb_samples) / rate;
            samples.insert(samples.end(), stereo.begin() + ptrdiff_t(skipped), stereo.end());
        }
    }
};

VideoFile::VideoFile(const std::string& path, bool forgiving) : decoding(std::make_unique<Decoding>()) {
    [[maybe_unused]] static const bool isQuiet = (av_log_set_level(AV_LOG_QUIET), true); // errors are thrown
    AVFormatContext* opened = nullptr;
    AVDictionary* options = nullptr;
    av_dict_set(&options, "protocol_whitelist", "file", 0); // no network, whatever the video refers to
    int result = avformat_open_input(&opened, ("file:" + path).c_str(), nullptr, &options);
    av_dict_free(&options);
    Check(result, path.c_str());
    Decoding& d = *decoding;
    d.forgiving = forgiving;
    d.file.reset(opened);
    Check(avformat_find_stream_info(opened, nullptr), path.c_str());
    d.pictures.Open(*opened, AVMEDIA_TYPE_VIDEO);
    d.sound.Open(*opened, AVMEDIA_TYPE_AUDIO);
    if (!d.pictures) throw VideoError(AVERROR_STREAM_NOT_FOUND, path + " has no pictures");

    if (opened->start_time != AV_NOPTS_VALUE) d.begin = double(opened->start_time) / AV_TIME_BASE;

    width = d.pictures.codec->width;
    height = d.pictures.codec->height;
    length = double(std::max<int64_t>(opened->duration, 0)) / AV_TIME_BASE;
    framesPerSecond = av_q2d(d.pictures.stream->avg_frame_rate);
    frameCount = d.pictures.stream->nb_frames;
}

VideoFile::~VideoFile() = default;

void VideoFile::Seek(double time) {
    Decoding& d = *decoding;
    double inFile = time + d.begin;
    Check(av_seek_frame(d.file.get(), d.pictures.stream->index,
                        int64_t(inFile / av_q2d(d.pictures.stream->time_base)), AVSEEK_FLAG_BACKWARD),
          "the place in the file");
    avcodec_flush_buffers(d.pictures.codec.get());
    if (d.sound) avcodec_flush_buffers(d.sound.codec.get());
    d.waiting.clear();
    d.samples.clear();
    d.fileOver = d.hasCurrent = d.hasNext = d.picturesOver = d.soundBegun = false;
    d.soundUntil = time;
}

bool VideoFile::Reach(double time, double seconds) {
    using namespace std::chrono;
    auto end = steady_clock::now() + duration<double>(seconds);
    Decoding& d = *decoding;
    while (!d.picturesOver) {
        if (d.hasNext) {
            if (d.hasCurrent && d.TimeOf(d.pictures, d.next) > time + 1e-6) return true;
            std::swap(d.current, d.next);
            d.hasCurrent = true;
            ++d.number;
        }
        d.hasNext = d.Decode();
        d.picturesOver = !d.hasNext;
        if (steady_clock::now() > end) return false;
    }
    if (d.forgiving) length = std::min(length, std::max(d.readUntil, time));
    return true;
}

int64_t VideoFile::PictureNumber() const { return decoding->number; }

const std::vector<uint8_t>* VideoFile::Picture(int pictureWidth, int pictureHeight) {
    Decoding& d = *decoding;
    if (!d.hasCurrent) return nullptr;
    const AVFrame& frame = *d.current;
    d.scaler =
        sws_getCachedContext(d.scaler, frame.width, frame.height, AVPixelFormat(frame.format), pictureWidth,
                             pictureHeight, AV_PIX_FMT_RGBA, SWS_BILINEAR, nullptr, nullptr, nullptr);
    if (!d.scaler) throw VideoError(AVERROR_INVALIDDATA, "a picture has an unknown format");
    const int* usual = sws_getCoefficients(SWS_CS_DEFAULT);
    constexpr int unchanged = 1 << 16;
    sws_setColorspaceDetails(d.scaler, sws_getCoefficients(frame.colorspace),
                             frame.color_range == AVCOL_RANGE_JPEG, usual, 1, 0, unchanged, unchanged);
    d.pixels.resize(size_t(pictureWidth) * size_t(pictureHeight) * 4);
    uint8_t* rows[] = {d.pixels.data()};
    const int strides[] = {pictureWidth * 4};
    sws_scale(d.scaler, frame.data, frame.linesize, 0, frame.height, rows, strides);
    return &d.pixels;
}

double VideoFile::SoundEnd() const {
    return decoding->fileOver || !decoding->sound ? INFINITY : decoding->soundUntil;
}

int VideoFile::SoundRate() const { return decoding->sound ? decoding->sound.codec->sample_rate : 0; }

std::vector<int16_t> VideoFile::Sound(double until) {
    Decoding& d = *decoding;
    while (d.sound && d.soundUntil < until && !d.fileOver) d.Read();
    return std::exchange(d.samples, {});
}
