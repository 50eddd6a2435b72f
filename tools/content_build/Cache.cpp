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

// A file's content, or the names of all files in a folder.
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
    for (auto line : Split(source, '\n')) {
        if (Trim(line).starts_with("//")) continue;
        code += line;
        code += '\n';
    }
    return code;
}

Cache::Cache(const Inputs& programFiles) : folder(fs::path(g_get_user_cache_dir()) / "quorvel-content") {
    for (auto& [file, time] : programFiles) program[fs::path(file).stem()] += WithoutComments(Content(file));
    // What has been cached is only valid for the code that made it.
    codeDigests[".ogg"] = Digest(CodeOf({"Recording", "Tune"}));
    codeDigests[".png"] = Digest(CodeOf({"Picture"}));
    codeDigests[".mp4"] = Digest(CodeOf({"Film"}));
    codeDigests[".figure"] = Digest(CodeOf({"Figure"}));
    codeDigests[""] = Digest(fmt::format("{}", fmt::join(std::views::values(program), "")));

    std::error_code ignoredError; // without a usable folder, everything is built from scratch
    fs::create_directories(folder, ignoredError);
    const auto expiry = fs::file_time_type::clock::now() - std::chrono::days(14);
    for (auto& entry : fs::directory_iterator(folder, ignoredError))
        if (entry.last_write_time(ignoredError) < expiry) fs::remove(entry, ignoredError);
}

std::string Cache::CodeOf(std::vector<std::string> names) const {
    std::string text;
    for (size_t i = 0; i < names.size(); ++i) { // `names` grows while included files are added
        const auto file = program.find(names[i]);
        if (file == program.end()) continue;
        const std::string& code = file->second;
        text += code;
        for (auto& [other, otherCode] : program) {
            const bool isIncluded = code.find('/' + other + ".h\"") != std::string::npos;
            if (isIncluded && std::ranges::find(names, other) == names.end()) names.push_back(other);
        }
    }
    return text;
}

const std::string& Cache::CodeDigestFor(const Job& job) const {
    for (const fs::path& extension : {job.source.extension(), job.product.extension()})
        if (const auto digest = codeDigests.find(extension); digest != codeDigests.end())
            return digest->second;
    return codeDigests.at("");
}

fs::path Cache::InputListOf(const Job& job) const {
    return folder / Digest(CodeDigestFor(job) + job.source.string() + '\n' + job.product.filename().string() +
                           '\n' + job.text);
}

fs::path Cache::CachedProductOf(const Job& job) const {
    return folder / Digest(InputListOf(job).string() + '\n' + Contents(job.inputs));
}

bool Cache::Restore(Job& job) const {
    const fs::path inputList = InputListOf(job);
    std::ifstream list(inputList);
    if (!list) return false;
    // The cached product is named after the content of the files that it was made from.
    Job cached = job;
    for (std::string file; std::getline(list, file);) cached.DependOn(file);
    std::error_code isMissing;
    const fs::path product = CachedProductOf(cached);
    if (!fs::copy_file(product, job.product, fs::copy_options::overwrite_existing, isMissing)) return false;
    // Marks both files as used, or they'd be removed from the cache after two weeks.
    for (auto& used : {product, inputList})
        fs::last_write_time(used, fs::file_time_type::clock::now(), isMissing);
    job.inputs = cached.inputs;
    return true;
}

void Cache::Store(const Job& job) const {
    // Other builds may be reading the cache, so each file has to appear all at once.
    auto writeAtOnce = [](const fs::path& file, auto write) {
        std::error_code error;
        const fs::path unfinished = file.string() + '.' + std::to_string(getpid());
        write(unfinished, error);
        if (!error) fs::rename(unfinished, file, error);
    };
    writeAtOnce(CachedProductOf(job), [&](const fs::path& file, std::error_code& error) {
        fs::copy_file(job.product, file, error);
    });
    // If this list gets cut off, Restore finds no product for it, and the product is simply built again.
    writeAtOnce(InputListOf(job), [&](const fs::path& file, std::error_code&) {
        std::ofstream list(file);
        for (auto& [input, time] : job.inputs) list << NameInCheckout(input) << '\n';
    });
}
