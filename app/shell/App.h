// App: runs the whole program, for users or for `play`. It sets up the folders and a window, or an in-memory
// picture instead, and opens the first scene.
#pragma once

#include "engine/base/Event.h"

#include <cstdint>
#include <filesystem>
#include <optional>
#include <string>
#include <vector>

struct AppOptions {
    std::filesystem::path content;     // the content build's output; next to the program by default
    std::filesystem::path data;        // saved data; in the user's own folder by default
    std::string firstScene = "Splash"; // use "AppStart" to skip the opening film
    std::string link;                  // a link to open in the app
    std::string members;               // the member server's URL; QvApi::DefaultAddress() by default
    std::optional<bool> release{};     // whether to run as a release build; as compiled by default
    bool headless = false;             // runs without a window, in stepped time
    std::optional<uint64_t> seed{};    // for random numbers; by default, headless runs are all the same

    // Reads the options listed by `./run --help` and removes them from the arguments. Throws readable errors.
    void Read(std::vector<std::string>& arguments);
    std::filesystem::path ContentFolder() const;
    std::filesystem::path DataFolder() const;
    bool IsRelease() const;
};

class App {
public:
    // If the app is already open with this data, its window comes forward and opens the link. Returns false
    // if it isn't open.
    static bool HandOverToOpenApp(const AppOptions& options);

    explicit App(const AppOptions& options);
    ~App();

    // Returns when the user quits. If the app can't go on, throws a readable error.
    void Run();

    // Called by the constructor. After MainLoop::Close, this restarts the app with the stored data.
    static void Begin(const std::string& firstScene);

private:
    void HandleFailedScene(const std::string& scene);

    HandlerId loadFailedHandler = 0;
    std::string fatalError;
};
