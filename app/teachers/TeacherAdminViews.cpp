#include "app/teachers/TeacherAdminViews.h"

#include "app/base/Website.h"
#include "app/qvui/ButtonExtensions.h"
#include "app/qvui/events/LoginEvents.h"
#include "app/qvui/events/TeacherAdminEvents.h"
#include "app/teachers/ClassLists.h"
#include "engine/device/Device.h"
#include "engine/draw/Markup.h"
#include "engine/ui/Label.h"

using Events = TeacherAdminEvents;

// --- The PIN ---

void PinContainer::SetVisualElements() {
    pin = Make<TeacherPin>(TopElement->Q("EnterPin"));
    usualReason = TopElement->Q<Label>("PinReason")->Text();
}

void PinContainer::RegisterButtonCallbacks() {
    TopElement->Q<Button>("ButtonIcon")->Clicked.Add(*this, [] { LoginEvents::PinCancelled(); });
    LoginEvents::TeacherLoginInvalidPin.Add(*this, [this] { pin->SetInvalid(); });
}

void PinContainer::Show() { Show(usualReason); }

void PinContainer::Show(const std::string& reason) {
    TopElement->Q<Label>("PinReason")->SetText(reason);
    PageView::Show();
    FocusOnField();
}

// --- Avatars ---

void EditAvatarView::SetVisualElements() { avatars = Make<AvatarChoiceView>(TopElement->Q("AvatarGroup")); }

void EditAvatarView::RegisterButtonCallbacks() {
    avatars->Tapped.Add(*this, [this](int avatarNumber) { Choose(avatarNumber); });
    TopElement->Q("CloseAvatar")->Q<Button>("ButtonIcon")->Clicked.Add(*this, [this] { Close(); });
    Events::ChildUpdated.Add(*this, [this](const TeacherChild& changed) {
        if (WaitsFor(changed)) Close();
    });
    Events::AvatarUpdateError.Add(*this, [this](const TeacherChild& changed) {
        if (WaitsFor(changed)) Select(child.avatarNumber);
    });
}

void EditAvatarView::Show() {
    throw std::logic_error("This show cannot be used! Use Show(TeacherChild child)");
}

void EditAvatarView::Show(const TeacherChild& pupil) {
    child = pupil;
    TopElement->Q<Label>("AvatarHeader")->SetText(SayOfStudent("Choose an avatar for {student}", child));
    Select(child.avatarNumber);
    SheetModalView::Show();
}

void EditAvatarView::Select(int avatarNumber) {
    chosenAvatar = -1;
    const bool exists = avatarNumber >= 0 && avatarNumber < AvatarChoiceView::AvatarCount;
    avatars->SetValue(exists ? avatarNumber : 0);
}

void EditAvatarView::Choose(int avatarNumber) {
    if (chosenAvatar >= 0) return;
    Select(avatarNumber);
    chosenAvatar = avatarNumber;
    TeacherChild changed = child;
    changed.avatarNumber = avatarNumber;
    Events::NewAvatarSelected(changed);
}

// The sheet may have been closed meanwhile, or opened for another pupil.
bool EditAvatarView::WaitsFor(const TeacherChild& changed) const {
    return !IsHidden() && changed.userId == child.userId && changed.avatarNumber == chosenAvatar;
}

// --- The bar ---

void TeacherAdminHeaderView::SetData(const GrownupModel& teacher) {
    TopElement->Q<Label>("TeacherName")->SetText(Literal(teacher.emailAddr));
    TopElement->Q("EmailProblem")->SetDisplayed(teacher.HasBouncedEmail());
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
        TopElement->Q<Button>(button)->Clicked.Add(*this, [address] { Device::I().OpenAddress(address); });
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
    if (IsHidden()) ButtonExtensions::DisableLoopingAnimation(TopElement->Q("IconLoader"));
}
