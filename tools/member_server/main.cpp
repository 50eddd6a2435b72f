#include "tools/member_server/MemberServer.h"

#include <csignal>
#include <cstdlib>
#include <fstream>
#include <iostream>

int main(int count, char** arguments) {
    std::ofstream logFile;
    MemberServer::Options options;
    options.port = 8700;
    options.log = &std::cout;
    for (int i = 1; i < count; i += 2) {
        const std::string name = arguments[i];
        const std::string value = i + 1 < count ? arguments[i + 1] : "";
        if (name == "--port" && !value.empty()) {
            options.port = std::atoi(value.c_str());
        } else if (name == "--data" && !value.empty()) {
            options.data = value;
        } else if (name == "--packages" && !value.empty()) {
            options.packages = value;
        } else if (name == "--films" && !value.empty()) {
            options.films = value;
        } else if (name == "--content" && !value.empty()) {
            options.content = value;
        } else if (name == "--log" && !value.empty()) {
            logFile.open(value, std::ios::app);
            options.log = &logFile;
        } else {
            std::cerr << "member_server [--port NUMBER] [--data FILE] [--packages FOLDER] [--films FOLDER] "
                         "[--content FOLDER] [--log FILE]\n";
            return 2;
        }
    }

    // The server's threads inherit this mask, so only the main thread receives the signals.
    sigset_t ends;
    sigemptyset(&ends);
    sigaddset(&ends, SIGINT);
    sigaddset(&ends, SIGTERM);
    pthread_sigmask(SIG_BLOCK, &ends, nullptr);
    bool hasReportedWait = false;
    while (true) {
        try {
            const MemberServer server(options);
            std::cout << "The member server answers at " << server.Url() << std::endl;
            int signal = 0;
            sigwait(&ends, &signal);
            return 0;
        } catch (const MemberServer::PortTaken& taken) {
            // Another app's server is using the port, and may end soon, so this tries again every second.
            if (!hasReportedWait) std::cerr << taken.what() << " yet\n"; // "Cannot listen on port 8700 yet"
            hasReportedWait = true;
            constexpr timespec second{.tv_sec = 1};
            if (sigtimedwait(&ends, nullptr, &second) > 0) return 0; // somebody has stopped this program
        } catch (const std::exception& error) {
            std::cerr << error.what() << '\n';
            return 1;
        }
    }
}
