#include "app/login/LoginCarouselController.h"

#include "app/qvui/DeviceOrientationUtility.h"
#include "app/qvui/events/LoginEvents.h"

void LoginCarouselController::SetVisualElements() {
    CarouselView::SetVisualElements();
    choicesSlide = Make<LoginChoicesView>(CarouselItemContainer->Q("CarouselItemLoginChoices"));
    emailSlide = Make<LoginEnterEmail>(CarouselItemContainer->Q("CarouselItemLoginEmail"));
    waitSlide = Make<LoginWaitEmailPressed>(CarouselItemContainer->Q("CarouselItemLoginConfirm"));
    pinSlide = Make<LoginTeacherEnterPin>(CarouselItemContainer->Q("CarouselItemTeacherEnterPin"),
                                          /*hideOnAwake*/ true);
    // If a teacher logs in, SetAccountType replaces waitSlide with pinSlide.
    CarouselItems = {choicesSlide.Get(), emailSlide.Get(), waitSlide.Get()};
    ShowSlide(ChooseAccountType, /*skipToSlide*/ true);
}

void LoginCarouselController::RegisterButtonCallbacks() {
    LoginEvents::LoginAccountTypeSelected.Add(*this, [this](LoginAccountType type) {
        SetAccountType(type);
        if (CurrentSlideIndex() == ChooseAccountType) ShowNextSlide();
    });
    LoginEvents::LoginBackButtonPressed.Add(*this, [this] { HandleBackButtonClicked(); });
    LoginEvents::LoginEmailSent.Add(*this, [this] { ShowSlide(WaitForEmailTapped, /*skipToSlide*/ false); });
    LoginEvents::LoginTeacherRequirePin.Add(*this, [this] { ShowSlide(EnterPin, /*skipToSlide*/ false); });
    DeviceOrientationUtility::OnOrientationChange.Add(*this,
                                                      [this] { ActiveSlide()->HandleDeviceRotated(); });
}

void LoginCarouselController::SetAccountType(LoginAccountType type) {
    const bool isTeacher = type == LoginAccountType::Teacher;
    choicesSlide->SetAccountType(type);
    emailSlide->SetAccountType(type);
    waitSlide->SetShown(!isTeacher);
    pinSlide->SetShown(isTeacher);
    if (isTeacher)
        CarouselItems.back() = pinSlide.Get();
    else
        CarouselItems.back() = waitSlide.Get();
}

void LoginCarouselController::ReturnToEmailEntry() {
    if (waitSlide->InputEnabled) ShowPreviousSlide();
}

void LoginCarouselController::HandleBackButtonClicked() {
    if (shouldLogoutOnBack) return LoginEvents::ShowLogoutPrompt();
    if (CurrentSlideIndex() == ChooseAccountType) return LoginEvents::BackButtonHitOnFirstSlide();
    ShowPreviousSlide();
}
