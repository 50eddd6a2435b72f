// The views around the teacher admin's lists. They report what happens through TeacherAdminEvents.
#pragma once

#include "app/qvui/AvatarChoiceView.h"
#include "app/qvui/PageView.h"
#include "app/qvui/SheetModalView.h"
#include "app/qvui/TeacherPin.h"
#include "app/user/MemberRecords.h"

// Asks for the account's PIN before showing any classes.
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

// A sheet for changing a pupil's avatar. It takes one choice each time it opens.
class EditAvatarView : public SheetModalView {
public:
    using SheetModalView::SheetModalView;

    void Show(const TeacherChild& child);
    void Show() override; // throws, since it needs a pupil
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

// The button that reloads the lists.
class TeacherAdminRefreshView : public UIView {
public:
    using UIView::UIView;

protected:
    void RegisterButtonCallbacks() override;
};

// Covers the lists while they're loading.
class TeacherAdminLoadingView : public PageView {
public:
    using PageView::PageView;
    Task<> ShowAsync() override;
    Task<> HideAsync() override;
};
