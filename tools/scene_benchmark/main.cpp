// Switches back and forth between two large scenes like a user, and prints how long the longest frame kept
// the main thread busy, and how much memory the app uses.
#include "engine/base/Clock.h"
#include "engine/base/MainLoop.h"
#include "engine/draw/Display.h"
#include "engine/draw/Picture.h"
#include "engine/scene/Scenes.h"

#include <fmt/core.h>
#include <malloc.h>
#include <png.h>
#include <sndfile.hh>
#include <unistd.h>

#include <fstream>

namespace fs = std::filesystem;

constexpr int PicturesOfAScene = 20, Width = 2048, Height = 1536, Changes = 50;

// Draws stripes in many colors, since a plain picture would load faster than those in the app.
static void WritePicture(const fs::path& file, int colorStep) {
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    image.format = PNG_FORMAT_RGBA;
    image.width = Width;
    image.height = Height;
    std::vector<uint32_t> pixels(size_t(Width) * Height);
    constexpr size_t stripe = 97; // in pixels; doesn't divide the width, so the stripes are slanted
    constexpr uint32_t opaqueBlack = 0xff000000;
    for (size_t i = 0; i < pixels.size(); ++i)
        pixels[i] = opaqueBlack + uint32_t(i / stripe * size_t(colorStep));
    png_image_write_to_file(&image, file.c_str(), 0, pixels.data(), 0, nullptr);
}

static void WriteScene(const fs::path& folder, const std::string& name) {
    std::ofstream scene(folder / "Scenes" / (name + ".xml"));
    scene << "<Scene><Object name='Camera'><Camera/></Object><Object name='Music'><SoundSource clip='Music' "
             "playsAtStart='true' loop='true'/></Object>";
    for (int i = 0; i < PicturesOfAScene; ++i) {
        const std::string picture = fmt::format("{} {}", name, i);
        WritePicture(folder / (picture + ".png"), i + 1);
        scene << fmt::format("<Object name='{0}' position='{1} 0' scale='0.1 0.1 1'><SpriteRenderer "
                             "sprite='{0}'/></Object>",
                             picture, i * 0.5 - 5);
    }
    scene << "</Scene>";
}

static void WriteMusic(const fs::path& file) {
    constexpr int rate = 44100, seconds = 180;
    SndfileHandle music(file.string(), SFM_WRITE, SF_FORMAT_OGG | SF_FORMAT_VORBIS, 1, rate);
    const std::vector<float> second(rate, 0.1f); // the encoder only takes small chunks
    for (int i = 0; i < seconds; ++i) music.write(second.data(), rate);
}

// How long the main thread has been busy so far.
static double BusyMilliseconds() {
    timespec time;
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return double(time.tv_sec) * 1000 + double(time.tv_nsec) / 1e6;
}

static double Megabytes() {
    long all = 0, resident = 0;
    std::ifstream("/proc/self/statm") >> all >> resident;
    return double(resident) * double(sysconf(_SC_PAGESIZE)) / (1 << 20);
}

int main() {
    mallopt(M_MMAP_THRESHOLD, 128 * 1024); // same as in the app
    const fs::path folder = fs::temp_directory_path() / fmt::format("scene_benchmark-{}", getpid());
    fs::create_directories(folder / "Scenes");
    for (const char* name : {"One", "Two"}) WriteScene(folder, name);
    WriteMusic(folder / "Music.ogg");
    Resources::SetFolder(folder);
    Scenes::SetList({"One", "Two"});
    Display::Open("Scenes", Window::Kind::Headless);

    double longest = 0;
    for (int change = 1; change <= Changes; ++change) {
        Scenes::Load(change % 2);
        const double end = Clock::RealTime() + 2;
        while (Clock::RealTime() < end) {
            const double before = BusyMilliseconds();
            MainLoop::RunFrame();
            longest = std::max(longest, BusyMilliseconds() - before);
        }
        if (change == 2 || change == Changes)
            fmt::print("After {} changes of scene: {:.0f} MB, longest frame {:.1f} ms\n", change, Megabytes(),
                       longest);
    }
    MainLoop::Close();
    Display::Close();
    fs::remove_all(folder);
}
