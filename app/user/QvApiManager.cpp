#include "app/user/QvApiManager.h"

#include "app/shell/AppManager.h"
#include "app/user/JsonBody.h"
#include "app/user/QvApi.h"
#include "app/user/UserManager.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/net/WebRequest.h"

#include <algorithm>

namespace {

// What a text in the reply means, the first one that is there.
struct Meaning {
    const char* text;
    QvResponseStatus status;
};
using Meanings = std::vector<Meaning>;

JsonBody Caller() {
    const GrownupModel& grownup = UserManager::Instance().Grownup();
    return JsonBody()
        .Add("grownupGuid", grownup.grownupGuid)
        .Add("grownupId", grownup.GrownupId())
        .Add("deviceId", Device::I().Id());
}

// Server errors that are known and harmless.
bool IsIgnored(const std::string& text) {
    const std::string lower = LowerAscii(text);
    return std::ranges::any_of(std::initializer_list<const char*>{"no-account", "newguidexistingemail",
                                                                  "email looks misspelled",
                                                                  "sync\":\"incomplete"},
                               [&](const char* known) { return lower.find(known) != std::string::npos; });
}

Task<QvWebResponse> Post(std::string path, std::string json, Meanings meanings) {
    const WebReply reply = co_await Send({.url = QvApi::BaseAddress + "api/v3/" + path,
                                          .method = "POST",
                                          .headers = {{"Content-Type", "application/json"}},
                                          .body = std::move(json),
                                          .timeLimit = 25});
    QvWebResponse response;
    if (reply.outcome == WebOutcome::Success && reply.code < 300) co_return response;
    if (reply.code < 400 || reply.code >= 500) {
        response.Status = QvResponseStatus::ConnectionOrServerError;
        if (reply.code >= 300 && reply.code < 400) Log::Error("Redirection not implemented: {}", reply.code);
        if (reply.code >= 500 && !IsIgnored(reply.text))
            AppManager::ReportError("Member server error", reply.error + "\n" + Masked(reply.text));
        co_return response;
    }
    try {
        if (reply.text.find("\"errors\":") == std::string::npos)
            throw JsonKindError("there is no list of errors");
        FromJson(reply.text, response.Errors, Nulls::Skip);
        response.Status = QvResponseStatus::DataValidationError;
        for (auto& meaning : meanings)
            if (reply.text.find(meaning.text) != std::string::npos) {
                response.Status = meaning.status;
                break;
            }
    } catch (const std::exception& error) {
        Log::Error("Unknown client error: {}\n{}", error.what(), Masked(reply.text));
        response.Status = QvResponseStatus::UnknownClientError;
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

std::string QvApiManager::MemberApiEndpoint() { return QvApi::BaseAddress + "v4/member/"; }

Task<QvWebResponse> QvApiManager::UpdateChild(ChildModel child) {
    return Post("update-child",
                Caller()
                    .Add("childsId", child.childsId)
                    .Add("childsGender", child.childsGender)
                    .Add("childsAge", child.childsAge)
                    .Add("childsName", child.childsName)
                    .Add("avatarNumber", child.avatarNumber)
                    .Text(),
                {{"Invalid child guid", QvResponseStatus::InvalidChildId}});
}

Task<QvWebResponse> QvApiManager::ChangeEmail(std::string newEmail) {
    return Post("change-email", Caller().Add("emailAddr", newEmail).Text(),
                {{"does not match grownupId", QvResponseStatus::InvalidGrownupCredentials},
                 {"already exists", QvResponseStatus::DuplicateSignup}});
}

Task<QvWebResponse> QvApiManager::ResetChild(std::string childsId) {
    return Post("reset-child", Caller().Add("childsId", childsId).Text(),
                {{"[\"grownupGuid\"", QvResponseStatus::InvalidGrownupCredentials}});
}
