#include "tools/content_build/Run.h"
#include <exception>
#include <fcntl.h>
#include <fmt/format.h>
#include <memory>
#include <spawn.h>
#include <stdexcept>
#include <sys/wait.h>
#include <unistd.h>

void Run(std::vector<std::string> command, const std::function<void(FILE*)>& feed) {
    std::vector<char*> arguments;
    for (auto& argument : command) arguments.push_back(argument.data());
    arguments.push_back(nullptr);

    int pipeEnds[2];
    if (pipe2(pipeEnds, O_CLOEXEC) < 0) throw std::runtime_error("no pipe can be opened");
    const auto [readEnd, writeEnd] = pipeEnds;
    std::unique_ptr<FILE, int (*)(FILE*)> input(fdopen(writeEnd, "w"), fclose);
    posix_spawn_file_actions_t actions;
    posix_spawn_file_actions_init(&actions);
    posix_spawn_file_actions_adddup2(&actions, readEnd, STDIN_FILENO);
    pid_t process;
    int status = posix_spawnp(&process, arguments[0], &actions, nullptr, arguments.data(), environ);
    posix_spawn_file_actions_destroy(&actions);
    close(readEnd);
    if (status == 0) {
        std::exception_ptr error; // thrown only after the program has exited
        try {
            if (feed) feed(input.get());
        } catch (...) { error = std::current_exception(); }
        input.reset(); // the program exits at the end of its input
        waitpid(process, &status, 0);
        if (error) std::rethrow_exception(error);
    }
    if (status != 0) throw std::runtime_error(fmt::format("{} failed", fmt::join(command, " ")));
}
