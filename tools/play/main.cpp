// play: runs the whole app headless and follows written steps, from a file or, answered line by line, from
// standard input.

#include "app/shell/App.h"
#include "engine/base/Clock.h"
#include "tools/member_server/MemberServer.h"
#include "tools/play/Steps.h"

#include <fmt/core.h>
#include <unistd.h>

#include <algorithm>
#include <fstream>
#include <iostream>

// Drivers unload modules before the leak report is written, which then cannot name them.
extern "C" __attribute__((visibility("default"))) int dlclose(void*) { return 0; }

static std::string Follow(App& app, const std::string& line) {
    PlayWords words(line.substr(0, line.find('#')));
    if (words.IsEmpty()) return "";
    std::string name = words.Word("a step");
    for (const PlayStep& step : PlayStep::All())
        if (step.name == name) {
            std::string answer = step.run(app, words);
            words.ExpectEnd();
            return answer;
        }
    throw PlayError("there is no step '" + name + "'; 'help' lists them all");
}

// A file ends with its first failed step; somebody who types may try again.
static bool FollowAll(App& app, std::istream& steps, const std::string& file) {
    bool typed = file == "-", good = true;
    int number = 0;
    for (std::string line; std::getline(steps, line);) {
        ++number;
        try {
            std::string answer = Follow(app, line);
            if (!answer.empty() || typed) fmt::print("{}\n", answer.empty() ? "ok" : answer);
        } catch (const std::exception& error) {
            fmt::print("{}:{}: {}\n    {}\n", typed ? "input" : file, number, line, error.what());
            good = false;
        }
        std::cout.flush();
        if (!good && !typed) return false;
    }
    return good;
}

int main(int count, char** words) {
    try {
        std::vector<std::string> arguments(words + 1, words + count);
        AppOptions options;
        options.headless = true;
        options.firstScene = "AppStart";
        options.Read(arguments);
        if (arguments.size() != 1)
            throw std::runtime_error("play FILE, or play - to type steps; with --data DIR, --seed N, --scene "
                                     "NAME, --link ADDRESS");
        std::ifstream file(arguments[0]);
        if (arguments[0] != "-" && !file) throw std::runtime_error("There is no file " + arguments[0]);

        bool ownData = options.data.empty();
        if (ownData)
            options.data = std::filesystem::temp_directory_path() / fmt::format("quorvel-{}", getpid());
        bool good;
        {
            std::optional<MemberServer> members;
            if (options.members.empty())
                options.members = members.emplace(MemberServer::Options{.now = Clock::UnixSeconds}).Url();
            App app(options);
            good = FollowAll(app, arguments[0] == "-" ? std::cin : file, arguments[0]);
        }
        if (ownData) std::filesystem::remove_all(options.data);
        return good ? 0 : 1;
    } catch (const std::exception& error) {
        fmt::print(stderr, "{}\n", error.what());
        return 2;
    }
}
