#include "app/activities/ActivityOnboardingTwoColumnView.h"

#include "app/activities/OnboardingPage.h"
#include "app/base/ChildDataHelpers.h"
#include "app/lessons/ActivityViews.h"
#include "app/media/LessonUserData.h"
#include "app/qvui/events/LessonEvents.h"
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
    if (Data().videoNameKey == VideoNameKey::None)
        page.SetPicture("Image", Data().imageOrThumbnail);
    else
        ShowFilm();
    TopElement->SetClass("onboarding-activity--text-right", Data().textRightSide);
    TopElement->SetClass("onboarding-activity--two-thirds", Data().textTwoThirdsOfWidth);
}

void ActivityOnboardingTwoColumnView::ShowFilm() {
    const int managerId = RequestPlayer(LessonEvents::RequestInstantiateVideoPlayer);
    videoPlayer = VideoPlayerView::Instantiate(managerId);
    videoPlayer->SetThumbnail(Resources::Load<Picture>(Data().imageOrThumbnail));
    videoPlayer->Top()->AddClass("grow-1");
    TopElement->Q("VideoContainer")->Add(videoPlayer->Top());
    TopElement->AddClass("onboarding-activity--film");
    VideoPlayerEvents::VideoNameKeySet(managerId, Data().videoNameKey);
}
