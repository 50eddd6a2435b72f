#include "engine/services/PushService.h"

#include "engine/base/Log.h"

void PushService::Start(const std::string& appId) { Log::Info("Push service: app {}", appId); }
void PushService::LogIn(const std::string& userId) { Log::Info("Push service: user {}", userId); }
void PushService::AddEmail(const std::string&) { Log::Info("Push service: the user has an email address"); }
void PushService::SetTags(const std::vector<std::pair<std::string, std::string>>& tags) {
    for (auto& [name, value] : tags) Log::Info("Push service: the user has a {}", name);
}
void PushService::LogOut() { Log::Info("Push service: nobody is logged in"); }
Task<bool> PushService::AskForPermission() {
    Log::Info("Push service: permission is given");
    co_return true;
}
