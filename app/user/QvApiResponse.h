// QvApiResponse: the envelope of every reply from the member server: its status, any errors, and the data.
#pragma once

#include "engine/base/Fields.h"

// Unknown: unreadable reply; ConnectionError: no reply, or an HTTP error status
ENUM(ResponseStatus, Unknown, Success, Error, ConnectionError)
// Pin, InvalidPin: a wrong PIN; Email, ChildsName: the one entered isn't valid
ENUM(ResponseError, Unknown, ConnectionError, DoesNotExist, HasGrownup, HasTeacher, IncorrectRole, NoAccount,
     Pin, InvalidPin, InvalidGrownupCredentials, InvalidTeacherCredentials, UnvalidatedDevice, NoChildren,
     Email, GrownupExists, ChildsName, MaxChildren)

struct QvApiError {
    ResponseError type = ResponseError::Unknown;
    std::string message;
    void Fields(Archive& archive);
};

// The part that all envelopes share.
struct QvApiOutcome {
    ResponseStatus status = ResponseStatus::Unknown;
    std::vector<QvApiError> errors;
    bool hasErrorList = false; // true even if the list is empty

    bool Successful() const { return status == ResponseStatus::Success; }
    bool HasErrors() const { return status == ResponseStatus::Error; } // the server refused
    void CopyOutcome(const QvApiOutcome& other) { *this = other; }     // a response keeps its data
    std::optional<ResponseError> GetFirstErrorCode() const;
    bool ContainsError(ResponseError errorType) const;
    std::string GetErrorMessage(ResponseError errorType) const; // of the first error of this type, or ""
    std::string ListAllErrorTypes() const;
    // For any reply except a login's: whether the server doesn't know this device, or the login is no longer
    // valid.
    bool IsLoginRefused() const;
    // For a login's reply: whether the stored login or its account is no longer valid. Other errors may be
    // temporary.
    bool IsLoginInvalid() const;
    bool IsPinRefused() const; // for a teacher's PIN

    void Fields(Archive& archive);
};

template <class T> struct QvApiResponse : QvApiOutcome {
    std::optional<T> data;

    void Fields(Archive& archive) {
        QvApiOutcome::Fields(archive);
        EACH_FIELD(archive, data);
    }
};
