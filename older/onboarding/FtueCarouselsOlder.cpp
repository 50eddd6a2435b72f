#include "older/onboarding/FtueCarouselsOlder.h"

#include "app/onboarding/EntrySlides.h"
#include "app/onboarding/QuestionSlides.h"
#include "app/onboarding/ResponseSlides.h"
#include "app/onboarding/SurveySlides.h"

void FtueCarouselViewWelcome::BuildCarouselItems() {
    AddSlide("SlideTeachingEasy", "carousel_1");
    AddSlide("SlideConfident", "carousel_2");
    AddSlide("SlideCooperate", "carousel_3");
    AddSlide("SlideLetterByLetter", "carousel_4");
    bottomDotsView = Make<FtueBottomDotsView>(TopElement->Q("CarouselDots"));
    bottomDotsView->SetNumDots(TotalSlides());
}

void FtueCarouselViewWelcome::RegisterButtonCallbacks() {
    for (const char* button : {"ContinueButton", "BeginButton"})
        TopElement->Q<Button>(button)->Clicked.Add(*this, [] { FtueEvents::ContinueButtonPressed(); });
    FtueEvents::BottomDotClicked.Add(*this, [this](int index) { ShowSlide(index, false); });
    swipe = Make<CarouselSwipe>(CarouselItemContainer, [this] {
        return CarouselSwipe::Position{CurrentSlideIndex(), TotalSlides()};
    });
    swipe->Swiped.Add(*this, [](bool isForward) {
        if (isForward)
            FtueEvents::ContinueButtonPressed();
        else
            FtueEvents::BackButtonPressed();
    });
}

void FtueCarouselViewWelcome::ShowSlide(int index, bool skipToSlide) {
    FtueCarouselViewBase::ShowSlide(index, skipToSlide);
    TopElement->Q("ContinueButton")->SetDisplayed(HasMoreSlides());
    TopElement->Q("BeginButton")->SetDisplayed(!HasMoreSlides());
    bottomDotsView->HighlightFooterDots(index);
}

void Older::FtueCarouselViewChildSetup::BuildCarouselItems() {
    AddSlide<FtuePageGetStartedAb>("SlideGetStarted", "get_started");
    AddSlide<FtuePageMotivationSurvey>("SlideMotivationSurvey", "reason_survey");
    agePage = AddSlide<FtuePageAgeEntry>("SlideAgeSelect", "age");
    avatarPage = AddSlide<FtuePageAvatarSelect>("SlideAvatarSelect", "avatar");
    childNamePage = AddSlide<FtuePageNameEntry>("SlideNameEntry", "first_name");
    genderPage = AddSlide<FtuePageGenderSelect>("SlideGenderSelect", "gender");
    AddSlide<FtuePageAptitudeTest>("SlideAptitudeSurvey", "reading_readiness");
    AddSlide<FtuePageHowDidYouHear>("SlideHDYH", "how_did_you_hear");
}

void Older::FtueCarouselViewChildSetup::RemovePagesForAddingChild() {
    RemoveAllBut({agePage, avatarPage, childNamePage, genderPage});
    initialPagesOmittedFromProgress = 0;
    ShowSlide(0, true);
}

void FtueCarouselViewEmail::BuildCarouselItems() { AddSlide<FtuePageEmailEntry>("CollectEmail", "email"); }
