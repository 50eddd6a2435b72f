#include "app/shell/App.h"
#include "engine/base/Log.h"
#include "engine/draw/Window.h"
#include "engine/store/LogFile.h"

#include <iostream>

static void Run(const AppOptions& options) {
    if (App::HandOverToOpenApp(options)) {
        std::cout << "Quorvel is already open, so its window was brought to the front\n";
        return;
    }
    Log::echo = !options.IsRelease(); // the app itself tells families about problems they can solve
    LogFile::Begin(options.DataFolder() / "Log.txt");
    App(options).Run();
}

int main(int count, char** words) {
    AppOptions options;
    try {
        std::vector<std::string> arguments(words + 1, words + count);
        options.Read(arguments);
        if (!arguments.empty()) throw std::runtime_error("There is no option " + arguments.front());
    } catch (const std::exception& error) {
        std::cerr << error.what() << '\n';
        return 1;
    }
    try {
        Run(options);
    } catch (const std::exception& error) {
        std::cerr << error.what() << '\n';
        Window::ShowError("Quorvel cannot open", error.what()); // in case there's no terminal
        return 1;
    }
}
