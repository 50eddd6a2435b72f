// PushService: messages that reach people while the app is closed. On the desktop there are none, and the log
// is told what the service would be.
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
    // Asks the person, or leads to the system's settings where the system asks only once.
    static Task<bool> AskForPermission();
};
