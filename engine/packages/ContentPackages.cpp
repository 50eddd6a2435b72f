#include "engine/packages/ContentPackages.h"

#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include "engine/base/Workers.h"
#include "engine/net/WebRequest.h"
#include "engine/store/Files.h"

#include <fmt/format.h>
#include <sodium.h>

#include <fstream>

namespace fs = std::filesystem;

namespace {

constexpr auto CatalogueName = "catalogue.json", ThereName = "there.json";

std::string Checksum(const fs::path& file) {
    crypto_hash_sha256_state state;
    crypto_hash_sha256_init(&state);
    std::ifstream stream(file, std::ios::binary);
    std::vector<char> part(1 << 16);
    while (stream.read(part.data(), std::streamsize(part.size())), stream.gcount() > 0)
        crypto_hash_sha256_update(&state, reinterpret_cast<unsigned char*>(part.data()),
                                  size_t(stream.gcount()));
    unsigned char sum[crypto_hash_sha256_BYTES];
    crypto_hash_sha256_final(&state, sum);
    std::string text;
    for (unsigned char byte : sum) text += fmt::format("{:02x}", byte);
    return text;
}

bool LeadsOutside(const fs::path& path) {
    return path.empty() || path.is_absolute() || *path.lexically_normal().begin() == "..";
}

} // namespace

void ContentPackages::Initialize() {
    folder = Files::DataFolder() / "Packages";
    fs::create_directories(folder / "Files");
    Resources::SetSecondFolder(folder / "Files");
    if (!fs::exists(folder / CatalogueName)) return;
    try {
        FromJson(Files::Read(folder / ThereName), there);
        Use(Files::Read(folder / CatalogueName));
    } catch (const std::exception& error) {
        Log::Warning("The catalogue of packages is fetched again: {}", error.what());
    }
}

// --- The catalogue ---

ContentPackages::Catalogue ContentPackages::Read(const std::string& text) {
    auto read = FromJson<Catalogue>(text);
    for (auto& [key, package] : read.packages)
        for (auto& [path, file] : package.files)
            if (LeadsOutside(path))
                throw std::runtime_error("A package names a file outside the folder of packages: " + path);
    return read;
}

void ContentPackages::Use(const std::string& text) {
    catalogue = Read(text);
    catalogueText = text;
}

Task<std::string> ContentPackages::FetchCatalogue() {
    const WebReply reply = co_await Send({.url = Address + CatalogueName});
    if (reply.outcome != WebOutcome::Success)
        throw std::runtime_error("The catalogue of packages cannot be fetched: " + reply.error);
    co_return reply.text;
}

Task<> ContentPackages::Open() {
    if (!catalogueText.empty()) co_return;
    newerText = co_await FetchCatalogue();
    co_await Update({CatalogueName});
}

Task<std::vector<std::string>> ContentPackages::FindUpdates() {
    newerText = co_await FetchCatalogue();
    std::vector<std::string> changed;
    if (newerText != catalogueText) changed.emplace_back(CatalogueName);
    co_return changed;
}

Task<> ContentPackages::Update(std::vector<std::string> catalogues) {
    if (catalogues.empty()) co_return;
    Use(newerText);
    Files::Write(folder / CatalogueName, catalogueText);
    RemoveUnlisted();
}

void ContentPackages::RemoveUnlisted() {
    std::set<std::string> listed;
    for (auto& [key, package] : catalogue.packages)
        for (auto& [path, file] : package.files) listed.insert(path);
    for (auto& [path, checksum] : std::map(there)) {
        if (listed.contains(path)) continue;
        std::error_code ignored; // it may be gone already
        fs::remove(folder / "Files" / path, ignored);
        there.erase(path);
    }
    Files::Write(folder / ThereName, ToJson(there));
    Resources::FilesChanged();
}

// --- On the device ---

void ContentPackages::Gather(const std::string& key, FilesByPath& files, std::set<std::string>& seen) const {
    if (!seen.insert(key).second) return;
    auto package = catalogue.packages.find(key);
    if (package == catalogue.packages.end()) throw std::runtime_error("There is no package '" + key + "'");
    files.insert(package->second.files.begin(), package->second.files.end());
    for (auto& needed : package->second.needs) Gather(needed, files, seen);
}

ContentPackages::FilesByPath ContentPackages::Missing(const std::string& key) const {
    FilesByPath files;
    for (auto& [name, package] : catalogue.packages)
        if (auto single = package.files.find(key); single != package.files.end()) files.insert(*single);
    if (std::set<std::string> seen; files.empty()) Gather(key, files, seen);
    std::erase_if(files, [this](auto& file) {
        auto found = there.find(file.first);
        return found != there.end() && found->second == file.second.checksum &&
               fs::exists(folder / "Files" / file.first);
    });
    return files;
}

int64_t ContentPackages::BytesToFetch(const std::string& key) const {
    int64_t bytes = 0;
    for (auto& [path, file] : Missing(key)) bytes += file.bytes;
    return bytes;
}

bool ContentPackages::IsComplete(const std::string& key) const {
    try {
        return Missing(key).empty();
    } catch (const std::runtime_error&) { return false; }
}

// --- Downloads ---

Task<> ContentPackages::Download(std::string key, std::function<void(double)> progress,
                                 CancellationToken token) {
    const double all = double(std::max<int64_t>(BytesToFetch(key), 1));
    double before = 0;
    for (auto& [path, file] : Missing(key)) {
        const double bytes = double(file.bytes);
        co_await FetchFile(
            path, file,
            [&](double share) {
                if (progress) progress((before + share * bytes) / all);
            },
            token);
        before += bytes;
    }
}

// A file is only put in place if it's complete and matches the catalogue.
Task<> ContentPackages::FetchFile(std::string path, File file, std::function<void(double)> progress,
                                  CancellationToken token) {
    static int begun = 0;
    const fs::path place = folder / "Files" / path, fresh = folder / fmt::format("Download {}", ++begun);
    const WebReply reply = co_await Send({.url = Address + file.checksum,
                                          .largestReply = file.bytes,
                                          .file = fresh,
                                          .progress = progress,
                                          .token = token});
    if (reply.outcome != WebOutcome::Success) throw std::runtime_error(path + ": " + reply.error);
    auto checksum = Workers::Do([fresh] { return Checksum(fresh); });
    co_await Until([&] { return Workers::IsDone(checksum); });
    if (checksum.get() != file.checksum) {
        fs::remove(fresh);
        throw std::runtime_error(path + " arrived damaged");
    }
    fs::create_directories(place.parent_path());
    fs::rename(fresh, place);
    there[path] = file.checksum;
    Files::Write(folder / ThereName, ToJson(there));
    Resources::FilesChanged();
}

Task<bool> ContentPackages::Fetch(std::string key) {
    try {
        co_await Open();
        co_await Download(key);
        co_return true;
    } catch (const std::runtime_error& error) {
        Log::Warning("'{}' cannot be loaded: {}", key, error.what());
        co_return false;
    }
}
