// RemoteSettings: values that are changed from outside while people use the app.
//
// On the desktop they come from RemoteSettings.json in the folder for lasting data, which anybody may write,
// such as {"Dev_PhysicalBooksUiEnabled": true}.
#pragma once

#include "engine/base/Json.h"
#include "engine/base/Task.h"

class RemoteSettings {
public:
    MEMBER_ENUM(Status, Available, Unavailable)
    MEMBER_ENUM(Fetched, Nothing, Success, Failure)

    // Tells whether all that the service needs is there.
    static Task<Status> Start();

    // The value that holds until others are fetched and activated.
    template <class T> static void SetDefault(const std::string& key, const T& value) {
        Put(key, {ToJson(value)});
    }
    // Values that are younger than the age are not fetched again.
    static Task<Fetched> Fetch(double ageInSeconds);
    static Fetched LastFetch();
    static int64_t LastFetchTime(); // in Unix milliseconds
    static Task<> Activate();       // what was fetched

    // A decimal, a whole number or a flag. Throws if there is none, or a value of another kind.
    template <class T> static T Get(const std::string& key) { return FromJson<T>(Find(key).text); }

    // The values have changed outside. If they cannot be read, with an error.
    static inline Event<const std::string&> Changed;

    static inline Status pretendedStatus = Status::Available; // to try the app without the service

private:
    static void Put(const std::string& key, JsonValue value);
    static const JsonValue& Find(const std::string& key);
};
