// GrownupZoneRequests: what a grown-up changes on the member server. Once the server has taken it, it is kept
// on this device too, also if the page that asked for it was left meanwhile.
#pragma once

#include "app/qvui/events/GrownupZoneEvents.h"
#include "engine/base/Task.h"

class ChildModel;
enum class AddEmailEntryPoint : int32_t;

struct GrownupZoneAnswer {
    std::string message; // for the grown-up
    bool isDone = false;
    bool isRefused = false; // the server doesn't take it as it is
};

struct GrownupZoneRequests {
    using Events = GrownupZoneEvents;

    // As they will be once all that is on its way has been saved. A form that is opened again begins so.
    static Events::GrownupProfile LatestGrownupProfile();
    static Events::ChildProfile LatestChildProfile(const ChildModel& child);

    static Task<GrownupZoneAnswer> SaveGrownupProfile(Events::GrownupProfile profile);
    static Task<GrownupZoneAnswer> AddEmail(std::string email, AddEmailEntryPoint entryPoint);
    static Task<GrownupZoneAnswer> ContactSupport(Events::SupportRequest request);
    static Task<GrownupZoneAnswer> SaveChildProfile(Events::ChildProfile profile);
    static Task<GrownupZoneAnswer> JoinClass(std::string childId, std::string code);
};
