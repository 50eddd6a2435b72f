// Album: saves screenshots for a step, if the step asks for them.
#pragma once

#include "engine/draw/Display.h"
#include "tools/play/Steps.h"

#include <fmt/format.h>

class Album {
public:
    // The step's last word, such as /tmp/ant, is the prefix for its picture files.
    explicit Album(PlayWords& words) : path(words.IsEmpty() ? "" : words.Word("where pictures go")) {}

    // Saves /tmp/ant-NAME.png.
    void Keep(const std::string& name) const {
        if (!path.empty()) Display::SavePicture(PathOf(name) + ".png");
    }
    // Saves /tmp/ant-01.png and so on.
    void Keep() { Keep(fmt::format("{:02}", ++count)); }
    // The picture's name, to be passed to another step that saves pictures.
    std::string Argument(const std::string& name) const {
        return path.empty() ? "" : fmt::format(" \"{}\"", PathOf(name));
    }

private:
    std::string PathOf(const std::string& name) const { return path + '-' + name; }

    std::string path;
    int count = 0;
};
