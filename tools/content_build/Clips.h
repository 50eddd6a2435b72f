// Clips: which sounds there will be. Most of them are lines in tables of voices.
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
    std::set<std::string> found; // in the folders that were asked for, and these folders
};
