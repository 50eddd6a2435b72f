// LastBuild: remembers what has been built, and from which files. Product paths are relative to the folder,
// so that building in a copy of it never touches the original.
#pragma once

#include "tools/content_build/Job.h"
#include <filesystem>
#include <map>
#include <string>
#include <utility>

class LastBuild {
public:
    LastBuild(const std::filesystem::path& productFolder, const Inputs& programFiles);
    void Save() const;

    bool IsUpToDate(const Job& job) const;
    void Add(const Job& job);
    void Forget(const Job& job);
    // Removes products that no job makes anymore, and returns how many there were.
    size_t RemoveOthers(const std::map<std::string, Job>& jobs);

private:
    const std::filesystem::path products;
    const Inputs& program;
    std::map<std::string, std::pair<std::string, Inputs>> made; // each product's SourceOf and inputs
    bool isSameProgram = false;                                 // if not, everything is rebuilt

    std::filesystem::path File() const;
    std::string NameOf(const Job& job) const;
};
