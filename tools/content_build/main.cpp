#include "engine/base/Log.h"
#include "tools/content_build/Build.h"
#include "tools/content_build/Curriculum.h"
#include "tools/content_build/Figure.h"
#include "tools/content_build/Film.h"
#include "tools/content_build/FilmCheck.h"
#include "tools/content_build/Job.h"
#include "tools/content_build/Picture.h"
#include <csignal>
#include <fmt/format.h>
#include <span>

// The font library keeps what it has read until the program ends.
extern "C" const char* __lsan_default_suppressions() { return "leak:libfontconfig"; }
extern "C" const char* __lsan_default_options() { return "print_suppressions=0"; }

int main(int count, char** arguments) {
    signal(SIGPIPE, SIG_IGN); // a program that ends early is told by its exit code
    Log::echo = false;        // what is wrong with a source is told once, with its place
    try {
        if (count >= 4 && arguments[1] == std::string_view("--picture")) {
            Job job{arguments[2], arguments[3]};
            if (job.source.extension() == ".figure") {
                DrawLooks(job);
                return 0;
            }
            if (job.source.extension() != ".film") {
                (is_directory(job.source) ? DrawSheet : DrawPicture)(job);
                return 0;
            }
            CheckNames(job);
            DrawMoments(job, arguments[4]);
            return 0;
        }
        if (count == 3 && arguments[1] == std::string_view("--lessons")) {
            for (auto& note : ReadLessons(arguments[2])) fmt::print("{}\n", note);
            return 0;
        }
        if (count >= 3) {
            Job program;
            for (std::filesystem::path path : std::span(arguments + 3, arguments + count)) {
                if (!is_directory(path))
                    program.DependOn(path);
                else
                    for (auto& file : std::filesystem::directory_iterator(path)) program.DependOn(file);
            }
            return BuildContent(arguments[1], std::filesystem::absolute(arguments[2]), program.inputs) ? 0
                                                                                                       : 1;
        }
        fmt::print(
            stderr,
            "content_build SOURCES PRODUCTS [PATH...]  makes what has changed, and everything\n"
            "                                          if a file there has\n"
            "content_build --picture SVG PNG           draws one picture, or all of a folder\n"
            "content_build --picture FIGURE PNG        draws all looks of a figure\n"
            "content_build --picture FILM PNG [TIME]   draws one moment of a film, or twelve\n"
            "content_build --lessons SOURCES           reads all lessons and books as a child would, and\n"
            "                                          tells what is wrong or still missing\n");
    } catch (const std::exception& error) { fmt::print(stderr, "{}\n", error.what()); }
    return 1;
}
