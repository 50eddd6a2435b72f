#include "older/portal/ProfileDeletion.h"

#include "app/grownups/GrownupZoneDialogHelper.h"
#include "app/qvui/events/LessonMapEvents.h"
#include "app/user/UserManager.h"
#include "engine/device/Device.h"
#include "engine/draw/Markup.h"

void ProfileDeletion::Ask(const ChildModel& child, ButtonPressedHandler confirmed) {
    if (Device::I().Network() == NetworkKind::None)
        return LessonMapEvents::OpeningDialog(DialogDataModel::NoNetworkConnection());
    LessonMapEvents::OpeningDialog(
        {.Character = DialogCharacter::None,
         .Title = "Delete " + Literal(child.childsName) + "’s profile forever?",
         .MessageText = "Warning, you cannot undo the deletion of a profile. Once it is deleted, it is gone "
                        "forever.",
         .TitleType = DialogTitleType::Error,
         .FirstButtonText = "Delete profile",
         .FirstButtonType = DialogButtonType::OutlineError,
         .FirstButtonPressedHandler = std::move(confirmed),
         .SecondButtonText = "Cancel",
         .ShouldCloseAfterResponse = true});
}

void ProfileDeletion::ShowOutcome(const std::string& childId) {
    if (!Users().GetChildById(childId)) return GrownupZoneDialogHelper::ShowToaster("Profile deleted!");
    LessonMapEvents::OpeningDialog(
        {.Character = DialogCharacter::Dad,
         .Title = "Cannot delete profile right now",
         .MessageText = "If the problem persists, please contact support@quorvel.com",
         .FirstButtonText = "OK, got it",
         .ShouldCloseAfterResponse = true});
}
