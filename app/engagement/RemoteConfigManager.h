// RemoteConfigManager: settings that we change from afar, for all families at once, and the two groups into
// which families are split to compare two versions of onboarding.
#pragma once

#include "engine/base/Singletons.h"
#include "engine/base/Task.h"

class RemoteConfigManager : public Kept {
public:
    static RemoteConfigManager& I() { return Single<RemoteConfigManager>(); }

    static inline Event<bool> RemoteConfigInitialized; // whether the service can be used

    void Initialize() override; // again does nothing
    bool IsInitialized() const { return isAvailable; }
    // Whether the settings were fetched in this run of the app.
    bool HasFetchedRemoteConfigData() const { return hasFetched; }
    Task<> FetchRemoteConfigDataAsync();

    // The settings, as they are now; their defaults, if they cannot be read.
    double GetPercentageOfAbUsersToSendToB() const; // a share from 0 to 1
    int64_t GetAbVersionA() const;
    int64_t GetAbVersionB() const;
    bool IsPhysicalBooksUiEnabled() const;

    // Families are split by their cohort, unless nearly all of them belong to one group.
    bool IsInAbGroupB(int cohortId) const;
    int64_t GetAbVersionForCohortId(int cohortId) const;

    // Tells the service who has just logged in.
    void ShareUser() const;
    static void LogEmailRegisterEvent();
    static void LogLessonZeroCompleteEvent();
    static void LogLessonOneCompleteEvent();
    static void LogLessonCompleteEvent(int lessonNumber);

    void LogAllRemoteConfigValues() const;

private:
    Task<> Start();

    bool hasStarted = false, isAvailable = false, hasFetched = false;
};
