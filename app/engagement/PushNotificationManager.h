// PushNotificationManager: tells the push notification service who is using this device.
#pragma once

#include "app/user/ChildModel.h"

struct PushNotificationManager {
    static void Login(const std::string& externalId, const std::string& email,
                      const std::shared_ptr<ChildModel>& currentChild);
    static void Logout();
    static void UpdateChildTags(const std::shared_ptr<ChildModel>& child);
};
