// The forms of the pages for grown-ups. Each is filled anew whenever its page opens, but for a message that
// isn't sent yet.
#pragma once

#include "app/grownups/AvatarChoiceView.h"
#include "app/grownups/FormView.h"
#include "app/qvui/events/GrownupZoneEvents.h"

// A form for what the app knows already, such as a profile. It can be sent once it differs from that.
template <class Data> class EditView : public FormView {
public:
    using FormView::FormView;

    void SetData(const Data& data) {
        known = data;
        Fill(data);
        BeginAnew();
    }
    // The data has changed elsewhere while the page is open. Only what was edited here stays.
    void UpdateData(const Data& data) {
        Fill(Merge(Edited(), data));
        SetKnown(data);
    }
    // What was sent has been answered. All fields stay, so that they can be sent again after a failure.
    void SetKnown(const Data& data) {
        known = data;
        CheckSaveButton();
    }

protected:
    bool CanBeSent() const override { return Edited() != known; }
    virtual void Fill(const Data& data) = 0;
    virtual Data Edited() const = 0;
    // The new data, but with each value that was edited.
    virtual Data Merge(const Data& edited, const Data& now) const = 0;
    template <class T> static const T& Newest(const T& known, const T& edited, const T& now) {
        return edited == known ? now : edited;
    }

    Data known;
};

class EditProfileView : public EditView<GrownupZoneEvents::ChildProfile> {
public:
    using EditView::EditView;

protected:
    void SetVisualElements() override;
    void Fill(const GrownupZoneEvents::ChildProfile& child) override;
    GrownupZoneEvents::ChildProfile Edited() const override;
    GrownupZoneEvents::ChildProfile Merge(const GrownupZoneEvents::ChildProfile& edited,
                                          const GrownupZoneEvents::ChildProfile& now) const override;
    std::string Problem() const override;
    void Send() override { GrownupZoneEvents::EditProfileSaveRequested(Edited()); }

private:
    Ref<TextField> name;
    Held<ChoiceView> gender;
    Held<AvatarChoiceView> avatars;
};

class GrownupProfileView : public EditView<GrownupZoneEvents::GrownupProfile> {
public:
    using EditView::EditView;

protected:
    void SetVisualElements() override;
    void Fill(const GrownupZoneEvents::GrownupProfile& grownup) override;
    GrownupZoneEvents::GrownupProfile Edited() const override;
    GrownupZoneEvents::GrownupProfile Merge(const GrownupZoneEvents::GrownupProfile& edited,
                                            const GrownupZoneEvents::GrownupProfile& now) const override;
    std::string Problem() const override;
    void Send() override { GrownupZoneEvents::GrownupProfileSaveRequested(Edited()); }

private:
    Ref<TextField> name, email;
    Held<ChoiceView> relation;
};

class AddEmailView : public EditView<std::string> {
public:
    using EditView::EditView;

protected:
    void SetVisualElements() override;
    void Fill(const std::string& address) override;
    std::string Edited() const override { return Typed(email); }
    std::string Merge(const std::string& edited, const std::string& now) const override {
        return Newest(known, edited, now);
    }
    std::string Problem() const override;
    void Send() override { GrownupZoneEvents::AddEmailSaveRequested(Edited()); }

private:
    Ref<TextField> email;
};

class ContactSupportView : public FormView {
public:
    using FormView::FormView;
    void SetData(const std::string& grownupName, const std::string& grownupEmail);
    void TakeAnswer(const GrownupZoneEvents::SupportRequest& request, bool isDone);

protected:
    void SetVisualElements() override;
    bool CanBeSent() const override;
    std::string Problem() const override;
    void Send() override;

private:
    GrownupZoneEvents::SupportRequest Request() const;

    Ref<TextField> name, email, message;
    Held<ChoiceView> reason;
    std::string knownName, knownEmail; // of the account
    std::vector<GrownupZoneEvents::SupportRequest> unanswered;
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
