// SingleInstance: only one app at a time on the same data, since two would overwrite each other's saves.
// Starting it again brings up the window that's already open.
#pragma once

#include <filesystem>
#include <string>

class SingleInstance {
public:
    // Whether an app already has this data folder open. If so, its window has come to the front and opens the
    // link, if any. If not, this app keeps the folder until it ends, however that happens.
    static bool HandOverOrLock(const std::filesystem::path& dataFolder, const std::string& link);
};
