#include "app/user/SaveDataMigrator.h"

#include "app/base/PrefsUtil.h"
#include "app/user/ChildModel.h"
#include "engine/base/Singletons.h"

#include <set>

namespace {

struct MigrationReports {
    std::set<std::string> reportedChildren; // their ids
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

// Version 4 has five fewer lessons. A child at a removed lesson goes back to the one before it.
void From3To4(ChildModel& child) {
    const int placement = child.placementLessonIndex;
    // In version 3, the second and third of the removed lessons were lessons 12 and 16. But children placed
    // at lesson 18, 24 or 26 had them two and three lessons after that one.
    const bool hadThemAfterPlacement = placement == 18 || placement == 24 || placement == 26;
    const int second = hadThemAfterPlacement ? placement + 2 : 12;
    const int third = hadThemAfterPlacement ? placement + 3 : 16;
    // Each removed lesson, with the total by which the lessons from there on have moved.
    const Shift shifts[] = {{2, -1}, {second, -2}, {third, -3}, {35, -4}, {54, -5}};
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
    return Single<MigrationReports>().reportedChildren.contains(childsId);
}

std::vector<SaveDataMigrator::MigrationEvent>& SaveDataMigrator::PendingMigrationEvents() {
    return Single<MigrationReports>().pending;
}

// Each child is reported once per app run.
static void ReportMigration(const std::string& childsId, int from, int to) {
    const bool isNew = Single<MigrationReports>().reportedChildren.insert(childsId).second;
    if (!isNew) return;
    SaveDataMigrator::PendingMigrationEvents().push_back({from, to, childsId});
    SaveDataMigrator::MigrationEventAdded();
}

void SaveDataMigrator::ApplyChildDataMigrationsThroughMutation(ChildModel& child) {
    const int from = child.CurriculumVersion(), latest = GetLatestVersion();
    if (from >= latest) return;
    ReportMigration(child.childsId, from, latest);
    const int previousLesson = child.CurrentLessonIndex();
    for (int version = from; version < latest; ++version) migrations[version - FirstVersion](child);
    child.SetCurriculumVersion(latest);
    child.SetCurrentTaskIndex(0); // the lesson's tasks may have changed, too
    if (child.CurrentLessonIndex() != previousLesson)
        PrefsUtil::ClearChildCompletedSuggestedActivities(child.childsId);
}
