#include "app/activities/ActivityOnboardingTwoColumnView.h"

#include "app/activities/FilmPageView.h"
#include "app/activities/OnboardingPage.h"
#include "app/lessons/ActivityViews.h"
#include "app/media/LessonUserData.h"
#include "app/qvui/events/LessonEvents.h"

ACTIVITY_VIEW(ActivityOnboardingTwoColumnView, OnboardingDefault)

void ActivityOnboardingTwoColumnView::OnDataUpdated() {
    const OnboardingPage page{*TopElement};
    page.SetText("Title", Data().title);
    page.SetText("Body", Data().UserData->Personalize(Data().body));
    if (Data().videoNameKey == VideoNameKey::None)
        page.SetPicture("Image", Data().imageOrThumbnail);
    else
        ShowFilm();
    TopElement->SetClass("onboarding-activity--text-right", Data().textRightSide);
    TopElement->SetClass("onboarding-activity--two-thirds", Data().textTwoThirdsOfWidth);
}

void ActivityOnboardingTwoColumnView::ShowFilm() {
    const int managerId = NewPlayerId();
    LessonEvents::RequestInstantiateVideoPlayer(managerId);
    videoPlayer = VideoPlayerView::Instantiate(managerId);
    videoPlayer->SetClosesWithPage();
    videoPlayer->SetThumbnail(Resources::Load<Picture>(Data().imageOrThumbnail));
    videoPlayer->Top()->AddClass("grow-1");
    TopElement->Q("VideoContainer")->Add(videoPlayer->Top());
    TopElement->AddClass("onboarding-activity--film");
    videoPlayer->On(VideoPlayerEvents::VideoPlayerErrorReceived, &FilmPageView::ShowErrorDialog);
    VideoPlayerEvents::VideoNameKeySet(managerId, Data().videoNameKey); // loads the film
}
