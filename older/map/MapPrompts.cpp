#include "older/map/MapPrompts.h"

#include "app/shell/AppManager.h"

COMPONENT(NotificationCtaController)
COMPONENT(UIPushNotifications)
COMPONENT(VerifySkipEmail)

// --- NotificationCtaController ---

const Messages& NotificationCtaController::Handlers() const {
    static const Messages all{{"OnAllowClicked", &NotificationCtaController::OnAllowClicked},
                              {"OnDontAllowClicked", &NotificationCtaController::OnDontAllowClicked}};
    return all;
}

void NotificationCtaController::Fields(Archive& archive) {
    EACH_FIELD(archive, alertModal, imagePhone, imageTablet);
}

void NotificationCtaController::Started() {
    imagePhone->SetActive(!AppManager::IsTablet());
    imageTablet->SetActive(AppManager::IsTablet());
}

Task<> NotificationCtaController::Ask() {
    const bool isAllowed = co_await AppManager::RequestPushNotifications();
    if (!alertModal) co_return; // the user has left the map
    if (isAllowed)
        alertModal->OnYesClick();
    else
        alertModal->OnNoClick();
}

// --- UIPushNotifications ---

void UIPushNotifications::Fields(Archive& archive) {
    EACH_FIELD(archive, msgToSendUp, pleaseWaitObj, notificationButtonsPanelObj);
}

void UIPushNotifications::Enabled() {
    GetObject()->Send(msgToSendUp, 0, Object::Reach::Ancestors);
    notificationButtonsPanelObj->SetActive(true);
    pleaseWaitObj->SetActive(false);
}

// --- VerifySkipEmail ---

const Messages& VerifySkipEmail::Handlers() const {
    static const Messages all{{"Show", &VerifySkipEmail::Show},
                              {"OnYesButtonClicked", &VerifySkipEmail::OnYesButtonClicked},
                              {"OnBackButtonClicked", &VerifySkipEmail::OnBackButtonClicked},
                              {"OnNoButtonClicked", &VerifySkipEmail::OnNoButtonClicked}};
    return all;
}

void VerifySkipEmail::Show(Ref<Object> owner) {
    popupOwner = owner;
    GetObject()->SetActive(true);
}

void VerifySkipEmail::Close(const char* message) {
    if (popupOwner) popupOwner->Send(message, 0);
    GetObject()->SetActive(false);
}
