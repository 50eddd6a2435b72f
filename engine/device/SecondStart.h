// SecondStart: one app at a time on the same data, since two would overwrite what the other has kept. Whoever
// starts it again gets the window that is open.
#pragma once

#include <filesystem>
#include <string>

class SecondStart {
public:
    // Whether an app is open on the data in this folder. Then its window has come forward and follows the
    // link, if there is one. Otherwise this app is the one from now on, however it ends.
    static bool IsHandedOver(const std::filesystem::path& dataFolder, const std::string& link);
};
