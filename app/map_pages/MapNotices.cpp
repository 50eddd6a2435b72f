#include "app/map_pages/MapNotices.h"

#include "app/curriculum/LessonDataManager.h"
#include "app/qvui/DialogText.h"
#include "app/qvui/events/LessonMapEvents.h"
#include "app/shell/AppManager.h"
#include "app/user/TemporaryDataPersistence.h"
#include "app/user/UserManager.h"
#include "engine/draw/Markup.h"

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

static DialogDataModel PleaseUpdate() {
    auto notice = MapNotices::Notice("Please Update App", TextOf(DialogText::UpdateApp));
    notice.HideCloseButton = true;
    notice.NonDismissable = true;
    notice.FirstButtonPressedHandler = [] {
        Users().Logout(); // this version can't handle the family's newer data
        AppManager::OpenStorePage();
    };
    return notice;
}

static DialogDataModel CurriculumChangedDialog() {
    const int lesson = TemporaryData().MigratedToLessonIndex;
    const bool isKnown = lesson >= 0 && lesson < LessonDataManager::I()->LessonSequence()->LessonCount();
    return {.Variant = DialogVariant::CurriculumUpdate,
            .ShouldCloseAfterResponse = true,
            .HideCloseButton = true,
            .NonDismissable = true,
            .BadgeText = "Important Update",
            .MigratedLessonNumber = isKnown ? lesson + 1 : -1}; // -1: names no lesson
}

// In the order in which they're shown.
static std::array<MapNotices::StartupDialog, 5> StartupDialogs() {
    auto& app = AppManager::I();
    auto& notes = TemporaryData();
    const auto notice = [](const char* title, DialogText text) {
        return MapNotices::Notice(title, TextOf(text));
    };
    return {{{.isDue = &notes.ShouldShowAppOutOfDateErrorDialog,
              .model = PleaseUpdate(),
              .analyticsKey = "update_app"},
             {.isDue = &app.IsDiskSpaceFull,
              .model = notice("Device out of storage", DialogText::DiskFull),
              .analyticsKey = "out_of_disk_space"},
             {.isDue = &app.IsFolderClosed,
              .model = notice("We can't save your progress", DialogText::FolderClosed),
              .analyticsKey = ""},
             {.isDue = &notes.ShouldShowUpdateDevicesDialog,
              .model = notice("Please Update App on All Other Devices", DialogText::UpdateOtherDevices),
              .analyticsKey = MapNotices::UpdateDevicesKey},
             {.isDue = &notes.ShouldShowCurriculumUpdateDialog,
              .model = CurriculumChangedDialog(),
              .analyticsKey = "curriculum_update"}}};
}

bool MapNotices::HasPendingErrorDialogs() {
    return std::ranges::any_of(StartupDialogs(), [](const StartupDialog& dialog) { return *dialog.isDue; });
}

std::optional<MapNotices::StartupDialog> MapNotices::TakeStartupDialog() {
    for (const StartupDialog& dialog : StartupDialogs()) {
        if (!*dialog.isDue) continue;
        *dialog.isDue = false; // the dialog is shown only once
        return dialog;
    }
    return std::nullopt;
}

std::optional<ToasterDataModel> MapNotices::TakeBouncedEmailWarning() {
    if (Users().IsTeacher()) return std::nullopt; // teachers change their address on the web
    if (!Users().Grownup().HasBouncedEmail() || TemporaryData().HasShownBouncedEmailWarning)
        return std::nullopt;
    TemporaryData().HasShownBouncedEmailWarning = true;
    return ToasterDataModel{.Message = "There is a problem with your email address",
                            .Variant = ToasterVariant::Error,
                            .IsBanner = true,
                            .BannerButtonText = "Edit email",
                            // The callback only runs if someone taps the button.
                            .OnClosedCallback = [] { LessonMapEvents::ClickedEditEmailButton(); }};
}

std::optional<ToasterDataModel> MapNotices::TakeEmailReminder(bool mayAsk) {
    if (auto warning = TakeBouncedEmailWarning()) return warning;
    const bool needsEmail = !Users().IsTeacher() && Users().Grownup().emailAddr.empty();
    if (!mayAsk || !needsEmail || TemporaryData().HasShownAddEmailReminder) return std::nullopt;
    TemporaryData().HasShownAddEmailReminder = true;
    return ToasterDataModel{.Message = "Add an email to save your child's progress",
                            .IsBanner = true,
                            .BannerButtonText = "Add email",
                            // The callback only runs if someone taps the button.
                            .OnClosedCallback = [] { LessonMapEvents::ClickedAddEmailButton(); }};
}

void MapNotices::ShowWelcomeBack() {
    const auto child = Child();
    if (!child) return;
    const std::string name = child->HasOwnName() ? ", " + Literal(child->childsName) : "";
    LessonMapEvents::ShowingToasterMessage({.Message = "Welcome back" + name + "!"});
}
