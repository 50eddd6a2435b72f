// GrownupZoneEvents: what the pages for grown-ups ask for.
#pragma once

#include "engine/base/Event.h"
#include "engine/base/Fields.h"

#include <string>
#include <vector>

struct ChildChange;
struct GrownupChange;

struct GrownupZoneEvents {
    struct SupportRequest {
        std::string name, email, reason, message;
        bool operator==(const SupportRequest&) const = default;
        FIELDS(name, email, reason, message)
    };
    struct Choice {
        std::vector<std::string> options;
        std::string selected;
        std::function<void(const std::string&)> choose;
    };

    static inline Event<std::string> PlacementAssessmentTapped; // with the child's id
    static inline Event<ChildChange> EditProfileSaveRequested;
    static inline Event<std::string, std::string> JoinCodeSubmitted; // the child's id, the code
    static inline Event<GrownupChange> GrownupProfileSaveRequested;
    static inline Event<std::string> AddEmailSaveRequested;
    static inline Event<SupportRequest> ContactSupportEdited, ContactSupportSubmitRequested;
    static inline Event<Choice> PickerRequested;
    static inline Event<std::string> FormValidationFailed; // with a message
    static inline Event<> FormEdited;
    static inline Event<> RequestAnswered; // by the server, which may have refused it
};
