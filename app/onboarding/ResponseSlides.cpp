#include "app/onboarding/ResponseSlides.h"

#include "app/onboarding/FtuePageData.h"
#include "app/onboarding/FtueTexts.h"
#include "app/qvui/DeviceOrientationUtility.h"
#include "app/qvui/events/FtueEvents.h"
#include "engine/base/Clock.h"

#include <cmath>

// --- The first page, and whoever has been here before ---

void FtuePageGetStartedAb::RegisterButtonCallbacks() {
    WhenTapped(TopElement->Q("GetStartedButton"), [] { FtueEvents::ContinueButtonPressed(); });
    WhenTapped(TopElement->Q("LoginButtonAB"), [] { FtueEvents::LoginButtonPressed(); });
    // On phones the picture reaches up to the edge of the screen.
    FtueEvents::SafeAreaTopChanged.Add(*this, [this](float height) {
        TopElement->Q("TopImage")->Style().marginTop = DeviceOrientationUtility::IsPhone() ? -height : 0;
    });
}

void FtuePageGetStartedAbNew::ItemCameIntoView() {
    FtuePageGetStartedAb::ItemCameIntoView();
    intro.Stop();
    intro = PlayIntro().BindTo(*this);
}

Task<> FtuePageGetStartedAbNew::PlayIntro() {
    static constexpr double DelayIntro = 600, DelayFinal = 400; // in milliseconds
    static constexpr float FillingDuration = 4.5f, FadeInBegin = 0.75f;
    co_await Delay(DelayIntro);
    for (float time = 0; time < FillingDuration; co_await NextFrame()) {
        time += float(Clock::FrameLength());
        const float t = std::min(time / FillingDuration, 1.f);
        TopElement->Q("LoadingFill")->Style().width = Length::Percent((1 - std::sqrt(1 - t * t)) * 100);
        if (time > FadeInBegin) TopElement->Q("JoinContainer")->RemoveClass(StyleClassConsts::FadeOut);
    }
    co_await Delay(DelayFinal);
    if (InputEnabled) FtueEvents::ContinueButtonPressed(); // else the slide was left already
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

void FtuePageNoPrepRequiredV2::RegisterButtonCallbacks() {
    FtuePageLearnAboutTeam::RegisterButtonCallbacks();
    FtueEvents::AgeEntered.Add(*this, [this](const std::string& age) { SetChildAge(age); });
}

void FtuePageNoPrepRequiredV2::SetChildAge(const std::string& age) {
    static constexpr const char* BodyFourPlus = "Our program is based on the best of the Science of Reading "
                                                "and empowers parents to teach their child "
                                                "how to read.\n\nIt will work for your child as well!";
    const char* header = "Your child will learn to read!\nNo training or prep required.";
    const char* body = BodyFourPlus;
    if (age == "2.5") {
        header = "Reading success starts here";
        body = "Help your child build their pre-reading skills with our ABC song and the other learning "
               "activities we offer.\n\nThey'll have a head start for when you start our lessons!";
    } else if (age < "5") {
        header = "Reading success starts here.\nNo training or prep required!";
        if (age < "4")
            body =
                "Start with the pre-reading skills activities like our ABC Song and move on to the lessons "
                "as soon as they are ready.";
    }
    for (auto& label : TopElement->QAll<Label>("HeaderLabel")) label->SetText(header);
    for (auto& label : TopElement->QAll<Label>("BodyLabel")) label->SetText(body);
}

// --- Answers with a text for each ---

void FtuePageResponse::Say(const char* question, const std::string& answer) {
    const auto texts = Resources::Load<FtueResponsePageDataSO>("Onboarding/Responses");
    const FtueAnswerText* text = texts->GetAnswerText(question, answer);
    if (!text) return;
    for (auto& [name, part] : {std::pair("HeaderLabel", &text->header),
                               {"DescriptionLabel", &text->description},
                               {"HeaderCopy", &text->cardHeader},
                               {"MainCopy", &text->cardText},
                               {"FooterCopy", &text->cardFooter}})
        if (const auto label = TopElement->Q<Label>(name)) FtueTexts::Set(label, *part);
}

void FtuePageAgeResponse::RegisterButtonCallbacks() {
    CarouselItemFtue::RegisterButtonCallbacks();
    FtueEvents::AgeEntered.Add(*this, [this](const std::string& age) { Say("Age", age); });
}

void FtuePageLearningMethodResponse::RegisterButtonCallbacks() {
    CarouselItemFtue::RegisterButtonCallbacks();
    FtueEvents::LearningMethodSelected.Add(
        *this, [this](LearningAtSchoolMethodQuestion method) { Say("Method", EnumName(method)); });
}

void FtuePageMainChallengeResponse::RegisterButtonCallbacks() {
    CarouselItemFtue::RegisterButtonCallbacks();
    FtueEvents::MainChallengeSelected.Add(
        *this, [this](const auto& challenge) { Say("Challenge", EnumName(challenge.answer)); });
}

void FtuePageMotivationResponse::RegisterButtonCallbacks() {
    CarouselItemFtue::RegisterButtonCallbacks();
    FtueEvents::MotivationSurveySet.Add(*this, [this](MotivationQuestion motivation, bool isSet) {
        if (isSet) Say("Motivation", EnumName(motivation));
    });
}
