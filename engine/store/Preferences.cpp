#include "engine/store/Preferences.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/MainLoop.h"
#include "engine/base/Singletons.h"
#include "engine/store/DiskSpace.h"
#include "engine/store/Files.h"

#include <map>

namespace {

constexpr double SecondsBetweenSaves = 10;

bool areChanged = false;

class PreferencesFile {
public:
    std::map<std::string, JsonValue> values;
    double lastTry = 0; // to save them

    PreferencesFile() {
        try {
            if (std::filesystem::exists(file)) FromJson(Files::Read(file), values);
        } catch (const std::exception& error) {
            Log::Error("The preferences cannot be read, and begin anew: {}", error.what());
            std::error_code ignored;
            std::filesystem::rename(file, file.string() + ".broken", ignored);
        }
    }
    ~PreferencesFile() { Save(); }

    void Save() {
        if (!areChanged) return;
        lastTry = Clock::UnscaledTime();
        areChanged = false;
        try {
            DiskSpace::Keep(file, ToJson(values));
        } catch (const FileError& error) {
            areChanged = true;
            Log::Error("The preferences cannot be saved: {}", error.what());
        }
    }

private:
    const std::filesystem::path file = Files::DataFolder() / "Preferences.json";
};

PreferencesFile& Current() { return Single<PreferencesFile>(); }

StepHook saveRegularly(Step::Cleanup, [] {
    if (!areChanged) return;
    const bool isTime = Clock::UnscaledTime() - Current().lastTry >= SecondsBetweenSaves;
    if (isTime || Clock::IsResting()) Preferences::Save();
});

} // namespace

bool Preferences::Has(const std::string& key) { return Find(key); }

const JsonValue* Preferences::Find(const std::string& key) {
    auto entry = Current().values.find(key);
    return entry == Current().values.end() ? nullptr : &entry->second;
}

void Preferences::Put(const std::string& key, JsonValue value) {
    Current().values[key] = std::move(value);
    areChanged = true;
}

void Preferences::Delete(const std::string& key) { areChanged |= Current().values.erase(key) > 0; }

std::vector<std::string> Preferences::KeysBeginningWith(const std::string& beginning) {
    std::vector<std::string> keys;
    auto& values = Current().values;
    for (auto entry = values.lower_bound(beginning);
         entry != values.end() && entry->first.starts_with(beginning); ++entry)
        keys.push_back(entry->first);
    return keys;
}

void Preferences::Save() { Current().Save(); }
