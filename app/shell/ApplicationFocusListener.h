// ApplicationFocusListener: syncs the account whenever the user returns to the app.
#pragma once

#include "app/base/Singleton.h"
#include "engine/base/Event.h"

class ApplicationFocusListener : public Singleton<ApplicationFocusListener> {
public:
    static inline Event<> OnAppGainedFocus; // just before the account is synced

private:
    void Created() override;
    static void Sync();
};
