// SaveDataMigrator: the lessons have been put into a new order several times. This takes a child's place in
// an older order to the same place in the latest one.
#pragma once

#include "engine/base/Event.h"

#include <string>
#include <vector>

class ChildModel;

struct SaveDataMigrator {
    static int GetLatestVersion();
    // Does not save. The child begins its lesson anew.
    static void ApplyChildDataMigrationsThroughMutation(ChildModel& child);
    static int ShiftLessonIndex(int oldIndex); // from version 5 to 6

    // Upgrades that wait until analytics is ready; each child is reported once in a run of the app.
    struct MigrationEvent {
        int from, to;
        std::string childId;
    };
    static std::vector<MigrationEvent>& PendingMigrationEvents();
    static bool HasFiredUpgradeFor(const std::string& childsId); // true as soon as it waits to be reported
    static inline Event<> ChildMigrated;                         // an upgrade has begun to wait
};
