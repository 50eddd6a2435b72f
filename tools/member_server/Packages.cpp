#include "tools/member_server/Packages.h"

#include <fstream>
#include <iterator>
#include <nlohmann/json.hpp>
#include <sodium.h>

namespace fs = std::filesystem;
using Json = nlohmann::json;

namespace {

std::string Text(const fs::path& file) {
    std::ifstream stream(file, std::ios::binary);
    return std::string(std::istreambuf_iterator<char>(stream), {});
}

std::string Checksum(const std::string& text) {
    unsigned char sum[crypto_hash_sha256_BYTES];
    crypto_hash_sha256(sum, reinterpret_cast<const unsigned char*>(text.data()), text.size());
    char hex[sizeof sum * 2 + 1];
    return sodium_bin2hex(hex, sizeof hex, sum, sizeof sum);
}

Json Describe(const fs::path& folder) {
    Json package = {{"needs", Json::array()}, {"files", Json::object()}};
    std::ifstream needs(folder / "needs.txt");
    for (std::string line; std::getline(needs, line);) package["needs"].push_back(line);
    for (const auto& entry : fs::recursive_directory_iterator(folder)) {
        const std::string path = entry.path().lexically_relative(folder).generic_string();
        if (!entry.is_regular_file() || path == "needs.txt") continue;
        const std::string text = Text(entry.path());
        package["files"][path] = {{"bytes", text.size()}, {"checksum", Checksum(text)}};
    }
    return package;
}

} // namespace

std::optional<std::string> Packages::Read(const fs::path& folder, const std::string& name) {
    if (folder.empty()) return std::nullopt;
    if (name == "catalogue.json") {
        Json packages = Json::object();
        for (const auto& entry : fs::directory_iterator(folder))
            if (entry.is_directory()) packages[entry.path().filename()] = Describe(entry.path());
        return Json{{"packages", packages}}.dump();
    }
    for (const auto& entry : fs::recursive_directory_iterator(folder)) {
        if (!entry.is_regular_file()) continue;
        std::string text = Text(entry.path());
        if (Checksum(text) == name) return text;
    }
    return std::nullopt;
}
