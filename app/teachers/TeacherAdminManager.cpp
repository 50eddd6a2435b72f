#include "app/teachers/TeacherAdminManager.h"

#include "app/base/LogUtil.h"
#include "app/base/PrefsUtil.h"
#include "app/base/SceneIndex.h"
#include "app/engagement/AnalyticsManager.h"
#include "app/qvui/ThemeManager.h"
#include "app/qvui/events/LoginEvents.h"
#include "app/qvui/events/TeacherAdminEvents.h"
#include "app/shell/AppManager.h"
#include "app/shell/LoadingScreenManager.h"
#include "app/teachers/ClassLists.h"
#include "app/user/QvApi.h"
#include "app/user/SameAccount.h"
#include "app/user/TemporaryDataPersistence.h"
#include "app/user/UserManager.h"
#include "engine/device/Device.h"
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
    attempt.Cancel();
    carouselController = nullptr;
    mainController = nullptr;
    Input::SetMultiTouch(true);
}

void TeacherAdminManager::RegisterEvents() {
    const Owner page = *mainController;
    LoginEvents::TeacherPinEntered.Add(page, [this](const auto& pin) { CheckPin(pin).Forget(); });
    LoginEvents::PinCancelled.Add(page, [this] { HandlePinCancelled(); });
    TeacherAdminEvents::BackButtonPressedOnFirstSlide.Add(page, [this] { HandleBackButtonClicked(); });
    TeacherAdminEvents::SectionSelected.Add(
        page, [this](int sectionId) { carouselController->ShowStudents(*lists, sectionId); });
    TeacherAdminEvents::RefreshButtonPressed.Add(page, [this] { GetChildren().Forget(); });
    TeacherAdminEvents::TeacherConfirmedChildSelected.Add(
        page, [this](const TeacherChild& child) { SwitchChild(child).Forget(); });
    TeacherAdminEvents::TeacherCancelledChildSelected.Add(page, [this] { attempt.Cancel(); });
    TeacherAdminEvents::NewAvatarSelected.Add(
        page, [this](const TeacherChild& child) { SetNewAvatar(child).Forget(); });
    TeacherAdminEvents::TeacherConfirmedLogout.Add(page, [this] {
        attempt.Cancel();
        Users().Logout();
    });
}

void TeacherAdminManager::ShowError(const std::string& message) {
    mainController->ShowToaster({.Message = message, .Variant = ToasterVariant::Error});
}

void TeacherAdminManager::ShowNetworkErrorDialog() {
    mainController->ShowDialog(
        DialogDataModel::NoNetworkConnection([] { TeacherAdminEvents::ChildrenFetchFailed(""); }));
}

void TeacherAdminManager::OpenMap() {
    if (std::exchange(isLoadingNextScene, true)) return;
    attempt.Cancel();
    LoadingScreenManager::I()->OpenScene(AppManager::TakeLinkedScene());
}

// --- The PIN, if somebody comes from the map, or once it has changed ---

Task<> TeacherAdminManager::CheckPin(std::string pin) {
    GrownupModel& teacher = Users().Grownup();
    if (pin != teacher.pin) { // another device may have changed it
        const CancellationToken thisAttempt = attempt.Renew();
        const auto login = co_await QvApi::TeacherLogin(teacher.emailAddr, pin);
        if (thisAttempt.IsCancelled()) co_return;
        if (login.IsPinRefused()) co_return LoginEvents::TeacherLoginInvalidPin();
        if (!login.Successful() || login.data->teacherId != teacher.teacherId) {
            const bool isOffline = Device::I().Network() == NetworkKind::None;
            co_return mainController->ForgetPin(
                std::string("We can't check this PIN right now. Please ") +
                (isOffline ? "check your internet connection." : "try again in a few minutes."));
        }
        teacher.pin = pin;
        Users().SaveUser();
    }
    TeacherAdminEvents::PinCheckPending();
    co_await GetChildren();
}

void TeacherAdminManager::HandlePinCancelled() {
    attempt.Cancel(); // a late answer would lead on behind the question
    if (!HasPupilToReturnTo()) return TeacherAdminEvents::TeacherRequestedLogout();
    TeacherAdminEvents::PinCheckPending();
    OpenMap();
}

// It was changed on the web.
void TeacherAdminManager::AskForNewPin() {
    mainController->CloseDialog();
    mainController->ShowPinScreen("Your PIN has changed. Please type the new one.");
}

// --- The classes ---

Task<> TeacherAdminManager::GetChildren() {
    const CancellationToken thisAttempt = attempt.Renew();
    mainController->ShowPendingScreen();
    auto response = co_await QvApi::TeacherAdminGetChildren();
    if (thisAttempt.IsCancelled()) co_return;
    if (!response.Successful() || !response.data) co_return ShowFetchError(response);

    lists = std::move(response.data);
    Users().RecognisePupils(lists->children);
    ArrangeClasses(*lists);
    ShowLists();
    TeacherAdminEvents::ChildrenFetched(*lists);
}

TeacherChild* TeacherAdminManager::FindListed(const std::string& childsId) {
    if (!lists || childsId.empty()) return nullptr;
    const auto found = std::ranges::find(lists->children, childsId, &TeacherChild::childsId);
    return found == lists->children.end() ? nullptr : &*found;
}

void TeacherAdminManager::ShowLists() {
    const TeacherChild* active = FindListed(Users().Grownup().currentChildId);
    lists->activeChild = active ? std::optional(*active) : std::nullopt;
    carouselController->ShowLists(*lists);
}

void TeacherAdminManager::Update(const std::string& childsId,
                                 const std::function<void(TeacherChild&)>& change) {
    TeacherChild* child = FindListed(childsId);
    if (!child) return;
    change(*child);
    ShowLists();
}

void TeacherAdminManager::ShowFetchError(const QvApiOutcome& response) {
    using enum ResponseError;
    if (response.IsPinRefused()) {
        TeacherAdminEvents::ChildrenFetchFailed("");
        return AskForNewPin();
    }
    const bool isOffline = response.ContainsError(ConnectionError) ||
                           (!response.HasErrors() && Device::I().Network() == NetworkKind::None);
    mainController->HidePinScreen(true);
    if (isOffline && lists) return ShowNetworkErrorDialog();
    const std::string reason = response.ContainsError(Unknown) || isOffline
                                   ? "We ran into an issue fetching your students. Please check your "
                                     "internet connection and try again."
                                   : "We ran into an unknown error, please try again!";
    // Behind the loading screen nobody would see a toast.
    if (!lists) carouselController->ShowWhyEmpty(reason);
    TeacherAdminEvents::ChildrenFetchFailed(lists ? reason : "");
}

// --- Who plays ---

void TeacherAdminManager::HandleBackButtonClicked() {
    if (!HasPupilToReturnTo()) return ShowError("Select a student first to continue");
    OpenMap();
}

// Not if the pupil has left the class.
bool TeacherAdminManager::HasPupilToReturnTo() {
    const std::string& playing = Users().Grownup().currentChildId;
    if (!Users().GetChildById(playing)) return false;
    return !lists || FindListed(playing);
}

Task<> TeacherAdminManager::SwitchChild(TeacherChild child) {
    if (child.childsId == Users().Grownup().currentChildId) co_return OpenMap(); // plays already
    const CancellationToken thisAttempt = attempt.Renew();
    mainController->SetDialogWaiting(true);
    // Once another pupil plays, the server hears no more of this one until she plays here again.
    if (Child()) co_await Users().SyncUserWithServer();
    if (thisAttempt.IsCancelled()) co_return;
    const auto response = co_await QvApi::TeacherSwitchChild(child.childsId, child.userId);
    if (thisAttempt.IsCancelled()) co_return;
    if (response.Successful() && response.data) co_return Login(std::make_shared<ChildModel>(*response.data));
    if (response.status == ResponseStatus::ConnectionError) co_return ShowNetworkErrorDialog();
    mainController->CloseDialog();
    if (response.IsPinRefused()) co_return AskForNewPin();
    ShowError(SayOfStudent("{Student} could not be set active. Please try again.", child));
}

void TeacherAdminManager::Login(std::shared_ptr<ChildModel> child) {
    const GrownupModel& teacher = Users().Grownup();
    Users().LoginRemoteGrownup({.grownupId = teacher.teacherId,
                                .emailAddr = teacher.emailAddr,
                                .emailStatus = teacher.emailStatus,
                                .cohortId = teacher.cohortId,
                                .children = {std::move(child)},
                                .unlockedGrownupGuidesMask = teacher.UnlockedGrownupGuidesMask(),
                                .completedGrownupGuidesMask = teacher.CompletedGrownupGuidesMask(),
                                .teacherId = teacher.teacherId,
                                .pin = teacher.pin});
    PrefsUtil::RecordUserIsNotNew();
    AnalyticsManager::I().ChildProfileSwitched();
    mainController->Root()->SetEnabled(false);
    OpenMap();
}

// After a lost answer: whether the server has taken the change after all.
static Task<bool> HasAvatar(TeacherChild child) {
    const auto response = co_await QvApi::TeacherAdminGetChildren();
    if (!response.data) co_return false;
    const auto& pupils = response.data->children;
    const auto known = std::ranges::find(pupils, child.childsId, &TeacherChild::childsId);
    co_return known != pupils.end() && known->avatarNumber == child.avatarNumber;
}

Task<> TeacherAdminManager::SetNewAvatar(TeacherChild child) {
    static Semaphore oneByOne; // or the answer to an earlier choice could come last
    const SameAccount account;
    const auto turn = co_await oneByOne.Enter();
    if (!account) co_return;
    const auto response = co_await QvApi::TeacherSetAvatar(child.avatarNumber, child.userId, child.childsId);
    bool isSet = response.Successful();
    if (!isSet && !response.HasErrors()) isSet = co_await HasAvatar(child);
    if (const auto playing = Users().GetChildById(child.childsId); playing && isSet) {
        playing->avatarNumber = child.avatarNumber;
        Users().SaveUser();
    }
    if (!mainController) co_return;
    if (!isSet) {
        const std::string whose = mainController->IsWaitingForAvatar(child) ? "" : "{Student}: ";
        TeacherAdminEvents::AvatarUpdateError(child);
        if (response.IsPinRefused()) co_return AskForNewPin();
        co_return ShowError(
            SayOfStudent(whose + "There was an error updating the avatar. Please try again.", child));
    }
    Update(child.childsId, [&](TeacherChild& known) { known.avatarNumber = child.avatarNumber; });
    TeacherAdminEvents::ChildUpdated(child);
}
