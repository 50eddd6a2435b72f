// UIProfileManagement: the older panel for grown-ups: the children, the account, and staff tools. It's
// visible while its object is active.
#pragma once

#include "older/profiles/UIProfileManagementAccount.h"

class UIProfileManagement : public Script {
public:
    // Set by the build. If empty, the staff tools only open in development builds with UNLOCK_STAFF_TOOLS.
    static std::vector<std::string> ADMIN_PASSCODES;
    static inline bool ShowEmailPopupOnOpen = false; // applies once, the next time it opens

    Event<> OnCurrentChildChanged; // also raised when a child has been created

    // The owner gets "GrownUpPanelClosedMsg" at the end. Without an owner, the panel leads to the map.
    void Show(Ref<Object> newOwner);
    void Hide(bool showNavBarAfterHiding);
    void OnEditEmailButtonClicked();
    void OnChildCreated();
    void OnAllProfilesDeleted();

    const Messages& Handlers() const override;
    void Fields(Archive& archive) override;

private:
    void Created() override;
    void Enabled() override;
    void Fill(); // fills in the family's current data
    Task<> SyncAccount();

    // --- Buttons ---

    void OnAddNewProfileButtonClicked();
    void OnTakeTestButtonClicked();
    void OnEditEmailExitButtonClicked() { emailPopUp->SetActive(false); }
    void OnEditEmailCompleted();
    Task<> ChangeEmail(std::string address);
    void OnLogoutButtonClicked();
    void OnExitButtonClicked();
    void OnResourceCenterButtonClicked();
    void OnMailLinkClicked();
    void OnWebsiteLinkClicked();
    void OnPrivacyLinkClicked();
    void OnDeleteAccountLinkClicked();
    void OnTermsLinkClicked();
    void OnReportBugButtonClicked();

    // --- Staff ---

    void OnAdminMenuOpened();
    void OnAdminMenuClosed() { adminPanel->SetActive(false); }
    void OnAdminButtonClicked();
    void EnableAdminAccess();
    void OnResetSaveDataButtonClicked() { ResetSaveData().Forget(); }
    Task<> ResetSaveData();
    void OnShowAdminHelperUIButtonClicked();

    Asset<ObjectTemplate> avatarAccountSlot;
    Ref<Object> profileContainer, addNewProfileSlot;
    Ref<UIProfileManagementAccount> profilePanel;
    Ref<Object> accountSection; // hidden while the account is being requested
    Ref<CanvasText> email, placementAssessmentPlacementText, placementAssessmentTakeTestText;
    Ref<Object> emailPopUp;
    Ref<CanvasTextField> emailPopUpInput;
    Ref<CanvasButton> emailPopupSubmitButton;
    Ref<Object> adminMenu, adminPanel, adminAccessCodeField, adminTools;
    Ref<CanvasTextField> adminAccessCode;

    Ref<Object> owner;
};
