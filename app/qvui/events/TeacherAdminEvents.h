// TeacherAdminEvents: events of the pages for teachers.
#pragma once

#include "engine/base/Event.h"

#include <string>

struct TeacherChild;
struct TeacherGetChildrenResponse;

struct TeacherAdminEvents {
    static inline Event<std::string> PinEntered; // not raised yet, unlike LoginEvents::TeacherPinEntered
    static inline Event<> PinCheckPending;       // the page that follows the PIN screen is loading
    static inline Event<> BackButtonPressed, BackButtonPressedOnFirstSlide;
    static inline Event<TeacherGetChildrenResponse> ChildrenFetched;
    static inline Event<std::string> ChildrenFetchFailed; // with the message to show, if any
    static inline Event<int> SectionSelected;             // the class's id
    static inline Event<TeacherChild> ChildSelected, EditAvatarSelected, NewAvatarSelected;
    // Only RefreshButtonPressed is raised so far.
    static inline Event<> AvatarUpdatePending, AvatarUpdateSuccess, AvatarUpdateError, RefreshButtonPressed;
    static inline Event<std::string> ToasterMessage, ToasterMessageError; // not raised yet
    static inline Event<TeacherChild> ChildUpdated;
    static inline Event<> TeacherRequestedLogout, TeacherConfirmedLogout;
    static inline Event<TeacherChild> TeacherConfirmedChildSelected;
};
