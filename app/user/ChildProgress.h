// ChildProgress: merges a child's progress on this device with that on the member server.
#pragma once

#include "app/user/ChildModel.h"
#include "engine/base/Task.h"

// Whether dialogs on the map explain a new lesson order to the grown-up.
enum class NotifyGrownup { No, Yes };

struct ChildProgress {
    // Converts the child's place to the latest lesson order. False if it was already up to date.
    static bool Migrate(ChildModel& child, NotifyGrownup notify);
    // Adds this device's progress to a child received from the server. `local` is this device's copy, or
    // null. Returns whether the server is missing some of the progress.
    static bool AddLocalProgress(ChildModel& received, std::shared_ptr<ChildModel> local,
                                 NotifyGrownup notify);
    static Task<> Send(ChildList children); // sends their progress to the server
};
