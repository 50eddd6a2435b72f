#include "app/base/PrefsUtil.h"
#include "app/companions/PlacementAssessmentManager.h"
#include "app/qvui/events/PlacementAssessmentEvents.h"
#include "app/user/TemporaryDataPersistence.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "tests/app/shell/ShellTest.h"

using Events = PlacementAssessmentEvents;

// The real scene, which leads to an empty map.
class PlacementAssessmentTest : public ShellTest {
protected:
    PlacementAssessmentTest() {
        std::filesystem::remove(folder / "Scenes/PlacementAssessment.xml");
        Resources::SetSecondFolder("content");
        LogIn();
        PrefsUtil::RecordHasSeenMapSinceFtue();
    }
    void Open() {
        Load(SceneIndex::PlacementAssessment);
        while (!Scenes::Find<PlacementAssessmentManager>() || IsCovered()) Frames(1);
    }
    static Ref<Element> Page() {
        return Scenes::Find<PlacementAssessmentManager>()->GetObject()->Get<Document>()->Root();
    }
    static Ref<Element> Result() { return Page()->Q("PlacementAssessmentComplete"); }
    static void Press(const std::string& name) {
        if (auto button = Result()->Q<Button>(name); button->IsEnabledInTree()) button->Clicked();
    }
    // Returns the number of slides.
    int GoToLastSlide() {
        int slides = 1;
        for (; Result()->Q("NextButton")->IsDisplayed(); ++slides) {
            Seconds(0.7); // presses right after a slide change are ignored
            Press("NextButton");
            Frames(1);
        }
        Seconds(0.5); // the buttons start working once the slide has arrived
        return slides;
    }
};

TEST_F(PlacementAssessmentTest, AResultMovesTheChildOnlyIfAGrownupWantsIt) {
    SetOffline(true); // the server's progress would overwrite the test's
    struct Case {
        int from; // lesson index
        int question;
        const char* button;
        std::string says;
        int to, placement, jumpsFrom;
    };
    for (auto& [from, question, button, says, to, placement, jumpsFrom] :
         {Case{0, 0, "SkipButton", "Start at lesson\u00A01", 0, -1, -1},
          Case{0, 2, "SkipButton", "Skip to lesson\u00A06", 5, 6, 0},
          Case{0, 2, "StayButton", "Stay at lesson\u00A01", 0, -1, -1},
          Case{5, 2, "SkipButton", "Stay at lesson\u00A06", 5, -1, -1},
          Case{9, 2, "SkipButton", "Go back to lesson\u00A06", 5, 6, 9},
          Case{9, 0, "SkipButton", "Go back to lesson\u00A01", 0, 1, 9}}) {
        ChildModel& child = Child(Mila);
        child.placementLessonIndex = -1;
        child.SetCurrentLessonIndex(from);
        child.SetCurrentTaskIndex(1);
        Open();
        Events::OpenEndScreen(question, false);
        GoToLastSlide();
        EXPECT_EQ(Result()->Q(button)->Q<Label>()->Text(), says);
        EXPECT_EQ(Result()->Q("StayButton")->IsDisplayed(), says != "Start at lesson\u00A01" && from != 5);
        Press(button);
        Press(button);
        while (Active() != SceneIndex::LessonsMap) Frames(1);
        const bool isMoved = placement > 0;
        EXPECT_EQ(Place(child), std::pair(to, isMoved ? 0 : 1)) << says;
        EXPECT_EQ(child.placementLessonIndex, placement) << says;
        EXPECT_EQ(TemporaryData().PlacementAssessmentOriginalLessonIndex, jumpsFrom) << says;
        EXPECT_EQ(TemporaryData().PlacementAssessmentNewLessonIndex, isMoved ? to : -1) << says;
        EXPECT_EQ(Stored().children.front()->CurrentLessonIndex(), to) << says;
        if (isMoved) {
            EXPECT_LE(child.NextLessonDT(), Clock::UnixSeconds()) << "the new lesson is open at once";
            EXPECT_EQ(child.LastOpenedLessonIndex(), to - 1);
        }
    }
}

TEST_F(PlacementAssessmentTest, EndsWhenItsChildHasGoneOrIsElsewhere) {
    Users().EquipChild(Mila);
    Open();
    Events::OpenEndScreen(0, false);
    Finish(Users().DeleteChild(Mila)); // as a sync might
    Seconds(5);
    EXPECT_EQ(Active(), SceneIndex::LessonsMap) << "otherwise, her brother would get the result";

    Open();
    Events::OpenEndScreen(2, false);
    Child(Jonas).SetCurrentLessonIndex(30); // on another device
    UserManager::UserUpdated();
    Seconds(5);
    EXPECT_EQ(Active(), SceneIndex::LessonsMap) << "\"Skip to lesson 6\" would lead back";

    Open();
    Child(Jonas).SetCurrentLessonIndex(31); // while the questions are shown
    Events::OpenEndScreen(2, false);
    UserManager::UserUpdated();
    Seconds(5);
    EXPECT_EQ(Active(), SceneIndex::PlacementAssessment) << "\"Go back to lesson 6\" still fits";

    Press("BackButton"); // back to the questions
    Child(Jonas).SetCurrentLessonIndex(32);
    UserManager::UserUpdated();
    Seconds(5);
    EXPECT_EQ(Active(), SceneIndex::PlacementAssessment) << "no result is open any more";

    Open();
    log.clear();
    Users().Logout();
    Seconds(5);
    EXPECT_FALSE(HasLogged("Loading scene LessonsMap")) << "nobody could use the map after a logout";
}

TEST_F(PlacementAssessmentTest, ResultsWithTwoAndThreeSlidesFollowOneAnother) {
    Child(Mila).SetCurrentLessonIndex(0);
    Open();
    for (auto [question, slides] : {std::pair(0, 3), {1, 2}, {0, 3}}) {
        Events::OpenEndScreen(question, false);
        Frames(2);
        int dots = 0;
        for (auto& dot : Result()->QAll("CarouselDot")) dots += dot->IsDisplayed();
        EXPECT_EQ(dots, slides);
        EXPECT_EQ(GoToLastSlide(), slides);
        for (int i = 0; i < slides; ++i) Press("BackButton");
        Events::OpenEndScreen(question, false); // while the previous result is still fading out
        Seconds(1);
        EXPECT_TRUE(Result()->IsDisplayed());
        Press("BackButton");
        Seconds(1);
        EXPECT_FALSE(Result()->IsDisplayed());
    }
}
