// GrownupZoneRequests: a grown-up's requests to the member server, and the messages that say how they went.
#pragma once

#include "app/qvui/events/GrownupZoneEvents.h"
#include "app/user/ChildModel.h"
#include "engine/base/Task.h"

enum class AddEmailEntryPoint : int32_t;

// The outcome of a request. If it's neither done nor refused, the same request may work later.
struct GrownupZoneAnswer {
    std::string message; // shown to the grown-up
    bool isDone = false;
    bool isRefused = false; // retrying needs different input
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
