// QvApiManager: the older calls of the member server, which edit an account. Here the HTTP status tells how
// it went, and the body names the caller.
#pragma once

#include "app/user/ChildModel.h"
#include "engine/base/Task.h"

ENUM(QvResponseStatus, Success, ConnectionOrServerError, DataValidationError, DuplicateSignup,
     InvalidGrownupCredentials, InvalidChildId, GuidSyncBegin, GuidSyncComplete, GuidSyncIncomplete,
     DuplicateChild, UnknownClientError, TeacherNeedPin, InvalidPin, HasTeacher, HasGrownup)
ENUM(ResponseCodeType, Success, Redirection, ClientError, ServerError, ConnectionFailure)

// Why the server refused.
struct ErrorsResponse {
    std::vector<std::vector<std::string>> errors; // each a key and a message for the grown-up
    bool logout = false;                          // the account must log in again

    bool ContainsKey(const std::string& key) const;
    std::string GetErrorText(const std::string& key) const; // of the first such error, or ""
    std::vector<std::string> GetAllErrorMessages() const;
    std::string ToString() const;
    FIELDS(errors, logout)
};

struct QvWebResponse {
    QvResponseStatus Status = QvResponseStatus::Success;
    ErrorsResponse Errors;       // why the server refused
    std::string ConnectionError; // why there is no answer

    std::string ToString() const;
};

class QvApiManager {
public:
    static constexpr const char* UtmParameter = "?utm_medium=app";
    static std::string MemberApiEndpoint(); // the member web area; ends in "/"

    static Task<QvWebResponse> UpdateChild(ChildModel child); // as it should be from now on
    static ChildModel ChangeNameRequest(ChildModel child, const std::string& newName);
    static ChildModel ChangeAvatarRequest(ChildModel child, int newAvatar);
    static Task<QvWebResponse> ChangeEmail(std::string newEmail);
    static Task<QvWebResponse> ResetChild(std::string childsId);

    static ResponseCodeType GetResponseCodeType(int64_t responseCode); // of an HTTP status
    static bool IsErrorsResponse(const std::string& json) { return json.find("\"errors\":") != json.npos; }
};
