// Album: pictures of what a player sees, if whoever plays wants them.
#pragma once

#include "engine/draw/Display.h"
#include "tools/play/Steps.h"

#include <fmt/format.h>

class Album {
public:
    // The last word of a step, such as /tmp/ant, is what the names of its pictures begin with.
    explicit Album(PlayWords& words) : path(words.IsEmpty() ? "" : words.Word("where pictures go")) {}

    // As /tmp/ant-NAME.png.
    void Keep(const std::string& name) const {
        if (!path.empty()) Display::SavePicture(PathOf(name) + ".png");
    }
    // As /tmp/ant-01.png and so on.
    void Keep() { Keep(fmt::format("{:02}", ++count)); }
    // The picture's name as a word for a step that keeps pictures of its own.
    std::string Word(const std::string& name) const {
        return path.empty() ? "" : fmt::format(" \"{}\"", PathOf(name));
    }

private:
    std::string PathOf(const std::string& name) const { return path + '-' + name; }

    std::string path;
    int count = 0;
};
