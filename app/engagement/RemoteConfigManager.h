// RemoteConfigManager: settings that we can change remotely for all families at once, and the two groups that
// families are split into for comparing versions of onboarding.
#pragma once

#include "engine/base/Singletons.h"
#include "engine/base/Task.h"

class RemoteConfigManager : public Kept {
public:
    static RemoteConfigManager& I() { return Single<RemoteConfigManager>(); }

    static inline Event<bool> RemoteConfigInitialized; // whether the service is available

    void Initialize() override; // only the first call counts
    bool IsInitialized() const { return isAvailable; }
    // Whether the settings have been fetched since the app started.
    bool HasFetchedRemoteConfigData() const { return hasFetched; }
    Task<> FetchRemoteConfigDataAsync();

    // The current settings, or their defaults if they can't be read.
    double GetPercentageOfAbUsersToSendToB() const; // from 0 to 1
    int64_t GetAbVersionA() const;
    int64_t GetAbVersionB() const;
    bool IsPhysicalBooksUiEnabled() const;

    // Group B has the even cohorts, about half of all families. But if its share is set to 5% or less, it has
    // none, and with 95% or more, it has all of them.
    bool IsInAbGroupB(int cohortId) const;
    int64_t GetAbVersionForCohortId(int cohortId) const;

    // Tells the service who has just logged in.
    void ShareUser() const;
    // These events go to the same service, not to the member server.
    static void LogEmailRegisterEvent();
    static void LogLessonZeroCompleteEvent();
    static void LogLessonOneCompleteEvent();
    static void LogLessonCompleteEvent(int lessonNumber);

    void LogAllRemoteConfigValues() const;

private:
    Task<> Start();

    bool hasStarted = false, isAvailable = false, hasFetched = false;
};
