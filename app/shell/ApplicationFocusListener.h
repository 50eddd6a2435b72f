// ApplicationFocusListener: brings everything up to date whenever somebody comes back to the app, or the
// device to a network: the account, the films that are needed next, and the events that wait.
#pragma once

#include "app/base/Singleton.h"
#include "engine/base/Task.h"

class ApplicationFocusListener : public Singleton<ApplicationFocusListener> {
public:
    static inline Event<> OnAppGainedFocus; // just before the account is synced

    // After some minutes. Somebody else may hold the device now: what a grown-up has unlocked is locked
    // again.
    static inline Event<> CameBackLate;

private:
    static constexpr int64_t LongAbsence = 5 * 60; // in seconds

    void Created() override;
    void NoteFocus(bool isGained);
    Task<> WatchNetwork();
    Task<> CatchUp(); // until the server answers
    static void FetchFilmsAndSendEvents();
    static Task<bool> ReachesServer();

    std::optional<int64_t> leftAt; // the time of day
    CancellationSource catchingUp;
};
