#include "app/login/LoginCarouselController.h"

#include "app/qvui/DeviceOrientationUtility.h"
#include "app/qvui/events/LoginEvents.h"

void LoginCarouselController::InstantiateViews() {
    container = RootElement->Q("CarouselItemContainer");
    choicesSlide = Make<LoginChoicesView>(container->Q("CarouselItemLoginChoices"));
    emailSlide = Make<LoginEnterEmail>(container->Q("CarouselItemLoginEmail"));
    waitSlide = Make<LoginWaitEmailPressed>(container->Q("CarouselItemLoginConfirm"));
    pinSlide = Make<LoginTeacherEnterPin>(container->Q("CarouselItemTeacherEnterPin"), true);
    RegisterEvents();
    ShowSlide(AccountTypeSlide, true);
}

void LoginCarouselController::RegisterEvents() {
    LoginEvents::LoginAccountTypeSelected.Add(
        *this, [this](LoginAccountType type) { HandleAccountTypeSelected(type); });
    LoginEvents::LoginBackButtonPressed.Add(*this, [this] { HandleBackButtonClicked(); });
    LoginEvents::LoginEmailSent.Add(*this, [this] {
        waitSlide->SetEmail(emailSlide->Email());
        ShowSlide(LastSlide);
    });
    LoginEvents::LoginTeacherRequirePin.Add(*this, [this] { ShowSlide(LastSlide); });
    DeviceOrientationUtility::OnOrientationChange.Add(
        *this, [this] { SlideAt(currentSlideIndex)->HandleDeviceRotated(); });
}

void LoginCarouselController::HandleAccountTypeSelected(LoginAccountType type) {
    accountType = type;
    const bool isTeacher = type == LoginAccountType::Teacher;
    isTeacher ? waitSlide->Hide() : waitSlide->Show();
    isTeacher ? pinSlide->Show() : pinSlide->Hide();
    if (currentSlideIndex == AccountTypeSlide) ShowSlide(EmailSlide);
}

void LoginCarouselController::HandleBackButtonClicked() {
    if (shouldLogoutOnBack) return LoginEvents::ShowLogoutPrompt();
    if (currentSlideIndex == AccountTypeSlide) return LoginEvents::BackButtonHitOnFirstSlide();
    ShowSlide(currentSlideIndex - 1);
}

void LoginCarouselController::ShowSlide(int index, bool skipToSlide) {
    const auto position = [](int of) { return "carousel--" + std::to_string(of); };
    container->SetClass(StyleClassConsts::CarouselNoTransition, skipToSlide);
    container->RemoveClass(position(currentSlideIndex));
    SlideAt(currentSlideIndex)->ItemLeftView();
    currentSlideIndex = index;
    container->AddClass(position(index));
    SlideAt(index)->ItemCameIntoView();
}

Held<CarouselItem> LoginCarouselController::SlideAt(int index) const {
    if (index == AccountTypeSlide) return choicesSlide;
    if (index == EmailSlide) return emailSlide;
    if (accountType == LoginAccountType::Teacher) return pinSlide;
    return waitSlide;
}
