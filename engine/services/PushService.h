// PushService: notifications that reach people while the app is closed. The desktop has none, and the log
// shows what the service would be told.
#pragma once

#include "engine/base/Task.h"

#include <string>
#include <utility>
#include <vector>

struct PushService {
    static void Start(const std::string& appId);
    static void LogIn(const std::string& userId);
    static void AddEmail(const std::string& email);
    static void SetTags(const std::vector<std::pair<std::string, std::string>>& tags);
    static void LogOut();
    // Asks the user, or opens the system settings if the system only asks once.
    static Task<bool> AskForPermission();
};
