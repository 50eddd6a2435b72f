#include "app/onboarding/CompletionPages.h"
#include "app/onboarding/FtueCarouselViewOnePointTwo.h"
#include "app/onboarding/FtueCarouselsAb.h"
#include "app/onboarding/FtueChildModel.h"
#include "app/onboarding/FtuePageCommitmentPact.h"
#include "app/onboarding/FtuePageData.h"
#include "app/onboarding/SurveySlides.h"
#include "app/qvui/events/FtueEvents.h"
#include "engine/assets/Resources.h"
#include "engine/ui/LayoutTemplate.h"
#include "engine/ui/Toggle.h"
#include "tests/engine/ui/PageTest.h"

#include <set>

TEST(FtueChildModelTest, TheAppSuitsAChildWhoIsOldEnoughAndCanDoALot) {
    struct Case {
        const char* age;
        int abilities; // -1 if no box was touched
        ReadinessStatus status;
    };
    using enum ReadinessStatus;
    for (auto [age, abilities, status] :
         {Case{"4", 4, PerfectFit}, {"3.5", 4, Default}, {"4", 3, Warning}, {"4", -1, Default}}) {
        FtueChildModel family;
        family.age = age;
        family.respondedToQuestions = abilities >= 0;
        for (int i = 0; i < 4; ++i) family.aptitudes.push_back({"question", i < abilities});
        EXPECT_EQ(family.Readiness(), status) << age << " " << abilities;
    }
}

TEST(FtueChildModelTest, TextsSpeakOfTheFamilyAsFarAsItIsKnown) {
    FtueChildModel family;
    EXPECT_EQ(family.Personalize("{childnames} profile is ready."), "Your child's profile is ready.");
    EXPECT_EQ(family.Personalize("Ask {genderobject} at {school}."), "Ask them at school.");
    family.name = "Mia";
    family.gender = "female";
    family.age = "2.5";
    EXPECT_EQ(family.Personalize("{childname} takes {genderpossessive} bag to {school}."),
              "Mia takes her bag to pre-k.");
    family.grownupRelation = "Other";
    EXPECT_EQ(family.Personalize("{childname} and {genderpossessive} {relationship}"), "Mia and her grownup");
    EXPECT_EQ(family.Personalize("{childname} is in {teachernames} class"), "Mia is in the class");
    family.teacher.lastName = "Jones";
    EXPECT_EQ(family.Personalize("{childname} is in {teachernames} class"), "Mia is in Jones's class");
}

class SlidesTest : public PageTest {
protected:
    struct Carousel : FtueCarouselViewBase {
        using FtueCarouselViewBase::FtueCarouselViewBase;
        using FtueCarouselViewBase::HideCarouselItem;
        using FtueCarouselViewBase::RemoveAllBut;
        using FtueCarouselViewBase::ShowCarouselItemAfter;
        void BuildCarouselItems() override {
            a = AddSlide("a", "a"), b = AddSlide("b", "b"), c = AddSlide("c", "c"), d = AddSlide("d", "d");
        }
        Ref<CarouselItemFtue> a, b, c, d;
    };

    FtueChildModel family;
};

TEST_F(SlidesTest, BarsThatPackForAChildHesitateOnceEach) {
    for (const char* name : {"Setup0", "Setup1", "Setup2", "Setup3"}) {
        const auto bar = Add("");
        bar->SetName(name);
        Add("", bar)->SetName("LoadingFill");
        bar->Add<Label>()->SetName("EndLabel");
    }
    const auto packing = Make<FtuePagePersonalizing>(page);
    for (int child = 0; child < 5; ++child) {
        const TaskHandle run = packing->RunSetupAnimation();
        int frames = 0;
        for (; !run.IsOver(); ++frames) Frames(1);
        EXPECT_GE(frames, 11 * 60);
        EXPECT_LE(frames, 18 * 60);
    }
}

TEST_F(SlidesTest, SlidesComeAndGoWithTheAnswers) {
    auto container = Add("");
    container->SetName("CarouselItemContainer");
    for (const char* name : {"a", "b", "c", "d"}) Add("", container)->SetName(name);
    auto carousel = Make<Carousel>(page, family);
    carousel->ShowSlide(0, false);
    carousel->HideCarouselItem(carousel->b);
    carousel->HideCarouselItem(carousel->b); // already hidden
    carousel->ShowNextSlide();
    EXPECT_EQ(carousel->ActiveSlide(), carousel->c);
    EXPECT_TRUE(container->HasClass("carousel--1") && !container->HasClass("carousel--0"));
    EXPECT_TRUE(carousel->c->InputEnabled && !carousel->a->InputEnabled && !carousel->b->InputEnabled);

    carousel->ShowPreviousSlide();
    carousel->ShowCarouselItemAfter(carousel->b, carousel->a);
    carousel->ShowNextSlide();
    EXPECT_EQ(carousel->ActiveSlide(), carousel->b);
    carousel->RemoveAllBut({carousel->b, carousel->d});
    EXPECT_EQ(carousel->TotalSlides(), 2);
    EXPECT_FALSE(carousel->a) << "it has gone for good";
}

// Taps boxes one after another. `ticked` lists the ones that should be ticked at the end.
TEST_F(SlidesTest, TheLastBoxOfASurveyKnowsTheOthers) {
    struct Case {
        // In the survey about feelings, the last box excludes the others. In the other survey, it stands for
        // all of them.
        bool isAboutFeelings;
        std::vector<size_t> taps;
        const char* ticked;
    };
    for (auto& [isAboutFeelings, taps, ticked] : {Case{false, {3}, "1111"},
                                                  {false, {3, 1}, "1010"},
                                                  {false, {0, 1, 2}, "1111"},
                                                  {true, {0, 1, 3}, "0001"},
                                                  {true, {3, 1}, "0100"},
                                                  {false, {0, 0}, "0000"}}) {
        auto top = Add("");
        Add<Button>("", top)->SetName("ContinueButton");
        std::vector<Ref<Toggle>> boxes;
        for (int i = 0; i < 4; ++i) boxes.push_back(Add<Toggle>("", top));
        Held<FtueSlideCheckboxSurvey> survey;
        if (isAboutFeelings)
            survey = Make<FtueSlideYouTeachSurvey>(top, "");
        else
            survey = Make<FtueSlideHowSupportedSurvey>(top, "");
        for (size_t tap : taps) boxes[tap]->Set(!boxes[tap]->IsOn());
        std::string now;
        for (auto& box : boxes) now += box->IsOn() ? '1' : '0';
        EXPECT_EQ(now, ticked);
        EXPECT_EQ(top->Q("ContinueButton")->IsEnabled(), now != "0000");
    }
}

TEST_F(SlidesTest, APromiseIsHeldForAWhile) {
    Sheet(".hold { position: absolute; left: 100px; top: 100px; width: 60px; height: 60px }");
    auto button = Add("hold");
    button->SetName("HoldButton");
    for (const char* name :
         {"HoldButtonOuter", "HoldButtonMiddle", "CommitmentPactExpandingCircle", "CheckmarkIcon"})
        Add("", button)->SetName(name);
    Add("")->SetName("KeepHoldingLabel");
    Add<Button>("")->SetName("CommittedContinueButton");
    auto pact = Make<FtuePageCommitmentPact>(page, "");
    pact->ItemCameIntoView();
    Frames(1);
    int locked = 0;
    FtueEvents::CommitmentPactLockedIn.Add(*pact, [&] { ++locked; });

    const Vector2 on{130, 130}, off{20, 20};
    Touch(PointerPhase::Down, on);
    Seconds(1);
    Touch(PointerPhase::Up, on);
    Seconds(0.5);
    Touch(PointerPhase::Down, on); // a third of the hold time is left
    Touch(PointerPhase::Move, off);
    Seconds(1.4); // half a second of this is for the check mark
    EXPECT_EQ(locked, 0);
    Seconds(0.2);
    EXPECT_EQ(locked, 1) << "even with the finger beside the button";
    Touch(PointerPhase::Up, off);
    Touch(PointerPhase::Down, on);
    Seconds(2);
    EXPECT_EQ(locked, 1);
}

TEST_F(SlidesTest, ReasonsThatStandInAnyOrderStayTheirOwn) {
    std::vector<Ref<Toggle>> boxes;
    for (int i = 0; i < 5; ++i) boxes.push_back(Add<Toggle>(""));
    auto survey = Make<FtuePageMotivationSurvey>(page, "");
    std::vector<MotivationQuestion> told;
    FtueEvents::MotivationSurveySet.Add(*survey,
                                        [&](MotivationQuestion reason, bool) { told.push_back(reason); });
    boxes[1]->Set(true); // not visible yet
    survey->ItemCameIntoView();
    boxes[4]->Set(true);
    boxes[0]->Set(true);
    EXPECT_EQ(told, (std::vector{MotivationQuestion::Homeschooling, MotivationQuestion::PreparingForSchool}));
}

TEST(FtuePageDataTest, EveryReplyIsWrittenOnce) {
    std::multiset<FtueResponseSlideType> types;
    for (auto& page : Resources::Load<FtueResponsePageDataSO>("Onboarding/Responses")->responsePages)
        types.insert(page.slideType);
    for (auto& [name, type] : NamesOf(FtueResponseSlideType()).All())
        EXPECT_EQ(types.count(FtueResponseSlideType(type)), type != 0) << name;
}

// Goes through both versions of onboarding, tapping every answer on each slide. The log shows answers without
// a reply, and buttons without an answer.
TEST_F(SlidesTest, EveryAnswerHasAButtonAndAReply) {
    UseBuiltContent();
    const auto responses = Resources::Load<FtueResponsePageDataSO>("Onboarding/Responses");
    const auto carouselOf = [this](const char* layout) {
        page->Clear();
        Resources::Load<LayoutTemplate>(layout)->AddTo(*page);
        return page->Q("SetupCarousel");
    };
    const auto tapAll = [](FtueCarouselViewBase& carousel) {
        int taps = 0;
        for (int i = 0; i < carousel.TotalSlides(); ++i) {
            carousel.ShowSlide(i, true);
            auto buttons = carousel.ActiveSlide()->Top()->QAll<Button>({}, "answer");
            for (auto button = buttons.rbegin(); button != buttons.rend(); ++button, ++taps) {
                Click tap;
                (*button)->Send(tap); // ends with the first answer, which hides no slides
                FtueEvents::LearningDifferencesSelected({}); // looks up the review for each reason
            }
        }
        return taps;
    };
    EXPECT_GT(tapAll(*Make<FtueCarouselViewChildSetupAb>(carouselOf("Layouts/Onboarding/FtueAb"), family)),
              40);
    EXPECT_GT(tapAll(*Make<FtueCarouselViewOnePointTwo>(carouselOf("Layouts/Onboarding/FtueOnePointTwo"),
                                                        family, responses)),
              60);
    EXPECT_EQ(log, std::vector<std::string>());
}
