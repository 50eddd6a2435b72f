// SaveDataMigrator: converts a child's place in an older lesson order to the same place in the latest one.
// The order has changed several times.
#pragma once

#include "engine/base/Event.h"

#include <string>
#include <vector>

class ChildModel;

struct SaveDataMigrator {
    static int GetLatestVersion();
    // Doesn't save the account. The child restarts its current lesson.
    static void ApplyChildDataMigrationsThroughMutation(ChildModel& child);
    static int ShiftLessonIndex(int oldIndex); // from version 5 to 6

    // Migrations to report once analytics is ready. Each child is reported once per app run.
    struct MigrationEvent {
        int from, to;
        std::string childId;
    };
    static std::vector<MigrationEvent>& PendingMigrationEvents();
    static bool HasFiredUpgradeFor(const std::string& childsId); // true as soon as a report is pending
    static inline Event<> MigrationEventAdded;
};
