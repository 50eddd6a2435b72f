#include "app/activities/ActivityOnboardingTwoColumnView.h"

#include "app/activities/OnboardingPage.h"
#include "app/base/ChildDataHelpers.h"
#include "app/lessons/ActivityViews.h"
#include "app/media/LessonUserData.h"
#include "app/user/ChildModel.h"
#include "engine/base/Text.h"

ACTIVITY_VIEW(ActivityOnboardingTwoColumnView, OnboardingDefault)

static std::string SpeakAbout(const LessonUserData& child, std::string text) {
    using Texts = ChildDataHelpers;
    text = Texts::InsertChildNameLegacy(text, child.ChildName);
    text = Texts::InsertChildObjectPronounLegacy(text, child.ChildGender);
    text = Texts::InsertChildSubjectPronounLegacy(text, child.ChildGender);
    text = Texts::InsertGenderPossessivePronounLegacy(text, child.ChildGender);
    return Replace(text, "{get/s}", child.ChildGender == ChildModel::ChildGenderUnspecified ? "get" : "gets");
}

void ActivityOnboardingTwoColumnView::OnDataUpdated() {
    const OnboardingPage page{*TopElement};
    page.SetText("Title", Data().title);
    page.SetText("Body", SpeakAbout(*Data().UserData, Data().body));
    page.SetPicture("Image", Data().imageOrThumbnail);
    TopElement->SetClass("onboarding-activity--text-right", Data().textRightSide);
    TopElement->SetClass("onboarding-activity--two-thirds", Data().textTwoThirdsOfWidth);
}
