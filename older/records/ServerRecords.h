// Requests and replies between older versions of the app and the member server, including the calls' paths.
#pragma once

#include "app/user/MemberRecords.h"
#include "older/records/AccountRecords.h"

// --- Families ---

struct SignupRequest {
    static constexpr const char* SignupPath = "/api/v3/signup";
    std::string grownupGuid, emailAddr;
    int cohortId = 0;
    std::string deviceType, timeZone, utcOffset, childsGender, childsId, childsAge, childsName;
    int avatarNumber = 0;
    std::string childsClassCode;
    std::vector<ReadinessResponse> childsReadinessResponses;
    std::string deviceId;
    FIELDS(grownupGuid, emailAddr, cohortId, deviceType, timeZone, utcOffset, childsGender, childsId,
           childsAge, childsName, avatarNumber, childsClassCode, childsReadinessResponses, deviceId)
};

struct SignupResponse {
    std::string status;
    int grownupId = 0;
    std::string ToString() const;
    FIELDS(status, grownupId)
};

// Moves an account from the app's first versions to the server.
struct MigrateGrownupRequest {
    static constexpr const char* MigratePath = "/api/v3/migrate";
    std::string grownupGuid, emailAddr;
    int cohortId = 0;
    std::string deviceType, timeZone, utcOffset, deviceId;
    ChildList children; // children with a name, a gender and a date of birth

    MigrateGrownupRequest(const GrownupData& oldData, const std::vector<ChildData>& oldChildren,
                          const std::string& deviceId);
    static int GetCurrentLessonIndex(const ChildData& legacyChild);
    std::string ToString() const;
    FIELDS(grownupGuid, emailAddr, cohortId, deviceType, timeZone, utcOffset, deviceId, children)
};

struct SyncDataRequest {
    static constexpr const char* SyncDataPath = "/api/v3/open-app-sync";
    int grownupId = 0;
    std::string grownupGuid, deviceId, childsId;
    int teacherId = 0;
    std::string pin;
    FIELDS(grownupId, grownupGuid, deviceId, childsId, teacherId, pin)
};

struct SyncDataResponse {
    std::string emailAddr, emailStatus;
    ChildList children;
    int teacherId = 0;
    std::string ToString() const;
    FIELDS(emailAddr, emailStatus, children, teacherId)
};

struct SyncGuidRequest { // the reply is a SyncGuidResponse
    static constexpr const char* SyncGuidPath = "/api/v3/begin-sync";
    std::string emailAddr, grownupGuid;
    bool suppressEmail = false;
    std::string deviceId;
    FIELDS(emailAddr, grownupGuid, suppressEmail, deviceId)
};

struct AddChildRequest {
    static constexpr const char* AddChildPath = "/api/v3/add-child";
    int grownupId;
    std::string grownupGuid, childsId, childsGender, childsAge, childsName;
    int avatarNumber;
    std::string childsClassCode;
    std::vector<ReadinessResponse> childsReadinessResponses;
    std::string deviceId;

    AddChildRequest(int grownupId, const std::string& grownupGuid, const ChildModel& child,
                    const std::string& deviceId);
    FIELDS(grownupId, grownupGuid, childsId, childsGender, childsAge, childsName, avatarNumber,
           childsClassCode, childsReadinessResponses, deviceId)
};

struct ArchiveChildRequest {
    static constexpr const char* ArchiveChildPath = "/api/v3/archive-child";
    int grownupId = 0;
    std::string grownupGuid, childsId, deviceId;
    FIELDS(grownupId, grownupGuid, childsId, deviceId)
};

struct LessonProgressRequest {
    static constexpr const char* LessonCompletePath = "/api/v3/lesson-complete";
    int grownupId;
    std::string grownupGuid, childsId;
    int teacherId = 0;
    std::string pin;
    int currentLessonIndex, currentTaskIndex, placementLessonIndex; // 0 if there is none
    std::string deviceId;

    LessonProgressRequest(int grownupId, const std::string& grownupGuid, const std::string& childsId,
                          int currentLessonIndex, int currentTaskIndex, int placementLessonIndex,
                          const std::string& deviceId);
    FIELDS(grownupId, grownupGuid, childsId, teacherId, pin, currentLessonIndex, currentTaskIndex,
           placementLessonIndex, deviceId)
};

struct CheckClassCodeResponse {
    ClassCodeChild child;
    FIELDS(child)
};

struct SingleErrorResponseObject {
    std::string error;
    static bool IsSingleErrorResponse(const std::string& json) {
        return json.find("\"error\":") != json.npos;
    }
    FIELDS(error)
};

// --- Teachers ---

struct TeacherLoginRequest {
    static constexpr const char* TeacherLoginPath = "/api/v3/teacher/login";
    std::string emailAddr, grownupGuid;
    bool suppressEmail = false;
    std::string deviceId;
    int cohortId = 0;
    std::string deviceType, pin;
    FIELDS(emailAddr, grownupGuid, suppressEmail, deviceId, cohortId, deviceType, pin)
};

struct TeacherGetChildrenRequest {
    static constexpr const char* TeacherGetChildren = "/api/v3/teacher/children";
    int teacherId = 0;
    std::string pin;
    FIELDS(teacherId, pin)
};

struct TeacherUpdateChildRequest {
    static constexpr const char* UpdateAvatarPath = "/api/v3/teacher/set-avatar";
    int teacherId = 0;
    std::string pin;
    int userId = 0;
    std::string childsId;
    int avatarNumber = 0;
    FIELDS(teacherId, pin, userId, childsId, avatarNumber)
};

struct TeacherSwitchChildRequest {
    static constexpr const char* SwitchChildPath = "/api/v3/teacher/switch-child";
    int teacherId = 0;
    std::string childsId, pin;
    int userId = 0;
    FIELDS(teacherId, childsId, pin, userId)
};
