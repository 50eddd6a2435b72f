// VideoFile: decodes the pictures and the sound of a file for any moment of it.
#pragma once

#include <cstdint>
#include <memory>
#include <stdexcept>
#include <string>
#include <vector>

class VideoError : public std::runtime_error {
public:
    VideoError(int c, const std::string& text) : runtime_error(text), code(c) {}
    int code;
};

// All of it throws a VideoError for a file that is broken or ends too early. A forgiving one makes the best
// of it: it leaves out what is damaged, goes on without the sound, and takes an early end for the end.
class VideoFile {
public:
    explicit VideoFile(const std::string& path, bool forgiving = false);
    ~VideoFile();

    int width = 0, height = 0;
    double length = 0; // in seconds; of a forgiving one it may shrink
    double framesPerSecond = 0;
    int64_t frameCount = 0; // 0 if the file does not tell

    // The pictures that follow are decoded from there on.
    void Seek(double time);
    // Decodes up to the picture of a moment, which is not before the last one. False if that takes longer
    // than the seconds it is given: call it again.
    bool Reach(double time, double seconds);
    // The picture reached, with four bytes for each pixel, until the next call. None if there is none.
    const std::vector<uint8_t>* Picture(int pictureWidth, int pictureHeight);
    int64_t PictureNumber() const; // a new one for each picture

    // Decodes the sound up to a moment and gives what is new of it, left and right in turns, without a gap
    // from the moment of the last Seek.
    std::vector<int16_t> Sound(double until);
    double SoundEnd() const; // the moment up to which it is decoded; endless when all is
    int SoundRate() const;   // samples a second; 0 without sound

private:
    struct Decoding;
    std::unique_ptr<Decoding> decoding;
};
