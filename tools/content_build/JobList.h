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
    // Calls `onError` for each file with broken texts. Unless `onError` throws, continues with the next file.
    JobList(const std::vector<std::filesystem::path>& folders, const std::filesystem::path& products,
            void (*onError)(const Broken&));

    std::map<std::string, Job> jobs; // by product

private:
    void (*const reportError)(const Broken&);
    std::map<std::string, Job> textJobs; // for single texts of a source; also by product

    void AddFolder(const std::filesystem::path& sources, const std::filesystem::path& products);
    void AddTexts(Job job, const SourceKind& kind, const std::filesystem::path& products);
    // Throws if a different source already makes the same product.
    static void Add(std::map<std::string, Job>& jobsByProduct, const Job& job);
};
