#include "app/engagement/AnalyticsManager.h"

void AnalyticsManager::RecordCurriculumVersionUpgrade(int versionFrom, int versionTo,
                                                      const std::string& childsId) {
    Add("curriculum_version_upgrade", {{"version_from", std::to_string(versionFrom)},
                                       {"version_to", std::to_string(versionTo)},
                                       {"upgraded_child_id", childsId}});
}

void AnalyticsManager::RecordNewLoginCompleted(bool isTeacher, bool isDeeplink) {
    Add("log_in_completed", {{"user_role", isTeacher ? "teacher" : "parent"},
                             {"login_method", isDeeplink ? "deeplink" : "email"}});
}
