// ContentCheck: loads all documents and style sheets the way the app does, and reports everything the app
// would ignore, with file and line: misspelled attributes and values, missing assets, and moves that no
// figure has.
#pragma once

#include <filesystem>
#include <vector>

class ContentCheck {
public:
    // `products` is the output of the content build, and `sources` its input, which can include folders of
    // code. Returns whether everything is fine.
    static bool Read(const std::filesystem::path& products,
                     const std::vector<std::filesystem::path>& sources);
};
