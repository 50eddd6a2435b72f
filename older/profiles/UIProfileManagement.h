// UIProfileManagement: the older panel for grown-ups: who learns here, the account, and tools for staff. It
// is on show for as long as its object is active.
#pragma once

#include "older/profiles/UIProfileManagementAccount.h"

class UIProfileManagement : public Script {
public:
    // Of the build. Without any, the tools for staff stay closed.
    static std::vector<std::string> ADMIN_PASSCODES;
    static inline bool ShowEmailPopupOnOpen = false; // the next time, once

    Event<> OnCurrentChildChanged; // also when a child has been created

    // The owner hears "GrownUpPanelClosedMsg". A panel without one leads to the map.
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
    void Fill(); // with the family as it is now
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
    Ref<Object> accountSection; // hidden while the account is read from the server
    Ref<CanvasText> email, placementAssessmentPlacementText, placementAssessmentTakeTestText;
    Ref<Object> emailPopUp;
    Ref<CanvasTextField> emailPopUpInput;
    Ref<CanvasButton> emailPopupSubmitButton;
    Ref<Object> adminMenu, adminPanel, adminAccessCodeField, adminTools;
    Ref<CanvasTextField> adminAccessCode;

    Ref<Object> owner;
};
