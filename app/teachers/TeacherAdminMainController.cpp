#include "app/teachers/TeacherAdminMainController.h"

#include "app/base/ChildDataHelpers.h"
#include "app/curriculum/LessonDataManager.h"
#include "app/qvui/events/TeacherAdminEvents.h"
#include "app/user/UserManager.h"
#include "engine/draw/Markup.h"

using Events = TeacherAdminEvents;

void TeacherAdminMainController::InstantiateViews() {
    pinContainer = Make<PinContainer>(RootElement->Q("EnterCodeContainer"), /*hideOnAwake*/ true);
    editAvatar = Make<EditAvatarView>(RootElement->Q("EditAvatar"), /*hideOnAwake*/ true);
    header = Make<TeacherAdminHeaderView>(RootElement->Q("PageTeacherSection")->Q("TopAppBar"));
    header->SetData(Users().Grownup().emailAddr);
    refresh = Make<TeacherAdminRefreshView>(RootElement->Q("RefreshListButton"));
    loadingScreen = Make<TeacherAdminLoadingView>(RootElement->Q("LoadingScreen"), /*hideOnAwake*/ true);
    toaster = Make<Toaster>(RootElement->Q("Toaster"));
    dialog = Make<Dialog>(RootElement->Q("Dialog"));
    RegisterEvents();
}

void TeacherAdminMainController::RegisterEvents() {
    Events::TeacherRequestedLogout.Add(*this, [this] { AskForLogout(); });
    Events::ChildSelected.Add(*this, [this](const TeacherChild& child) { AskToSetActive(child); });
    Events::EditAvatarSelected.Add(*this, [this](const TeacherChild& child) { editAvatar->Show(child); });
    Events::ChildrenFetched.Add(*this, [this](const auto&) {
        pinContainer->SetSuccessful();
        HidePinScreen(/*animate*/ true);
        HidePendingScreen();
    });
    Events::ChildrenFetchFailed.Add(*this, [this](const std::string& message) {
        HidePendingScreen();
        if (!message.empty()) ShowToaster({.Message = message, .Variant = ToasterVariant::Error});
    });
}

void TeacherAdminMainController::HidePinScreen(bool animate) {
    if (animate)
        pinContainer->HideAsync().Forget();
    else
        pinContainer->Hide();
}

void TeacherAdminMainController::AskForLogout() {
    ShowDialog({.Character = DialogCharacter::None,
                .Title = "Log out?",
                .FirstButtonText = "Log Out",
                .FirstButtonPressedHandler = [] { Events::TeacherConfirmedLogout(); },
                .SecondButtonText = "Cancel",
                .ShouldCloseAfterResponse = true});
}

// "Set active" doesn't close the dialog. It stays open, with a spinner, until the server has answered.
void TeacherAdminMainController::AskToSetActive(const TeacherChild& child) {
    const std::string lesson = std::to_string(LessonDataManager::LessonNumber(child.currentLessonIndex));
    ShowDialog({.Character = DialogCharacter::Duv,
                .Title = "Set " + Literal(child.childsName) + " active?",
                .MessageText = ChildDataHelpers::InsertChildData("{Genderis} currently at Lesson " + lesson,
                                                                 child.childsName, child.childsGender),
                .FirstButtonText = "Set active",
                .FirstButtonPressedHandler = [child] { Events::TeacherConfirmedChildSelected(child); },
                .SecondButtonText = "Cancel",
                .SecondButtonPressedHandler = [this] { CloseDialog(); }});
}
