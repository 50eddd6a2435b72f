// Cache: what any checkout on this machine has made, in the user's cache folder. Speaking and drawing take
// minutes; a fresh checkout copies what another has made from the same files.
#pragma once

#include "tools/content_build/Job.h"
#include <filesystem>
#include <map>
#include <string>
#include <vector>

class Cache {
public:
    explicit Cache(const Inputs& program); // another program may make other things

    bool Take(Job& job) const; // whether the product is made now
    void Keep(const Job& job) const;

private:
    std::filesystem::path ListOf(const Job& job) const; // the files that it was made from the last time
    std::filesystem::path ProductOf(const Job& job) const;

    // The text of parts of the program and of all that they include.
    std::string WithIncluded(std::vector<std::string> parts) const;

    std::filesystem::path folder;
    std::map<std::string, std::string> program; // the text of its files, by their names without an ending
    // What makes a kind of product, as a digest by its source's ending or its own: another voice draws no
    // other pictures.
    std::map<std::string, std::string> makers;
};
