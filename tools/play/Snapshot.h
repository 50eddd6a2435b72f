// Snapshot: what a page shows and plays, in lines that can be compared with another time.
#pragma once

#include <string>
#include <vector>

struct Snapshot {
    // Texts, buttons and their boxes, and the music. Where something lies in a list doesn't count: it may
    // have been scrolled.
    static Snapshot Take();

    // What one has that the other lacks; "" if both are alike.
    static std::string Differences(const Snapshot& before, const Snapshot& after);
    bool operator==(const Snapshot&) const = default;

    std::vector<std::string> lines;
};
