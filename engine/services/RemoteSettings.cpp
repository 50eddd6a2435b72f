#include "engine/services/RemoteSettings.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/store/Files.h"

namespace {

using Values = std::map<std::string, JsonValue>;

struct State {
    Values defaults, fetched, active;
    RemoteSettings::Fetched lastFetch = RemoteSettings::Fetched::Nothing;
    int64_t lastFetchTime = 0;
} now;
const StepHook forget(Step::Close, [] {
    now = {};
    RemoteSettings::simulatedStatus = RemoteSettings::Status::Available;
});

std::filesystem::path File() { return Files::DataFolder() / "RemoteSettings.json"; }

Values ReadFile() {
    return std::filesystem::exists(File()) ? FromJson<Values>(Files::Read(File())) : Values();
}

std::filesystem::file_time_type LastWrite() {
    std::error_code missing;
    return std::filesystem::last_write_time(File(), missing);
}

Task<> Watch() {
    for (auto before = LastWrite();;) {
        co_await Delay(1000);
        if (std::exchange(before, LastWrite()) == before) continue;
        std::string problem;
        try {
            ReadFile();
        } catch (const std::exception& error) { problem = error.what(); }
        RemoteSettings::Changed(problem);
    }
}

} // namespace

Task<RemoteSettings::Status> RemoteSettings::Start() {
    if (simulatedStatus == Status::Available) Watch().Forget();
    co_return simulatedStatus;
}

Task<RemoteSettings::Fetched> RemoteSettings::Fetch(double ageInSeconds) {
    bool isYoung = Clock::UnixMilliseconds() - now.lastFetchTime < int64_t(ageInSeconds * 1000);
    if (now.lastFetch == Fetched::Success && isYoung) co_return now.lastFetch;
    try {
        now.fetched = ReadFile();
        now.lastFetch = Fetched::Success;
    } catch (const std::exception& error) {
        Log::Warning("RemoteSettings.json cannot be read: {}", error.what());
        now.lastFetch = Fetched::Failure;
    }
    now.lastFetchTime = Clock::UnixMilliseconds();
    co_return now.lastFetch;
}

RemoteSettings::Fetched RemoteSettings::LastFetch() { return now.lastFetch; }
int64_t RemoteSettings::LastFetchTime() { return now.lastFetchTime; }

Task<> RemoteSettings::Activate() {
    now.active = now.fetched;
    if (!now.active.empty()) Log::Info("Remote settings: {}", ToJson(now.active));
    co_return;
}

void RemoteSettings::Put(const std::string& key, JsonValue value) { now.defaults[key] = std::move(value); }

const JsonValue& RemoteSettings::Find(const std::string& key) {
    for (const Values* values : {&now.active, &now.defaults})
        if (auto found = values->find(key); found != values->end()) return found->second;
    throw MissingError("there is no such value");
}
