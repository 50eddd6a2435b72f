// GrownupPortalEvents: events that open the older pages for grown-ups, and report what happens there.
#pragma once

#include "engine/base/Enum.h"
#include "engine/base/Event.h"

#include <string>

ENUM(GrownupPortalPage, Landing, ChildProfile, EmailForm, ChildNameForm, AvatarSelection, JoinCodeEntry)

struct GrownupPortalEvents {
    // Only raise this after the gate. Opens the first page, or the form for the email address on top of it.
    static inline Event<GrownupPortalPage> OpeningGrownupPortal;
    static inline Event<> ClosingGrownupPortal;

    // Raised when the child with this id is about to join a class, and after joining, with the class code and
    // the teacher's name.
    static inline Event<std::string> OpeningJoinCodeEntryPageOld;
    static inline Event<std::string, std::string, std::string> ClassJoinCodeSuccess;
};
