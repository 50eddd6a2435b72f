#include "app/teachers/TeacherAdminViews.h"

#include "app/base/Website.h"
#include "app/qvui/ButtonExtensions.h"
#include "app/qvui/events/LoginEvents.h"
#include "app/qvui/events/TeacherAdminEvents.h"
#include "engine/device/Device.h"
#include "engine/draw/Markup.h"
#include "engine/ui/Label.h"

using Events = TeacherAdminEvents;

// --- The PIN ---

void PinContainer::SetVisualElements() { pin = Make<TeacherPin>(TopElement->Q("EnterPin")); }

void PinContainer::RegisterButtonCallbacks() {
    TopElement->Q<Button>("ButtonIcon")->Clicked.Add(*this, [] { LoginEvents::PinCancelled(); });
    Events::ChildrenFetchFailed.Add(*this, [this](const auto&) {
        if (!IsHidden()) pin->SetInvalid();
    });
}

void PinContainer::Show() {
    PageView::Show();
    FocusOnField();
}

// --- Avatars ---

void EditAvatarView::SetVisualElements() { avatars = Make<AvatarChoiceView>(TopElement->Q("AvatarGroup")); }

void EditAvatarView::RegisterButtonCallbacks() {
    avatars->Tapped.Add(*this, [this](int avatarNumber) { Choose(avatarNumber); });
    TopElement->Q("CloseAvatar")->Q<Button>("ButtonIcon")->Clicked.Add(*this, [this] { Close(); });
    // By the time the server answers, the sheet may be open for another pupil or another choice.
    Events::ChildUpdated.Add(*this, [this](const TeacherChild& updated) {
        if (updated.childsId == child.childsId && updated.avatarNumber == child.avatarNumber) Close();
    });
}

void EditAvatarView::Show() {
    throw std::logic_error("This show cannot be used! Use Show(TeacherChild child)");
}

void EditAvatarView::Show(const TeacherChild& pupil) {
    child = pupil;
    avatarSelected = false;
    TopElement->Q<Label>("AvatarHeader")->SetText("Choose an avatar for " + Literal(child.childsName));
    const bool exists = child.avatarNumber >= 0 && child.avatarNumber < AvatarChoiceView::AvatarCount;
    avatars->SetValue(exists ? child.avatarNumber : 0);
    SheetModalView::Show();
}

void EditAvatarView::Choose(int avatarNumber) {
    if (avatarSelected) return;
    avatarSelected = true;
    avatars->SetValue(avatarNumber);
    child.avatarNumber = avatarNumber;
    Events::NewAvatarSelected(child);
}

// --- The bar ---

void TeacherAdminHeaderView::SetData(const std::string& teacherName) {
    TopElement->Q<Label>("TeacherName")->SetText(Literal(teacherName));
}

void TeacherAdminHeaderView::RegisterButtonCallbacks() {
    TopElement->Q("TeacherAdminBackButton")->Q<Button>("ButtonIcon")->Clicked.Add(*this, [] {
        Events::BackButtonPressed();
    });
    TopElement->Q<Button>("LogoutButton")->Clicked.Add(*this, [] { Events::TeacherRequestedLogout(); });
    static constexpr std::pair<const char*, const char*> links[]{
        {"ManageAccountButton", Website::TeacherAccount},
        {"SupportButton", Website::Support},
        {"PrivacyButton", Website::Privacy},
        {"TermsButton", Website::Terms}};
    for (auto& [button, address] : links)
        TopElement->Q<Button>(button)->Clicked.Add(*this, [address] { Device::I().OpenUrl(address); });
}

void TeacherAdminRefreshView::RegisterButtonCallbacks() {
    TopElement->On<Click>(*this, [this](Click&) {
        TopElement->SetEnabled(false);
        Events::RefreshButtonPressed();
    });
    Events::ChildrenFetched.Add(*this, [this](const auto&) { TopElement->SetEnabled(true); });
    Events::ChildrenFetchFailed.Add(*this, [this](const auto&) { TopElement->SetEnabled(true); });
}

// --- Loading ---

Task<> TeacherAdminLoadingView::ShowAsync() {
    ButtonExtensions::EnableLoopingAnimation(TopElement->Q("IconLoader"));
    return PageView::ShowAsync();
}

Task<> TeacherAdminLoadingView::HideAsync() {
    co_await PageView::HideAsync();
    // If the screen was shown again in the meantime, the spinner has to keep turning.
    if (IsHidden()) ButtonExtensions::DisableLoopingAnimation(TopElement->Q("IconLoader"));
}
