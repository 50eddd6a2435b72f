#include "app/map_pages/MapNotices.h"

#include "app/qvui/DialogText.h"
#include "app/qvui/events/LessonMapEvents.h"
#include "app/shell/AppManager.h"
#include "app/user/TemporaryDataPersistence.h"
#include "app/user/UserManager.h"
#include "engine/draw/Markup.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>

DialogDataModel MapNotices::Notice(std::string title, std::string message) {
    return {.Character = DialogCharacter::None,
            .Title = std::move(title),
            .MessageText = std::move(message),
            .FirstButtonText = "OK, got it!",
            .ShouldCloseAfterResponse = true};
}

DialogDataModel MapNotices::TeachersHaveNoPanel() {
    return Notice("Parent Panel Unavailable", TextOf(DialogText::TeachersHaveNoPanel));
}

DialogDataModel MapNotices::SomebodyIsLoggedIn(const std::string& wantedEmail) {
    const std::string& known = Users().Grownup().emailAddr;
    const std::string account = known.empty() ? "an account without an email address" : Literal(known);
    return Notice(
        "Somebody is logged in here",
        fmt::format("This device goes on with {}.\n\nTo use {} here, log out first, and then open the "
                    "link again.",
                    account, Literal(wantedEmail)));
}

static void UpdateApp() {
    Users().LogoutUntilUpdated();
    AppManager::OpenStorePage();
}

namespace {
struct DeviceNotice {
    bool& isDue;
    const char* title;
    DialogText message;
    const char* analyticsKey;
};
} // namespace

static std::array<DeviceNotice, 3> DeviceNotices() {
    return {{{AppManager::I().IsDiskSpaceFull, "Device out of storage", DialogText::DiskFull,
              "out_of_disk_space"},
             {AppManager::I().IsFolderClosed, "We can't save your progress", DialogText::FolderClosed,
              "folder_closed"},
             {HandOver().ShouldShowUpdateDevicesDialog, "Please Update App on All Other Devices",
              DialogText::UpdateOtherDevices, MapNotices::UpdateDevicesKey}}};
}

bool MapNotices::AreDue() {
    return HandOver().ShouldShowAppOutOfDateErrorDialog ||
           std::ranges::any_of(DeviceNotices(), [](const DeviceNotice& notice) { return notice.isDue; });
}

std::optional<MapNotices::Due> MapNotices::Take() {
    if (std::exchange(HandOver().ShouldShowAppOutOfDateErrorDialog, false)) {
        auto notice = Notice("Please Update App", TextOf(DialogText::UpdateApp));
        notice.HideCloseButton = notice.NonDismissable = true;
        notice.FirstButtonPressedHandler = &UpdateApp;
        return Due{notice, "update_app"};
    }
    for (auto& [isDue, title, message, analyticsKey] : DeviceNotices())
        if (std::exchange(isDue, false)) return Due{Notice(title, TextOf(message)), analyticsKey};
    return std::nullopt;
}

std::optional<ToasterDataModel> MapNotices::TakeBouncedEmailWarning() {
    // Teachers change theirs on the web, and are told on the page with their classes.
    if (Users().IsTeacher() || !Users().Grownup().HasBouncedEmail() ||
        std::exchange(HandOver().HasShownBouncedEmailWarning, true))
        return std::nullopt;
    return ToasterDataModel{.Message = "There is a problem with your email address",
                            .Variant = ToasterVariant::Error,
                            .IsBanner = true,
                            .BannerButtonText = "Edit email",
                            .OnClosedCallback = [] { LessonMapEvents::ClickedEditEmailButton(); }};
}

void MapNotices::WelcomeBack() {
    if (const auto child = Users().CurrentChild())
        LessonMapEvents::ShowingToasterMessage(
            {.Message = "Welcome back, " + Literal(child->childsName) + "!"});
}
