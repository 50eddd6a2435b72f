// Steps that open older pages for grown-ups, which are normally opened from other pages.

#include "app/user/UserManager.h"
#include "older/events/GrownupPortalEvents.h"
#include "tools/play/Steps.h"

static std::string OpenPortal(App&, PlayWords& words) {
    GrownupPortalEvents::OpeningGrownupPortal(words.IsEmpty() ? GrownupPortalPage::Landing
                                                              : words.Choice<GrownupPortalPage>("a page"));
    return "";
}

static std::string OpenJoinCode(App&, PlayWords&) {
    GrownupPortalEvents::OpeningJoinCodeEntryPageOld(Users().CurrentChild()->childsId);
    return "";
}

static const PlaySteps steps{
    {"portal", "[PAGE] - opens the older pages for grown-ups in OlderMap, without the gate", &OpenPortal},
    {"join-code", "- opens the older page that puts the current child into a class, in OlderProfiles",
     &OpenJoinCode},
};
