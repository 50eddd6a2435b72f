#include "app/engagement/PushNotificationManager.h"

#include "engine/services/PushService.h"

void PushNotificationManager::Login(const std::string& externalId, const std::string& email,
                                    const std::shared_ptr<ChildModel>& currentChild) {
    PushService::LogIn(externalId);
    if (!email.empty()) PushService::AddEmail(email);
    UpdateChildTags(currentChild);
}

void PushNotificationManager::Logout() { PushService::LogOut(); }

void PushNotificationManager::UpdateChildTags(const std::shared_ptr<ChildModel>& child) {
    if (child)
        PushService::SetTags({{"learner_name", child->childsName}, {"learner_gender", child->childsGender}});
}
