#include "app/grownups/GrownupZoneManager.h"

#include "app/base/Website.h"
#include "app/engagement/AnalyticsManager.h"
#include "app/grownups/GrownupGateSpawner.h"
#include "app/grownups/GrownupZoneDialogHelper.h"
#include "app/grownups/LogoutDialog.h"
#include "app/qvui/ThemeManager.h"
#include "app/qvui/events/LessonMapEvents.h"
#include "app/shell/AppManager.h"
#include "app/shell/HapticService.h"
#include "app/shell/LoadingScreenManager.h"
#include "app/shell/NativeShareBridge.h"
#include "app/user/GrownupGuideUtil.h"
#include "app/user/TemporaryDataPersistence.h"
#include "app/user/UnsyncedDataPersistence.h"
#include "app/user/UserManager.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Toggle.h"

COMPONENT(GrownupZoneManager)

// --- Setup ---

void GrownupZoneManager::Created() {
    ThemeManager::Follow(mainDocument);
    root = mainDocument->Root();
    MakeViews();
    RegisterButtons();
    RegisterEvents();
    SetUpdateAvailable(false);
    ShowChanges();
    // Forms send all their fields, even untouched ones, so first fetch any changes from other devices.
    if (Users().HasServerAccount()) Users().SyncUserWithServer().Forget();
    // The gate was already passed on the map.
    if (std::exchange(TemporaryData().AutoOpenGrownupProfileOnLoad, false)) OpenGrownupProfile();
    if (std::exchange(TemporaryData().AutoOpenAddEmailOnLoad, false))
        OpenAddEmail(AddEmailEntryPoint::LessonMapReminder).Forget();
}

void GrownupZoneManager::MakeViews() {
    auto top = [this](const char* name) { return root->Q(name); };
    pages[Page::ChildProfile] = Make<PageView>(top("ChildDetailContainer"), true);
    pages[Page::EditProfile] = editProfile = Make<EditProfileView>(top("EditProfileContainer"), true);
    pages[Page::JoinCodeEntry] = joinCodeEntry = Make<JoinCodeEntryView>(top("JoinCodeEntryContainer"), true);
    pages[Page::ClassDetails] = Make<PageView>(top("ClassDetailContainer"), true);
    pages[Page::GrownupProfile] = grownupProfile =
        Make<GrownupProfileView>(top("GrownupProfileContainer"), true);
    pages[Page::AddEmail] = addEmail = Make<AddEmailView>(top("AddEmailContainer"), true);
    pages[Page::ContactSupport] = contactSupport =
        Make<ContactSupportView>(top("ContactSupportContainer"), true);
    pages[Page::Resources] = Make<PageView>(top("ResourcesContainer"), true);
    whatsNext = Make<WhatsNextView>(top("ChildDetailNext"));
    picker = Make<PickerModalView>(top("PickerModal"), true);
    dialog = Make<Dialog>(top("Dialog"));
    toaster = Make<Toaster>(top("Toaster"));
}

void GrownupZoneManager::RegisterButtons() {
    const auto on = [this](const char* button, std::function<void()> action) {
        root->Q<Button>(button)->Clicked.Add(*this, std::move(action));
    };
    on("ButtonIcon", [this] { GoBack(); });
    on("ResourcesButton", [this] { ShowPage(Page::Resources).Forget(); });
    on("ShareButton", [] {
        if (!NativeShareBridge::Share("", Website::Home)) GrownupZoneDialogHelper::ShowToaster("Link copied");
    });
    on("UpdateAvailableButton", &AppManager::OpenStorePage);
    on("ChildDetailLessonMapBtn", [this] { Leave(SceneIndex::LessonsMap); });

    const auto behindGate = [&](const char* button, std::function<void()> action,
                                Destination destination = Destination::GrownupPanelOpen) {
        on(button, [=, this] { RequireGrownupGate(action, destination); });
    };
    behindGate("EmailCalloutButton", [this] { OpenAddEmail(AddEmailEntryPoint::GrownupZoneCard).Forget(); });
    behindGate("AddChildButton", [this] {
        isNavigating = true;
        LoadingScreenManager::I()->OpenScene(SceneIndex::FTUE); // leaves time to read the tip
    });
    behindGate("GrownupProfileButton", [this] { OpenGrownupProfile(); });
    behindGate("GrownupGuidesButton", [this] { OpenGrownupGuides(); }, Destination::GrownupGuideOpen);
    behindGate("ContactSupportButton", [this] { OpenContactSupport(); });
    behindGate("LogOutButton", [this] { Ask(LogoutDialog()); });
    const std::pair<const char*, const char*> links[] = {{"FaqsButton", Website::Faqs},
                                                         {"TermsButton", Website::Terms},
                                                         {"PrivacyPolicyButton", Website::Privacy},
                                                         {"QuorvelComButton", Website::Home},
                                                         {"DeleteAccountButton", Website::AccountDeletion()},
                                                         {"ResourcesScopeCard", Website::Scope},
                                                         {"ResourcesEfficacyCard", Website::Efficacy}};
    for (auto [button, address] : links) behindGate(button, [address] { Device::I().OpenUrl(address); });
    // The IDs in this address work as a login, so it must never be logged.
    behindGate("ResourcesDownloadsCard", [] { Device::I().OpenUrl(AppManager::AppResourceUrl()); });

    const auto forChild = [&](const char* button, ChildAction action) {
        on(button, [=, this] { WithChild(currentChildId, action); });
    };
    forChild("ChildDetailSetActiveBtn", &GrownupZoneManager::SetActive);
    forChild("ChildDetailEditBtn", &GrownupZoneManager::OpenEditProfile);
    forChild("ChildDetailJoinCodeRow", &GrownupZoneManager::OpenClass);
    forChild("ChildDetailDeleteBtn", &GrownupZoneManager::AskToDelete);

    auto music = root->Q<Toggle>("SettingsMusicToggle"),
         vibration = root->Q<Toggle>("SettingsVibrationToggle");
    music->SetWithoutEvent(UnsyncedDataPersistence::BackgroundMusicEnabled());
    music->On<ValueChanged<bool>>(
        *this, [](auto& event) { UnsyncedDataPersistence::SetBackgroundMusicEnabled(event.now); });
    root->Q("VibrationSetting")->SetDisplayed(Device::I().CanVibrate());
    vibration->SetWithoutEvent(UnsyncedDataPersistence::HapticVibrationEnabled());
    vibration->On<ValueChanged<bool>>(*this, [](auto& event) { HapticService::SetEnabled(event.now); });
}

void GrownupZoneManager::RegisterEvents() {
    using Events = GrownupZoneEvents;
    using Requests = GrownupZoneRequests;
    Events::PlacementAssessmentTapped.Add(*this, [this](const auto& childId) {
        WithChild(childId, &GrownupZoneManager::TakePlacementAssessment,
                  Destination::PlacementAssessmentOpen);
    });
    Events::EditProfileSaveRequested.Add(*this, [this](const auto& child) {
        Save(editProfile, [child] { return Requests::SaveChildProfile(child); }).Forget();
    });
    Events::JoinCodeSubmitted.Add(*this, [this](const auto& childId, const auto& code) {
        Save(joinCodeEntry, [childId, code] { return Requests::JoinClass(childId, code); }).Forget();
    });
    Events::GrownupProfileSaveRequested.Add(*this, [this](const auto& profile) {
        Save(grownupProfile, [profile] { return Requests::SaveGrownupProfile(profile); }).Forget();
    });
    Events::AddEmailSaveRequested.Add(*this, [this](const auto& email) {
        Save(addEmail, [this, email] { return Requests::AddEmail(email, addEmailEntryPoint); }).Forget();
    });
    Events::ContactSupportSubmitRequested.Add(*this, [this](const auto& request) {
        Save(contactSupport, [request] { return Requests::ContactSupport(request); }).Forget();
    });
    Events::FormValidationFailed.Add(*this, &GrownupZoneDialogHelper::ShowErrorToaster);
    UserManager::UserUpdated.Add(*this, [this] {
        if (Users().HasServerAccount()) ShowChanges(); // otherwise, the family has logged out
    });
    LessonMapEvents::ShowingToasterMessage.Add(*this, [this](auto message) { toaster->Show(message); });
}

// Most syncs bring no changes, and shouldn't disturb anyone who is reading or touching a card.
void GrownupZoneManager::ShowChanges() {
    std::string family = Users().Grownup().ToString();
    for (auto& child : Users().Children()) family += std::to_string(child->teacherId) + child->teacherName;
    if (std::exchange(shown, family) == family) return;
    FillHome();
    if (const auto child = Users().GetChildById(currentChildId)) return FillChildProfile(*child);
    if (currentPage < Page::ChildProfile) return;
    dialog->Close().Forget(); // it may be about the child, who is no longer in the family
    ShowPage(Page::Home).Forget();
}

void GrownupZoneManager::SetUpdateAvailable(bool isAvailable) {
    root->Q("UpdateAvailableButton")->SetDisplayed(isAvailable);
}

// --- Pages ---

Task<> GrownupZoneManager::ShowPage(Page page) {
    if (isTransitioning || page == currentPage) co_return;
    isTransitioning = true;
    const Page left = std::exchange(currentPage, page);
    const bool goesBack = page == Page::Home || (page == Page::ChildProfile && left > page);
    if (auto scroll = goesBack ? nullptr : pages[page]->Top()->Q<ScrollView>()) scroll->SetOffset({});
    if (page == Page::Home) {
        for (auto& [each, view] : pages)
            if (each != left) view->Hide();
        picker->Hide();
    }
    co_await (goesBack ? pages[left]->HideAsync() : pages[page]->ShowAsync());
    isTransitioning = false;
}

void GrownupZoneManager::GoBack() {
    if (isTransitioning) return;
    if (currentPage == Page::Home) return Leave(SceneIndex::LessonsMap);
    if (currentPage > Page::ChildProfile) return OpenChildProfile(currentChildId);
    ShowPage(Page::Home).Forget();
}

Task<> GrownupZoneManager::Save(Held<FormView> form, std::function<Task<GrownupZoneAnswer>()> request) {
    if (std::exchange(isSaving, true)) co_return form->EnableSaveButton();
    const std::string childId = currentPage >= Page::ChildProfile ? currentChildId : "";
    const GrownupZoneAnswer answer = co_await request();
    if (IsAlive()) {
        isSaving = false;
        if (form->IsSent()) { // otherwise, it now shows another child
            answer.isRefused ? form->HandleRefusal() : form->EnableSaveButton();
            if (answer.isDone && !form->IsHidden()) GoBack();
        }
    }
    ShowAnswer(answer, childId);
}

void GrownupZoneManager::ShowAnswer(const GrownupZoneAnswer& answer, const std::string& childId) {
    if (!childId.empty() && currentPage >= Page::ChildProfile && currentChildId != childId) return;
    (answer.isDone ? GrownupZoneDialogHelper::ShowToaster
                   : GrownupZoneDialogHelper::ShowErrorToaster)(answer.message);
}

void GrownupZoneManager::RequireGrownupGate(std::function<void()> callback, Destination destination) {
    if (isNavigating) return;
    if (isGrownupGatePassed) return callback();
    auto passed = [this, callback] {
        isGrownupGatePassed = true;
        root->AddClass("gz--unlocked"); // hides all locks
        callback();
    };
    GrownupGateSpawner::I().SpawnGrownupGate(passed, destination, false);
}

// An earlier message would cover the question's buttons.
void GrownupZoneManager::Ask(DialogDataModel question) {
    toaster->Dismiss();
    dialog->Open(std::move(question)).Forget();
}

void GrownupZoneManager::Leave(SceneIndex scene) {
    if (!std::exchange(isNavigating, true))
        LoadingScreenManager::I()->LoadSceneWithOrientationChange(scene).Forget();
}

// --- The account ---

void GrownupZoneManager::OpenGrownupProfile() {
    root->Q<Label>("GrownupProfileIdLabel")
        ->SetText("Grownup ID: " + std::to_string(Users().Grownup().GrownupId()));
    grownupProfile->SetData(Users().Grownup());
    ShowPage(Page::GrownupProfile).Forget();
}

Task<> GrownupZoneManager::OpenAddEmail(AddEmailEntryPoint entryPoint) {
    if (isTransitioning) co_return;
    addEmailEntryPoint = entryPoint;
    addEmail->SetData();
    co_await ShowPage(Page::AddEmail);
    AnalyticsManager::I().RecordAddEmailViewed(entryPoint);
}

void GrownupZoneManager::OpenContactSupport() {
    contactSupport->SetData(Users().Grownup());
    ShowPage(Page::ContactSupport).Forget();
}

void GrownupZoneManager::OpenGrownupGuides() {
    AnalyticsManager::I().GrownupGuideOpen(GrownupGuideAnalyticsLocation::Grownup);
    Child()->SetLastOpenedLessonIndex(GrownupGuideUtil::LessonIndex);
    TemporaryData().OpenedGrownupGuidesFromGrownupZone = true;
    Leave(SceneIndex::Lessons);
}
