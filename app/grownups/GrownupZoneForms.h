// The forms of the pages for grown-ups. Each is filled anew whenever its page opens, but for what somebody
// has typed and not saved yet.
#pragma once

#include "app/grownups/FormView.h"
#include "app/qvui/AvatarChoiceView.h"
#include "app/qvui/events/GrownupZoneEvents.h"
#include "app/user/AccountChanges.h"

// A form for what the app knows already, such as a profile. It can be sent once it differs from that, and
// then sends what somebody has touched, and nothing else.
template <class Change> class EditView : public FormView {
public:
    using FormView::FormView;

    void SetData(const Change& data) {
        touched = touched.Since(std::exchange(opened, data), data);
        UpdateData(data);
        BeginAnew();
    }
    void Forget() { // what follows is about somebody else
        touched = {};
        ExpectNoAnswer();
    }
    // The data has changed elsewhere while the page is open.
    void UpdateData(const Change& data) {
        Fill(data.With(touched));
        SetKnown(data);
    }
    // What was sent has been answered. All fields stay, so that they can be sent again after a failure.
    void SetKnown(const Change& data) {
        known = data;
        CheckSaveButton();
    }

    void TakeSuccess() override {
        if (known.Has(touched)) Forget(); // nothing was touched since
    }
    // Until the page is left, it can be corrected.
    void TakeRefusal() override { opened = opened.With(touched); }

protected:
    bool CanBeSent() const override { return !known.Has(touched); }
    void Unanswered() override { known = {}; } // until it is, all that was touched can be sent again
    virtual void Fill(const Change& data) = 0; // with a value for each field

    Change touched;

private:
    Change known, opened; // as the server has it, and as it was when the page opened last
};

class EditProfileView : public EditView<ChildChange> {
public:
    using EditView::EditView;

protected:
    void SetVisualElements() override;
    void RegisterButtonCallbacks() override;
    void Fill(const ChildChange& child) override;
    std::string Problem() const override;
    void Send() override { GrownupZoneEvents::EditProfileSaveRequested(touched); }

private:
    Ref<TextField> name;
    Held<ChoiceView> gender;
    Held<AvatarChoiceView> avatars;
};

class GrownupProfileView : public EditView<GrownupChange> {
public:
    using EditView::EditView;

protected:
    void SetVisualElements() override;
    void RegisterButtonCallbacks() override;
    void Fill(const GrownupChange& grownup) override;
    std::string Problem() const override;
    void Send() override { GrownupZoneEvents::GrownupProfileSaveRequested(touched); }

private:
    Ref<TextField> name, email;
    Held<ChoiceView> relation;
};

class AddEmailView : public EditView<GrownupChange> {
public:
    using EditView::EditView;

protected:
    void SetVisualElements() override;
    void RegisterButtonCallbacks() override;
    void Fill(const GrownupChange& grownup) override;
    std::string Problem() const override;
    void Send() override { GrownupZoneEvents::AddEmailSaveRequested(Typed(email)); }

private:
    Ref<TextField> email;
};

class ContactSupportView : public FormView {
public:
    using FormView::FormView;
    void SetData(const GrownupZoneEvents::SupportRequest& kept);
    void TakeAnswer(const GrownupZoneEvents::SupportRequest& request, bool isDone);

protected:
    void SetVisualElements() override;
    void RegisterButtonCallbacks() override;
    bool CanBeSent() const override;
    std::string Problem() const override;
    void Send() override;

private:
    GrownupZoneEvents::SupportRequest Request() const;

    Ref<TextField> name, email, message;
    Held<ChoiceView> reason;
    std::vector<GrownupZoneEvents::SupportRequest> unanswered;
};

// Takes the code with which a teacher lets a child into a class: eight letters or digits, shown in two
// halves.
class JoinCodeEntryView : public FormView {
public:
    using FormView::FormView;
    void SetData(const std::string& id);
    void TakeSuccess() override { ClearSent(); }
    void TakeRefusal() override { ClearSent(); }

    // The text of the field after somebody has typed or deleted. The caret stays behind the same letter.
    static std::string Format(const std::string& before, const std::string& after, size_t& caret);

protected:
    void SetVisualElements() override;
    void RegisterButtonCallbacks() override;
    bool CanBeSent() const override;
    void Send() override;

private:
    void Clear();
    void ClearSent(); // unless somebody is typing the next code already

    Ref<TextField> code;
    std::string childId, shown;               // the code as it stands in its field
    std::pair<std::string, std::string> sent; // the child's id and the code
};
