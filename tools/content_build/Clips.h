// Clips: knows which sounds the finished content will have. Most are generated from lines in voice tables.
#pragma once

#include "tools/content_build/Job.h"

#include <filesystem>
#include <set>
#include <string>
#include <utility>

class Clips {
public:
    Clips(Job& reader, std::filesystem::path sources) : job(reader), content(std::move(sources)) {}

    bool Has(const std::string& path); // a resource path, "Sounds/Words/VO_cat_1"

private:
    Job& job;
    const std::filesystem::path content;
    std::set<std::string> known; // the folders searched so far, and the clips in them
};
