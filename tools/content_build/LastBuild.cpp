#include "tools/content_build/LastBuild.h"
#include <algorithm>
#include <fstream>
#include <nlohmann/json.hpp>

namespace fs = std::filesystem;

static std::string SourceOf(const Job& job) { return job.source.string() + job.text; }

static bool AreUnchanged(const Inputs& inputs) {
    return std::ranges::all_of(inputs, [](auto& input) {
        std::error_code isMissing;
        return fs::last_write_time(input.first, isMissing).time_since_epoch().count() == input.second;
    });
}

LastBuild::LastBuild(const fs::path& productFolder, const Inputs& programFiles)
    : products(productFolder), program(programFiles) {
    try {
        auto last = nlohmann::json::parse(std::ifstream(File()));
        last.at("products").get_to(made);
        isSameProgram = last.at("program") == nlohmann::json(program);
    } catch (const nlohmann::json::exception&) {
    } // missing, truncated or from an older version: everything is rebuilt
}

void LastBuild::Save() const {
    std::ofstream(File()) << nlohmann::json{{"program", program}, {"products", made}};
}

bool LastBuild::IsUpToDate(const Job& job) const {
    const auto last = made.find(NameOf(job));
    if (!isSameProgram || last == made.end()) return false;
    const auto& [source, inputs] = last->second;
    return source == SourceOf(job) && AreUnchanged(inputs) && fs::exists(job.product);
}

void LastBuild::Add(const Job& job) { made[NameOf(job)] = {SourceOf(job), job.inputs}; }

void LastBuild::Forget(const Job& job) { made.erase(NameOf(job)); }

size_t LastBuild::RemoveOthers(const std::map<std::string, Job>& jobs) {
    return std::erase_if(made, [&](auto& entry) {
        const fs::path product = (products / entry.first).lexically_normal();
        if (jobs.contains(product)) return false;
        const bool isOutside = product.lexically_relative(products).string().starts_with("..");
        if (isOutside) return true; // forgets the file, but never deletes anything outside the folder

        // Removes the product, then the folders around it, up to the first one that contains something else.
        std::error_code ignoredError;
        fs::path path = product;
        while (path != products && fs::remove(path, ignoredError)) path = path.parent_path();
        return true;
    });
}

fs::path LastBuild::File() const { return products.string() + ".made"; }

std::string LastBuild::NameOf(const Job& job) const { return job.product.lexically_relative(products); }
