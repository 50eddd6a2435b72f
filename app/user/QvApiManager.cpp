#include "app/user/QvApiManager.h"

#include "app/base/Masked.h"
#include "app/base/WebUtils.h"
#include "app/user/JsonBody.h"
#include "app/user/QvApi.h"
#include "app/user/UserManager.h"
#include "engine/base/Log.h"

#include <algorithm>

namespace {

// An error that has a status of its own. It's recognized by a text anywhere in the reply or, if isErrorKey,
// by a key among its errors. The first match wins.
struct KnownError {
    const char* text;
    QvResponseStatus status;
    bool isErrorKey = false;

    bool IsIn(const std::string& reply, const ErrorsResponse& errors) const {
        return isErrorKey ? errors.ContainsKey(text) : reply.find(text) != std::string::npos;
    }
};
using KnownErrors = std::vector<KnownError>;

// Finds out why the server refused the request, if the reply is readable.
QvWebResponse ReadRefusal(const std::string& reply, const KnownErrors& knownErrors) {
    QvWebResponse response;
    try {
        if (!QvApiManager::IsErrorsResponse(reply)) throw JsonKindError("there is no list of errors");
        FromJson(reply, response.Errors, Nulls::Skip);
        const auto found = std::ranges::find_if(
            knownErrors, [&](const KnownError& known) { return known.IsIn(reply, response.Errors); });
        // DataValidationError stands for all errors without a status of their own.
        response.Status = found == knownErrors.end() ? QvResponseStatus::DataValidationError : found->status;
    } catch (const std::exception& error) {
        Log::Error("Unknown client error: {}\n{}", error.what(), Masked(reply));
        response.Status = QvResponseStatus::UnknownClientError;
    }
    return response;
}

Task<QvWebResponse> Post(std::string path, JsonBody body, KnownErrors knownErrors) {
    const WebReply reply = co_await WebUtils::PostJson(QvApi::BaseAddress + "api/v3/" + path, body.Text());
    // ProtocolError is a whole reply, too, but with an HTTP error status.
    const bool hasWholeReply =
        reply.outcome == WebOutcome::Success || reply.outcome == WebOutcome::ProtocolError;
    const ResponseCodeType type =
        hasWholeReply ? QvApiManager::GetResponseCodeType(reply.code) : ResponseCodeType::ConnectionFailure;
    QvWebResponse response;
    switch (type) {
    case ResponseCodeType::Success:
        response.Status = QvResponseStatus::Success; // the reply's text isn't needed
        break;
    case ResponseCodeType::ClientError:
        response = ReadRefusal(reply.text, knownErrors);
        break;
    case ResponseCodeType::Redirection:
        Log::Error("Redirection not implemented: {}", reply.code);
        [[fallthrough]];
    default:
        response.Status = QvResponseStatus::ConnectionOrServerError;
        response.ConnectionError = reply.error;
    }
    co_return response;
}

} // namespace

bool ErrorsResponse::ContainsKey(const std::string& key) const {
    return std::ranges::any_of(errors, [&](auto& error) { return !error.empty() && error[0] == key; });
}

std::vector<std::string> ErrorsResponse::GetAllErrorMessages() const {
    std::vector<std::string> messages;
    for (auto& error : errors)
        if (error.size() >= 2) messages.push_back(error[1]);
    return messages;
}

std::string ErrorsResponse::GetErrorText(const std::string& key) const {
    const auto found =
        std::ranges::find_if(errors, [&](auto& error) { return error.size() >= 2 && error[0] == key; });
    return found == errors.end() ? "" : (*found)[1];
}

std::string ErrorsResponse::ToString() const {
    std::string lines;
    for (auto& error : errors)
        for (auto& text : error) lines += text + "\n";
    return lines;
}

std::string QvWebResponse::ToString() const {
    const std::string payload = ConnectionError + Errors.ToString();
    return EnumName(Status) + (payload.empty() ? "" : "\n" + payload);
}

ResponseCodeType QvApiManager::GetResponseCodeType(int64_t responseCode) {
    if (responseCode < 0) return ResponseCodeType::ConnectionFailure;
    if (responseCode < 200 || responseCode >= 500) return ResponseCodeType::ServerError;
    if (responseCode < 300) return ResponseCodeType::Success;
    return responseCode < 400 ? ResponseCodeType::Redirection : ResponseCodeType::ClientError;
}

std::string QvApiManager::MemberApiEndpoint() { return QvApi::BaseAddress + "v4/member/"; }

static const GrownupModel& Account() { return Users().Grownup(); }

Task<QvWebResponse> QvApiManager::UpdateChild(ChildModel child) {
    return Post("update-child",
                {{"grownupGuid", Account().grownupGuid},
                 {"grownupId", Account().GrownupId()},
                 {"childsId", child.childsId},
                 {"childsGender", OrNull(child.childsGender)},
                 {"childsAge", child.childsAge},
                 {"childsName", child.childsName},
                 {"avatarNumber", child.avatarNumber},
                 {"deviceId", Device::I().Id()}},
                {{"Invalid child guid", QvResponseStatus::InvalidChildId}});
}

ChildModel QvApiManager::ChangeNameRequest(ChildModel child, const std::string& newName) {
    child.childsName = newName;
    return child;
}
ChildModel QvApiManager::ChangeAvatarRequest(ChildModel child, int newAvatar) {
    child.avatarNumber = newAvatar;
    return child;
}

Task<QvWebResponse> QvApiManager::ChangeEmail(std::string newEmail) {
    return Post("change-email",
                {{"grownupId", Account().GrownupId()},
                 {"grownupGuid", Account().grownupGuid},
                 {"emailAddr", newEmail},
                 {"deviceId", Device::I().Id()}},
                {{"does not match grownupId", QvResponseStatus::InvalidGrownupCredentials},
                 {"already exists", QvResponseStatus::DuplicateSignup}});
}

Task<QvWebResponse> QvApiManager::ResetChild(std::string childsId) {
    const KnownError wrongAccount{
        .text = "grownupGuid", .status = QvResponseStatus::InvalidGrownupCredentials, .isErrorKey = true};
    return Post("reset-child",
                {{"grownupId", Account().GrownupId()},
                 {"grownupGuid", Account().grownupGuid},
                 {"childsId", childsId},
                 {"deviceId", Device::I().Id()}},
                {wrongAccount});
}
