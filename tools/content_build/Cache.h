// Cache: products built by any checkout on this machine, in the user's cache folder. Generating speech and
// pictures takes minutes, so a fresh checkout copies what another has built from the same files.
#pragma once

#include "tools/content_build/Job.h"
#include <filesystem>
#include <map>
#include <string>
#include <vector>

class Cache {
public:
    explicit Cache(const Inputs& program); // takes the program's own files, which affect its output

    bool Take(Job& job) const; // copies the product if it's cached, and returns whether it was
    void Keep(const Job& job) const;

private:
    std::filesystem::path ListOf(const Job& job) const; // the files it was last built from
    std::filesystem::path ProductOf(const Job& job) const;

    // The source text of some program parts, with everything they include.
    std::string WithIncluded(std::vector<std::string> parts) const;

    std::filesystem::path folder;
    std::map<std::string, std::string> program; // source text by file name, without the extension
    // Digests of the code behind each kind of product, by source or product extension, so that changing the
    // voice code doesn't invalidate pictures.
    std::map<std::string, std::string> makers;
};
