#include "app/user/QvApiResponse.h"

#include <fmt/ranges.h>

#include <algorithm>

// Accepts names that start in lowercase or uppercase, and numbers. Anything else is read as Unknown.
template <NamedEnum T> static void ReadName(Archive& archive, const char* field, T& value) {
    JsonValue sent;
    archive(field, sent);
    std::string name = sent.text;
    std::erase(name, '"'); // the text is JSON, so names are in quotes
    const bool isLowercase = !name.empty() && name[0] >= 'a' && name[0] <= 'z';
    if (isLowercase) name[0] += 'A' - 'a'; // makes it a capital
    value = T::Unknown;
    for (auto& member : NamesOf(T()).All())
        if (name == member.name || name == std::to_string(member.value)) value = T(member.value);
}

void QvApiError::Fields(Archive& archive) {
    ReadName(archive, "type", type);
    archive("message", message);
}

void QvApiOutcome::Fields(Archive& archive) {
    ReadName(archive, "status", status);
    std::optional<std::vector<QvApiError>> sent;
    archive("errors", sent);
    hasErrorList = sent.has_value();
    errors = std::move(sent).value_or(std::vector<QvApiError>());
}

std::optional<ResponseError> QvApiOutcome::GetFirstErrorCode() const {
    return errors.empty() ? std::nullopt : std::optional(errors.front().type);
}

bool QvApiOutcome::ContainsError(ResponseError errorType) const {
    return std::ranges::count(errors, errorType, &QvApiError::type) > 0;
}

bool QvApiOutcome::IsLoginRefused() const { return ContainsError(ResponseError::InvalidGrownupCredentials); }

bool QvApiOutcome::IsLoginInvalid() const {
    return IsLoginRefused() || ContainsError(ResponseError::NoAccount) ||
           ContainsError(ResponseError::DoesNotExist);
}

bool QvApiOutcome::IsPinRefused() const {
    using enum ResponseError;
    return ContainsError(InvalidPin) || ContainsError(Pin) || ContainsError(InvalidTeacherCredentials);
}

std::string QvApiOutcome::GetErrorMessage(ResponseError errorType) const {
    const auto found = std::ranges::find(errors, errorType, &QvApiError::type);
    return found == errors.end() ? "" : found->message;
}

std::string QvApiOutcome::ListAllErrorTypes() const {
    if (errors.empty()) return hasErrorList ? "No errors" : "Errors list doesn't exist";
    std::vector<std::string> names;
    for (auto& error : errors) names.push_back(EnumName(error.type));
    return fmt::format("{}", fmt::join(names, ", "));
}
