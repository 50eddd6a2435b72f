#include "app/activities/ActivityOnboardingThreeColumnView.h"

#include "app/activities/OnboardingPage.h"
#include "app/lessons/ActivityViews.h"
#include "app/media/LessonUserData.h"

ACTIVITY_VIEW(ActivityOnboardingThreeColumnView, OnboardingThreeCol)

void ActivityOnboardingThreeColumnView::OnDataUpdated() {
    const OnboardingPage page{*TopElement};
    const auto& data = Data();
    const auto personalize = [&](const std::string& text) { return data.UserData->Personalize(text); };
    page.SetText("Title", personalize(data.title));
    page.SetText("Subtitle", data.subtitle);
    page.SetText("BodyOne", personalize(data.textOne));
    page.SetText("BodyTwo", personalize(data.textTwo));
    page.SetText("BodyThree", personalize(data.textThree));
    page.SetPicture("ImageOne", data.imageOne);
    page.SetPicture("ImageTwo", data.imageTwo);
    page.SetPicture("ImageThree", data.imageThree);
    TopElement->SetClass("onboarding-activity__extra-wide", data.addExtraWidth);
}
