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
    explicit Cache(const Inputs& programFiles); // a product also depends on the code that makes it

    bool Restore(Job& job) const; // copies the product if it's cached, and returns whether it was
    void Store(const Job& job) const;

private:
    // In the cache: the list of files that the product was last built from, and the product itself.
    std::filesystem::path InputListOf(const Job& job) const;
    std::filesystem::path CachedProductOf(const Job& job) const;

    // The source text of some program files, named without their extension, and of everything they include.
    std::string CodeOf(std::vector<std::string> names) const;
    const std::string& CodeDigestFor(const Job& job) const;

    std::filesystem::path folder;
    std::map<std::string, std::string> program; // source text by file name, without the extension
    // Digests of the code behind each kind of product, by source or product extension, so that changing the
    // voice code doesn't invalidate pictures. "" is all code, for any other kind.
    std::map<std::string, std::string> codeDigests;
};
