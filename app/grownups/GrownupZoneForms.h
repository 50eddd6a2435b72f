// The forms on the pages for grown-ups. Each one is filled again whenever its page opens, unless it's waiting
// for an answer.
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
    ChildModel WithFieldValues(ChildModel child) const;
    ChildModel Edited() const { return WithFieldValues(stored); }

    Ref<TextField> name;
    Held<ChoiceView> gender;
    Held<AvatarChoiceView> avatars;
    ChildModel stored; // the child as the fields showed it at first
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
    GrownupZoneEvents::GrownupProfile stored; // the grown-up as the fields showed it at first
};

class AddEmailView : public FormView {
public:
    using FormView::FormView;
    void SetData();

protected:
    void SetVisualElements() override;
    bool CanBeSent() const override;
    void Send() override { GrownupZoneEvents::AddEmailSaveRequested(TrimmedText(email)); }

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

// Asks for the code that lets a child join a teacher's class: eight letters or digits, shown in two halves.
class JoinCodeEntryView : public FormView {
public:
    using FormView::FormView;
    void SetData(const std::string& newChildId);
    void HandleRefusal() override { StartOver(); }

    // The field's text after someone types or deletes.
    static std::string Format(const std::string& before, const std::string& after);

protected:
    void SetVisualElements() override;
    void RegisterButtonCallbacks() override;
    bool CanBeSent() const override;
    void Send() override { GrownupZoneEvents::JoinCodeSubmitted(childId, shown); }

private:
    void StartOver(); // with an empty field
    void ShowFormatted(const std::string& typed);

    Ref<TextField> code;
    std::string childId, shown; // `shown` is the code as displayed
};
