#include "app/map_pages/AllLessonsCompleteManager.h"
#include "app/map_pages/IntroVideoManager.h"
#include "app/map_pages/LessonMapManager.h"
#include "app/map_pages/LessonPreviewData.h"
#include "app/map_pages/MapCover.h"
#include "app/map_pages/MapNotices.h"
#include "app/qvui/events/AllLessonsCompleteEvents.h"
#include "app/qvui/events/LessonMapEvents.h"
#include "app/qvui/events/LessonPreviewEvents.h"
#include "app/qvui/events/LessonsMapEvents.h"
#include "app/qvui/events/MapTabEvents.h"
#include "app/shell/AppManager.h"
#include "app/user/TemporaryDataPersistence.h"
#include "engine/base/Clock.h"
#include "engine/draw/Markup.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "tests/app/shell/ShellTest.h"

#include <tuple>

using testing::ElementsAre;

class MapPagesTest : public ShellTest {
protected:
    MapPagesTest() {
        Resources::SetFolder("content");
        LogIn();
        AppManager::I().LoginWasFromRemote = false;
    }
    Ref<Object> Open(const std::string& name) {
        return Resources::Load<ObjectTemplate>("Map/" + name)->Instantiate();
    }
    static Ref<Element> Page(const Ref<Object>& object) { return object->Get<Document>()->Root(); }
    static void Press(const Ref<Object>& object, const std::string& name) {
        Page(object)->Q<Button>(name)->Clicked();
    }
    template <class... A> void Tell(Event<A...>& event, const std::string& name) {
        event.Add(*listener, [this, name](A... arguments) {
            told.push_back(name);
            ((told.back() += fmt::format(" {}", int(arguments))), ...);
        });
    }

    struct Listener : Kept {};
    Held<Listener> listener = Make<Listener>();
    std::vector<std::string> told;
};

TEST_F(MapPagesTest, ACardOffersWhatItsStoneAllows) {
    using enum StoneState;
    struct Case {
        StoneState state;
        bool isForGrownups;
        int task;
        std::string status, first, second;
    };
    for (auto& [state, isForGrownups, task, status, first, second] :
         {Case{AVAILABLE, false, 0, "Available now", "Start", "Preview"},
          Case{AVAILABLE, false, 2, "In progress", "Continue", "Preview"},
          Case{TOMORROW, false, 0, "Available tomorrow", "Unlock early", "Preview"},
          Case{TOMORROW, false, 0, "Available now", "Start", "Preview"}, // the map was left open overnight
          Case{COMPLETED, false, 0, "Completed", "Play again", ""},
          Case{LOCKED, false, 0, "Complete previous lessons first", "", "Preview"},
          Case{LOCKED, true, 0, "", "Start", ""}}) {
        Child(Mila).SetCurrentTaskIndex(task);
        Child(Mila).SetNextLessonDT(Clock::UnixSeconds() + (status == "Available tomorrow" ? 60 : 0));
        const LessonPreviewData card{.isGrownupLesson = isForGrownups, .state = state};
        EXPECT_EQ(card.ClassnameAndTextForStatus().text, status);
        EXPECT_EQ(card.ClassesAndTextForPrimaryButton().text, first) << status;
        EXPECT_EQ(card.ClassAndTextForSecondaryButton().text, second) << status;
    }
}

TEST_F(MapPagesTest, ACardHasTheFirst20LettersOfANameAsTheyWereTyped) {
    LessonPreviewData card{.childsName = "<b>Zoë {child-possessPronoun}", .childsGender = "female"};
    card.lesson.description = "{child} reads {child-possessPronoun} <b>first</b> word.";
    EXPECT_EQ(card.ProcessLessonDescription("#221750"),
              Literal("<b>Zoë {child-posses") + " reads her <b><color=#221750>first</color></b> word.");
}

TEST_F(MapPagesTest, ACardIsLeftOnceAndTheNextOneKeepsNothingOfIt) {
    auto preview = Open("Lesson Preview");
    Tell(LessonPreviewEvents::LessonRequested, "lesson");
    LessonPreviewEvents::OpenLessonPreview({.lessonIndex = 7, .state = StoneState::LOCKED});
    Seconds(0.1);
    EXPECT_FALSE(Page(preview)->Q("PrimaryButton")->IsDisplayed());
    LessonPreviewEvents::OpenLessonPreview({.lessonIndex = 3, .state = StoneState::AVAILABLE});
    Seconds(0.5);
    EXPECT_TRUE(Page(preview)->Q("PrimaryButton")->IsDisplayed());
    Press(preview, "PrimaryButton");
    Press(preview, "PrimaryButton");
    Press(preview, "SecondaryButton");
    Seconds(1);
    EXPECT_THAT(told, ElementsAre("lesson 3 0"));
    EXPECT_FALSE(Page(preview)->Q("PreviewModal")->IsDisplayed());
}

TEST_F(MapPagesTest, MessagesAndLinksWaitForGiftsAndForOneAnother) {
    auto bars = Open("Bars"), tabs = Open("Tabs");
    Tell(MapTabEvents::InitialStartupRevealReady, "revealed");
    Tell(MapTabEvents::TabPressed, "tab");
    auto& notes = TemporaryDataPersistence::Instance();
    notes.ShouldShowUpdateDevicesDialog = AppManager::I().IsDiskSpaceFull = true;
    notes.PendingDeeplink = {.Destination = DeeplinkDestination::LessonsMap};
    auto gifts = Make<MapCover>();
    AppManager::I().OnDeeplinkReceived();
    Seconds(3);
    auto title = [&] { return Page(bars)->Q("Dialog")->Q<Label>("HeaderText")->Text(); };
    EXPECT_EQ(title(), "");

    gifts = nullptr;
    for (const char* expected : {"Device out of storage", "Please Update App on All Other Devices"}) {
        Seconds(2);
        EXPECT_EQ(title(), expected);
        EXPECT_THAT(told, ElementsAre());
        Press(bars, "ButtonOne");
    }
    Seconds(2);
    EXPECT_THAT(told, ElementsAre("revealed", "tab 1", "tab 1")) << "the link comes last";
    EXPECT_FALSE(notes.PendingDeeplink);
}

TEST_F(MapPagesTest, TheMapComesBackOnceNothingCoversIt) {
    auto bars = Open("Bars"), tabs = Open("Tabs");
    const auto isFree = [&] { return Page(bars)->Q("TopAppBar")->IsDisplayed(); };
    Seconds(2);
    EXPECT_TRUE(isFree());
    auto film = Make<MapCover>(), card = Make<MapCover>();
    film = nullptr;
    Seconds(2);
    EXPECT_FALSE(isFree()) << "the card is still there";
    card = nullptr;
    Seconds(2);
    EXPECT_TRUE(isFree());
}

TEST_F(MapPagesTest, AnEarlyLessonThatIsNoLongerNextGivesTheMapBack) {
    auto bars = Open("Bars"), preview = Open("Lesson Preview");
    Child(Mila).StartTimerForNextLessonUnlock();
    LessonPreviewEvents::LessonUnlockedEarly(Child(Mila).CurrentLessonIndex());
    Seconds(1);
    EXPECT_TRUE(MapCover::IsMapCovered());
    Child(Mila).SetCurrentLessonIndex(Child(Mila).CurrentLessonIndex() + 1); // on another device
    Press(bars, "ButtonOneCurriculum");
    Seconds(1);
    EXPECT_FALSE(MapCover::IsMapCovered());
}

TEST_F(MapPagesTest, AnAddressThatIsMissingOrWrongIsReportedOnce) {
    SetOffline(true); // a sync would restore the server's address
    GrownupModel& grownup = Users().Grownup();
    const std::string address = grownup.emailAddr;
    grownup.emailStatus = "invalid";
    grownup.teacherId = 1003;
    EXPECT_FALSE(MapNotices::TakeBouncedEmailWarning()) << "teachers change their address on the web";
    grownup.teacherId = 0;
    const std::tuple<const char*, std::string, bool, const char*> cases[] = {
        {"Invalid", address, true, "There is a problem with your email address"},
        {"valid", "", true, ""},
        {"valid", "", false, "Add an email to save your child's progress"},
        {"valid", address, false, ""},
    };
    for (int visit : {1, 2})
        for (auto& [status, email, hasGifts, expected] : cases) {
            grownup.emailStatus = status;
            grownup.emailAddr = email;
            std::string message;
            LessonMapEvents::ShowingToasterMessage.Add(
                *listener, [&](const ToasterDataModel& toast) { message = toast.Message; });
            Child(Mila).SetLessonToReward(hasGifts ? Child(Mila).LastCompletedLessonIndex() : -1);
            auto tabs = Open("Tabs");
            Seconds(5);
            EXPECT_EQ(message, visit == 1 ? expected : "") << status;
            LessonMapEvents::ShowingToasterMessage.RemoveAllOf(*listener);
            tabs->Destroy();
        }
}

TEST_F(MapPagesTest, OfTwoGuidesTheFirstIsPresented) {
    auto bars = Open("Bars");
    auto page = bars->Get<LessonMapManager>();
    auto guide = [](GrownupGuideTaskType type, TaskType taskType) {
        RewardsGrownupGuideCardInfo info{type, Make<LessonTask>()};
        info.Task->taskData = std::make_shared<TaskData>();
        info.Task->taskData->type = taskType;
        return info;
    };
    page->SetRewardsOverlayData({guide(GrownupGuideTaskType::Books, TaskType::GrownupBooks),
                                 guide(GrownupGuideTaskType::Digraphs, TaskType::GrownupDigraphs)});
    EXPECT_TRUE(HasLogged("Multiple grownup guide card unlocks"));
    page->ShowRewardsOverlay();
    auto presented = page->PresentGrownupGuideCards();
    Press(bars, "ContinueButton");
    Seconds(3);
    EXPECT_FALSE(presented.IsOver()) << "the first tap came before the button was visible";
    EXPECT_EQ(Page(bars)->Q<Label>("RewardTitleLabel")->Text(),
              TaskData::GetTaskName(TaskType::GrownupBooks));
    Press(bars, "ContinueButton");
    Seconds(0.1);
    EXPECT_TRUE(presented.IsOver());
}

TEST_F(MapPagesTest, FilmAndPartyEnd) {
    Tell(LessonsMapEvents::IntroVideoComplete, "film");
    Tell(AllLessonsCompleteEvents::Closed, "party");
    // The film isn't on the device, so it ends at once.
    Open("Intro Video")->Get<IntroVideoManager>()->ShowIntroVideo();
    Seconds(0.1);
    auto party = Open("AllLessonsComplete");
    auto sequence = party->Get<AllLessonsCompleteManager>()->PlayAllLessonsCompleteSequence();
    Seconds(6);
    EXPECT_FALSE(sequence.IsOver());
    Press(party, "FinishButtonToaster");
    Press(party, "FinishButtonToaster");
    Seconds(1);
    EXPECT_TRUE(sequence.IsOver());
    EXPECT_THAT(told, ElementsAre("film", "party"));
}
