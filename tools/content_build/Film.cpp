#include "tools/content_build/Film.h"
#include "tools/content_build/Job.h"
#include "tools/content_build/Picture.h"
#include "tools/content_build/Run.h"
#include "tools/content_build/Tune.h"
#include <cairo.h>
#include <fmt/format.h>
#include <pugixml.hpp>

void MakeFilm(Job& job) {
    constexpr int framesPerSecond = 30;
    Surface frame = Draw(job, 0);
    int width = cairo_image_surface_get_width(frame.get()),
        height = cairo_image_surface_get_height(frame.get());

    pugi::xml_document document;
    document.load_string(job.Read(job.source).c_str());
    pugi::xml_node film = document.document_element();
    double seconds = film.attribute("data-seconds").as_double();
    if (seconds <= 0 || width % 2 || height % 2)
        throw Broken(job.source, "a film needs data-seconds, and an even number of pixels each way");

    std::vector<std::string> command = {"ffmpeg", "-v", "error", "-y", "-f", "rawvideo", "-pix_fmt", "bgra"};
    auto add = [&](std::initializer_list<std::string> more) { command.insert(command.end(), more); };
    add({"-s", fmt::format("{}x{}", width, height), "-r", std::to_string(framesPerSecond), "-i", "-"});
    Job tune{job.source.parent_path() / film.attribute("data-sound").value(), job.product.string() + ".ogg"};
    if (film.attribute("data-sound")) {
        if (!std::filesystem::exists(tune.source))
            throw Broken(job.source, fmt::format("there is no {}", tune.source.string()));
        job.DependOn(tune.source);
        PlayTune(tune);
        add({"-i", tune.product});
    }
    // One step brighter, as players round down: so the film's ground is that of the page around it.
    add({"-vf", "format=yuv420p,lutyuv=y=val+1"});
    add({"-t", std::to_string(seconds), "-movflags", "+faststart", job.product});

    Run(command, [&](FILE* frames) {
        for (int i = 0; i < seconds * framesPerSecond; ++i) {
            frame = Draw(job, double(i) / framesPerSecond);
            cairo_surface_flush(frame.get());
            fwrite(cairo_image_surface_get_data(frame.get()), size_t(width) * 4, size_t(height), frames);
        }
    });
    std::filesystem::remove(tune.product);
}
