#include "app/onboarding/ResponseSlides.h"

#include "app/qvui/DeviceOrientationUtility.h"
#include "app/qvui/events/FtueEvents.h"
#include "engine/device/Device.h"
#include "engine/ui/InlineStyle.h"

void FtuePageGetStartedAb::RegisterButtonCallbacks() {
    // At the end the family needs the network: nobody answers all questions for nothing.
    WhenTapped(TopElement->Q("GetStartedButton"), [] {
        Device::I().Network() != NetworkKind::None ? FtueEvents::ContinueButtonPressed()
                                                   : FtueEvents::NetworkMissing();
    });
    WhenTapped(TopElement->Q("LoginButtonAB"), [] { FtueEvents::LoginButtonPressed(); });
    // On phones the picture reaches up to the edge of the screen.
    FtueEvents::SafeAreaTopChanged.Add(*this, [this](float height) {
        TopElement->Q("TopImage")->Style().marginTop = DeviceOrientationUtility::IsPhone() ? -height : 0;
    });
}

void FtuePageLearnAboutTeam::RegisterButtonCallbacks() {
    CarouselItemFtue::RegisterButtonCallbacks();
    WhenTapped(TopElement->Q("ClassCodeTextHolder"), [] {
        FtueEvents::ClassJoinCodeProvidedSet(true);
        FtueEvents::ContinueButtonPressed();
    });
}

void FtuePageLearnAboutTeam::HandleContinueButtonClicked() {
    FtueEvents::ClassJoinCodeProvidedSet(false);
    FtueEvents::ContinueButtonPressed();
}
