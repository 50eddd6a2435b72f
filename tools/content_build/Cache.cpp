#include "tools/content_build/Cache.h"
#include "engine/base/Text.h"
#include <algorithm>
#include <chrono>
#include <fmt/format.h>
#include <fstream>
#include <glib.h>
#include <ranges>
#include <set>
#include <unistd.h>

namespace fs = std::filesystem;

static std::string Digest(std::string_view text) {
    char* digest = g_compute_checksum_for_data(G_CHECKSUM_SHA256,
                                               reinterpret_cast<const guchar*>(text.data()), text.size());
    std::string copy = digest;
    g_free(digest);
    return copy;
}

static std::string Content(const fs::path& file) {
    if (!fs::exists(file)) return {};
    if (!fs::is_directory(file)) return Job().Read(file);
    std::set<std::string> names;
    for (auto& entry : fs::directory_iterator(file)) names.insert(entry.path().filename());
    return fmt::format("{}", fmt::join(names, "\n"));
}

// A path relative to the checkout, so that each checkout uses its own files, such as its palette.
static std::string NameInCheckout(const fs::path& file) { return fs::proximate(file).string(); }

static std::string Contents(const Inputs& inputs) {
    std::set<std::string> contents; // sorted, so the order doesn't depend on how paths were written
    for (auto& [file, time] : inputs)
        contents.insert(NameInCheckout(file) + '\n' + Digest(Content(file)) + '\n');
    return fmt::format("{}", fmt::join(contents, ""));
}

// Changing a comment shouldn't invalidate the cache.
static std::string WithoutComments(std::string_view source) {
    std::string code;
    for (auto line : Split(source, '\n'))
        if (!Trim(line).starts_with("//")) (code += line) += '\n';
    return code;
}

Cache::Cache(const Inputs& programFiles) : folder(fs::path(g_get_user_cache_dir()) / "quorvel-content") {
    for (auto& [file, time] : programFiles) program[fs::path(file).stem()] += WithoutComments(Content(file));
    for (auto& [ending, parts] :
         std::map<std::string, std::vector<std::string>>{{".ogg", {"Recording", "Tune"}},
                                                         {".png", {"Picture"}},
                                                         {".mp4", {"Film"}},
                                                         {".figure", {"Figure"}}})
        makers[ending] = Digest(WithIncluded(parts));
    makers[""] = Digest(fmt::format("{}", fmt::join(std::views::values(program), "")));
    std::error_code isUnusable; // if set, everything is built from scratch
    fs::create_directories(folder, isUnusable);
    const auto old = fs::file_time_type::clock::now() - std::chrono::days(14);
    for (auto& entry : fs::directory_iterator(folder, isUnusable))
        if (entry.last_write_time(isUnusable) < old) fs::remove(entry, isUnusable);
}

std::string Cache::WithIncluded(std::vector<std::string> parts) const {
    std::string text;
    for (size_t i = 0; i < parts.size(); ++i) {
        auto part = program.find(parts[i]);
        if (part == program.end()) continue;
        text += part->second;
        for (auto& [name, content] : program)
            if (part->second.find('/' + name + ".h\"") != std::string::npos &&
                std::ranges::find(parts, name) == parts.end())
                parts.push_back(name);
    }
    return text;
}

fs::path Cache::ListOf(const Job& job) const {
    auto maker = makers.find(job.source.extension());
    if (maker == makers.end()) maker = makers.find(job.product.extension());
    const std::string& by = (maker == makers.end() ? makers.find("") : maker)->second;
    return folder /
           Digest(by + job.source.string() + '\n' + job.product.filename().string() + '\n' + job.text);
}

fs::path Cache::ProductOf(const Job& job) const {
    return folder / Digest(ListOf(job).string() + '\n' + Contents(job.inputs));
}

bool Cache::Take(Job& job) const {
    Job found = job;
    std::ifstream list(ListOf(job));
    if (!list) return false;
    for (std::string file; std::getline(list, file);) found.DependOn(file);
    std::error_code isMissing;
    const fs::path product = ProductOf(found);
    if (!fs::copy_file(product, job.product, fs::copy_options::overwrite_existing, isMissing)) return false;
    for (auto& used : {product, ListOf(job)})
        fs::last_write_time(used, fs::file_time_type::clock::now(), isMissing);
    job.inputs = found.inputs;
    return true;
}

void Cache::Keep(const Job& job) const {
    // Other builds may be reading the cache, so each file has to appear all at once.
    auto put = [](const fs::path& place, auto write) {
        std::error_code isUnusable;
        const fs::path half = place.string() + '.' + std::to_string(getpid());
        write(half, isUnusable);
        if (!isUnusable) fs::rename(half, place, isUnusable);
    };
    put(ProductOf(job), [&](auto& half, std::error_code& error) { fs::copy_file(job.product, half, error); });
    put(ListOf(job), [&](auto& half, std::error_code&) {
        std::ofstream list(half);
        for (auto& [file, time] : job.inputs) list << NameInCheckout(file) << '\n';
    });
}
