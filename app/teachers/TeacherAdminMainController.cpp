#include "app/teachers/TeacherAdminMainController.h"

#include "app/curriculum/LessonDataManager.h"
#include "app/qvui/events/TeacherAdminEvents.h"
#include "app/teachers/ClassLists.h"
#include "app/user/UserManager.h"
#include "engine/draw/Markup.h"

void TeacherAdminMainController::InstantiateViews() {
    pinContainer = Make<PinContainer>(RootElement->Q("EnterCodeContainer"), true);
    pinContainer->SetAccount(Users().Grownup().emailAddr);
    editAvatar = Make<EditAvatarView>(RootElement->Q("EditAvatar"), true);
    header = Make<TeacherAdminHeaderView>(RootElement->Q("PageTeacherSection")->Q("TopAppBar"));
    header->SetData(Users().Grownup());
    refresh = Make<TeacherAdminRefreshView>(RootElement->Q("RefreshListButton"));
    loadingScreen = Make<TeacherAdminLoadingView>(RootElement->Q("LoadingScreen"), true);
    toaster = Make<Toaster>(RootElement->Q("Toaster"));
    dialog = Make<Dialog>(RootElement->Q("Dialog"));
    RegisterEvents();
}

void TeacherAdminMainController::RegisterEvents() {
    TeacherAdminEvents::TeacherRequestedLogout.Add(*this, [this] { AskForLogout(); });
    TeacherAdminEvents::ChildSelected.Add(*this,
                                          [this](const TeacherChild& child) { AskToSetActive(child); });
    TeacherAdminEvents::EditAvatarSelected.Add(
        *this, [this](const TeacherChild& child) { editAvatar->Show(child); });
    TeacherAdminEvents::ChildrenFetched.Add(*this, [this](const auto&) { HandleChildrenFetched(); });
    TeacherAdminEvents::ChildrenFetchFailed.Add(
        *this, [this](const std::string& message) { HandleFetchFailed(message); });
}

void TeacherAdminMainController::AskForLogout() {
    const auto stay = [this] {
        if (!pinContainer->IsHidden()) pinContainer->FocusOnField();
    };
    ShowDialog({.Character = DialogCharacter::None,
                .Title = "Log out?",
                .MessageText = Literal(Users().Grownup().emailAddr),
                .FirstButtonText = "Log Out",
                .FirstButtonPressedHandler = [] { TeacherAdminEvents::TeacherConfirmedLogout(); },
                .SecondButtonText = "Cancel",
                .SecondButtonPressedHandler = stay,
                .ShouldCloseAfterResponse = true,
                .CloseButtonPressedHandler = stay});
}

// The dialog stays open until the server has answered.
void TeacherAdminMainController::AskToSetActive(const TeacherChild& child) {
    const std::string lesson = std::to_string(LessonDataManager::LessonNumber(child.currentLessonIndex));
    ShowDialog(
        {.Character = DialogCharacter::Duv,
         .Title = SayOfStudent("Set {student} active?", child),
         .MessageText = SayOfStudent("{Genderis} currently at Lesson " + lesson, child),
         .FirstButtonText = "Set active",
         .FirstButtonPressedHandler = [child] { TeacherAdminEvents::TeacherConfirmedChildSelected(child); },
         .SecondButtonText = "Cancel",
         .SecondButtonPressedHandler = [this] { CloseDialog(); },
         .CloseButtonPressedHandler = [] { TeacherAdminEvents::TeacherCancelledChildSelected(); }});
}

void TeacherAdminMainController::HandleChildrenFetched() {
    pinContainer->SetSuccessful();
    HidePinScreen(true);
    HidePendingScreen();
}

void TeacherAdminMainController::HandleFetchFailed(const std::string& message) {
    HidePendingScreen();
    if (!message.empty()) ShowToaster({.Message = message, .Variant = ToasterVariant::Error});
}
