#include "tools/content_build/Film.h"
#include "tools/content_build/Job.h"
#include "tools/content_build/Picture.h"
#include "tools/content_build/Run.h"
#include "tools/content_build/Script.h"
#include "tools/content_build/Tune.h"
#include "tools/content_build/Xml.h"
#include <cairo.h>
#include <cstdio>
#include <filesystem>
#include <fmt/format.h>
#include <pugixml.hpp>
#include <stdexcept>
#include <string>
#include <system_error>
#include <vector>

namespace fs = std::filesystem;

namespace {

struct Film {
    Script script;
    double seconds = 0;
    fs::path tune; // its notes; empty if it has none

    explicit Film(Job& job) : script(job) {
        const pugi::xml_document document = ParseDocument(job.source, job.Read(job.source));
        pugi::xml_node film = document.document_element();
        const std::string tuneName = film.attribute("data-sound").value();
        if (!tuneName.empty()) tune = job.source.parent_path() / tuneName;
        try {
            seconds = script.Time(film.attribute("data-seconds").as_string("0"));
        } catch (const std::invalid_argument& error) {
            throw Broken(job.source, fmt::format("data-seconds: {}", error.what()));
        }
    }

    bool IsSpoken() const { return !script.Speech().samples.empty(); }
    bool HasTune() const { return !tune.empty(); }
};

// A sound file that's only needed while its film is made.
struct TemporarySound {
    const fs::path file;

    ~TemporarySound() {
        std::error_code isMissing; // not every film has both a voice and a tune
        fs::remove(file, isMissing);
    }
};

void SaveTune(const Film& film, Job& job, const fs::path& file) {
    if (!fs::exists(film.tune)) throw Broken(job.source, fmt::format("there is no {}", film.tune.string()));
    job.DependOn(film.tune);
    Job tune{film.tune, file};
    PlayTune(tune);
}

// The options for ffmpeg that add a film's sound.
std::vector<std::string> SoundOptions(const Film& film, const fs::path& speech, const fs::path& tune) {
    const std::string fadeOut = fmt::format("afade=t=out:st={}:d=1", film.seconds - 1);
    if (film.IsSpoken() && film.HasTune()) {
        // ffmpeg numbers its inputs in order: 0 is the picture, 1 the speech, and 2 the tune.
        const std::string quietTune = "[2:a]volume=0.2," + fadeOut + "[tune]";
        const std::string mix = "[1:a][tune]amix=duration=longest:normalize=0[mix]";
        return {"-i",   speech, "-i",   tune,   "-filter_complex", quietTune + ";" + mix,
                "-map", "0:v",  "-map", "[mix]"};
    }
    if (film.IsSpoken()) return {"-i", speech};
    if (film.HasTune()) return {"-i", tune, "-af", fadeOut};
    return {};
}

} // namespace

void MakeFilm(Job& job) {
    constexpr int framesPerSecond = 30;
    const Film film(job);
    const Surface firstFrame = Draw(job, 0, film.script);
    const int width = cairo_image_surface_get_width(firstFrame.get()),
              height = cairo_image_surface_get_height(firstFrame.get());
    const bool isSizeEven = width % 2 == 0 && height % 2 == 0;
    if (film.seconds <= 0 || !isSizeEven)
        throw Broken(job.source, "a film needs data-seconds, and an even number of pixels each way");

    const TemporarySound speech{job.product.string() + ".speech.ogg"}, tune{job.product.string() + ".ogg"};
    if (film.IsSpoken()) film.script.Speech().Save(speech.file);
    if (film.HasTune()) SaveTune(film, job, tune.file);

    std::vector<std::string> command = {"ffmpeg", "-v", "error", "-y"};
    const auto add = [&](const std::vector<std::string>& options) {
        command.insert(command.end(), options.begin(), options.end());
    };
    add({"-f", "rawvideo", "-pix_fmt", "bgra", "-s", fmt::format("{}x{}", width, height)});
    add({"-r", std::to_string(framesPerSecond), "-i", "-"}); // reads the frames written below
    add(SoundOptions(film, speech.file, tune.file));
    // Brightens the film by one level, since players round down. This way, its background matches the page.
    add({"-vf", "format=yuv420p,lutyuv=y=val+1"});
    add({"-t", std::to_string(film.seconds), "-movflags", "+faststart", job.product});

    Run(command, [&](FILE* frames) {
        for (int i = 0; i < film.seconds * framesPerSecond; ++i) {
            const Surface frame = Draw(job, double(i) / framesPerSecond, film.script);
            cairo_surface_flush(frame.get());
            fwrite(cairo_image_surface_get_data(frame.get()), size_t(width) * 4, size_t(height), frames);
        }
    });
}

void DrawMoments(Job& job, const char* moment) {
    const Film film(job);
    if (moment) return Save(Draw(job, film.script.Time(moment), film.script), job.product);
    constexpr int count = 12;
    std::vector<Surface> moments;
    for (int i = 0; i < count; ++i)
        moments.push_back(Draw(job, film.seconds * (i + 0.5) / count, film.script));
    Save(SideBySide(moments), job.product);
}
