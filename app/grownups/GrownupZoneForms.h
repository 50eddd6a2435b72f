// The forms of the pages for grown-ups. Each is filled anew whenever its page opens, but for a message that
// isn't sent yet.
#pragma once

#include "app/grownups/AvatarChoiceView.h"
#include "app/grownups/FormView.h"
#include "app/qvui/events/GrownupZoneEvents.h"

class EditProfileView : public FormView {
public:
    using FormView::FormView;
    void SetData(const GrownupZoneEvents::ChildProfile& child);

protected:
    void SetVisualElements() override;
    bool CanBeSent() const override;
    std::string Problem() const override;
    void Send() override;
    void Sent() override;

private:
    GrownupZoneEvents::ChildProfile Edited() const;

    Ref<TextField> name;
    Held<ChoiceView> gender;
    Held<AvatarChoiceView> avatars;
    GrownupZoneEvents::ChildProfile stored, sent;
};

class GrownupProfileView : public FormView {
public:
    using FormView::FormView;
    void SetData(const GrownupZoneEvents::GrownupProfile& grownup, int grownupId);

protected:
    void SetVisualElements() override;
    bool CanBeSent() const override;
    std::string Problem() const override;
    void Send() override;
    void Sent() override;

private:
    void Fill(const GrownupZoneEvents::GrownupProfile& grownup);
    GrownupZoneEvents::GrownupProfile Edited() const;

    Ref<TextField> name, email;
    Held<ChoiceView> relation;
    GrownupZoneEvents::GrownupProfile stored, sent;
};

class AddEmailView : public FormView {
public:
    using FormView::FormView;
    void SetData();

protected:
    void SetVisualElements() override;
    bool CanBeSent() const override;
    std::string Problem() const override;
    void Send() override { GrownupZoneEvents::AddEmailSaveRequested(Typed(email)); }

private:
    Ref<TextField> email;
};

class ContactSupportView : public FormView {
public:
    using FormView::FormView;
    void SetData(const std::string& grownupName, const std::string& grownupEmail);

protected:
    void SetVisualElements() override;
    bool CanBeSent() const override;
    std::string Problem() const override;
    void Send() override;
    void Sent() override;

private:
    GrownupZoneEvents::SupportRequest Request() const;

    Ref<TextField> name, email, message;
    Held<ChoiceView> reason;
    std::string knownName, knownEmail; // of the account
    GrownupZoneEvents::SupportRequest sent;
};

// Takes the code with which a teacher lets a child into a class: eight letters or digits, shown in two
// halves.
class JoinCodeEntryView : public FormView {
public:
    using FormView::FormView;
    void SetData(const std::string& id);

    // The text of the field after somebody has typed or deleted. The caret stays behind the same letter.
    static std::string Format(const std::string& before, const std::string& now, size_t& caret);

protected:
    void SetVisualElements() override;
    void RegisterButtonCallbacks() override;
    bool CanBeSent() const override;
    void Send() override { GrownupZoneEvents::JoinCodeSubmitted(childId, shown); }
    void Refused() override { Clear(); }

    std::string childId, shown;

private:
    void Clear();

    Ref<TextField> code;
};
