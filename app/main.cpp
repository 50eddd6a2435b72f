#include "app/shell/App.h"
#include "engine/base/Log.h"
#include "engine/base/MainLoop.h"
#include "engine/store/LogFile.h"

#include <iostream>

int main(int count, char** words) {
    try {
        AppOptions options;
        std::vector<std::string> arguments(words + 1, words + count);
        options.Read(arguments);
        if (!arguments.empty()) throw std::runtime_error("Quorvel does not know " + arguments.front());
        if (App::IsOpen(options)) {
            std::cout << "Quorvel is open already: its window has come forward\n";
            return 0;
        }
        Log::echo = !options.IsRelease(); // a family reads in the window all that it can do something about
        LogFile::Begin(options.DataFolder() / "Log.txt");
        App app(options);
        MainLoop::Run();
    } catch (const std::exception& error) {
        std::cerr << error.what() << '\n';
        return 1;
    }
}
