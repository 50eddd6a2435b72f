#include "engine/base/Log.h"
#include "tools/content_build/Build.h"
#include "tools/content_build/Curriculum.h"
#include "tools/content_build/Figure.h"
#include "tools/content_build/Film.h"
#include "tools/content_build/FilmCheck.h"
#include "tools/content_build/Job.h"
#include "tools/content_build/Picture.h"
#include "tools/content_build/SpokenTexts.h"
#include <algorithm>
#include <csignal>
#include <exception>
#include <filesystem>
#include <fmt/format.h>
#include <span>
#include <string_view>
#include <vector>

// The font library never frees its caches.
extern "C" const char* __lsan_default_suppressions() { return "leak:libfontconfig"; }
extern "C" const char* __lsan_default_options() { return "print_suppressions=0"; }

static Inputs FilesBelow(std::span<const std::filesystem::path> paths) {
    Job job;
    for (auto& path : paths) {
        if (!is_directory(path))
            job.DependOn(path);
        else
            for (auto& file : std::filesystem::directory_iterator(path)) job.DependOn(file);
    }
    return job.inputs;
}

// `filmMoment` is null if no time was given.
static void DrawForInspection(Job job, const char* filmMoment) {
    const auto extension = job.source.extension();
    if (extension == ".figure") {
        DrawLooks(job);
    } else if (extension == ".film") {
        CheckNames(job);
        DrawMoments(job, filmMoment);
    } else if (is_directory(job.source)) {
        DrawSheet(job);
    } else {
        DrawPicture(job);
    }
}

static void PrintLessonNotes(const std::filesystem::path& sources) {
    Job plan{sources / "Data/Curriculum.xml", {}};
    for (auto& note : CheckLessons(plan)) fmt::print("{}\n", note);
}

int main(int count, char** arguments) {
    signal(SIGPIPE, SIG_IGN); // if a child process exits early, its exit code is checked instead
    Log::echo = false;        // source errors are printed just once, with their location
    try {
        const std::string_view option = count > 1 ? arguments[1] : "";
        if (option == "--picture" && count >= 4) {
            // Without a time, this is the null pointer that ends the list of arguments.
            const char* filmMoment = arguments[4];
            DrawForInspection({arguments[2], arguments[3]}, filmMoment);
            return 0;
        }
        if (option == "--lessons" && count == 3) {
            PrintLessonNotes(arguments[2]);
            return 0;
        }
        if (option == "--texts" && count == 3) return ListTexts(arguments[2]) ? 0 : 1;
        if (option == "--unsaid" && count == 3) return ListUnsaid(arguments[2]) ? 0 : 1;

        // SOURCES... PRODUCTS --program PATH...
        const std::vector<std::filesystem::path> paths(arguments + 1, arguments + count);
        const auto program = std::ranges::find(paths, "--program");
        if (program != paths.end() && program - paths.begin() >= 2) {
            const auto products = program - 1;
            const std::vector<std::filesystem::path> sources(paths.begin(), products);
            const bool isWhole =
                BuildContent(sources, absolute(*products), FilesBelow({program + 1, paths.end()}));
            return isWhole ? 0 : 1;
        }
        fmt::print(
            stderr,
            "content_build SOURCES... PRODUCTS         makes what has changed, and everything\n"
            "              --program PATH...           if a file of the program has\n"
            "content_build --picture SVG PNG           draws one picture, or all of a folder\n"
            "content_build --picture FIGURE PNG        draws all looks of a figure\n"
            "content_build --picture FILM PNG [TIME]   draws one moment of a film, or twelve\n"
            "content_build --lessons SOURCES           reads all lessons and books as a child would, and\n"
            "                                          says what is wrong or still missing\n"
            "content_build --texts SOURCES             lists what the app says: the name of each recording,\n"
            "                                          its text, and where the text is\n"
            "content_build --unsaid SOURCES            lists the machine's recordings of texts that are "
            "gone\n");
    } catch (const std::exception& error) { fmt::print(stderr, "{}\n", error.what()); }
    return 1;
}
