#include "app/onboarding/DynamicSlides.h"

#include "app/base/HelpersAndExtensions.h"
#include "app/base/VideoNameKey.h"
#include "app/onboarding/FtueTexts.h"
#include "app/qvui/ButtonExtensions.h"
#include "app/qvui/events/FtueEvents.h"
#include "app/qvui/events/VideoPlayerEvents.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/device/Calendar.h"

#include <fmt/core.h>

// --- Replies to answers ---

static void SetOrHide(const Ref<Label>& label, const std::string& text) {
    FtueTexts::Set(label, text);
    label->SetDisplayed(!text.empty());
}

void FtuePageDynamicResponse::ApplyPageData(const FtueResponsePageData& data) {
    const auto image = TopElement->Q<SlidePicture>("Image");
    image->SetDisplayed(data.image.has_value());
    if (data.image) image->Show(*data.image);
    SetOrHide(TopElement->Q<Label>("HeaderLabel"), data.headerLabel);
    SetOrHide(TopElement->Q<Label>("DescriptionLabel"), data.descriptionLabel);
    SetOrHide(TopElement->Q<Label>("TipLabel"), data.tipLabel);
}

void FtuePageCertificate::RegisterButtonCallbacks() {
    CarouselItemFtue::RegisterButtonCallbacks();
    FtueEvents::ServerError.Add(*this, [this] { SetWaiting(false); });
}
void FtuePageCertificate::ItemCameIntoView() {
    CarouselItemFtue::ItemCameIntoView();
    SetWaiting(false);
}
void FtuePageCertificate::HandleContinueButtonClicked() {
    SetWaiting(true);
    CarouselItemFtue::HandleContinueButtonClicked();
}
void FtuePageCertificate::SetWaiting(bool on) {
    ButtonExtensions::SetWaiting(TopElement->Q<Button>("ContinueButton"), on);
}

void FtuePageDynamicResponseStayEngaged::RegisterButtonCallbacks() {
    CarouselItemFtue::RegisterButtonCallbacks();
    FtueEvents::StayEngagedSurveySubmitted.Add(
        *this, [this](const auto& /*reply*/, const std::vector<StayEngagedQuestion>& chosenMethods) {
            stayEngagedMethods = chosenMethods;
            ApplyPageData(pageData); // its text lists the chosen methods
        });
}

// For example, "Fun songs, interactive games, and hands-on activities".
static std::string ListOf(const std::vector<StayEngagedQuestion>& methods) {
    std::string list;
    for (auto method : methods) {
        const std::string text = StayEngagedMethods[method].text;
        if (list.empty()) {
            list = text;
            continue;
        }
        const bool isLast = method == methods.back();
        list += isLast ? ", and " : ", ";
        list += LowerAscii(text);
    }
    return list;
}

void FtuePageDynamicResponseStayEngaged::ApplyPageData(const FtueResponsePageData& data) {
    pageData = data;
    const std::string methods = ListOf(stayEngagedMethods);
    const auto fillIn = [&methods](const std::string& text) {
        return Replace(text, "{{stay_engaged_methods}}", methods);
    };
    FtueResponsePageData filled = data;
    filled.headerLabel = fillIn(data.headerLabel);
    filled.descriptionLabel = fillIn(data.descriptionLabel);
    filled.tipLabel = fillIn(data.tipLabel);
    FtuePageDynamicResponse::ApplyPageData(filled);
}

void FtuePageInGoodHands::RegisterButtonCallbacks() {
    CarouselItemFtue::RegisterButtonCallbacks();
    FtueEvents::MotivationSurveySet.Add(*this, [this](MotivationQuestion motivation, bool isSet) {
        if (isSet) selectedMotivation = motivation;
    });
    FtueEvents::LearningDifferencesSelected.Add(
        *this, [this](const auto& difference) { ChooseReviewPage(difference.answer); });
}

void FtuePageInGoodHands::ChooseReviewPage(LearningDifferencesQuestion learningDifference) {
    // A page about a learning difference suits every motivation. The data lists it under SomethingElse.
    const bool hasReview = LearningDifferences[learningDifference].hasReview;
    const auto difference = hasReview ? learningDifference : LearningDifferencesQuestion::No;
    const auto motivation = hasReview ? MotivationQuestion::SomethingElse : selectedMotivation;
    for (auto& page : Resources::Load<FtueReviewPageDataSO>("Onboarding/Lessons")->reviewPages)
        if (page.learningDifference == difference && page.motivation == motivation)
            return SetReviewPageData(page);
    Log::Warning("No FtueReviewPageData found for learningDifference={}, motivation={}", EnumName(difference),
                 EnumName(motivation));
}

void FtuePageInGoodHands::SetReviewPageData(const FtueReviewPageData& data) {
    FtueTexts::Set(TopElement->Q<Label>("HeaderLabel"), data.header);
    FtueTexts::Set(TopElement->Q<Label>("DescriptionLabel"), data.body);
    const auto images = TopElement->QAll<SlidePicture>("ReviewImage");
    for (size_t i = 0; i < std::min(images.size(), data.reviewTextures.size()); ++i)
        images[i]->Show(data.reviewTextures[i]);
    static constexpr const char* cards[] = {"TestimonialOne", "TestimonialTwo", "TestimonialThree"};
    for (size_t i = 0; i < std::min(std::size(cards), data.testimonials.size()); ++i) {
        const auto card = TopElement->Q(cards[i]);
        FtueTexts::Set(card->Q<Label>("HeaderCopy"), data.testimonials[i].header);
        FtueTexts::Set(card->Q<Label>("MainCopy"), data.testimonials[i].body);
        FtueTexts::Set(card->Q<Label>("FooterCopy"), data.testimonials[i].footer);
    }
}

// --- A film ---

void FtueSlideVideo::SetVisualElements() {
    videoPlayer = Make<VideoPlayerView>(TopElement->Q("Film"));
    videoPlayer->SetManagerId(ManagerId);
    videoPlayer->SkipFullscreen();
    videoPlayer->SetThumbnail(
        Resources::Load<Picture>("Videos/Thumbnails/" + EnumName(VideoNameKey::FtuePhonicsSlider)));
}

void FtueSlideVideo::ItemLeftView() {
    CarouselItemFtue::ItemLeftView();
    videoPlayer->ShowControls();
    VideoPlayerEvents::PauseVideo(ManagerId);
}

// --- Creating the child's profile ---

void FtueSlidePersonalizing::SetVisualElements() {
    personalizingPage = Make<FtuePagePersonalizing>(TopElement->Q("PersonalizingContent"));
}

void FtueSlidePersonalizing::ItemCameIntoView() {
    CarouselItemFtue::ItemCameIntoView();
    FtueEvents::PersonalizingSlideShown();
    running = Run().BindTo(*this);
}

void FtueSlidePersonalizing::ItemLeftView() {
    CarouselItemFtue::ItemLeftView();
    running.Stop();
}

Task<> FtueSlidePersonalizing::Run() {
    co_await personalizingPage->RunSetupAnimation();
    if (InputEnabled) FtueEvents::ContinueButtonPressed();
}

// --- The reading plan ---

void FtueSlideReadingPlan::SetVisualElements() {
    static constexpr const char* MonthAbbreviations[] = {"JAN", "FEB", "MAR", "APR", "MAY", "JUN",
                                                         "JUL", "AUG", "SEP", "OCT", "NOV", "DEC"};
    const size_t currentMonth = unsigned(Calendar::Today().month()) - 1; // January is 0
    size_t month = (currentMonth + 11) % 12;                             // last month
    for (auto& label : TopElement->Q("MonthLabels")->QAll<Label>()) {
        label->SetText(MonthAbbreviations[month]);
        month = (month + 1) % 12;
    }
}

void FtueSlideReadingPlan::RegisterButtonCallbacks() {
    TopElement->Q("ContinueButton")->On<Click>(*this, [this](Click&) {
        TopElement->Q("ContinueButton")->SetEnabled(false);
        FtueEvents::ContinueButtonPressed();
    });
}

void FtueSlideReadingPlan::SetTotalLessons(int totalLessons) {
    const auto label = TopElement->Q<Label>("TotalLessonsLabel");
    label->SetText(StringExtensions::InsertLessonCount(label->Text(), totalLessons));
}

void FtueSlideReadingPlan::SetEstimatedCompletion(LessonsPerWeekQuestion lessonsPerWeek) {
    for (const ReadingPlan& plan : ReadingPlans) {
        const bool isChosen = plan.answer == lessonsPerWeek;
        TopElement->Q(plan.endMonth)->SetClass("month-text--end", isChosen);
        TopElement->Q("GraphImage")->SetClass(plan.graph, isChosen);
        if (isChosen) Describe(plan);
    }
}

void FtueSlideReadingPlan::Describe(const ReadingPlan& plan) {
    FtueTexts::Set(TopElement->Q<Label>("LessonsPerWeekLabel"),
                   fmt::format("{} lessons a week", plan.lessons));
    const Calendar::Date end = Calendar::AddMonths(Calendar::Today(), plan.months);
    FtueTexts::Set(TopElement->Q<Label>("ExpectationLabel"),
                   fmt::format("{{childname}} could read most short words by {} {}.",
                               Calendar::MonthName(end.month()), int(end.year())));
}
