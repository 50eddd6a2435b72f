// ApplicationFocusListener: brings everything up to date whenever somebody comes back to the app, or the
// device to a network: the account, the films that are needed next, and the events that wait.
#pragma once

#include "app/base/Singleton.h"
#include "app/user/QvApiResponse.h"
#include "engine/base/Task.h"

class ApplicationFocusListener : public Singleton<ApplicationFocusListener> {
public:
    static inline Event<> OnAppGainedFocus; // just before the account is synced

private:
    void Created() override;
    Task<> WatchNetwork();
    Task<> CatchUp(); // until the server answers
    static Task<ResponseStatus> Resync();

    int newestCatchUp = 0; // goes on alone
};
