#include "app/activities/ActivityOnboardingFourItemView.h"

#include "app/activities/OnboardingPage.h"
#include "app/lessons/ActivityViews.h"
#include "app/media/LessonUserData.h"

ACTIVITY_VIEW(ActivityOnboardingFourItemView, OnboardingFourItem)

void ActivityOnboardingFourItemView::OnDataUpdated() {
    const OnboardingPage page{*TopElement};
    const auto& data = Data();
    const auto personalize = [&](const std::string& text) { return data.UserData->Personalize(text); };
    page.SetText("Title", personalize(data.title));
    page.SetText("Subtitle", data.subtitle);
    const struct {
        std::string number, title, body, image;
    } items[] = {{"One", data.titleOne, data.bodyOne, data.imageOne},
                 {"Two", data.titleTwo, data.bodyTwo, data.imageTwo},
                 {"Three", data.titleThree, data.bodyThree, data.imageThree},
                 {"Four", data.titleFour, data.bodyFour, data.imageFour}};
    for (auto& item : items) {
        page.SetText(("Title" + item.number).c_str(), personalize(item.title));
        page.SetText(("Body" + item.number).c_str(), personalize(item.body));
        page.SetPicture(("Image" + item.number).c_str(), item.image);
    }
    TopElement->SetClass("onboarding-activity__extra-wide", data.addExtraWidth);
}
