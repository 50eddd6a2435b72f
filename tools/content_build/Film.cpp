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
#include <vector>

namespace {

struct Film {
    Script script;
    double seconds = 0;
    std::string tuneFile; // next to the film; "" if it has none

    explicit Film(Job& job) : script(job) {
        const pugi::xml_document document = ParseDocument(job.source, job.Read(job.source));
        pugi::xml_node film = document.document_element();
        tuneFile = film.attribute("data-sound").value();
        try {
            seconds = script.Time(film.attribute("data-seconds").as_string("0"));
        } catch (const std::invalid_argument& error) {
            throw Broken(job.source, fmt::format("data-seconds: {}", error.what()));
        }
    }
};

} // namespace

void MakeFilm(Job& job) {
    constexpr int framesPerSecond = 30;
    const Film film(job);
    Surface frame = Draw(job, 0, film.script);
    const int width = cairo_image_surface_get_width(frame.get()),
              height = cairo_image_surface_get_height(frame.get());
    const bool isSizeEven = width % 2 == 0 && height % 2 == 0;
    if (film.seconds <= 0 || !isSizeEven)
        throw Broken(job.source, "a film needs data-seconds, and an even number of pixels each way");

    std::vector<std::string> command = {"ffmpeg", "-v", "error", "-y", "-f", "rawvideo", "-pix_fmt", "bgra"};
    auto add = [&](std::initializer_list<std::string> more) { command.insert(command.end(), more); };
    add({"-s", fmt::format("{}x{}", width, height), "-r", std::to_string(framesPerSecond), "-i", "-"});
    const std::string speech = job.product.string() + ".speech.ogg";
    const bool isSpoken = !film.script.Speech().samples.empty();
    if (isSpoken) {
        film.script.Speech().Save(speech);
        add({"-i", speech});
    }
    Job tune{job.source.parent_path() / film.tuneFile, job.product.string() + ".ogg"};
    if (!film.tuneFile.empty()) {
        if (!std::filesystem::exists(tune.source))
            throw Broken(job.source, fmt::format("there is no {}", tune.source.string()));
        job.DependOn(tune.source);
        PlayTune(tune);
        add({"-i", tune.product});
        const std::string fading = fmt::format("afade=t=out:st={}:d=1", film.seconds - 1);
        if (isSpoken) // the tune is quieter than the voice
            add({"-filter_complex",
                 "[2:a]volume=0.2," + fading + "[tune];[1:a][tune]amix=duration=longest:normalize=0[a]",
                 "-map", "0:v", "-map", "[a]"});
        else
            add({"-af", fading});
    }
    // Brightens the film by one level, since players round down. This way, its background matches the page.
    add({"-vf", "format=yuv420p,lutyuv=y=val+1"});
    add({"-t", std::to_string(film.seconds), "-movflags", "+faststart", job.product});

    Run(command, [&](FILE* frames) {
        for (int i = 0; i < film.seconds * framesPerSecond; ++i) {
            frame = Draw(job, double(i) / framesPerSecond, film.script);
            cairo_surface_flush(frame.get());
            fwrite(cairo_image_surface_get_data(frame.get()), size_t(width) * 4, size_t(height), frames);
        }
    });
    std::filesystem::remove(tune.product);
    std::filesystem::remove(speech);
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
