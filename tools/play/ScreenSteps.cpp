// Steps that check a page on various screens.

#include "engine/base/Clock.h"
#include "engine/base/MainLoop.h"
#include "engine/base/Xml.h"
#include "engine/draw/Display.h"
#include "engine/draw/Picture.h"
#include "tests/engine/PixelAt.h"
#include "tools/play/Shown.h"
#include "tools/play/Steps.h"

#include <fmt/core.h>

static std::string picturesFolder;

static std::string LookOnAllScreens(App&, PlayWords& words) {
    const std::string name = words.Word("a name");
    const bool phonesStayUpright = words.Skip("upright"); // tablets are still held both ways
    const bool isOnlyAcross = words.Skip("across");
    const Vector2 before = Display::Size();
    if (!words.Skip("early")) RunFor(1); // until the page has appeared
    std::string cuts;
    for (auto [kind, size] : {std::pair("phone-portrait", Vector2{750, 1334}),
                              {"phone-landscape", {1334, 750}},
                              {"tablet-portrait", {768, 1024}},
                              {"tablet-landscape", {1024, 768}}}) {
        if (phonesStayUpright && kind == std::string_view("phone-landscape")) continue;
        if (isOnlyAcross && size.y > size.x) continue;
        Display::Resize(size);
        RunFor(0.8);
        if (!picturesFolder.empty())
            Display::SavePicture(fmt::format("{}/{}-{}.png", picturesFolder, name, kind));
        if (const auto cut = Shown::FindCutText()) cuts += fmt::format("{}: {}. ", kind, *cut);
    }
    Display::Resize(before);
    RunFor(0.8);
    if (!cuts.empty()) throw PlayError(cuts);
    return "";
}

static std::string PrintCost(App&, PlayWords& words) {
    const int frames = words.IsEmpty() ? 60 : int(words.Number("a number of frames"));
    Display::Draw();
    Picture::FinishAll(); // a page whose pictures are still loading would seem cheaper than it is
    Display::Invalidate();
    const int calls = MeasureFrame().drawCalls;
    int redrawnFrames = 0;
    double longest = 0, sum = 0; // in milliseconds
    for (int i = 0; i < frames; ++i) {
        const FrameCost frame = MeasureFrame();
        if (frame.drawCalls > 0) ++redrawnFrames;
        longest = std::max(longest, frame.milliseconds);
        sum += frame.milliseconds;
    }
    return fmt::format("{} draw calls for the picture, {} new pictures in {} frames; {:.1f} ms of processor "
                       "time a frame, at most {:.1f} ms",
                       calls, redrawnFrames, frames, sum / frames, longest);
}

static std::string KeepPictures(App&, PlayWords& words) {
    picturesFolder = words.Word("a folder");
    return "";
}

// A series of pictures, taken during all steps between 'film' and 'film end'.
static struct {
    std::string folder;                // empty if no film is being made
    double interval = 0, nextTime = 0; // between two pictures, and of the next one; in seconds
    int pictures = 0;                  // taken so far
} film;

static const StepHook takePicture(Step::EndOfFrame, [] {
    if (film.folder.empty() || Clock::UnscaledTime() < film.nextTime) return;
    film.nextTime += film.interval;
    Display::SavePicture(fmt::format("{}/{:04}.png", film.folder, film.pictures));
    ++film.pictures;
});

static std::string MakeFilm(App&, PlayWords& words) {
    film = {};
    if (words.Skip("end")) return "";
    const std::string folder = words.Word("a folder");
    film = {.folder = folder, .interval = words.Number("seconds"), .nextTime = Clock::UnscaledTime()};
    std::filesystem::create_directories(folder);
    return "";
}

static Color ColorAt(int x, int y) { // in pixels from the top left
    Display::Invalidate();
    Display::Draw();
    return PixelAt({float(x), float(y)});
}

static std::optional<std::string> ColorDiffers(App&, PlayWords& words) {
    const int x = int(words.Number("two numbers")), y = int(words.Number("two numbers"));
    const std::string name = words.Word("a color");
    const auto color = ParseColor(name);
    if (!color) throw PlayError("expected a color such as #ffcc00, found '" + name + "'");
    const Color actual = ColorAt(x, y), difference = actual - *color;
    const float maxDifference =
        std::max({std::abs(difference.r), std::abs(difference.g), std::abs(difference.b)});
    if (maxDifference < 0.15f) return std::nullopt;
    return fmt::format("the screen is #{:02x}{:02x}{:02x} there", int(actual.r * 255), int(actual.g * 255),
                       int(actual.b * 255));
}

static const PlaySteps steps{
    {"screens",
     "NAME [upright|across] [early] - tries the page on a phone and a tablet, held upright and across, and "
     "fails if a text is cut off; upright skips phones held across, across skips everything held upright; "
     "early doesn't wait until the page is there",
     &LookOnAllScreens},
    {"cost", "[FRAMES] - measures what the screen costs, as if it were shown in a window", &PrintCost},
    {"pictures", "FOLDER - makes 'screens' save a picture of each screen from now on", &KeepPictures},
    {"film", "FOLDER SECONDS - saves a picture every SECONDS, until 'film end'", &MakeFilm},
};
static const PlayFacts facts{
    {"color", "X Y \"#RRGGBB\" - roughly that color on the screen, at a place in pixels from the top left",
     &ColorDiffers},
};
