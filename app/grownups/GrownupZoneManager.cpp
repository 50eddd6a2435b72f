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
    ThemeManager::KeepFittedToScreen(mainDocument);
    root = mainDocument->Root();
    MakeViews();
    RegisterButtons();
    RegisterEvents();
    SetUpdateAvailable(false);
    RefillPages();
    // Forms send all their fields, even untouched ones. Without this sync, they could undo changes from other
    // devices.
    if (Users().HasServerAccount()) Users().SyncUserWithServer().Forget();
    OpenRequestedPage();
}

// Opens the page that was requested on the map, where the gate has already been passed.
void GrownupZoneManager::OpenRequestedPage() {
    if (TemporaryData().AutoOpenGrownupProfileOnLoad) {
        TemporaryData().AutoOpenGrownupProfileOnLoad = false;
        OpenGrownupProfile();
    }
    if (TemporaryData().AutoOpenAddEmailOnLoad) {
        TemporaryData().AutoOpenAddEmailOnLoad = false;
        OpenAddEmail(AddEmailEntryPoint::LessonMapReminder).Forget();
    }
}

void GrownupZoneManager::MakeViews() {
    editProfile = Make<EditProfileView>(root->Q("EditProfileContainer"), /*hideOnAwake*/ true);
    joinCodeEntry = Make<JoinCodeEntryView>(root->Q("JoinCodeEntryContainer"), /*hideOnAwake*/ true);
    grownupProfile = Make<GrownupProfileView>(root->Q("GrownupProfileContainer"), /*hideOnAwake*/ true);
    addEmail = Make<AddEmailView>(root->Q("AddEmailContainer"), /*hideOnAwake*/ true);
    contactSupport = Make<ContactSupportView>(root->Q("ContactSupportContainer"), /*hideOnAwake*/ true);
    pages = {{Page::ContactSupport, contactSupport},
             {Page::GrownupProfile, grownupProfile},
             {Page::AddEmail, addEmail},
             {Page::Resources, Make<PageView>(root->Q("ResourcesContainer"), /*hideOnAwake*/ true)},
             {Page::ChildProfile, Make<PageView>(root->Q("ChildDetailContainer"), /*hideOnAwake*/ true)},
             {Page::EditProfile, editProfile},
             {Page::JoinCodeEntry, joinCodeEntry},
             {Page::ClassDetails, Make<PageView>(root->Q("ClassDetailContainer"), /*hideOnAwake*/ true)}};
    whatsNext = Make<WhatsNextView>(root->Q("ChildDetailNext"));
    picker = Make<PickerModalView>(root->Q("PickerModal"), /*hideOnAwake*/ true);
    dialog = Make<Dialog>(root->Q("Dialog"));
    toaster = Make<Toaster>(root->Q("Toaster"));
}

void GrownupZoneManager::RegisterButtons() {
    const auto onClick = [this](const char* button, std::function<void()> action) {
        root->Q<Button>(button)->Clicked.Add(*this, std::move(action));
    };
    onClick("ButtonIcon", [this] { GoBack(); });
    onClick("ResourcesButton", [this] { ShowPage(Page::Resources).Forget(); });
    onClick("ShareButton", [] {
        if (!NativeShareBridge::Share("", Website::Home)) GrownupZoneDialogHelper::ShowToaster("Link copied");
    });
    onClick("UpdateAvailableButton", &AppManager::OpenStorePage);
    onClick("ChildDetailLessonMapBtn", [this] { Leave(SceneIndex::LessonsMap); });

    const auto behindGate = [&](const char* button, std::function<void()> action,
                                Destination destination = Destination::GrownupPanelOpen) {
        onClick(button, [=, this] { RequireGrownupGate(action, destination); });
    };
    behindGate("EmailCalloutButton", [this] { OpenAddEmail(AddEmailEntryPoint::GrownupZoneCard).Forget(); });
    behindGate("AddChildButton", [this] {
        isNavigating = true;
        // Unlike Leave(), this keeps the loading screen open long enough to read its tip.
        LoadingScreenManager::I()->OpenScene(SceneIndex::FTUE);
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
        onClick(button, [=, this] { WithChild(currentChildId, action); });
    };
    forChild("ChildDetailSetActiveBtn", &GrownupZoneManager::SetActive);
    forChild("ChildDetailEditBtn", &GrownupZoneManager::OpenEditProfile);
    forChild("ChildDetailJoinCodeRow", &GrownupZoneManager::OpenClass);
    forChild("ChildDetailDeleteBtn", &GrownupZoneManager::AskToDelete);

    RegisterToggles();
}

void GrownupZoneManager::RegisterToggles() {
    const auto music = root->Q<Toggle>("SettingsMusicToggle");
    music->SetWithoutEvent(UnsyncedDataPersistence::BackgroundMusicEnabled());
    music->On<ValueChanged<bool>>(
        *this, [](auto& event) { UnsyncedDataPersistence::SetBackgroundMusicEnabled(event.newValue); });

    root->Q("VibrationSetting")->SetDisplayed(Device::I().CanVibrate());
    const auto vibration = root->Q<Toggle>("SettingsVibrationToggle");
    vibration->SetWithoutEvent(UnsyncedDataPersistence::HapticVibrationEnabled());
    vibration->On<ValueChanged<bool>>(*this, [](auto& event) { HapticService::SetEnabled(event.newValue); });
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
        if (Users().HasServerAccount()) RefillPages(); // there's no account after a logout
    });
    LessonMapEvents::ShowingToasterMessage.Add(*this, [this](auto message) { toaster->Show(message); });
}

// Everything that the pages show about the family, as text, so that changes are easy to notice.
static std::string DescribeFamily() {
    std::string familyData = Users().Grownup().ToString(); // includes the children, but not their teachers
    for (auto& child : Users().Children())
        familyData += std::to_string(child->teacherId) + child->teacherName;
    return familyData;
}

void GrownupZoneManager::RefillPages() {
    const std::string familyData = DescribeFamily();
    // Most syncs bring no changes, and shouldn't disturb anyone who is reading or touching a card.
    if (familyData == shownFamilyData) return;
    shownFamilyData = familyData;
    FillHome();
    if (const auto child = Users().GetChildById(currentChildId)) return FillChildProfile(*child);
    if (!IsChildPageOpen()) return;
    // The child whose page is open is no longer in the family. An open dialog may be about that child, too.
    dialog->Close().Forget();
    ShowPage(Page::Home).Forget();
}

void GrownupZoneManager::SetUpdateAvailable(bool isAvailable) {
    root->Q("UpdateAvailableButton")->SetDisplayed(isAvailable);
}

// --- Pages ---

Task<> GrownupZoneManager::ShowPage(Page page) {
    if (isTransitioning || page == currentPage) co_return;
    isTransitioning = true;
    const Page previousPage = currentPage;
    currentPage = page;
    if (page == Page::Home) { // hides other open pages, so that the closing page reveals only Home
        for (auto& [each, view] : pages)
            if (each != previousPage) view->Hide();
        picker->Hide();
    }
    const bool isGoingBack =
        page == Page::Home || (page == Page::ChildProfile && OpensOnTopOfChildProfile(previousPage));
    if (isGoingBack) {
        co_await pages[previousPage]->HideAsync();
    } else {
        const auto scroll = pages[page]->Top()->Q<ScrollView>();
        if (scroll) scroll->SetOffset({});
        co_await pages[page]->ShowAsync();
    }
    isTransitioning = false;
}

void GrownupZoneManager::GoBack() {
    if (isTransitioning) return;
    if (currentPage == Page::Home) return Leave(SceneIndex::LessonsMap);
    if (OpensOnTopOfChildProfile(currentPage)) return OpenChildProfile(currentChildId);
    ShowPage(Page::Home).Forget();
}

Task<> GrownupZoneManager::Save(Held<FormView> form, std::function<Task<GrownupZoneAnswer>()> request) {
    if (isSaving) co_return form->EnableSaveButton(); // so that the form can be sent again later
    isSaving = true;
    const std::string childId = IsChildPageOpen() ? currentChildId : "";
    const GrownupZoneAnswer answer = co_await request();
    if (IsAlive()) {
        isSaving = false;
        FinishForm(*form, answer);
    }
    ShowAnswer(answer, childId); // even if the grown-up has left, since the map can show the answer, too
}

void GrownupZoneManager::FinishForm(FormView& form, const GrownupZoneAnswer& answer) {
    if (!form.IsAwaitingAnswer()) return; // the form has been opened for another child since
    if (answer.isRefused)
        form.HandleRefusal();
    else
        form.EnableSaveButton();
    if (answer.isDone && !form.IsHidden()) GoBack();
}

void GrownupZoneManager::ShowAnswer(const GrownupZoneAnswer& answer, const std::string& childId) {
    const bool isAboutChild = !childId.empty();
    const bool isOtherChildOpen = IsChildPageOpen() && currentChildId != childId;
    if (isAboutChild && isOtherChildOpen) return; // the message would seem to be about the open child
    if (answer.isDone)
        GrownupZoneDialogHelper::ShowToaster(answer.message);
    else
        GrownupZoneDialogHelper::ShowErrorToaster(answer.message);
}

void GrownupZoneManager::RequireGrownupGate(std::function<void()> callback, Destination destination) {
    if (isNavigating) return;
    if (isGrownupGatePassed) return callback();
    auto passed = [this, callback] {
        isGrownupGatePassed = true;
        root->AddClass("gz--unlocked"); // hides all locks
        callback();
    };
    GrownupGateSpawner::I().SpawnGrownupGate(passed, destination, /*fireCallbackEarly*/ false);
}

// Dismisses the last toast, which would cover the question's buttons.
void GrownupZoneManager::Ask(DialogDataModel question) {
    toaster->Dismiss();
    dialog->Open(std::move(question)).Forget();
}

void GrownupZoneManager::Leave(SceneIndex scene) {
    if (isNavigating) return;
    isNavigating = true;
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
