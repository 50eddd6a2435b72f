// VideoFile: decodes a file's pictures and sound at any point in time.
#pragma once

#include <cstdint>
#include <limits>
#include <memory>
#include <stdexcept>
#include <string>
#include <vector>

class VideoError : public std::runtime_error {
public:
    VideoError(int c, const std::string& text) : runtime_error(text), code(c) {}
    int code;
};

// Every call throws a VideoError if the file is broken or ends too early. A forgiving VideoFile does its best
// instead: it skips damaged parts, continues without sound if needed, and accepts an early end.
class VideoFile {
public:
    explicit VideoFile(const std::string& path, bool forgiving = false);
    ~VideoFile();

    int width = 0, height = 0;
    double length = 0; // in seconds; may shrink if forgiving
    double framesPerSecond = 0;
    int64_t frameCount = 0; // 0 if the file doesn't say

    // Decoding continues from this time.
    void Seek(double time);
    // Decodes up to the picture at this time, or to the end of the file. Only Seek can go back. Returns false
    // if that takes longer than maxSeconds: call again to continue.
    bool DecodeUntil(double time, double maxSeconds = NoLimit);
    static constexpr double NoLimit = std::numeric_limits<double>::infinity();
    // The current picture, at four bytes per pixel, valid until the next call. Null if there's none yet.
    const std::vector<uint8_t>* Picture(int pictureWidth, int pictureHeight);
    int64_t PictureNumber() const; // changes with each picture

    // Decodes the sound up to this time and returns new samples, alternating left and right, with no gaps
    // since the last Seek.
    std::vector<int16_t> TakeSound(double until);
    double SoundDecodedUntil() const; // infinite once all of it is decoded
    int SoundRate() const;            // in Hz; 0 without sound

private:
    struct Decoding;
    std::unique_ptr<Decoding> decoding;
};
