// JoinClassView: the page that puts a child into a class, by the code that its teacher has given. Once the
// child is in the class, the page says so.
#pragma once

#include "app/grownups/GrownupZoneForms.h"

class ChildModel;

class JoinClassView : public JoinCodeEntryView {
public:
    using JoinCodeEntryView::JoinCodeEntryView;

    void SetData(const ChildModel& child);
    Event<std::string, std::string> Joined; // by this code, with the teacher of this name

protected:
    void RegisterButtonCallbacks() override;

private:
    Task<> Join(std::string id, std::string code);
};
