// JoinClassView: the page that puts a child into a class, by the code that its teacher has given. Once the
// child is in the class, the page says so, and GrownupPortalEvents tell it.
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
