// ChildProgress: brings together how far a child is on this device and on the member server.
#pragma once

#include "app/user/ChildModel.h"
#include "engine/base/Task.h"

struct ChildProgress {
    // Takes the child to its place in the latest order of lessons. False if it was there already.
    static bool Migrate(ChildModel& child, bool tellGrownup);
    // Gives a child from the server the progress that only this device knows of. True if the server has
    // missed something of it.
    static bool Merge(ChildModel& child, std::shared_ptr<ChildModel> here, bool tellGrownup);
    static Task<> Send(ChildList children); // tells the server how far they are
};
