#include "app/shell/App.h"

#include "app/base/SceneIndex.h"
#include "app/films/DownloadsManager.h"
#include "app/shell/AppManager.h"
#include "app/user/QvApi.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/MainLoop.h"
#include "engine/base/Random.h"
#include "engine/base/Text.h"
#include "engine/device/Device.h"
#include "engine/device/SingleInstance.h"
#include "engine/draw/Display.h"
#include "engine/draw/Font.h"
#include "engine/packages/ContentPackages.h"
#include "engine/scene/Scenes.h"
#include "engine/sound/SoundOutput.h"
#include "engine/store/Files.h"
#include "engine/store/Preferences.h"

#include <csignal>
#include <cstdlib>
#include <malloc.h>
#include <pwd.h>
#include <unistd.h>

namespace fs = std::filesystem;

void AppOptions::Read(std::vector<std::string>& arguments) {
    auto take = [&](const std::string& name) -> std::optional<std::string> {
        auto found = std::find(arguments.begin(), arguments.end(), name);
        if (found == arguments.end()) return std::nullopt;
        if (found + 1 == arguments.end()) throw std::runtime_error(name + " needs a value");
        std::string value = found[1];
        arguments.erase(found, found + 2);
        return value;
    };
    if (auto folder = take("--content")) content = *folder;
    if (auto folder = take("--data")) data = *folder;
    if (auto scene = take("--scene")) firstScene = *scene;
    if (auto address = take("--link")) link = *address;
    if (auto address = take("--members")) members = *address;
    if (auto kind = take("--build")) {
        if (*kind != "release" && *kind != "development")
            throw std::runtime_error("--build must be release or development");
        release = *kind == "release";
    }
    if (auto number = take("--seed")) {
        int64_t value = 0;
        if (!ParseNumber(*number, value)) throw std::runtime_error("--seed needs a whole number");
        seed = uint64_t(value);
    }
}

fs::path AppOptions::ContentFolder() const {
    return content.empty() ? fs::read_symlink("/proc/self/exe").parent_path() / "content" : content;
}

fs::path AppOptions::DataFolder() const {
    if (!data.empty()) return data;
    if (const char* folder = std::getenv("XDG_DATA_HOME"); folder && *folder)
        return fs::path(folder) / "quorvel";
    if (const char* home = std::getenv("HOME"); home && *home) return fs::path(home) / ".local/share/quorvel";
    const passwd* user = getpwuid(getuid());
    if (!user || !*user->pw_dir) throw std::runtime_error("There is no home folder for Quorvel's data.");
    return fs::path(user->pw_dir) / ".local/share/quorvel";
}

bool AppOptions::IsRelease() const { return release.value_or(!Device::isDevelopmentBuild); }

static void OpenDataFolder(const AppOptions& options) {
    try {
        Files::SetDataFolder(options.DataFolder());
    } catch (const FileError& error) {
        throw std::runtime_error(std::string("There is no folder for Quorvel's data: ") + error.what());
    }
}

bool App::HandOverToOpenApp(const AppOptions& options) {
    OpenDataFolder(options);
    return SingleInstance::HandOverOrLock(Files::DataFolder(), options.link);
}

// --- Restoring the window ---

static constexpr const char *WindowSize = "WindowSize", *IsWindowMaximised = "IsWindowMaximised";

static void OpenWindow() {
    Display::Open("Quorvel", Window::Kind::Visible, Preferences::Get(WindowSize, Vector2()));
    if (Preferences::Get(IsWindowMaximised, false)) Display::GetWindow().Maximize();
}

static void RememberWindow() {
    Preferences::Set(IsWindowMaximised, Display::GetWindow().IsMaximized());
    Preferences::Set(WindowSize, Display::GetWindow().NormalSize());
}

// --- Startup and shutdown ---

static void PrepareProcess() {
    for (int signal : {SIGPIPE, SIGXFSZ})
        std::signal(signal, SIG_IGN); // a failed write then reports an error instead of ending the app
    // Without a graphics card, textures are on the heap. Blocks this large go back to the system when freed.
    mallopt(M_MMAP_THRESHOLD, 128 * 1024);
}

static void OpenDisplay(const AppOptions& options) {
    if (options.headless) {
        Display::Open("Quorvel", Window::Kind::Headless);
        Clock::UseSteps();
    } else {
        OpenWindow();
        Clock::UseRealTime();
    }
}

static void OpenContent(const AppOptions& options) {
    Resources::SetFolder(options.ContentFolder());
    Font::Load(Resources::Folder() / "Fonts");
    if (auto icon = Resources::Find("Shell/Icon", ".png")) Display::GetWindow().SetIcon(icon->diskPath);
    if (!Resources::Find("Scenes/" + options.firstScene, ".xml"))
        throw std::runtime_error("There is no scene " + options.firstScene + ".");
}

static void SetServerAddress(const AppOptions& options) {
    QvApi::BaseAddress = options.members.empty() ? QvApi::DefaultAddress() : options.members;
    if (!QvApi::BaseAddress.ends_with('/')) QvApi::BaseAddress += '/';
    Device::isServerOnThisMachine = IsThisMachine(QvApi::BaseAddress);
    ContentPackages::Address = QvApi::BaseAddress + "packages/";
    DownloadsManager::QvVideosUrl = QvApi::BaseAddress + "new/";
}

App::App(const AppOptions& options) {
    loadFailedHandler =
        Scenes::LoadFailed.Add([this](const std::string& scene) { HandleFailedScene(scene); });
    PrepareProcess();
    OpenDataFolder(options);
    OpenDisplay(options);
    SoundOutput::Prepare();
    const uint64_t defaultSeed = options.headless ? 1 : uint64_t(Clock::UnixMilliseconds());
    Random::Seed(options.seed.value_or(defaultSeed));
    OpenContent(options);
    Device::launchLink = options.link;
    Device::isDevelopmentBuild = !options.IsRelease();
    SetServerAddress(options);
    Begin(options.firstScene);
}

void App::Begin(const std::string& firstScene) {
    AppManager::I(); // starts listening for logins and logouts
    std::vector<std::string> scenes;
    for (auto& scene : NamesOf(SceneIndex()).All()) scenes.emplace_back(scene.name);
    Scenes::SetList(scenes);
    Scenes::Load(firstScene);
}

// If one of the app's own scenes can't be read, the app is damaged, and users would only see an empty page.
void App::HandleFailedScene(const std::string& scene) {
    // A scene that isn't in SceneIndex is a downloaded game, unless it's the first scene: the opening film.
    const bool isFirstScene = Scenes::Loaded().empty();
    const bool isDownloadedGame = !FindEnum<SceneIndex>(scene) && !isFirstScene;
    if (isDownloadedGame) return; // the map reopens instead
    fatalError = "The scene " + scene + " cannot be read. Quorvel has to be installed again.";
    Log::Error("{}", fatalError);
    MainLoop::Quit();
}

void App::Run() {
    MainLoop::Run();
    if (!fatalError.empty()) throw std::runtime_error(fatalError);
}

App::~App() {
    Scenes::LoadFailed.Remove(loadFailedHandler);
    if (!Clock::IsStepped()) RememberWindow();
    MainLoop::Close();
    Resources::Forget();
    Display::Close();
}
