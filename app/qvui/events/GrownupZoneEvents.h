// GrownupZoneEvents: the pages for grown-ups with profiles, settings and help.
#pragma once

#include "engine/base/Event.h"

#include <string>
#include <vector>

struct GrownupZoneEvents {
    static inline Event<> BackButtonPressed;
    static inline Event<std::string> ChildProfileTapped, PlacementAssessmentTapped;
    static inline Event<> AddChildTapped, AddEmailTapped, ResourcesTapped, GrownupProfileTapped,
        GrownupGuidesTapped, ContactSupportTapped, FaqsTapped, ShareTapped, LogOutTapped, DeleteAccountTapped,
        TermsTapped, PrivacyPolicyTapped, QuorvelComTapped, UpdateAvailableTapped;
    static inline Event<std::string, std::string, std::string, std::string> ContactSupportSubmitRequested;
    static inline Event<std::string, std::string, std::string> GrownupProfileSaveRequested;
    static inline Event<std::string> AddEmailSaveRequested;
    static inline Event<> ResourcesDownloadsTapped, ResourcesScopeSequenceTapped,
        ResourcesEfficacyStudyTapped;
    static inline Event<std::string> EditProfileTapped;
    static inline Event<std::string, std::string, std::string, int> EditProfileSaveRequested;
    static inline Event<std::string> SetActiveTapped;
    static inline Event<> GoToLessonMapTapped;
    static inline Event<std::string> EnterJoinCodeTapped;
    static inline Event<bool> ToggleBackgroundMusic, ToggleVibration;
    static inline Event<std::string> DeleteProfileTapped;
    static inline Event<> SetActiveModalGoToMapTapped, SetActiveModalBackTapped, LogoutModalLogOutTapped,
        LogoutModalDismissRequested, DeleteProfileModalDeleteTapped, DeleteProfileModalDismissRequested;
    static inline Event<std::string> ClassDetailsTapped;
    static inline Event<std::string, std::string> JoinCodeSubmitted;
    static inline Event<std::string, std::vector<std::string>, std::string> PickerRequested;
    static inline Event<std::string, std::string> PickerOptionSelected;
    static inline Event<> PickerDismissed;
    static inline Event<std::string> FormValidationFailed;
};
