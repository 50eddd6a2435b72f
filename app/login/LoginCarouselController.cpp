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
    ShowSlide(ChooseAccountType, true);
}

void LoginCarouselController::RegisterEvents() {
    LoginEvents::LoginAccountTypeSelected.Add(*this, [this](LoginAccountType type) {
        SetAccountType(type);
        if (currentScreen == ChooseAccountType) ShowSlide(EnterEmail);
    });
    LoginEvents::LoginBackButtonPressed.Add(*this, [this] { HandleBackButtonClicked(); });
    LoginEvents::LoginEmailSent.Add(*this, [this] {
        waitSlide->SetEmail(emailSlide->Email());
        ShowSlide(WaitForEmailTapped);
    });
    LoginEvents::LoginTeacherRequirePin.Add(*this, [this] {
        pinSlide->SetEmail(emailSlide->Email());
        ShowSlide(EnterPin);
    });
    DeviceOrientationUtility::OnOrientationChange.Add(*this,
                                                      [this] { ActiveSlide()->HandleDeviceRotated(); });
}

void LoginCarouselController::SetEmail(const std::string& email) {
    emailSlide->SetEmail(email);
    waitSlide->SetEmail(email);
    pinSlide->SetEmail(email);
}

void LoginCarouselController::SetAccountType(LoginAccountType type) {
    const bool isTeacher = type == LoginAccountType::Teacher;
    choicesSlide->SetAccountType(type);
    emailSlide->SetAccountType(type);
    waitSlide->SetShown(!isTeacher);
    pinSlide->SetShown(isTeacher);
}

void LoginCarouselController::ReturnToEmailEntry() {
    if (currentScreen == WaitForEmailTapped) ShowSlide(EnterEmail);
}

void LoginCarouselController::HandleBackButtonClicked() {
    if (shouldLogoutOnBack) return LoginEvents::ShowLogoutPrompt();
    if (currentScreen == ChooseAccountType) return LoginEvents::BackButtonHitOnFirstSlide();
    ShowSlide(currentScreen == EnterEmail ? ChooseAccountType : EnterEmail);
}

void LoginCarouselController::ShowSlide(LoginCarouselScreen screen, bool skipToSlide) {
    container->SetClass(StyleClassConsts::CarouselNoTransition, skipToSlide);
    container->RemoveClass(PositionClass());
    ActiveSlide()->ItemLeftView();
    currentScreen = screen;
    container->AddClass(PositionClass());
    ActiveSlide()->ItemCameIntoView();
}

Held<CarouselItem> LoginCarouselController::ActiveSlide() const {
    const Held<CarouselItem> slides[] = {choicesSlide, emailSlide, waitSlide, pinSlide};
    return slides[int(currentScreen)];
}

std::string LoginCarouselController::PositionClass() const {
    return "carousel--" + std::to_string(std::min(int(currentScreen), int(WaitForEmailTapped)));
}
