#include "app/base/PrefsUtil.h"
#include "app/companions/CardDistributionUtil.h"
#include "app/companions/LessonSurveyView.h"
#include "app/companions/RuzuWidgetBehavior.h"
#include "app/map_pages/MapCover.h"
#include "app/qvui/events/BookEvents.h"
#include "app/qvui/events/LessonMapEvents.h"
#include "app/qvui/events/LessonSurveyEvents.h"
#include "app/qvui/events/MapTabEvents.h"
#include "app/qvui/events/RuzuCharacterEvents.h"
#include "app/qvui/events/SuggestedActivitiesEvents.h"
#include "app/user/SuggestedActivityCompletionService.h"
#include "app/user/TemporaryDataPersistence.h"
#include "engine/ui/Button.h"
#include "engine/ui/Document.h"
#include "engine/ui/LayoutTemplate.h"
#include "tests/app/shell/ShellTest.h"

using Sheet = SuggestedActivitiesEvents;

// Ruzu and her sheet, with the app's real lessons but no map.
class AfterLessonTest : public ShellTest {
protected:
    AfterLessonTest() {
        Resources::SetSecondFolder("content");
        LessonDataManager::I()->GetObject()->Destroy();
        Frames(1);
        Write("lessons.xml", "<Object><LessonDataManager defaultLessonSequence='Data/Curriculum' "
                             "highestPlacementLessonNumber='23'/></Object>");
        Resources::Load<ObjectTemplate>("lessons")->Instantiate();
        Write("ear.xml",
              "<Object name='Ear'><SoundSource/><CameraManager globalAudioSource='#Ear'/></Object>");
        Resources::Load<ObjectTemplate>("ear")->Instantiate();
        WriteFigure();
        LogIn();
        SetOffline(true);
        Users().EquipChild(Mila);
        PrefsUtil::RecordChildHasSeenSuggestedActivitiesIntro(Mila);
        PrefsUtil::RecordChildHasSeenSuggestedActivitiesIntro(Jonas);
    }
    // A version of Ruzu without pictures.
    void WriteFigure() {
        std::string clips = "<Clip name='idle'/>", states = "<State clip='idle'/>";
        for (auto [move, trigger] : moves) {
            clips += fmt::format("<Clip name='{}' length='0.5'/>", move);
            states += fmt::format("<State clip='{}' on='{}' next='idle'/>", move, trigger);
        }
        std::filesystem::create_directories(folder / "Figures");
        Write("Figures/Ruzu.xml",
              "<FigureDrawing size='1 1'><looks><Look name='x' parts='nobody'/></looks><clips>" + clips +
                  "</clips><layers><Layer>" + states + "</Layer></layers></FigureDrawing>");
        Write("nobody.xml", "<Object/>");
    }
    void TearDown() override {
        MapTabEvents::HideTabsAsync = {};
        ShellTest::TearDown();
    }
    void Open() {
        auto opening = Make<MapCover>();
        map = Resources::Load<ObjectTemplate>("Map/Ruzu")->Instantiate();
        Frames(2);
        MapTabEvents::InitialStartupRevealReady();
        opening = nullptr;
        Seconds(1.5);
    }
    Ref<Element> OnMap(const std::string& name) const { return map->Get<Document>()->Root()->Q(name); }
    Ref<Element> InSheet(const std::string& name) const {
        return map->Find("Sheet")->Get<Document>()->Root()->Q(name);
    }
    bool IsRuzuThere() const { return OnMap("RuzuButtonContainer")->IsDisplayed(); }
    bool IsSheetThere() const { return InSheet("SuggestedActivities")->IsDisplayed(); }
    void CloseSheet() {
        InSheet("CloseButton")->Q<Button>()->Clicked();
        Seconds(1);
    }

    static constexpr std::pair<const char*, const char*> moves[] = {{"wave", "triggerWave00"},
                                                                    {"nod", "triggerNodYes"},
                                                                    {"observe", "triggerObserve00"},
                                                                    {"laugh", "triggerLaugh00"},
                                                                    {"roar", "triggerLaugh01"}};
    Ref<Object> map;
};

TEST_F(AfterLessonTest, ALessonThatWasTooEasyOrTooHardLeadsToOneStepThatFits) {
    using enum LessonSurveyFollowup;
    using Answer = LessonSurveyResponse;
    struct Case {
        int completed, placement; // a lesson index and a lesson number
        Answer answer;
        LessonSurveyFollowup followup;
    };
    for (auto& [completed, placement, answer, followup] : {
             Case{8, -1, Answer::TooEasy, TakeAssessment}, Case{9, -1, Answer::TooEasy, GoToNextLesson},
             Case{8, -1, Answer::JustRight, None}, Case{10, -1, Answer::TooHard, GoToGames},
             Case{12, -1, Answer::TooHard, GoToBooks}, Case{13, -1, Answer::TooHard, GoToBooksNoBook},
             Case{12, 11, Answer::TooHard, TakeAssessment}, // second lesson after a placement
             Case{13, 11, Answer::TooHard, GoToBooksNoBook},
             Case{124, -1, Answer::TooHard, None}, // last lesson
         }) {
        Child(Mila).SetCurrentLessonIndex(completed + 1);
        Child(Mila).placementLessonIndex = placement;
        EXPECT_EQ(LessonSurveyUtils::GetFollowup(answer, completed), followup)
            << "lesson " << completed + 1 << ", " << EnumName(answer);
    }
}

TEST_F(AfterLessonTest, WhereTheSurveyLeadsIsReported) {
    const auto page = Resources::Load<LayoutTemplate>("Layouts/Map/LessonSurvey")->Instantiate();
    const auto survey = Make<LessonSurveyView>(page->Q("PageLessonSurvey"));
    std::string taken;
    LessonMapEvents::RecordingSurveyResponseAnalytics.Add(
        *survey, [&](auto, auto, LessonSurveyFollowup step) { taken += EnumName(step) + " "; });
    survey->RenderLessonSurveyContent(8, Child(Mila));
    for (const char* button : {"SurveyResponseButton0", "ContinueButton", "TakeAssessmentButton"})
        page->Q<Button>(button)->Clicked();
    page->Q<Button>("CloseContinueButton")->Clicked();
    EXPECT_EQ(taken, "TakeAssessment None ");
}

TEST_F(AfterLessonTest, AStarLandsWhenTheChildComesBack) {
    TemporaryData().PendingSuggestedActivityIndex = 1;
    Open();
    EXPECT_TRUE(IsSheetThere());
    EXPECT_FALSE(IsRuzuThere()) << "Ruzu is in the sheet";
    EXPECT_TRUE(PrefsUtil::HasChildCompletedSuggestedActivity(Mila, 1));
    CloseSheet();
    EXPECT_TRUE(IsSheetThere()) << "the star hasn't landed yet";
    Seconds(1);
    CloseSheet();
    EXPECT_FALSE(IsSheetThere());
    EXPECT_TRUE(IsRuzuThere());

    // New cards interrupt a flying star.
    TemporaryData().PendingSuggestedActivityIndex = 0;
    BookEvents::ExitButtonTapped();
    Seconds(1);
    Sheet::OpeningSuggestedActivities();
    Frames(2);
    CloseSheet();
    EXPECT_FALSE(IsSheetThere());
}

TEST_F(AfterLessonTest, ReadingABookTicksOffTheFirstCardThatFits) {
    Write("two books.xml", "<LessonSequenceSO><LessonSO id='1'><Book/><Book/></LessonSO><LessonSO id='2'/>"
                           "</LessonSequenceSO>");
    LessonDataManager::I()->SetNewLessonSequence(Resources::Load<LessonSequenceSO>("two books"));
    Child(Mila).SetCurrentLessonIndex(1);
    for (const bool isSecondDone : {false, true}) {
        SuggestedActivityCompletionService::TryMarkBookCompleted(5);
        EXPECT_TRUE(PrefsUtil::HasChildCompletedSuggestedActivity(Mila, 0));
        EXPECT_EQ(PrefsUtil::HasChildCompletedSuggestedActivity(Mila, 1), isSecondDone);
    }
}

TEST_F(AfterLessonTest, NothingIsTickedOffForABrother) {
    SetOffline(false);
    TemporaryData().LastOpenedBookNumber = 5;
    TemporaryData().LastLaunchedMinigameId = 2;
    TemporaryData().PendingSuggestedActivityIndex = 1;
    Finish(Users().DeleteChild(Mila)); // as a sync might, while she's reading
    EXPECT_EQ(Users().CurrentChild()->childsId, Jonas);
    EXPECT_FALSE(TemporaryData().LastOpenedBookNumber);
    EXPECT_FALSE(TemporaryData().LastLaunchedMinigameId);
    EXPECT_FALSE(TemporaryData().PendingSuggestedActivityIndex);
}

TEST_F(AfterLessonTest, RuzuMakesWayAndComesBack) {
    Open();
    EXPECT_TRUE(IsRuzuThere());
    Held<MapCover> cover;
    struct Case {
        const char* what;
        std::function<void()> opens, closes;
    };
    for (auto& [what, opens, closes] : {
             Case{"a shelf", [] { MapTabEvents::TabPressed(MapTab::Games); },
                  [] { MapTabEvents::TabPressed(MapTab::Lessons); }},
             Case{"the card of a lesson", [&] { cover = Make<MapCover>(); }, [&] { cover = nullptr; }},
             Case{"the sheet", [] { Sheet::OpeningSuggestedActivities(); },
                  [] { Sheet::ClosingSuggestedActivities(); }},
         }) {
        opens();
        Seconds(1);
        EXPECT_FALSE(IsRuzuThere()) << what;
        closes();
        Seconds(1.5);
        EXPECT_TRUE(IsRuzuThere()) << what;
    }
}

static Task<> FailToHideTabs() {
    co_await Delay(100);
    throw std::runtime_error("the tabs are stuck");
}

TEST_F(AfterLessonTest, TheMapComesBackWhateverHappensToRuzu) {
    Child(Mila).SetLessonToReward(Child(Mila).LastCompletedLessonIndex());
    MapTabEvents::HideTabsAsync = [](bool, const CancellationToken&) { return FailToHideTabs(); };
    struct Listener : Kept {};
    auto listener = Make<Listener>();
    std::string told;
    MapTabEvents::ShowTabs.Add(*listener, [&](bool) { told += "tabs "; });
    LessonMapEvents::ShowHeaderView.Add(*listener, [&](bool) { told += "bars "; });
    Open();
    EXPECT_EQ(told, "tabs bars ");
    EXPECT_FALSE(OnMap("TransitionSkrim")->IsDisplayed());
    EXPECT_TRUE(HasLogged("the tabs are stuck"));

    OnMap("RuzuButton")->Q<Button>()->Clicked();
    Seconds(1);
    EXPECT_TRUE(IsSheetThere()) << "the sheet opens even if the tabs can't be hidden";
}

TEST_F(AfterLessonTest, ASheetWhoseCardsCannotBeMadeCanBeClosed) {
    Open();
    const auto lessons = LessonDataManager::I()->LessonSequence();
    LessonDataManager::I()->SetNewLessonSequence(std::make_shared<LessonSequenceSO>());
    Sheet::OpeningSuggestedActivities();
    LessonDataManager::I()->SetNewLessonSequence(lessons);
    Seconds(1);
    EXPECT_TRUE(IsSheetThere());
    CloseSheet();
    EXPECT_TRUE(IsRuzuThere());
}

TEST_F(AfterLessonTest, ASheetStaysOpenUntilAnotherDeviceHasDoneTheNextLesson) {
    Open();
    Sheet::OpeningSuggestedActivities();
    for (const bool isDone : {false, true}) {
        if (isDone) Child(Mila).SetCurrentLessonIndex(Child(Mila).CurrentLessonIndex() + 1);
        Seconds(1);
        UserManager::UserUpdated();
        Seconds(1);
        EXPECT_EQ(IsSheetThere(), !isDone);
    }
    EXPECT_TRUE(IsRuzuThere());
}

TEST_F(AfterLessonTest, AnImpatientFingerDoesNotStopRuzu) {
    PrefsUtil::ClearChildSeenSuggestedActivitiesIntro(Mila);
    Child(Mila).SetLessonToReward(Child(Mila).LastCompletedLessonIndex());
    Open();
    for (auto name : {"RuzuButton", "TransitionSkrim"}) {
        Click tap;
        OnMap(name)->Send(tap);
    }
    EXPECT_FALSE(IsSheetThere());
    Seconds(20);
    EXPECT_TRUE(OnMap("Introduction")->IsDisplayed());
    Click beside;
    OnMap("IntroductionSkrim")->Send(beside);
    Seconds(1);
    EXPECT_FALSE(OnMap("Introduction")->IsDisplayed());
    EXPECT_TRUE(IsRuzuThere());

    struct Listener : Kept {};
    auto listener = Make<Listener>();
    int openings = 0;
    RuzuCharacterEvents::SheetOpening.Add(*listener, [&] { ++openings; });
    for (int tap = 0; tap < 2; ++tap) OnMap("RuzuButton")->Q<Button>()->Clicked();
    EXPECT_EQ(openings, 1);
}

TEST_F(AfterLessonTest, RuzuMovesInTheSheetToWhichHerIntroductionLeads) {
    PrefsUtil::ClearChildSeenSuggestedActivitiesIntro(Mila);
    Child(Mila).SetLessonToReward(Child(Mila).LastCompletedLessonIndex());
    Open();
    Seconds(3);
    EXPECT_TRUE(OnMap("Introduction")->IsDisplayed());
    OnMap("RuzuButton")->Q<Button>()->Clicked();
    Seconds(1);
    EXPECT_TRUE(IsSheetThere());
    const auto figure = map->Find("Figure")->Get<Figure>();
    for (int tenth = 0; tenth < 130 && figure->IsIn("idle"); ++tenth) Seconds(0.1);
    EXPECT_FALSE(figure->IsIn("idle"));
}

TEST_F(AfterLessonTest, FewerCardsAreFurtherApart) {
    using Cards = CardDistributionUtil;
    const std::vector<int> all{1, 2, 3, 4, 5};
    EXPECT_EQ(Cards::GetSlotForActivity(0, 4), 2);
    EXPECT_EQ(Cards::GetSlotForActivity(2, 3), 5);
    EXPECT_EQ(Cards::GetSlotForActivity(3, 3), -1);
    EXPECT_EQ(Cards::GetHiddenSlots(3), (std::vector{2, 4}));
    for (int count : {-1, 2, 6}) EXPECT_EQ(Cards::GetHiddenSlots(count), all) << count;
}

TEST_F(AfterLessonTest, RuzuNeverDoesTheSameThingTwiceInARow) {
    Open();
    auto figure = map->Find("Figure")->Get<Figure>();
    std::string last;
    for (int i = 0; i < 40; ++i) {
        RuzuCharacterEvents::ClickedRuzuInteraction();
        Frames(2);
        std::string now;
        for (auto [move, trigger] : moves)
            if (figure->IsIn(move)) now = move;
        if (now == "roar") now = "laugh"; // roar and laugh are variants of the same move
        EXPECT_NE(now, last);
        last = now;
        Seconds(1);
    }
}
