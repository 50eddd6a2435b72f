// GrownupZoneRequests: what a grown-up changes on the member server, and in which words it is told how that
// went. Once the server has taken it, it is kept on this device too, also if the page that asked for it was
// left meanwhile.
#pragma once

#include "app/qvui/events/GrownupZoneEvents.h"
#include "app/user/AccountChanges.h"

enum class AddEmailEntryPoint : int32_t;

struct GrownupZoneAnswer {
    std::string message; // for the grown-up
    bool isDone = false;
    bool isRefused = false;   // the server doesn't take it as it is
    std::string subject = {}; // for whoever has left its page: "Mila’s profile", or "Mila" if it is done

    void Tell() const; // with its subject, in a short message
};

struct GrownupZoneRequests {
    using Events = GrownupZoneEvents;

    static Task<GrownupZoneAnswer> SaveGrownupProfile(GrownupChange change);
    static Task<GrownupZoneAnswer> AddEmail(std::string email, AddEmailEntryPoint entryPoint);
    static Task<GrownupZoneAnswer> SaveChildProfile(std::string childId, ChildChange change);
    static Task<GrownupZoneAnswer> JoinClass(std::string childId, std::string code);
    static Task<GrownupZoneAnswer> DeleteChild(std::string childId);

    // What somebody writes to support stays in its form until it is sent, also after a restart.
    static Events::SupportRequest MessageToSupport();
    static void KeepMessageToSupport(Events::SupportRequest message);
    static Task<GrownupZoneAnswer> ContactSupport(Events::SupportRequest request);
};
