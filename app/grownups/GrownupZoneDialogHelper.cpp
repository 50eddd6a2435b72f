#include "app/grownups/GrownupZoneDialogHelper.h"

#include "app/qvui/events/LessonMapEvents.h"
#include "app/shell/LoadingScreenManager.h"
#include "app/user/SameAccount.h"

static bool IsSomebodyListening() {
    const auto scenes = LoadingScreenManager::I();
    return LessonMapEvents::ShowingToasterMessage.HasHandlers() && !scenes->IsLoading() &&
           !scenes->IsLeavingScene();
}

static Task<> Show(ToasterDataModel message) {
    const SameAccount account;
    co_await Until(&IsSomebodyListening);
    if (account) LessonMapEvents::ShowingToasterMessage(message);
}

void GrownupZoneDialogHelper::ShowToaster(const std::string& message) { Show({.Message = message}).Forget(); }
void GrownupZoneDialogHelper::ShowErrorToaster(const std::string& message) {
    Show({.Message = message, .Variant = ToasterVariant::Error}).Forget();
}
