#include "app/teachers/TeacherAdminManager.h"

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
#include "engine/base/Log.h"
#include "engine/device/Device.h"
#include "engine/device/Language.h"
#include "engine/draw/Markup.h"
#include "engine/input/Input.h"

#include <algorithm>

COMPONENT(TeacherAdminManager)

using Events = TeacherAdminEvents;

// --- The scene ---

void TeacherAdminManager::Enabled() {
    if (!Users().IsTeacher()) {
        Log::Warning("Attempting to open TeacherAdmin without being a teacher.");
        return LoadingScreenManager::I()->OpenScene(SceneIndex::FTUE);
    }
    ThemeManager::KeepFittedToScreen(mainDocument);
    Input::SetMultiTouch(false);
    mainController = Make<TeacherAdminMainController>(mainDocument->Root());
    carouselController = Make<TeacherAdminCarouselController>(mainDocument->Root());
    RegisterEvents();
    StopSwitchingChild(); // without this, IsSwitchingChild would be true from the start
    // A pupil may have come here from the map, so ask for the PIN first.
    if (TemporaryData().NeedsPinInTeacherAdmin) return mainController->ShowPinScreen();
    Users().Grownup().currentChildId.clear(); // the teacher has just logged in and hasn't chosen a pupil
    Users().SaveUser();
    GetChildren().Forget();
}

void TeacherAdminManager::Disabled() {
    visit.Cancel();
    carouselController = nullptr;
    mainController = nullptr;
    Input::SetMultiTouch(true);
}

void TeacherAdminManager::RegisterEvents() {
    const Owner owner = *mainController; // ends the handlers when the scene closes
    LoginEvents::TeacherPinEntered.Add(owner, [this](const auto& pin) { CheckPin(pin).Forget(); });
    LoginEvents::PinCancelled.Add(owner, [this] { HandlePinCancelled(); });
    Events::BackButtonPressedOnFirstSlide.Add(owner, [this] { HandleBackButtonClicked(); });
    // Opening a class, choosing another pupil or logging out cancels a switch that's still in progress.
    Events::SectionSelected.Add(owner, [this](int sectionId) {
        StopSwitchingChild();
        carouselController->ShowStudents(*lists, sectionId);
    });
    Events::RefreshButtonPressed.Add(owner, [this] { GetChildren().Forget(); });
    Events::ChildSelected.Add(owner, [this](const TeacherChild&) { StopSwitchingChild(); });
    Events::TeacherRequestedLogout.Add(owner, [this] { StopSwitchingChild(); });
    Events::TeacherConfirmedChildSelected.Add(
        owner, [this](const TeacherChild& child) { SwitchChild(child).Forget(); });
    Events::NewAvatarSelected.Add(owner, [this](const TeacherChild& child) { SetNewAvatar(child).Forget(); });
    Events::TeacherConfirmedLogout.Add(owner, [this] {
        visit.Cancel(); // ignores answers that are still on their way
        Users().Logout();
    });
}

void TeacherAdminManager::ShowError(const std::string& message) {
    mainController->ShowToaster({.Message = message, .Variant = ToasterVariant::Error});
}

void TeacherAdminManager::ShowNetworkErrorDialog() {
    // The dialog has already explained the problem, so the event has no message.
    mainController->ShowDialog(DialogDataModel::NoNetworkConnection([] { Events::ChildrenFetchFailed(""); }));
}

// --- The PIN, when coming from the map ---

// The PIN screen itself shows that the PIN is wrong, so there's no message.
static void RejectPin() { Events::ChildrenFetchFailed(""); }

Task<> TeacherAdminManager::CheckPin(std::string pin) {
    GrownupModel& teacher = Users().Grownup();
    if (teacher.pin.empty()) { // the server rejected the stored PIN, so it has to check the new one
        const CancellationToken thisVisit = visit.Token();
        const auto login = co_await QvApi::TeacherLogin(teacher.emailAddr, pin);
        if (thisVisit.IsCancelled()) co_return;
        if (!login.Successful()) co_return ShowFetchError(login);
        teacher.pin = pin;
    }
    if (pin != teacher.pin) co_return RejectPin();
    Events::PinCheckPending();
    co_await GetChildren();
}

// The server has refused the PIN: it was changed on the web, or the new one was mistyped.
void TeacherAdminManager::AskForChangedPin() {
    Users().Grownup().pin.clear();
    Users().SaveUser();
    mainController->ShowPinScreen();
    RejectPin();
}

void TeacherAdminManager::HandlePinCancelled() {
    if (visit.IsCancelled()) return;
    if (!Child()) return Events::TeacherRequestedLogout(); // without a pupil, there's no map to return to
    visit.Cancel();
    Events::PinCheckPending();
    LoadingScreenManager::I()->OpenMap();
}

// --- The classes ---

// An insertion sort: classes with the same name keep their order. With this standard library,
// std::stable_sort would do the same, but causes a deprecation warning.
static void SortByName(std::vector<TeacherSection>& sections) {
    const auto comesBefore = [](const std::string& a, const std::string& b) {
        return Language::Compare(a, b) < 0;
    };
    const auto unsorted = std::exchange(sections, {});
    for (const TeacherSection& section : unsorted) {
        const auto nextSection = std::ranges::upper_bound(sections, section.sectionName, comesBefore,
                                                          &TeacherSection::sectionName);
        sections.insert(nextSection, section);
    }
}

Task<> TeacherAdminManager::GetChildren() {
    const CancellationToken thisVisit = visit.Token();
    mainController->ShowPendingScreen();
    // The lists should include the latest progress of the pupil who was playing here.
    if (Child()) co_await Users().SyncUserWithServer();
    auto response = co_await QvApi::TeacherAdminGetChildren();
    const bool hasLists = response.Successful() && response.data;
    // The screen that covers a scene while it loads would also cover an error message.
    if (!hasLists) co_await Until([] { return !LoadingScreenManager::I()->IsLoading(); });
    if (thisVisit.IsCancelled()) co_return;
    if (!hasLists) co_return ShowFetchError(response);

    lists = std::move(response.data);
    Users().RecognizePupils(lists->children);
    SortByName(lists->sections);
    ShowLists();
    Events::ChildrenFetched(*lists);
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

void TeacherAdminManager::ShowFetchError(const QvApiOutcome& response) {
    using enum ResponseError;
    if (response.IsPinRefused()) return AskForChangedPin();
    const bool isOffline = !response.HasErrors() && Device::I().Network() == NetworkKind::None;
    if (isOffline || response.ContainsError(ConnectionError)) return ShowNetworkErrorDialog();
    Events::ChildrenFetchFailed(response.ContainsError(Unknown)
                                    ? "We ran into an issue fetching your students. Please check your "
                                      "internet connection and try again."
                                    : "We ran into an unknown error, please try again!");
}

// --- Choosing who plays ---

void TeacherAdminManager::HandleBackButtonClicked() {
    const TeacherChild* playing = FindListed(Users().Grownup().currentChildId);
    if (!playing) return ShowError("Select a student first to continue");
    Log::Info("using back button to log in new child");
    SwitchChild(*playing).Forget();
}

Task<> TeacherAdminManager::SwitchChild(TeacherChild child) {
    if (IsSwitchingChild()) co_return; // ignores a second tap while the first one's switch is in progress
    const CancellationToken thisVisit = visit.Token(), thisSwitch = childSwitch.Renew();
    LessonDataManager::I()->ClearAllNewGameContentFlags(); // the flags are about the previous pupil
    mainController->SetDialogWaiting([this] { StopSwitchingChild(); });
    // Sends the previous pupil's progress, since she isn't synced again until she next plays here.
    if (Child()) co_await Users().SyncUserWithServer();
    if (thisSwitch.IsCancelled()) co_return;
    const auto response = co_await QvApi::TeacherSwitchChild(child.childsId, child.userId);
    if (thisVisit.IsCancelled() || thisSwitch.IsCancelled()) co_return;
    StopSwitchingChild(); // lets another switch start
    if (response.Successful() && response.data) co_return Login(std::make_shared<ChildModel>(*response.data));
    // Unless the server refuses, the pupil who was already playing can play on, even without a connection.
    const bool isAlreadyPlaying = child.childsId == Users().Grownup().currentChildId;
    if (isAlreadyPlaying && !response.HasErrors()) co_return LoadingScreenManager::I()->OpenMap();
    ShowSwitchError(child, response);
}

void TeacherAdminManager::ShowSwitchError(const TeacherChild& child, const QvApiOutcome& response) {
    if (response.status == ResponseStatus::ConnectionError) return ShowNetworkErrorDialog();
    mainController->CloseDialog();
    if (response.IsPinRefused()) return ShowFetchError(response);
    ShowError(Literal(child.childsName) + " could not be set active. Please try again.");
    // The server may not know the pupil's ID anymore, since she gets a new one when her family takes over her
    // place in the class. So load the list again.
    if (response.HasErrors()) GetChildren().Forget();
}

// The teacher stays logged in, with this pupil as the account's only child.
void TeacherAdminManager::Login(std::shared_ptr<ChildModel> child) {
    const GrownupModel& teacher = Users().Grownup();
    Users().LoginRemoteGrownup({.grownupId = teacher.teacherId, // a teacher's only ID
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
    LoadingScreenManager::I()->OpenMap();
}

Task<> TeacherAdminManager::SetNewAvatar(TeacherChild child) {
    const CancellationToken thisVisit = visit.Token();
    const auto response = co_await QvApi::TeacherSetAvatar(child.avatarNumber, child.userId, child.childsId);
    if (thisVisit.IsCancelled()) co_return;
    if (!response.Successful())
        co_return ShowError("There was an error updating the avatar. Please try again.");
    if (TeacherChild* listed = FindListed(child.childsId)) listed->avatarNumber = child.avatarNumber;
    ShowLists();
    Events::ChildUpdated(child);
}
