// play: runs the whole app, headless or in a window, and carries out written steps from a file, or from
// standard input with an answer after each line.

#include "app/shell/App.h"
#include "engine/base/Clock.h"
#include "engine/base/Text.h"
#include "engine/device/SimulatedDevice.h"
#include "engine/net/WebRequest.h"
#include "engine/store/Files.h"
#include "tools/member_server/MemberServer.h"
#include "tools/play/ContentCheck.h"
#include "tools/play/Steps.h"

#include <unistd.h>

#include <algorithm>
#include <cstdlib>
#include <fstream>
#include <iostream>
#include <random>
#include <regex>

// Files stop at the first failed step. When typing, you can try again.
class Follower {
public:
    Follower(App& playedApp, const std::string& file) : app(playedApp), name(file) {}

    bool FollowAll(std::istream& steps) {
        static const std::regex remark(R"(\s*(#.*)?)"), expectsError(R"(\s*(expect|until) error\b.*)");
        int lines = 0;
        for (std::string line; std::getline(steps, line);) {
            ++lines;
            if (std::regex_match(line, remark)) continue;
            // The previous step has caused the errors logged so far, and `number` and `step` still belong to
            // it, so that's where they're reported. Only a step that expects errors handles them itself.
            if (!std::regex_match(line, expectsError)) Try(&LoggedErrors::ExpectNone);
            if (!CanGoOn()) return false;
            number = lines;
            step = line;
            Try([this] { Follow(); });
            if (!CanGoOn()) return false;
        }
        if (steps.bad()) throw std::runtime_error(name + " cannot be read");
        Try(&LoggedErrors::ExpectNone);
        return isGood;
    }

private:
    bool IsTyped() const { return name == "-"; }
    bool CanGoOn() const { return isGood || IsTyped(); }

    void Follow() {
        const std::string answer = FollowStep(app, step);
        if (!answer.empty() || IsTyped()) std::cout << (answer.empty() ? "ok" : answer) << std::endl;
    }

    void Try(const std::function<void()>& work) {
        try {
            work();
        } catch (const std::exception& error) {
            std::cout << (IsTyped() ? "input" : name) << ':' << number << ": " << step << "\n    "
                      << error.what() << std::endl;
            isGood = false;
        }
    }

    App& app;
    const std::string name;
    std::string step;
    int number = 0; // the step's line
    bool isGood = true;
};

static std::string FollowFile(App& app, PlayWords& words) {
    const std::string name = words.Word("a file");
    std::ifstream file(name);
    if (!file) throw PlayError("there is no file " + name);
    if (!Follower(app, name).FollowAll(file)) throw PlayError("a step in it has failed");
    return "";
}

static const PlaySteps steps{
    {"follow", "FILE - follows the steps in a file, such as a beginning that several share", &FollowFile}};

class TemporaryFolder {
public:
    TemporaryFolder() {
        if (!mkdtemp(path.data())) throw std::system_error(errno, std::generic_category(), path);
    }
    ~TemporaryFolder() {
        std::error_code ignored;
        std::filesystem::remove_all(path, ignored);
    }

    std::string path = std::filesystem::temp_directory_path() / "quorvel-XXXXXX";
};

// Reads and removes the option --rate. Returns frames per second, or 0 if it isn't given.
static double ExtractRate(std::vector<std::string>& arguments) {
    const auto option = std::ranges::find(arguments, "--rate");
    if (option == arguments.end()) return 0;
    const auto value = option + 1;
    double rate = 0;
    if (value == arguments.end() || !ParseNumber(*value, rate) || rate < 1)
        throw std::runtime_error("--rate needs a number of frames a second");
    arguments.erase(option, value + 1);
    return rate;
}

static bool CheckContent(const std::filesystem::path& products,
                         const std::vector<std::filesystem::path>& sources) {
    const TemporaryFolder data; // some pages look for the account while loading
    Files::SetDataFolder(data.path);
    return ContentCheck::Read(products, sources);
}

// Starts a member server, and lets the app log in to it.
static std::unique_ptr<MemberServer> StartMembers(AppOptions& options, bool isPermanentDevice) {
    MemberServer::Options server{.films = options.ContentFolder() / "Videos",
                                 .content = options.ContentFolder(),
                                 .now = Clock::UnixMilliseconds};
    if (isPermanentDevice) server.data = options.data / "Members.json";
    auto members = std::make_unique<MemberServer>(server);
    options.members = members->Url();
    WebRequest::countHeldBack = [started = members.get()] { return started->HeldBack(); };
    return members;
}

static const char* const usage =
    "play FILE                follows the steps in a file, or with - those that you type\n"
    "     --window            in a window, in real time\n"
    "     --rate NUMBER       at that many frames a second, as on other screens: 30, 144\n"
    "                         and the options that ./run --help lists\n"
    "play --check FOLDERS...  reads all that was made from the folders, and reports what is misspelled";

int main(int count, char** words) {
    try {
        std::vector<std::string> arguments(words + 1, words + count);
        AppOptions options;
        options.headless = std::erase(arguments, "--window") == 0;
        options.firstScene = "AppStart";
        options.Read(arguments);
        if (!arguments.empty() && arguments[0] == "--check") {
            const std::vector<std::filesystem::path> sources(arguments.begin() + 1, arguments.end());
            // The app hasn't been started, so there's nothing to shut down.
            std::quick_exit(CheckContent(options.ContentFolder(), sources) ? 0 : 1);
        }
        const double rate = ExtractRate(arguments);
        if (arguments.size() != 1 || arguments[0].starts_with("--")) throw std::runtime_error(usage);
        const std::string& name = arguments[0];
        const bool isTyped = name == "-";
        std::ifstream file(name);
        if (!isTyped && !file) throw std::runtime_error("There is no file " + name);

        const bool isPermanentDevice = !options.data.empty(); // later runs continue with its data
        std::optional<TemporaryFolder> temporaryData;
        if (!isPermanentDevice) {
            temporaryData.emplace();
            options.data = temporaryData->path;
        } else if (!options.seed) {
            options.seed = std::random_device()(); // a permanent device's ids must not repeat
        }
        std::unique_ptr<MemberServer> members;
        if (options.members.empty()) members = StartMembers(options, isPermanentDevice);
        auto app = std::make_unique<App>(options);
        if (rate > 0) Clock::SetSteppedRate(rate);
        // Each permanent device has an id of its own, stored in its folder. Only Device::Id reads that one,
        // since a simulated device overrides it with an id that's always the same.
        if (isPermanentDevice) SimulatedDevice::I().id = SimulatedDevice::I().Device::Id();
        const bool isGood = Follower(*app, name).FollowAll(isTyped ? std::cin : file);
        app.reset();
        LoggedErrors::ExpectNone(); // errors during shutdown
        if (members && !members->NotUnderstood().empty())
            throw std::runtime_error("The member server doesn't understand " + members->NotUnderstood());
        return isGood ? 0 : 1;
    } catch (const std::exception& error) {
        std::cerr << error.what() << '\n';
        return 2;
    }
}
