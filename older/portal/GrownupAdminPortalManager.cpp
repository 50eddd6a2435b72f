#include "older/portal/GrownupAdminPortalManager.h"

#include "app/qvui/ThemeManager.h"
#include "app/user/UserManager.h"
#include "engine/ui/Button.h"
#include "older/events/GrownupPortalEvents.h"

COMPONENT(GrownupAdminPortalManager)

void GrownupAdminPortalManager::Created() {
    ThemeManager::KeepFittedToScreen(mainDocument);
    const auto root = mainDocument->Root();
    joinClass = Make<JoinClassView>(root->Q("JoinCodeEntry"), true);
    for (const char* button : {"BackButton", "JoinedClassButton"})
        root->Q<Button>(button)->Clicked.Add(*this, [this] { joinClass->HideAsync().Forget(); });
    GrownupPortalEvents::OpeningJoinCodeEntryPageOld.Add(*this, [this](const auto& childId) {
        const auto child = Users().GetChildById(childId);
        if (!child) return;
        joinClass->SetData(*child);
        joinClass->Show();
    });
}
