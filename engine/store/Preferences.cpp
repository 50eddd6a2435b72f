#include "engine/store/Preferences.h"

#include "engine/base/Log.h"
#include "engine/base/Singletons.h"
#include "engine/store/SavedFile.h"

#include <filesystem>
#include <map>
#include <system_error>

namespace {

using Values = std::map<std::string, JsonValue>;

// The end of the value that starts there: a comma or brace outside any string, list or record.
size_t FindEnd(const std::string& text, size_t begin) {
    bool isInText = false;
    int depth = 0;
    for (size_t i = begin; i < text.size(); ++i) {
        const char letter = text[i];
        if (letter == '"')
            isInText = !isInText;
        else if (isInText)
            i += letter == '\\';
        else if (letter == '{' || letter == '[')
            ++depth;
        else if (depth == 0 && (letter == ',' || letter == '}'))
            return i;
        else if (letter == '}' || letter == ']')
            --depth;
    }
    return text.size();
}

// What can still be read from a damaged file. Parts of a damaged value may appear under their own names.
Values ReadWhole(const std::string& text) {
    Values whole;
    for (size_t begin = 1; begin < text.size();) {
        const size_t end = FindEnd(text, begin);
        try {
            whole.merge(FromJson<Values>("{" + text.substr(begin, end - begin) + "}"));
            begin = end + 1;
        } catch (const std::runtime_error&) { // continues at the next name
            begin = std::min(text.find(",\"", begin), text.size() - 1) + 1;
        }
    }
    return whole;
}

class PreferencesFile {
public:
    Values values;

    PreferencesFile() {
        const auto path = Files::DataFolder() / Name;
        std::string stored;
        try {
            if (std::filesystem::exists(path)) FromJson(stored = Files::Read(path), values);
        } catch (const std::exception& error) {
            const auto aside = path.string() + ".broken";
            std::error_code ignored;
            if (stored.empty()) {
                Log::Error("The preferences cannot be read and are kept in {}: {}", aside, error.what());
                std::filesystem::rename(path, aside, ignored);
            } else {
                values = ReadWhole(stored);
                Log::Error("The preferences are damaged, {} of them can still be read: {}", values.size(),
                           error.what());
                // Copies the damaged file instead of moving it: the disk may be too full to write a new one.
                std::filesystem::copy_file(path, aside, std::filesystem::copy_options::overwrite_existing,
                                           ignored);
            }
            Change();
        }
    }
    void Change() { file.Change(); }

private:
    static constexpr auto Name = "Preferences.json";
    SavedFile file{
        Name, [this] { return ToJson(values); },
        [](const auto& error) { Log::Error("The preferences cannot be saved: {}", error.what()); }};
};

PreferencesFile& Current() { return Single<PreferencesFile>(); }

} // namespace

bool Preferences::Has(const std::string& key) { return Find(key); }

const JsonValue* Preferences::Find(const std::string& key) {
    auto entry = Current().values.find(key);
    return entry == Current().values.end() ? nullptr : &entry->second;
}

void Preferences::Put(const std::string& key, JsonValue value) {
    Current().values[key] = std::move(value);
    Current().Change();
}

void Preferences::Delete(const std::string& key) {
    if (Current().values.erase(key) > 0) Current().Change();
}

std::vector<std::string> Preferences::Keys() {
    std::vector<std::string> keys;
    for (auto& [key, value] : Current().values) keys.push_back(key);
    return keys;
}

void Preferences::Save() { SavedFile::SaveAll(); }
