// GrownupPortalEvents: the older pages for grown-ups.
#pragma once

#include "engine/base/Event.h"

#include <string>
#include <vector>

class ChildModel;
enum class ExternalURL : int32_t;
enum class GrownupPortalPage : int32_t;
struct Sprite;

struct GrownupPortalEvents {
    static inline Event<std::string> SettingActiveChild;
    static inline Event<std::vector<ChildModel>, std::string, std::string, int, GrownupPortalPage>
        OpeningGrownupPortal;
    static inline Event<> OpenedGrownupPortal, ClosingGrownupPortal, LogoutRequested;
    static inline Event<std::string, std::string, std::string, Sprite> OpeningJoinCodeEntryPageOld;
    static inline Event<std::string, std::string, std::string> OpeningJoinCodeEntryPage;
    static inline Event<std::string, std::string> JoinCodeSubmitted;
    static inline Event<std::string> ClassJoinCodeEntered;
    static inline Event<std::string, std::string> ClassJoinCodeSuccess;
    static inline Event<> OpenedJoinCodeSuccessPage;
    static inline Event<std::string> ClosingJoinCodeSuccessPage;
    static inline Event<> OpeningEmailFormPage;
    static inline Event<std::string> EmailSubmitted;
    static inline Event<std::string, std::string> OpeningChildNameFormPage, ChildNameSaved;
    static inline Event<std::string, std::string, Sprite> OpeningAvatarSelectionPage;
    static inline Event<int> AvatarSelected;
    static inline Event<std::string, int> AvatarSubmitted;
    static inline Event<std::string, std::string, std::string, Sprite> OpeningChildProfilePage;
    static inline Event<ExternalURL> ExternalLinkClicked;
    static inline Event<> CloseButtonClicked, TakeAssessmentRequested;
    static inline Event<std::string> DeleteProfileButtonClicked;
    static inline Event<> SwitchToAddProfile;
};
