// GrownupPortalEvents: the older pages for grown-ups, as the pages around them open and hear them.
#pragma once

#include "engine/base/Enum.h"
#include "engine/base/Event.h"

#include <string>

ENUM(GrownupPortalPage, Landing, ChildProfile, EmailForm, ChildNameForm, AvatarSelection, JoinCodeEntry)

struct GrownupPortalEvents {
    // For whoever has passed the gate; at the first page, or at the form for the email address over it.
    static inline Event<GrownupPortalPage> OpeningGrownupPortal;
    static inline Event<> ClosingGrownupPortal;

    // The child of this id is to join a class, and has: by this code, with the teacher of this name.
    static inline Event<std::string> OpeningJoinCodeEntryPageOld;
    static inline Event<std::string, std::string, std::string> ClassJoinCodeSuccess;
};
