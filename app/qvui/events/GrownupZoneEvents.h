// GrownupZoneEvents: what the pages for grown-ups ask for.
#pragma once

#include "engine/base/Event.h"

#include <string>
#include <vector>

struct GrownupZoneEvents {
    struct ChildProfile {
        std::string childId, name, gender; // the gender as it is shown
        int avatarNumber = 0;
        bool operator==(const ChildProfile&) const = default;
    };
    struct GrownupProfile {
        std::string name, email, relation;
        bool operator==(const GrownupProfile&) const = default;
    };
    struct SupportRequest {
        std::string name, email, reason, message;
        bool operator==(const SupportRequest&) const = default;
    };
    struct Choice {
        std::vector<std::string> options;
        std::string selected;
        std::function<void(const std::string&)> choose;
    };

    static inline Event<std::string> PlacementAssessmentTapped; // with the child's id
    static inline Event<ChildProfile> EditProfileSaveRequested;
    static inline Event<std::string, std::string> JoinCodeSubmitted; // the child's id, the code
    static inline Event<GrownupProfile> GrownupProfileSaveRequested;
    static inline Event<std::string> AddEmailSaveRequested;
    static inline Event<SupportRequest> ContactSupportSubmitRequested;
    static inline Event<Choice> PickerRequested;
    static inline Event<std::string> FormValidationFailed; // with a message
    static inline Event<> FormEdited;
    static inline Event<> RequestAnswered; // by the server, which may have refused it
};
