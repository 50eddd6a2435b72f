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

    int ends[2];
    if (pipe2(ends, O_CLOEXEC) < 0) throw std::runtime_error("no pipe can be opened");
    std::unique_ptr<FILE, int (*)(FILE*)> input(fdopen(ends[1], "w"), fclose);
    posix_spawn_file_actions_t actions;
    posix_spawn_file_actions_init(&actions);
    posix_spawn_file_actions_adddup2(&actions, ends[0], STDIN_FILENO);
    pid_t process;
    int status = posix_spawnp(&process, arguments[0], &actions, nullptr, arguments.data(), environ);
    posix_spawn_file_actions_destroy(&actions);
    close(ends[0]);
    if (status == 0) {
        std::exception_ptr error;
        try {
            if (feed) feed(input.get());
        } catch (...) { error = std::current_exception(); }
        input.reset();
        waitpid(process, &status, 0);
        if (error) std::rethrow_exception(error);
    }
    if (status != 0) throw std::runtime_error(fmt::format("{} failed", fmt::join(command, " ")));
}
