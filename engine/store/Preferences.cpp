#include "engine/store/Preferences.h"

#include "engine/base/Log.h"
#include "engine/base/Singletons.h"
#include "engine/store/SavedFile.h"

#include <filesystem>
#include <map>
#include <system_error>

namespace {

class PreferencesFile {
public:
    std::map<std::string, JsonValue> values;

    PreferencesFile() {
        const auto path = Files::DataFolder() / Name;
        try {
            if (std::filesystem::exists(path)) FromJson(Files::Read(path), values);
        } catch (const std::exception& error) {
            Log::Error("The preferences cannot be read, and begin anew: {}", error.what());
            std::error_code ignored;
            std::filesystem::rename(path, path.string() + ".broken", ignored);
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

std::vector<std::string> Preferences::KeysBeginningWith(const std::string& beginning) {
    std::vector<std::string> keys;
    auto& values = Current().values;
    for (auto entry = values.lower_bound(beginning);
         entry != values.end() && entry->first.starts_with(beginning); ++entry)
        keys.push_back(entry->first);
    return keys;
}

void Preferences::Save() { SavedFile::SaveAll(); }
