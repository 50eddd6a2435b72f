// GrownupZoneEvents: requests from the pages for grown-ups, mostly to GrownupZoneManager.
#pragma once

#include "engine/base/Event.h"

#include <string>
#include <vector>

class ChildModel;

struct GrownupZoneEvents {
    struct GrownupProfile {
        std::string name, email, relation;
        bool operator==(const GrownupProfile&) const = default;
    };
    struct SupportRequest {
        std::string name, email, reason, message;
    };
    struct Choice {
        std::vector<std::string> options;
        std::string selected;
        std::function<void(const std::string&)> choose;
    };

    static inline Event<std::string> PlacementAssessmentTapped;      // the child's id
    static inline Event<ChildModel> EditProfileSaveRequested;        // the child with its changes
    static inline Event<std::string, std::string> JoinCodeSubmitted; // the child's id, the code
    static inline Event<GrownupProfile> GrownupProfileSaveRequested;
    static inline Event<std::string> AddEmailSaveRequested; // the address
    static inline Event<SupportRequest> ContactSupportSubmitRequested;
    static inline Event<Choice> PickerRequested;
    static inline Event<std::string> FormValidationFailed; // the message to show
};
