// LastBuild: what has been made already, and from which files. Products are named by their place in the
// folder, so that a copy of the folder never touches what lies in the original.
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
    // Removes the products that no job makes any more, and returns how many.
    size_t RemoveOthers(const std::map<std::string, Job>& jobs);

private:
    const std::filesystem::path products;
    const Inputs& program;
    std::map<std::string, std::pair<std::string, Inputs>> made; // each product's SourceOf and inputs
    bool isSameProgram = false;                                 // another may make other things

    std::filesystem::path File() const;
    std::string NameOf(const Job& job) const;
};
