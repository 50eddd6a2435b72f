#include "tools/content_build/Run.h"
#include <fmt/format.h>
#include <spawn.h>
#include <stdexcept>
#include <sys/wait.h>
#include <unistd.h>

void Run(std::vector<std::string> command) {
    std::vector<char*> arguments;
    for (auto& argument : command) arguments.push_back(argument.data());
    arguments.push_back(nullptr);
    pid_t process;
    int status = posix_spawnp(&process, arguments[0], nullptr, nullptr, arguments.data(), environ);
    if (status == 0) waitpid(process, &status, 0);
    if (status != 0) throw std::runtime_error(fmt::format("{} failed", fmt::join(command, " ")));
}
