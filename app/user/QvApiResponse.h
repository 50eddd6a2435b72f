// QvApiResponse: the envelope of every reply of the member server: how it went, why not, and what it holds.
#pragma once

#include "engine/base/Fields.h"

// Unknown: not readable; ConnectionError: no reply, or an HTTP error status
ENUM(ResponseStatus, Unknown, Success, Error, ConnectionError)
ENUM(ResponseError, Unknown, ConnectionError, DoesNotExist, HasGrownup, HasTeacher, IncorrectRole, NoAccount,
     Pin, InvalidPin, InvalidGrownupCredentials, InvalidTeacherCredentials, UnvalidatedDevice, NoChildren,
     Email, GrownupExists, ChildsName, MaxChildren)

struct QvApiError {
    ResponseError type = ResponseError::Unknown;
    std::string message;
    void Fields(Archive& archive);
};

// The part that all envelopes have in common.
struct QvApiOutcome {
    ResponseStatus status = ResponseStatus::Unknown;
    std::vector<QvApiError> errors;
    bool hasErrorList = false; // which may be empty

    bool Successful() const { return status == ResponseStatus::Success; }
    bool HasErrors() const { return status == ResponseStatus::Error; }
    std::optional<ResponseError> GetFirstErrorCode() const;
    bool ContainsError(ResponseError errorType) const;
    std::string GetErrorMessage(ResponseError errorType) const; // of the first one, or ""
    std::string ListAllErrorTypes() const;
    bool IsLoginRefused() const; // the server doesn't know this device, or the login is over
    // Of an answer to a login: whether that or its account is no longer valid. Any other error may pass.
    bool IsLoginOver() const;
    bool IsPinRefused() const; // a teacher's

    void Fields(Archive& archive);
};

template <class T> struct QvApiResponse : QvApiOutcome {
    std::optional<T> data;

    void Fields(Archive& archive) {
        QvApiOutcome::Fields(archive);
        EACH_FIELD(archive, data);
    }
};
