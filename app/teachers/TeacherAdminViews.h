// The parts around the lists of the teacher admin. What happens in them, they tell over TeacherAdminEvents.
#pragma once

#include "app/qvui/AvatarChoiceView.h"
#include "app/qvui/PageView.h"
#include "app/qvui/SheetModalView.h"
#include "app/qvui/TeacherPin.h"
#include "app/user/MemberRecords.h"

// Asks for the PIN of the account before any class is seen.
class PinContainer : public PageView {
public:
    using PageView::PageView;

    void Show() override;
    void SetSuccessful() { pin->SetSuccessful(); }
    void FocusOnField() { pin->ResetAndFocus(); }

protected:
    void SetVisualElements() override;
    void RegisterButtonCallbacks() override;

private:
    Held<TeacherPin> pin;
};

// A sheet on which a pupil gets another avatar. One can be chosen each time that it opens.
class EditAvatarView : public SheetModalView {
public:
    using SheetModalView::SheetModalView;

    void Show(const TeacherChild& child);
    void Show() override; // refuses: it needs a pupil
    void Close() { HideAsync().Forget(); }

protected:
    void SetVisualElements() override;
    void RegisterButtonCallbacks() override;

private:
    void Choose(int avatarNumber);

    Held<AvatarChoiceView> avatars;
    TeacherChild child;
    bool avatarSelected = false;
};

class TeacherAdminHeaderView : public UIView {
public:
    using UIView::UIView;

    void SetData(const std::string& teacherName);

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
