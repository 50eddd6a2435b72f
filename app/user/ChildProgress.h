// ChildProgress: merges a child's progress on this device with that on the member server.
#pragma once

#include "app/user/ChildModel.h"
#include "engine/base/Task.h"

struct ChildProgress {
    // Converts the child's place to the latest lesson order. False if it was already up to date.
    static bool Migrate(ChildModel& child, bool tellGrownup);
    // Adds this device's progress to a child received from the server. True if the server is missing some of
    // it.
    static bool Merge(ChildModel& child, std::shared_ptr<ChildModel> here, bool tellGrownup);
    static Task<> Send(ChildList children); // sends their progress to the server
};
