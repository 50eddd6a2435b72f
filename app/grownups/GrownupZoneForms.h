// The forms of the pages for grown-ups. Each is filled anew whenever its page opens, but for one that was
// sent and waits for its answer.
#pragma once

#include "app/grownups/FormView.h"
#include "app/qvui/AvatarChoiceView.h"
#include "app/qvui/events/GrownupZoneEvents.h"
#include "app/user/ChildModel.h"

class GrownupModel;

class EditProfileView : public FormView {
public:
    using FormView::FormView;
    void SetData(const ChildModel& child);

protected:
    void SetVisualElements() override;
    void RegisterButtonCallbacks() override;
    bool CanBeSent() const override;
    std::string Problem() const override;
    void Send() override;

private:
    ChildModel Edited() const;

    Ref<TextField> name;
    Held<ChoiceView> gender;
    Held<AvatarChoiceView> avatars;
    ChildModel stored;
};

class GrownupProfileView : public FormView {
public:
    using FormView::FormView;
    void SetData(const GrownupModel& grownup);

protected:
    void SetVisualElements() override;
    void RegisterButtonCallbacks() override;
    bool CanBeSent() const override { return Edited() != stored; }
    std::string Problem() const override;
    void Send() override;

private:
    GrownupZoneEvents::GrownupProfile Edited() const;

    Ref<TextField> name, email;
    Held<ChoiceView> relation;
    GrownupZoneEvents::GrownupProfile stored;
};

class AddEmailView : public FormView {
public:
    using FormView::FormView;
    void SetData();

protected:
    void SetVisualElements() override;
    bool CanBeSent() const override;
    void Send() override { GrownupZoneEvents::AddEmailSaveRequested(Typed(email)); }

private:
    Ref<TextField> email;
};

class ContactSupportView : public FormView {
public:
    using FormView::FormView;
    void SetData(const GrownupModel& grownup);

protected:
    void SetVisualElements() override;
    void RegisterButtonCallbacks() override;
    bool CanBeSent() const override;
    void Send() override;

private:
    Ref<TextField> name, email, message;
    Held<ChoiceView> reason;
};

// Takes the code with which a teacher lets a child into a class: eight letters or digits, shown in two
// halves.
class JoinCodeEntryView : public FormView {
public:
    using FormView::FormView;
    void SetData(const std::string& id);
    void TakeRefusal() override;

    // The text of the field after somebody has typed or deleted.
    static std::string Format(const std::string& before, const std::string& after);

protected:
    void SetVisualElements() override;
    void RegisterButtonCallbacks() override;
    bool CanBeSent() const override;
    void Send() override { GrownupZoneEvents::JoinCodeSubmitted(childId, shown); }

private:
    Ref<TextField> code;
    std::string childId, shown; // the code as it stands in its field
};
