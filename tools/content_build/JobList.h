// JobList: everything to build from the files in some folders.
#pragma once

#include "tools/content_build/Job.h"
#include <filesystem>
#include <map>
#include <string>
#include <vector>

struct SourceKind;

class JobList {
public:
    // Calls `fault` for each file with broken texts, and continues with the next file unless it throws.
    JobList(const std::vector<std::filesystem::path>& folders, const std::filesystem::path& products,
            void (*fault)(const Broken&));

    std::map<std::string, Job> jobs; // by product

private:
    void (*const tell)(const Broken&);
    std::map<std::string, Job> fromTexts;

    void AddFolder(const std::filesystem::path& sources, const std::filesystem::path& products);
    void AddTexts(Job job, const SourceKind& kind, const std::filesystem::path& products);
    static void Add(std::map<std::string, Job>& to, const Job& job);
};
