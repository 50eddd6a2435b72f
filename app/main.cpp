#include "app/shell/App.h"
#include "engine/base/Log.h"
#include "engine/draw/Window.h"
#include "engine/store/LogFile.h"

#include <iostream>

static void Run(const AppOptions& options) {
    if (App::IsOpen(options)) {
        std::cout << "Quorvel is open already: its window has come forward\n";
        return;
    }
    Log::echo = !options.IsRelease(); // a family reads in the window all that it can do something about
    LogFile::Begin(options.DataFolder() / "Log.txt");
    App(options).Run();
}

int main(int count, char** words) {
    AppOptions options;
    try {
        std::vector<std::string> arguments(words + 1, words + count);
        options.Read(arguments);
        if (!arguments.empty()) throw std::runtime_error("Quorvel does not know " + arguments.front());
    } catch (const std::exception& error) {
        std::cerr << error.what() << '\n';
        return 1;
    }
    try {
        Run(options);
    } catch (const std::exception& error) {
        std::cerr << error.what() << '\n';
        Window::ShowError("Quorvel cannot open", error.what()); // who starts it from a menu sees no terminal
        return 1;
    }
}
