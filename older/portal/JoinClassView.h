// JoinClassView: the page for joining a class with a teacher's code. Once the child is in the class, the
// page says so, and GrownupPortalEvents report it.
#pragma once

#include "app/grownups/GrownupZoneForms.h"

class ChildModel;

class JoinClassView : public JoinCodeEntryView {
public:
    using JoinCodeEntryView::JoinCodeEntryView;

    void SetData(const ChildModel& child);

protected:
    void RegisterButtonCallbacks() override;

private:
    Task<> Join(std::string id, std::string code);
};
