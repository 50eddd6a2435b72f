#include "app/user/SaveDataMigrator.h"

#include "app/base/PrefsUtil.h"
#include "app/user/ChildModel.h"
#include "engine/base/Singletons.h"

#include <set>

namespace {

struct MigrationReports {
    std::set<std::string> children;
    std::vector<SaveDataMigrator::MigrationEvent> pending;
};

// Lessons numbered fromNumber and up, counting from 1, have moved by `added` places.
struct Shift {
    int fromNumber, added;
};
template <size_t Count> int Shifted(int index, const Shift (&shifts)[Count]) {
    const int lessonNumber = index + 1;
    int added = 0; // by the last shift that applies; they aren't summed up
    for (auto& shift : shifts)
        if (lessonNumber >= shift.fromNumber) added = shift.added;
    return index + added;
}

// Version 4 has fewer lessons. A removed lesson maps to the one before it. Which lessons were removed depends
// on where the child was placed.
void From3To4(ChildModel& child) {
    const int placement = child.placementLessonIndex;
    int secondRemoved = 12, thirdRemoved = 16;
    if (placement == 18 || placement == 24 || placement == 26) {
        secondRemoved = placement + 2;
        thirdRemoved = placement + 3;
    }
    const Shift shifts[] = {{2, -1}, {secondRemoved, -2}, {thirdRemoved, -3}, {35, -4}, {54, -5}};
    child.SetCurrentLessonIndex(Shifted(child.CurrentLessonIndex(), shifts));
}

void From4To5(ChildModel& child) {
    static constexpr Shift shifts[] = {{12, 1}, {13, 2}, {14, 3}, {18, 4},  {19, 5}, {20, 6},
                                       {24, 7}, {25, 8}, {26, 9}, {30, 10}, {31, 11}};
    child.SetCurrentLessonIndex(Shifted(child.CurrentLessonIndex(), shifts));
}

void From5To6(ChildModel& child) {
    child.SetCurrentLessonIndex(SaveDataMigrator::ShiftLessonIndex(child.CurrentLessonIndex()));
    if (child.placementLessonIndex >= 0)
        child.placementLessonIndex = SaveDataMigrator::ShiftLessonIndex(child.placementLessonIndex);
}

constexpr int FirstVersion = 3; // no child has an older version
constexpr void (*migrations[])(ChildModel&) = {From3To4, From4To5, From5To6};

} // namespace

int SaveDataMigrator::GetLatestVersion() { return FirstVersion + int(std::size(migrations)); }

int SaveDataMigrator::ShiftLessonIndex(int oldIndex) {
    static constexpr Shift shifts[] = {{67, 2}, {83, 4}, {105, 7}, {109, 10}};
    return Shifted(oldIndex, shifts);
}

bool SaveDataMigrator::HasFiredUpgradeFor(const std::string& childsId) {
    return Single<MigrationReports>().children.contains(childsId);
}

std::vector<SaveDataMigrator::MigrationEvent>& SaveDataMigrator::PendingMigrationEvents() {
    return Single<MigrationReports>().pending;
}

void SaveDataMigrator::ApplyChildDataMigrationsThroughMutation(ChildModel& child) {
    const int from = child.CurriculumVersion(), latest = GetLatestVersion();
    if (from >= latest) return;
    if (!HasFiredUpgradeFor(child.childsId)) {
        Single<MigrationReports>().children.insert(child.childsId);
        PendingMigrationEvents().push_back({from, latest, child.childsId});
        ChildMigrated();
    }
    const int previousLesson = child.CurrentLessonIndex();
    for (int version = from; version < latest; ++version) migrations[version - FirstVersion](child);
    child.SetCurriculumVersion(latest);
    child.SetCurrentTaskIndex(0);
    if (child.CurrentLessonIndex() != previousLesson)
        PrefsUtil::ClearChildCompletedSuggestedActivities(child.childsId);
}
