#include "engine/store/Preferences.h"

#include "engine/base/Log.h"
#include "engine/base/Singletons.h"
#include "engine/store/SavedFile.h"

#include <filesystem>
#include <map>
#include <system_error>

namespace fs = std::filesystem;

namespace {

using Values = std::map<std::string, JsonValue>;

// Finds the comma or brace that ends the value at `begin`: the first outside any string, list or record.
size_t FindValueEnd(const std::string& text, size_t begin) {
    bool isInText = false;
    int depth = 0;
    for (size_t i = begin; i < text.size(); ++i) {
        const char letter = text[i];
        if (isInText) {
            if (letter == '"') isInText = false;
            if (letter == '\\') ++i; // the next letter is escaped, and may be a quote
            continue;
        }
        const bool isAfterValue = depth == 0 && (letter == ',' || letter == '}');
        if (isAfterValue) return i;
        if (letter == '"') isInText = true;
        if (letter == '{' || letter == '[') ++depth;
        if (letter == '}' || letter == ']') --depth;
    }
    return text.size();
}

// The values that can still be read from a damaged file. If a damaged value contains named values itself,
// those may be returned as if they stood on their own.
Values ReadIntact(const std::string& text) {
    Values intact;
    size_t begin = 1; // after the opening brace
    while (begin < text.size()) {
        const size_t end = FindValueEnd(text, begin);
        try {
            intact.merge(FromJson<Values>("{" + text.substr(begin, end - begin) + "}"));
            begin = end + 1;
        } catch (const std::runtime_error&) {
            // Skips this value: goes on at the next comma that a name seems to follow.
            const size_t comma = text.find(",\"", begin);
            if (comma == std::string::npos) break;
            begin = comma + 1;
        }
    }
    return intact;
}

// A disk can fail for a moment, and without this file, the family would have to log in again.
std::string ReadPatiently(const fs::path& path) {
    constexpr int MaxAttempts = 3;
    for (int attempt = 1; attempt < MaxAttempts; ++attempt) {
        try {
            return Files::Read(path);
        } catch (const FileError&) {}
    }
    return Files::Read(path); // the last attempt, whose error counts
}

class PreferencesFile {
public:
    Values values;

    PreferencesFile() {
        const fs::path path = Files::DataFolder() / Name;
        std::string text;
        try {
            if (!fs::exists(path)) return;
            text = ReadPatiently(path);
            FromJson(text, values);
        } catch (const std::exception& error) {
            if (text.empty()) // it couldn't be read, or there's nothing in it
                SetAside(path, error);
            else
                RecoverFrom(text, path, error);
            SaveSoon(); // replaces the broken file with a valid one
        }
    }
    void SaveSoon() { file.MarkChanged(); }

private:
    // Where a broken file is kept for a closer look.
    static fs::path BrokenPath(const fs::path& path) { return path.string() + ".broken"; }

    static void SetAside(const fs::path& path, const std::exception& error) {
        Log::Error("The preferences cannot be read and are kept in {}: {}", BrokenPath(path).string(),
                   error.what());
        std::error_code ignored;
        fs::rename(path, BrokenPath(path), ignored);
    }
    void RecoverFrom(const std::string& text, const fs::path& path, const std::exception& error) {
        values = ReadIntact(text);
        Log::Error("The preferences are damaged, {} of them can still be read: {}", values.size(),
                   error.what());
        // Copies the damaged file instead of moving it: the disk may be too full to write a new one.
        std::error_code ignored;
        fs::copy_file(path, BrokenPath(path), fs::copy_options::overwrite_existing, ignored);
    }

    static constexpr auto Name = "Preferences.json";
    SavedFile file{
        Name, [this] { return ToJson(values); },
        [](const auto& error) { Log::Error("The preferences cannot be saved: {}", error.what()); }};
};

PreferencesFile& Current() { return Single<PreferencesFile>(); }

} // namespace

bool Preferences::Has(const std::string& key) { return Find(key) != nullptr; }

const JsonValue* Preferences::Find(const std::string& key) {
    auto entry = Current().values.find(key);
    return entry == Current().values.end() ? nullptr : &entry->second;
}

void Preferences::SetValue(const std::string& key, JsonValue value) {
    Current().values[key] = std::move(value);
    Current().SaveSoon();
}

void Preferences::Delete(const std::string& key) {
    if (Current().values.erase(key) > 0) Current().SaveSoon();
}

std::vector<std::string> Preferences::Keys() {
    std::vector<std::string> keys;
    for (auto& [key, value] : Current().values) keys.push_back(key);
    return keys;
}

void Preferences::Save() { SavedFile::SaveAll(); }
