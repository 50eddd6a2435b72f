// GrownupZoneRequests: what a grown-up asks of the member server, and in which words it is told how that
// went.
#pragma once

#include "app/qvui/events/GrownupZoneEvents.h"
#include "app/user/ChildModel.h"
#include "engine/base/Task.h"

enum class AddEmailEntryPoint : int32_t;

struct GrownupZoneAnswer {
    std::string message; // for the grown-up
    bool isDone = false;
    bool isRefused = false; // for good: another try needs something else
};

struct GrownupZoneRequests {
    using Events = GrownupZoneEvents;

    static Task<GrownupZoneAnswer> SaveGrownupProfile(Events::GrownupProfile profile);
    static Task<GrownupZoneAnswer> AddEmail(std::string email, AddEmailEntryPoint entryPoint);
    static Task<GrownupZoneAnswer> ContactSupport(Events::SupportRequest request);
    static Task<GrownupZoneAnswer> SaveChildProfile(ChildModel changed);
    static Task<GrownupZoneAnswer> JoinClass(std::string childId, std::string code);
    static Task<GrownupZoneAnswer> DeleteChild(std::string childId);
};
