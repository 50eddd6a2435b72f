#include "app/map_pages/MapNotices.h"

#include "app/qvui/events/LessonMapEvents.h"
#include "app/shell/AppManager.h"
#include "app/user/TemporaryDataPersistence.h"
#include "app/user/UserManager.h"
#include "engine/base/Text.h"
#include "engine/draw/Markup.h"

DialogDataModel MapNotices::Notice(std::string title, std::string message) {
    return {.Character = DialogCharacter::None,
            .Title = std::move(title),
            .MessageText = std::move(message),
            .FirstButtonText = "OK, got it!",
            .ShouldCloseAfterResponse = true};
}

DialogDataModel MapNotices::TeachersHaveNoPanel() {
    return Notice(
        "Parent Panel Unavailable",
        "Your account is a teacher account.\n\nIf you'd like to manage your students, please open the "
        "teacher panel with the button in the upper left.");
}

static void UpdateApp() {
    UserManager::Instance().LogoutUntilUpdated();
    AppManager::OpenStorePage();
}

std::optional<MapNotices::Due> MapNotices::Take() {
    if (std::exchange(HandOver().ShouldShowAppOutOfDateErrorDialog, false)) {
        auto notice =
            Notice("Please Update App", "A new version of Quorvel is required.\n\nPlease update to the "
                                        "latest version to continue using the app.");
        notice.HideCloseButton = notice.NonDismissable = true;
        notice.FirstButtonPressedHandler = &UpdateApp;
        return Due{notice, "update_app"};
    }
    const struct {
        bool& isDue;
        const char *title, *message, *analyticsKey;
    } notices[] = {
        {AppManager::I().IsDiskSpaceFull, "Device out of storage",
         "We need just a little bit of space to save your progress\n\nPlease free up some space before you "
         "continue",
         "out_of_disk_space"},
        {AppManager::I().IsFolderClosed, "We can't save your progress",
         "This device doesn't let Quorvel write anything down.\n\nPlease restart it, and open Quorvel again",
         "folder_closed"},
        {HandOver().ShouldShowUpdateDevicesDialog, "Please Update App on All Other Devices",
         "You're on our new and improved version of Quorvel, yay!\n\nIf you use the app on other devices, "
         "please make sure it is updated on those, too. This ensures your lesson progress will sync "
         "properly.",
         UpdateDevicesKey},
    };
    for (auto& [isDue, title, message, analyticsKey] : notices)
        if (std::exchange(isDue, false)) return Due{Notice(title, message), analyticsKey};
    return std::nullopt;
}

std::optional<ToasterDataModel> MapNotices::TakeBouncedEmailWarning() {
    if (LowerAscii(UserManager::Instance().Grownup().emailStatus) != GrownupModel::InvalidEmailStatus ||
        std::exchange(HandOver().HasShownBouncedEmailWarning, true))
        return std::nullopt;
    return ToasterDataModel{.Message = "There is a problem with your email address",
                            .Variant = ToasterVariant::Error,
                            .IsBanner = true,
                            .BannerButtonText = "Edit email",
                            .OnClosedCallback = [] { LessonMapEvents::ClickedEditEmailButton(); }};
}

void MapNotices::WelcomeBack() {
    if (const auto child = UserManager::Instance().CurrentChild())
        LessonMapEvents::ShowingToasterMessage(
            {.Message = "Welcome back, " + Literal(child->childsName) + "!"});
}
