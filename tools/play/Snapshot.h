// Snapshot: what a page shows and plays at some moment, as lines of text for comparison.
#pragma once

#include <string>
#include <vector>

struct Snapshot {
    // Includes texts, buttons with their boxes, and the music. Ignores positions in lists, which may have
    // been scrolled.
    static Snapshot Take();

    // Lists what only one of them has, or returns "" if they're equal.
    static std::string Differences(const Snapshot& before, const Snapshot& after);
    bool operator==(const Snapshot&) const = default;

    std::vector<std::string> lines;
};
