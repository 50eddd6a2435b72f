// App: all that runs from the start to the end of the program, whoever plays it: a window, or a picture in
// memory that stands for it, the folders, and the first scene.
#pragma once

#include "engine/base/Event.h"

#include <cstdint>
#include <filesystem>
#include <optional>
#include <string>
#include <vector>

struct AppOptions {
    std::filesystem::path content;     // what the content build has made; beside the program unless given
    std::filesystem::path data;        // lasting data; the user's own folder unless given
    std::string firstScene = "Splash"; // AppStart skips the opening film
    std::string link;                  // a link that opens the app at some place
    std::string members;               // address of the member server; QvApi::BaseAddress unless given
    std::optional<bool> release{};     // whether it runs as a release; as it is compiled unless given
    bool headless = false;             // stepped time and no window
    std::optional<uint64_t> seed{};    // of the random numbers; headless runs are alike without one

    // Reads the options that `./run --help` tells; what is left over stays in the list. Throws a sentence.
    void Read(std::vector<std::string>& arguments);
    std::filesystem::path ContentFolder() const;
    std::filesystem::path DataFolder() const;
    bool IsRelease() const;
};

class App {
public:
    // Whether it is open on the same data already. Then that window has come forward and follows the link.
    static bool IsOpen(const AppOptions& options);

    explicit App(const AppOptions& options);
    ~App();

    // Until somebody quits. Throws a sentence if the app can't go on.
    void Run();

    // The constructor does so; after a MainLoop::Close the app begins anew with what is kept on the device.
    static void Begin(const std::string& firstScene);

private:
    void EndWithout(const std::string& scene);

    HandlerId listening;
    std::string fault;
};
