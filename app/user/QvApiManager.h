// QvApiManager: the member server's older calls for editing an account. The HTTP status says whether they
// worked, and the request body identifies the account.
#pragma once

#include "app/user/ChildModel.h"
#include "engine/base/Task.h"

// Only the first six and UnknownClientError still occur.
ENUM(QvResponseStatus, Success, ConnectionOrServerError, DataValidationError, DuplicateSignup,
     InvalidGrownupCredentials, InvalidChildId, GuidSyncBegin, GuidSyncComplete, GuidSyncIncomplete,
     DuplicateChild, UnknownClientError, TeacherNeedPin, InvalidPin, HasTeacher, HasGrownup)
ENUM(ResponseCodeType, Success, Redirection, ClientError, ServerError, ConnectionFailure)

// Why the server refused a request.
struct ErrorsResponse {
    std::vector<std::vector<std::string>> errors; // each a key and a message for the grown-up
    bool logout = false;                          // the account must log in again

    bool ContainsKey(const std::string& key) const;
    std::string GetErrorText(const std::string& key) const; // from the first error with this key, or ""
    std::vector<std::string> GetAllErrorMessages() const;
    std::string ToString() const;
    FIELDS(errors, logout)
};

struct QvWebResponse {
    QvResponseStatus Status = QvResponseStatus::Success;
    ErrorsResponse Errors;       // why the server refused
    std::string ConnectionError; // why there was no reply

    std::string ToString() const;
};

class QvApiManager {
public:
    static constexpr const char* UtmParameter = "?utm_medium=app";
    static std::string MemberApiEndpoint(); // URL of the members' website; ends in "/"

    static Task<QvWebResponse> UpdateChild(ChildModel child); // `child` includes the changes
    // These two send nothing. They return a changed copy for UpdateChild.
    static ChildModel ChangeNameRequest(ChildModel child, const std::string& newName);
    static ChildModel ChangeAvatarRequest(ChildModel child, int newAvatar);
    static Task<QvWebResponse> ChangeEmail(std::string newEmail);
    static Task<QvWebResponse> ResetChild(std::string childsId); // back to the first lesson

    static ResponseCodeType GetResponseCodeType(int64_t responseCode); // for an HTTP status
    static bool IsErrorsResponse(const std::string& json) { return json.find("\"errors\":") != json.npos; }
};
