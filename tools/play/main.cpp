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
    int number = 0;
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

// A temporary data folder for this run.
class OwnData {
public:
    OwnData() {
        if (!mkdtemp(folder.data())) throw std::system_error(errno, std::generic_category(), folder);
    }
    ~OwnData() {
        std::error_code ignored;
        std::filesystem::remove_all(folder, ignored);
    }

    std::string folder = std::filesystem::temp_directory_path() / "quorvel-XXXXXX";
};

// Frames per second, since screens differ. 0 if not given.
static double TakeRate(std::vector<std::string>& arguments) {
    const auto name = std::ranges::find(arguments, "--rate");
    if (name == arguments.end()) return 0;
    double rate = 0;
    if (name + 1 == arguments.end() || !ParseNumber(name[1], rate) || rate < 1)
        throw std::runtime_error("--rate needs a number of frames a second");
    arguments.erase(name, name + 2);
    return rate;
}

static bool CheckContent(const std::filesystem::path& products,
                         const std::vector<std::filesystem::path>& sources) {
    const OwnData nobody; // some pages look for the account while loading
    Files::SetDataFolder(nobody.folder);
    return ContentCheck::Read(products, sources);
}

int main(int count, char** words) {
    try {
        std::vector<std::string> arguments(words + 1, words + count);
        AppOptions options;
        options.headless = std::erase(arguments, "--window") == 0;
        options.firstScene = "AppStart";
        options.Read(arguments);
        if (!arguments.empty() && arguments[0] == "--check") {
            const std::vector<std::filesystem::path> sources(arguments.begin() + 1, arguments.end());
            // Nothing has been started, so there's nothing to shut down.
            std::quick_exit(CheckContent(options.ContentFolder(), sources) ? 0 : 1);
        }
        const double rate = TakeRate(arguments);
        if (arguments.size() != 1 || arguments[0].starts_with("--"))
            throw std::runtime_error(
                "play FILE                follows the steps in a file, or with - those that you type\n"
                "     --window            in a window, in real time\n"
                "     --rate NUMBER       at that many frames a second, as on other screens: 30, 144\n"
                "                         and the options that ./run --help lists\n"
                "play --check FOLDERS...  reads all that was made from the folders, and reports what is "
                "misspelled");
        std::ifstream file(arguments[0]);
        if (arguments[0] != "-" && !file) throw std::runtime_error("There is no file " + arguments[0]);

        std::optional<OwnData> data;
        if (options.data.empty())
            options.data = data.emplace().folder;
        else if (!options.seed)
            options.seed = std::random_device()(); // ids must not repeat on a permanent device
        std::optional<MemberServer> members;
        if (options.members.empty()) {
            MemberServer::Options server{.films = options.ContentFolder() / "Videos",
                                         .content = options.ContentFolder(),
                                         .now = Clock::UnixMilliseconds};
            if (!data) server.data = options.data / "Members.json"; // so it remembers the device next time
            options.members = members.emplace(server).Url();
            WebRequest::countHeldBack = [&] { return members->HeldBack(); };
        }
        auto app = std::make_unique<App>(options);
        if (rate > 0) Clock::SetSteppedRate(rate);
        if (!data) SimulatedDevice::I().id = SimulatedDevice::I().Device::Id(); // each folder is a device
        const bool isGood = Follower(*app, arguments[0]).FollowAll(arguments[0] == "-" ? std::cin : file);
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
