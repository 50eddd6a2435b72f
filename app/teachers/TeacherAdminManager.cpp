#include "app/teachers/TeacherAdminManager.h"

#include "app/base/LogUtil.h"
#include "app/base/PrefsUtil.h"
#include "app/base/SceneIndex.h"
#include "app/curriculum/LessonDataManager.h"
#include "app/engagement/AnalyticsManager.h"
#include "app/qvui/ThemeManager.h"
#include "app/qvui/events/LoginEvents.h"
#include "app/qvui/events/TeacherAdminEvents.h"
#include "app/shell/LoadingScreenManager.h"
#include "app/user/QvApi.h"
#include "app/user/TemporaryDataPersistence.h"
#include "app/user/UserManager.h"
#include "engine/draw/Markup.h"
#include "engine/input/Input.h"

#include <algorithm>

COMPONENT(TeacherAdminManager)

// --- The scene ---

void TeacherAdminManager::Enabled() {
    if (!Users().IsTeacher()) {
        Log::Warning("Attempting to open TeacherAdmin without being a teacher.");
        return LoadingScreenManager::I()->OpenScene(SceneIndex::FTUE);
    }
    ThemeManager::Follow(mainDocument);
    Input::SetMultiTouch(false);
    mainController = Make<TeacherAdminMainController>(mainDocument->Root());
    carouselController = Make<TeacherAdminCarouselController>(mainDocument->Root());
    RegisterEvents();
    // On the map a pupil may have tapped the way here, so the PIN comes first.
    if (HandOver().NeedsPinInTeacherAdmin) return mainController->ShowPinScreen();
    Users().Grownup().currentChildId.clear();
    Users().SaveUser();
    GetChildren().Forget();
}

void TeacherAdminManager::Disabled() {
    carouselController = nullptr;
    mainController = nullptr;
    Input::SetMultiTouch(true);
}

void TeacherAdminManager::RegisterEvents() {
    const Owner page = *mainController;
    LoginEvents::TeacherPinEntered.Add(page, [this](const auto& pin) { HandleTeacherPinEntered(pin); });
    LoginEvents::PinCancelled.Add(page, [this] { HandlePinCancelled(); });
    TeacherAdminEvents::BackButtonPressedOnFirstSlide.Add(page, [this] { HandleBackButtonClicked(); });
    TeacherAdminEvents::RefreshButtonPressed.Add(page, [this] { GetChildren().Forget(); });
    TeacherAdminEvents::TeacherConfirmedChildSelected.Add(
        page, [this](const TeacherChild& child) { SwitchChild(child).Forget(); });
    TeacherAdminEvents::NewAvatarSelected.Add(
        page, [this](const TeacherChild& child) { SetNewAvatar(child).Forget(); });
    TeacherAdminEvents::TeacherConfirmedLogout.Add(page, [] { Users().Logout(); });
}

void TeacherAdminManager::ShowError(const std::string& message) {
    mainController->ShowToaster({.Message = message, .Variant = ToasterVariant::Error});
}

void TeacherAdminManager::ShowNetworkErrorDialog() {
    mainController->ShowDialog(
        DialogDataModel::NoNetworkConnection([] { TeacherAdminEvents::ChildrenFetchFailed(""); }));
}

// --- The PIN, if somebody comes from the map ---

void TeacherAdminManager::HandleTeacherPinEntered(const std::string& pin) {
    if (pin != Users().Grownup().pin) return LoginEvents::TeacherLoginInvalidPin();
    TeacherAdminEvents::PinCheckPending();
    GetChildren().Forget();
}

void TeacherAdminManager::HandlePinCancelled() {
    if (!Users().CurrentChild() || std::exchange(isLoadingNextScene, true)) return;
    TeacherAdminEvents::PinCheckPending();
    LoadingScreenManager::I()->OpenMap();
}

// --- The classes ---

Task<> TeacherAdminManager::GetChildren() {
    mainController->ShowPendingScreen();
    // Progress that the pupil made without a network counts, too.
    if (Users().CurrentChild()) co_await Users().SyncUserWithServer();
    if (!mainController) co_return;
    auto response = co_await QvApi::TeacherAdminGetChildren();
    if (!mainController) co_return;
    if (!response.Successful() || !response.data) co_return ShowFetchError(response);

    children = response.data->children;
    const std::string& current = Users().Grownup().currentChildId;
    const auto active = std::ranges::find(children, current, &TeacherChild::childsId);
    if (!current.empty() && active != children.end()) response.data->activeChild = *active;
    TeacherAdminEvents::ChildrenFetched(*response.data);
}

void TeacherAdminManager::ShowFetchError(const QvApiOutcome& response) {
    using enum ResponseError;
    const bool isOnline = Device::I().Network() != NetworkKind::None;
    if (response.ContainsError(InvalidTeacherCredentials) || response.ContainsError(InvalidPin) ||
        response.ContainsError(Pin)) {
        TeacherAdminEvents::ChildrenFetchFailed("");
        LoginEvents::TeacherLoginInvalidPin();
        mainController->AskToLogInAgain();
    } else if (response.ContainsError(ConnectionError) || (!response.HasErrors() && !isOnline))
        ShowNetworkErrorDialog();
    else if (response.ContainsError(Unknown))
        TeacherAdminEvents::ChildrenFetchFailed("We ran into an issue fetching your students. Please check "
                                                "your internet connection and try again.");
    else
        TeacherAdminEvents::ChildrenFetchFailed("We ran into an unknown error, please try again!");
}

// --- Who plays ---

void TeacherAdminManager::HandleBackButtonClicked() {
    const std::string& current = Users().Grownup().currentChildId;
    const auto active = std::ranges::find(children, current, &TeacherChild::childsId);
    if (current.empty() || !Users().CurrentChild() || active == children.end())
        return ShowError("Select a student first to continue");
    Log::Info("using back button to log in new child");
    SwitchChild(*active).Forget();
}

Task<> TeacherAdminManager::SwitchChild(TeacherChild child) {
    mainController->Root()->SetEnabled(false);
    mainController->SetDialogWaiting(true);
    if (auto lessons = LessonDataManager::I()) lessons->ClearAllNewGameContentFlags();
    const auto response = co_await QvApi::TeacherSwitchChild(child.childsId, child.userId);
    if (!mainController) co_return;
    mainController->Root()->SetEnabled(true);
    if (response.Successful() && response.data) co_return Login(std::make_shared<ChildModel>(*response.data));
    if (response.status == ResponseStatus::ConnectionError) co_return ShowNetworkErrorDialog();
    mainController->CloseDialog();
    ShowError(Literal(child.childsName) + " could not be set active. Please try again.");
}

void TeacherAdminManager::Login(std::shared_ptr<ChildModel> child) {
    const GrownupModel& teacher = Users().Grownup();
    Users().LoginRemoteGrownup({.grownupId = teacher.teacherId,
                                .emailAddr = teacher.emailAddr,
                                .cohortId = teacher.cohortId,
                                .children = {std::move(child)},
                                .unlockedGrownupGuidesMask = teacher.UnlockedGrownupGuidesMask(),
                                .completedGrownupGuidesMask = teacher.CompletedGrownupGuidesMask(),
                                .teacherId = teacher.teacherId,
                                .pin = teacher.pin});
    PrefsUtil::RecordUserIsNotNew();
    AnalyticsManager::I().ChildProfileSwitched();
    mainController->Root()->SetEnabled(false);
    LoadingScreenManager::I()->OpenMap();
}

Task<> TeacherAdminManager::SetNewAvatar(TeacherChild child) {
    const auto response = co_await QvApi::TeacherSetAvatar(child.avatarNumber, child.userId, child.childsId);
    if (!mainController) co_return;
    if (!response.Successful()) {
        ShowError("There was an error updating the avatar. Please try again.");
        co_return TeacherAdminEvents::AvatarUpdateError();
    }
    for (TeacherChild& known : children)
        if (known.userId == child.userId) known.avatarNumber = child.avatarNumber;
    TeacherAdminEvents::ChildUpdated(child);
}
