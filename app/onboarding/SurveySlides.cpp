#include "app/onboarding/SurveySlides.h"

#include "app/base/HelpersAndExtensions.h"
#include "app/canvas_widgets/UIAudioManager.h"
#include "app/qvui/events/FtueEvents.h"
#include "app/user/ChildModel.h"
#include "engine/base/Log.h"
#include "engine/ui/Toggle.h"

// --- Multiple answers ---

void FtueSlideCheckboxSurvey::SetVisualElements() {
    Toggles = TopElement->QAll<Toggle>();
    TopElement->Q("ContinueButton")->SetEnabled(false);
}

void FtueSlideCheckboxSurvey::RegisterButtonCallbacks() {
    CarouselItemFtue::RegisterButtonCallbacks();
    for (auto& toggle : Toggles)
        toggle->On<ValueChanged<bool>>(*this, [this, toggle](ValueChanged<bool>&) {
            OnToggleChanged(toggle);
            FtueEvents::HapticRequested(FtueHapticType::LightTap);
            const bool isAnyOn = std::ranges::any_of(Toggles, [](auto& one) { return one->IsOn(); });
            TopElement->Q("ContinueButton")->SetEnabled(isAnyOn);
        });
}

void FtueSlideCheckboxSurvey::HandleContinueButtonClicked() {
    const auto names = AnalyticValues();
    std::vector<std::string> selected;
    for (size_t i = 0; i < Toggles.size(); ++i) {
        if (!Toggles[i]->IsOn()) continue;
        const bool hasName = i < names.size();
        selected.push_back(hasName ? names[i] : std::to_string(i));
    }
    OnSubmit(selected);
    CarouselItemFtue::HandleContinueButtonClicked();
}

void FtueSlideCheckboxSurvey::SetAllExcept(const Ref<Toggle>& exception, bool on) {
    for (auto& toggle : Toggles)
        if (toggle != exception) toggle->SetWithoutEvent(on);
}

// --- How the family supports the child ---

void FtueSlideHowSupportedSurvey::RegisterButtonCallbacks() {
    FtueSlideCheckboxSurvey::RegisterButtonCallbacks();
    AskByProgress("How have you supported your child with reading so far?",
                  "How do you plan to support your child with reading?");
}
std::vector<std::string> FtueSlideHowSupportedSurvey::AnalyticValues() const {
    return {"reading_together", "games_or_apps", "tutor_or_extra_help", "all_of_the_above"};
}
void FtueSlideHowSupportedSurvey::OnSubmit(const std::vector<std::string>& selectedValues) {
    FtueEvents::HowSupportedSurveySubmitted({Asked(), selectedValues});
}
void FtueSlideHowSupportedSurvey::OnToggleChanged(const Ref<Toggle>& toggle) {
    const auto& allOfTheAbove = Toggles.back();
    if (toggle == allOfTheAbove) return SetAllExcept(allOfTheAbove, allOfTheAbove->IsOn());
    const bool areOthersOn =
        std::all_of(Toggles.begin(), Toggles.end() - 1, [](auto& one) { return one->IsOn(); });
    allOfTheAbove->SetWithoutEvent(areOthersOn);
}

// --- What keeps the child engaged ---

void FtueSlideStayEngagedSurvey::RegisterButtonCallbacks() {
    FtueSlideCheckboxSurvey::RegisterButtonCallbacks();
    AskByProgress("What helps your child stay engaged when learning new words?",
                  "What would help your child stay engaged when learning new words?");
}
std::vector<std::string> FtueSlideStayEngagedSurvey::AnalyticValues() const {
    std::vector<std::string> values;
    for (auto& method : StayEngagedMethods) values.push_back(method.reported);
    return values;
}
void FtueSlideStayEngagedSurvey::OnSubmit(const std::vector<std::string>& selectedValues) {
    std::vector<StayEngagedQuestion> methods;
    for (auto& method : StayEngagedMethods)
        if (std::ranges::count(selectedValues, method.reported) > 0) methods.push_back(method.answer);
    FtueEvents::StayEngagedSurveySubmitted({Asked(), selectedValues}, methods);
}

// --- How the grown-up will feel ---

void FtueSlideYouTeachSurvey::RegisterButtonCallbacks() {
    FtueSlideCheckboxSurvey::RegisterButtonCallbacks();
    FtueEvents::AgeEntered.Add(*this, [this](const std::string& age) { SetChildAge(age); });
}
void FtueSlideYouTeachSurvey::SetChildAge(const std::string& age) {
    // Ages such as "4.5" can be compared as text, since none is 10 or more.
    const bool isPreschooler = age < "5";
    Toggles.at(2)->GetLabel()->SetText(isPreschooler
                                           ? "Reassured knowing my child is ready for school"
                                           : "Reassured knowing my child reads at their grade level");
}
std::vector<std::string> FtueSlideYouTeachSurvey::AnalyticValues() const {
    return {"less_stressed", "proud", "reassured", "not_sure"};
}
void FtueSlideYouTeachSurvey::OnSubmit(const std::vector<std::string>& selectedValues) {
    FtueEvents::YouTeachSurveySubmitted({Asked(), selectedValues});
}
void FtueSlideYouTeachSurvey::OnToggleChanged(const Ref<Toggle>& toggle) {
    const auto& notSure = Toggles.back();
    if (!toggle->IsOn()) return;
    if (toggle == notSure)
        SetAllExcept(notSure, false);
    else
        notSure->SetWithoutEvent(false);
}

// --- Boxes that are reported right away ---

std::vector<Ref<Toggle>> FtuePageChecklist::ListenToBoxes(std::function<void(size_t, bool)> onChange) {
    const auto toggles = TopElement->QAll<Toggle>();
    for (size_t i = 0; i < toggles.size(); ++i)
        toggles[i]->On<ValueChanged<bool>>(*this, [this, onChange, i](ValueChanged<bool>& change) {
            if (!InputEnabled) return;
            onChange(i, change.newValue);
            FtueEvents::AudioRequested(UIAudioManagerClip::HoverTap, 1);
        });
    return toggles;
}

void FtuePageAptitudeTest::SetVisualElements() {
    using enum ReadinessQuestion;
    static const std::vector<ReadinessQuestion> questions{SpeaksInCompleteSentences, RetellsStoriesInOwnWords,
                                                          AnswersQuestionsAboutStories,
                                                          HoldsBookAndTurnsPagesCorrectly}; // in box order
    const auto toggles = ListenToBoxes([](size_t i, bool on) { FtueEvents::AptitudeSurveySet(int(i), on); });
    if (toggles.size() != questions.size())
        Log::Error("Warning - not all aptitude questions are accounted for in FtuePageAptitudeTest.");
    FtueEvents::AptitudeOrderSet(questions);
}

void FtuePageAptitudeTest::HandleContinueButtonClicked() {
    FtueEvents::AptitudeSurveyComplete(Asked());
    CarouselItemFtue::HandleContinueButtonClicked();
}

void FtuePageMotivationSurvey::SetVisualElements() {
    using enum MotivationQuestion;
    static const std::vector<MotivationQuestion> questions{PreparingForSchool, WorriedWontBeTaughtAtSchool,
                                                           StrugglingReader, SpecialBondingExperience,
                                                           Homeschooling}; // in box order
    auto toggles =
        ListenToBoxes([](size_t i, bool on) { FtueEvents::MotivationSurveySet(questions.at(i), on); });
    if (toggles.size() != questions.size())
        Log::Error("Warning - not all motivation questions are accounted for in FtuePageMotivationSurvey.");
    CollectionExtensions::Shuffle(toggles);
    for (auto& toggle : toggles) toggle->BringToFront(); // which puts it last in the list
    FtueEvents::MotivationOrderSet(questions);
}

void FtuePageMotivationSurvey::HandleContinueButtonClicked() {
    FtueEvents::AnalyticsMotivationSurveyRequested(Asked());
    CarouselItemFtue::HandleContinueButtonClicked();
}
