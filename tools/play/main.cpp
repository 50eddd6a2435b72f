// play: runs the whole app headless, or in a window, and follows written steps, from a file or, answered line
// by line, from standard input.

#include "app/shell/App.h"
#include "engine/base/Clock.h"
#include "engine/base/Text.h"
#include "engine/device/PretendedDevice.h"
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

// A file ends with its first failed step; somebody who types may try again.
static bool FollowAll(App& app, std::istream& steps, const std::string& file) {
    bool typed = file == "-", good = true;
    int number = 0;
    for (std::string line; std::getline(steps, line);) {
        ++number;
        try {
            std::string answer = FollowStep(app, line);
            if (!answer.empty() || typed) std::cout << (answer.empty() ? "ok" : answer) << std::endl;
        } catch (const std::exception& error) {
            std::cout << (typed ? "input" : file) << ':' << number << ": " << line << "\n    " << error.what()
                      << std::endl;
            good = false;
        }
        if (!good && !typed) return false;
    }
    if (steps.bad()) throw std::runtime_error(file + " cannot be read");
    return good;
}

// Lasting data of this run alone.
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

// How many frames a second has, as screens differ; 0 if it isn't said.
static double TakeRate(std::vector<std::string>& arguments) {
    const auto name = std::ranges::find(arguments, "--rate");
    if (name == arguments.end()) return 0;
    double rate = 0;
    if (name + 1 == arguments.end() || !ParseNumber(name[1], rate) || rate < 1)
        throw std::runtime_error("--rate needs a number of frames in a second");
    arguments.erase(name, name + 2);
    return rate;
}

static bool CheckContent(const std::filesystem::path& products,
                         const std::vector<std::filesystem::path>& sources) {
    const OwnData nobody; // some pages ask for the account as they are read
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
            // Nothing that was read has begun to live, so nothing has to end either.
            std::quick_exit(CheckContent(options.ContentFolder(), sources) ? 0 : 1);
        }
        const double rate = TakeRate(arguments);
        if (arguments.size() != 1 || arguments[0].starts_with("--"))
            throw std::runtime_error(
                "play FILE, or play - to type steps; with --window, or as on a screen of "
                "--rate 30 or 144, and the options that ./run --help lists\n"
                "play --check FOLDER reads all that was made of the folder, and tells what is misspelt");
        std::ifstream file(arguments[0]);
        if (arguments[0] != "-" && !file) throw std::runtime_error("There is no file " + arguments[0]);

        std::optional<OwnData> data;
        if (options.data.empty())
            options.data = data.emplace().folder;
        else if (!options.seed)
            options.seed = std::random_device()(); // ids must not come again on a device that lasts
        std::optional<MemberServer> members;
        if (options.members.empty()) {
            MemberServer::Options server{.films = options.ContentFolder() / "Videos",
                                         .content = options.ContentFolder(),
                                         .now = Clock::UnixMilliseconds};
            if (!data) server.data = options.data / "Members.json"; // it knows the device again the next time
            options.members = members.emplace(server).Url();
            WebRequest::heldBack = [&] { return members->HeldBack(); };
        }
        App app(options);
        if (rate > 0) Clock::SetSteppedRate(rate);
        if (!data) PretendedDevice::I().id = PretendedDevice::I().Device::Id(); // each folder is a device
        return FollowAll(app, arguments[0] == "-" ? std::cin : file, arguments[0]) ? 0 : 1;
    } catch (const std::exception& error) {
        std::cerr << error.what() << '\n';
        return 2;
    }
}
