// ProfileDeletion: the question before a child's profile is deleted, and the message afterward.
#pragma once

#include "app/qvui/DialogDataModel.h"

class ChildModel;

struct ProfileDeletion {
    static void Ask(const ChildModel& child, ButtonPressedHandler confirmed);
    static void ShowOutcome(const std::string& childId);
};
