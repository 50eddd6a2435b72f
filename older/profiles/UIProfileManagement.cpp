#include "older/profiles/UIProfileManagement.h"

#include "app/base/HelpersAndExtensions.h"
#include "app/base/Website.h"
#include "app/engagement/AnalyticsManager.h"
#include "app/grownups/AboutChild.h"
#include "app/grownups/LogoutDialog.h"
#include "app/qvui/events/GrownupZoneEvents.h"
#include "app/qvui/events/LessonMapEvents.h"
#include "app/qvui/events/LessonsMapEvents.h"
#include "app/shell/AppManager.h"
#include "app/shell/LoadingScreenManager.h"
#include "app/user/AccountChanges.h"
#include "app/user/TemporaryDataPersistence.h"
#include "app/user/UserManager.h"
#include "engine/base/Text.h"
#include "older/portal/RefusalDialog.h"
#include "older/profiles/AvatarProfileSlot.h"

#include <algorithm>

COMPONENT(UIProfileManagement)

static std::vector<std::string> PasscodesOfBuild() {
    std::vector<std::string> passcodes;
    for (auto passcode : Split(STAFF_PASSCODES, ','))
        if (!passcode.empty()) passcodes.emplace_back(passcode);
    return passcodes;
}
std::vector<std::string> UIProfileManagement::ADMIN_PASSCODES = PasscodesOfBuild();

const Messages& UIProfileManagement::Handlers() const {
    using Self = UIProfileManagement;
    static const Messages all{{"Show", &Self::Show},
                              {"Hide", &Self::Hide},
                              {"OnEditEmailButtonClicked", &Self::OnEditEmailButtonClicked},
                              {"OnChildCreated", &Self::OnChildCreated},
                              {"OnAllProfilesDeleted", &Self::OnAllProfilesDeleted},
                              {"OnAddNewProfileButtonClicked", &Self::OnAddNewProfileButtonClicked},
                              {"OnTakeTestButtonClicked", &Self::OnTakeTestButtonClicked},
                              {"OnEditEmailExitButtonClicked", &Self::OnEditEmailExitButtonClicked},
                              {"OnEditEmailCompleted", &Self::OnEditEmailCompleted},
                              {"OnLogoutButtonClicked", &Self::OnLogoutButtonClicked},
                              {"OnExitButtonClicked", &Self::OnExitButtonClicked},
                              {"OnResourceCenterButtonClicked", &Self::OnResourceCenterButtonClicked},
                              {"OnMailLinkClicked", &Self::OnMailLinkClicked},
                              {"OnWebsiteLinkClicked", &Self::OnWebsiteLinkClicked},
                              {"OnPrivacyLinkClicked", &Self::OnPrivacyLinkClicked},
                              {"OnDeleteAccountLinkClicked", &Self::OnDeleteAccountLinkClicked},
                              {"OnTermsLinkClicked", &Self::OnTermsLinkClicked},
                              {"OnReportBugButtonClicked", &Self::OnReportBugButtonClicked},
                              {"OnAdminMenuOpened", &Self::OnAdminMenuOpened},
                              {"OnAdminMenuClosed", &Self::OnAdminMenuClosed},
                              {"OnAdminButtonClicked", &Self::OnAdminButtonClicked},
                              {"OnResetSaveDataButtonClicked", &Self::OnResetSaveDataButtonClicked},
                              {"OnShowAdminHelperUIButtonClicked", &Self::OnShowAdminHelperUIButtonClicked}};
    return all;
}

void UIProfileManagement::Fields(Archive& archive) {
    EACH_FIELD(archive, avatarAccountSlot, profileContainer, addNewProfileSlot, profilePanel, accountSection,
               email, placementAssessmentPlacementText, placementAssessmentTakeTestText, emailPopUp,
               emailPopUpInput, emailPopupSubmitButton, adminMenu, adminPanel, adminAccessCodeField,
               adminAccessCode, adminTools);
}

// --- Opening and closing ---

void UIProfileManagement::Created() {
    UserManager::UserUpdated.Add(*this, [this] {
        if (GetObject()->IsActive()) Fill();
    });
    UserManager::ChildChanged.Add(*this, [this] { OnCurrentChildChanged(); });
}

// The account is only requested when the panel opens. Later changes arrive as updates.
void UIProfileManagement::Enabled() {
    LessonMapEvents::OpeningGrownupPortal();
    LessonsMapEvents::BringBackFogOfWar(); // a grown-up may have cleared the map's fog to look ahead
    emailPopUp->SetActive(false);
    Fill();
    SyncAccount().Forget();
    if (ShowEmailPopupOnOpen) {
        ShowEmailPopupOnOpen = false;
        OnEditEmailButtonClicked();
    }
}

Task<> UIProfileManagement::SyncAccount() {
    accountSection->SetActive(false);
    co_await Users().SyncUserWithServer();
    if (IsAlive()) accountSection->SetActive(true);
}

void UIProfileManagement::Show(Ref<Object> newOwner) {
    owner = newOwner;
    GetObject()->SetActive(true);
}

void UIProfileManagement::Hide(bool showNavBarAfterHiding) {
    profilePanel->Hide();
    GetObject()->SetActive(false);
    if (owner && showNavBarAfterHiding) owner->Send("GrownUpPanelClosedMsg");
}

void UIProfileManagement::OnExitButtonClicked() {
    if (!owner) return LoadingScreenManager::I()->OpenScene(SceneIndex::OlderMap);
    Hide(true);
    LessonsMapEvents::GrownupPanelClosed();
}

void UIProfileManagement::OnChildCreated() {
    OnCurrentChildChanged();
    Hide(true);
}

void UIProfileManagement::OnAllProfilesDeleted() {
    Hide(true);
    if (owner) owner->Send("OnAllProfilesDeleted", {}, Object::Reach::Self, true);
}

void UIProfileManagement::Fill() {
    const GrownupModel& grownup = Users().Grownup();
    const auto current = Users().CurrentChild();
    profileContainer->DestroyChildren();
    for (auto& child : grownup.children) {
        const auto slot = avatarAccountSlot->Instantiate(profileContainer)->Get<AvatarProfileSlot>();
        slot->SetAvatar(child->GetAvatar());
        slot->SetChild(child->childsName, AboutChild::Lesson(*child));
        slot->Select(current == child);
        slot->SlotButton()->Clicked.Add(*this, [this, id = child->childsId] { profilePanel->Show(id); });
    }
    const bool belongsToDistrict = grownup.districtId > 0;
    addNewProfileSlot->SetActive(!belongsToDistrict && grownup.children.size() < AccountChanges::ChildLimit);

    const int placement = current ? current->placementLessonIndex : 0;
    email->text = grownup.emailAddr;
    placementAssessmentPlacementText->text = "Placed at lesson " + std::to_string(placement);
    placementAssessmentPlacementText->GetObject()->SetActive(placement > 0);
    placementAssessmentTakeTestText->text = placement > 0 ? "Retake Test" : "Take Test";
    adminMenu->SetActive(AppManager::IsUserAdmin());
}

// --- The account ---

void UIProfileManagement::OnAddNewProfileButtonClicked() {
    LoadingScreenManager::I()->OpenScene(SceneIndex::OlderFTUE, LoadingScreenVariant::Blank);
}

void UIProfileManagement::OnTakeTestButtonClicked() {
    AnalyticsManager::I().PlacementAssessmentOpen();
    TemporaryData().OpenGrownupPanelOnMapLoad = true;
    LoadingScreenManager::I()->OpenScene(SceneIndex::PlacementAssessment, LoadingScreenVariant::Blank);
}

void UIProfileManagement::OnEditEmailButtonClicked() {
    emailPopUpInput->SetText(Users().Grownup().emailAddr);
    emailPopUp->SetActive(true);
}

void UIProfileManagement::OnEditEmailCompleted() {
    const std::string address = emailPopUpInput->Text();
    if (address == Users().Grownup().emailAddr)
        return GrownupZoneEvents::FormValidationFailed("Same as current email address");
    if (!HelpersAndExtensions::IsValidEmail(address))
        return GrownupZoneEvents::FormValidationFailed("Please enter a valid email address");
    ChangeEmail(address).Forget();
}

Task<> UIProfileManagement::ChangeEmail(std::string address) {
    emailPopupSubmitButton->interactable = false;
    const QvWebResponse response = co_await AccountChanges::ChangeEmail(address);
    const bool isChanged = response.Status == QvResponseStatus::Success;
    if (!isChanged) LessonMapEvents::OpeningDialog(RefusalDialog(response, "Error Changing Email"));
    if (!IsAlive()) co_return;
    emailPopupSubmitButton->interactable = true;
    if (isChanged) OnEditEmailExitButtonClicked();
}

void UIProfileManagement::OnLogoutButtonClicked() { LessonMapEvents::OpeningDialog(LogoutDialog()); }

// Never log this address, since it contains the family's login.
void UIProfileManagement::OnResourceCenterButtonClicked() {
    Device::I().OpenUrl(AppManager::AppResourceUrl());
}
void UIProfileManagement::OnMailLinkClicked() { Device::I().OpenUrl(Website::SupportMail); }
void UIProfileManagement::OnWebsiteLinkClicked() { Device::I().OpenUrl(Website::Home); }
void UIProfileManagement::OnPrivacyLinkClicked() { Device::I().OpenUrl(Website::Privacy); }
void UIProfileManagement::OnDeleteAccountLinkClicked() { Device::I().OpenUrl(Website::AccountDeletion()); }
void UIProfileManagement::OnTermsLinkClicked() { Device::I().OpenUrl(Website::Terms); }
void UIProfileManagement::OnReportBugButtonClicked() { Device::I().OpenUrl(Website::BugReport); }

// --- Staff ---

void UIProfileManagement::OnAdminMenuOpened() {
    adminPanel->SetActive(true);
    if (AppManager::IsDevelopmentBuild() && UNLOCK_STAFF_TOOLS) EnableAdminAccess();
}

void UIProfileManagement::OnAdminButtonClicked() {
    if (std::ranges::find(ADMIN_PASSCODES, adminAccessCode->Text()) != ADMIN_PASSCODES.end())
        EnableAdminAccess();
}

void UIProfileManagement::EnableAdminAccess() {
    adminAccessCodeField->SetActive(false);
    adminTools->SetActive(true);
}

Task<> UIProfileManagement::ResetSaveData() {
    const auto child = Users().CurrentChild();
    child->ResetProgress();
    Users().SaveUser();
    co_await QvApiManager::ResetChild(child->childsId);
    UserManager::UserUpdated();
}

void UIProfileManagement::OnShowAdminHelperUIButtonClicked() {
    if (owner) owner->Send("OnShowAdminHelperUIButtonClicked", {}, Object::Reach::Self, true);
}
