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
} state;
const StepHook forget(Step::Close, [] {
    state = {};
    RemoteSettings::simulatedStatus = RemoteSettings::Status::Available;
});

std::filesystem::path File() { return Files::DataFolder() / "RemoteSettings.json"; }

Values ReadFile() {
    if (!std::filesystem::exists(File())) return {};
    return FromJson<Values>(Files::Read(File()));
}

std::filesystem::file_time_type LastWriteTime() {
    std::error_code ignored; // the file may be missing
    return std::filesystem::last_write_time(File(), ignored);
}

Task<> Watch() {
    auto knownWriteTime = LastWriteTime();
    while (true) {
        co_await Delay(1000);
        const auto writeTime = LastWriteTime();
        if (writeTime == knownWriteTime) continue;
        knownWriteTime = writeTime;
        std::string problem;
        try {
            ReadFile(); // only checks that it can be read, since Fetch reads it again
        } catch (const std::exception& error) { problem = error.what(); }
        RemoteSettings::Changed(problem);
    }
}

} // namespace

Task<RemoteSettings::Status> RemoteSettings::Start() {
    if (simulatedStatus == Status::Available) Watch().Forget();
    co_return simulatedStatus;
}

// On the desktop, a file takes the place of the server, so this never has to wait.
Task<RemoteSettings::Fetched> RemoteSettings::Fetch(double maxAgeInSeconds) {
    const int64_t age = Clock::UnixMilliseconds() - state.lastFetchTime;
    const bool isRecent = age < int64_t(maxAgeInSeconds * 1000);
    if (isRecent && state.lastFetch == Fetched::Success) co_return Fetched::Success;
    try {
        state.fetched = ReadFile();
        state.lastFetch = Fetched::Success;
    } catch (const std::exception& error) {
        Log::Warning("RemoteSettings.json cannot be read: {}", error.what());
        state.lastFetch = Fetched::Failure;
    }
    state.lastFetchTime = Clock::UnixMilliseconds();
    co_return state.lastFetch;
}

RemoteSettings::Fetched RemoteSettings::LastFetch() { return state.lastFetch; }
int64_t RemoteSettings::LastFetchTime() { return state.lastFetchTime; }

Task<> RemoteSettings::Activate() {
    state.active = state.fetched;
    if (!state.active.empty()) Log::Info("Remote settings: {}", ToJson(state.active));
    co_return;
}

void RemoteSettings::SetDefaultValue(const std::string& key, JsonValue value) {
    state.defaults[key] = std::move(value);
}

const JsonValue& RemoteSettings::Find(const std::string& key) {
    for (const Values* values : {&state.active, &state.defaults})
        if (auto found = values->find(key); found != values->end()) return found->second;
    throw MissingError("there is no such value");
}
