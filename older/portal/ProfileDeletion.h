// ProfileDeletion: what a grown-up is asked before the profile of a child goes, and told afterwards.
#pragma once

#include "app/qvui/DialogDataModel.h"

class ChildModel;

struct ProfileDeletion {
    static void Ask(const ChildModel& child, ButtonPressedHandler confirmed);
    static void TellOutcome(const std::string& childId);
};
