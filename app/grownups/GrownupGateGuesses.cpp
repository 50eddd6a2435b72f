#include "app/grownups/GrownupGateGuesses.h"

#include "engine/base/Clock.h"
#include "engine/store/Preferences.h"

#include <algorithm>

static constexpr const char *CountKey = "GrownupGateGuesses", *RestKey = "GrownupGateRestBegan";
static constexpr int FirstRest = 30, LongestRest = 240; // in seconds

void GrownupGateGuesses::Add() {
    const int count = Preferences::Get<int>(CountKey) + 1;
    Preferences::Set(CountKey, count);
    if (count % MostBeforeRest == 0) Preferences::Set(RestKey, Clock::UnixSeconds());
}

void GrownupGateGuesses::Forget() { Preferences::Delete(CountKey); }

int GrownupGateGuesses::SecondsOfRest() {
    const int rests = Preferences::Get<int>(CountKey) / MostBeforeRest;
    if (rests == 0) return 0;
    const int length = std::min(FirstRest << std::min(rests - 1, 8), LongestRest);
    const int64_t since = Clock::UnixSeconds() - Preferences::Get<int64_t>(RestKey);
    if (since < 0) return 0; // a clock that was set back locks nobody out
    return int(std::max<int64_t>(length - since, 0));
}
