// ContentCheck: reads all documents and style sheets that people write as the app does, and tells with file
// and line what the app would pass over: misspelt attributes and values, assets that aren't there, and moves
// that documents or code ask for and no figure has.
#pragma once

#include <filesystem>
#include <vector>

class ContentCheck {
public:
    // The products are what the content build has made of the sources. Folders of code may stand among the
    // sources, too. Returns whether all is whole.
    static bool Read(const std::filesystem::path& products,
                     const std::vector<std::filesystem::path>& sources);
};
