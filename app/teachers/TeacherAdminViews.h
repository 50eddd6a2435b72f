// The parts around the lists of the teacher admin. What happens in them, they tell over TeacherAdminEvents.
#pragma once

#include "app/qvui/AvatarChoiceView.h"
#include "app/qvui/PageView.h"
#include "app/qvui/SheetModalView.h"
#include "app/qvui/TeacherPin.h"
#include "app/user/GrownupModel.h"
#include "app/user/MemberRecords.h"

// Asks for the PIN of the account before any class is seen.
class PinContainer : public PageView {
public:
    using PageView::PageView;

    void Show() override;
    void Show(const std::string& reason); // why the PIN is asked again
    void SetAccount(const std::string& email) { pin->SetAccount(email); }
    void SetSuccessful() { pin->SetSuccessful(); }
    void FocusOnField(const std::string& problem = "") { pin->ResetAndFocus(problem); }

protected:
    void SetVisualElements() override;
    void RegisterButtonCallbacks() override;

private:
    Held<TeacherPin> pin;
    std::string usualReason;
};

// A sheet on which a pupil gets another avatar. One can be chosen at a time.
class EditAvatarView : public SheetModalView {
public:
    using SheetModalView::SheetModalView;

    void Show(const TeacherChild& child);
    void Show() override; // refuses: it needs a pupil
    void Close() { HideAsync().Forget(); }
    bool WaitsFor(const TeacherChild& changed) const;

protected:
    void SetVisualElements() override;
    void RegisterButtonCallbacks() override;

private:
    void Select(int avatarNumber);
    void Choose(int avatarNumber);

    Held<AvatarChoiceView> avatars;
    TeacherChild child;
    int chosenAvatar = -1; // which is being saved
};

class TeacherAdminHeaderView : public UIView {
public:
    using UIView::UIView;

    void SetData(const GrownupModel& teacher);

protected:
    void RegisterButtonCallbacks() override;
};

// The button that fetches the lists again.
class TeacherAdminRefreshView : public UIView {
public:
    using UIView::UIView;

protected:
    void RegisterButtonCallbacks() override;
};

// Lies over the lists while they are fetched.
class TeacherAdminLoadingView : public PageView {
public:
    using PageView::PageView;
    Task<> ShowAsync() override;
    Task<> HideAsync() override;
};
