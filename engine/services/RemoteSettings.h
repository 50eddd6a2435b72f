// RemoteSettings: values that can be changed remotely while people use the app.
//
// On the desktop, they come from RemoteSettings.json in the data folder, which anyone can write, e.g.
// {"Dev_PhysicalBooksUiEnabled": true}.
#pragma once

#include "engine/base/Json.h"
#include "engine/base/Task.h"

class RemoteSettings {
public:
    MEMBER_ENUM(Status, Available, Unavailable)
    MEMBER_ENUM(Fetched, Nothing, Success, Failure) // Nothing until the first fetch

    // Returns whether the service has everything it needs.
    static Task<Status> Start();

    // The value used until others are fetched and activated.
    template <class T> static void SetDefault(const std::string& key, const T& value) {
        SetDefaultValue(key, {ToJson(value)});
    }
    // Returns Success without fetching if the last values are newer than this.
    static Task<Fetched> Fetch(double maxAgeInSeconds);
    static Fetched LastFetch();
    static int64_t LastFetchTime(); // in Unix milliseconds
    static Task<> Activate();       // starts using the fetched values

    // A decimal, an integer or a flag. Throws if it's missing or has a different type.
    template <class T> static T Get(const std::string& key) { return FromJson<T>(Find(key).text); }

    // Raised when values change remotely. To use them, call Fetch(0) and Activate. The text says why they
    // can't be read, or is empty.
    static inline Event<const std::string&> Changed;

    static inline Status simulatedStatus = Status::Available; // to try the app without the service

private:
    static void SetDefaultValue(const std::string& key, JsonValue value);
    static const JsonValue& Find(const std::string& key);
};
