#include "app/curriculum/ActivityDataTracingAndWriting.h"
#include "app/lessons/ActivitiesController.h"
#include "app/lessons/ActivityViews.h"
#include "app/lessons/LessonTooltipView.h"
#include "app/media/LessonUserData.h"
#include "app/qvui/events/LessonEvents.h"
#include "app/qvui/events/LetterTracingEvents.h"
#include "engine/ui/InlineStyle.h"
#include "engine/ui/LayoutTemplate.h"
#include "tests/engine/ui/PageTest.h"

namespace {

// A page that behaves as the test tells it to.
struct Probe : ActivityData {
    bool breaks = false;
    int pages = 1;
    explicit Probe(ActivityType kind = ActivityType::Reward) : ActivityData(kind, true) {}
    int PageCount() const override { return pages; }
};

class ProbeView : public TypedActivityView<Probe> {
public:
    using TypedActivityView::TypedActivityView;
    void HandleNextButtonPressed() override {
        if (++at < Data().pages)
            LessonEvents::MultiPageActivityChangedPage(at);
        else
            LessonEvents::MultiPageActivityReachedLastPage();
    }

private:
    void OnDataUpdated() override {
        if (Data().breaks) throw std::runtime_error("this page is broken");
    }
    int at = 0;
};
const ActivityViews probes("../Components/Meadow", {ActivityType::Reward},
                           [](Held<Element> page) -> Held<ActivityView> { return Make<ProbeView>(page); });

class ActivitiesTest : public PageTest {
protected:
    ActivitiesTest() {
        Resources::Load<LayoutTemplate>("Layouts/Lessons/Lessons")->AddTo(*page);
        activities = Make<ActivitiesController>(page->Q("Activities"));
        activities->SetData(userData, false);
        LessonEvents::ActivitiesFinishedRendering.Add(*page, [this] { isReady = true; });
        LessonEvents::TaskCompleted.Add(*page, [this](int) { ++completions; });
    }
    Probe& Add(Probe record = Probe()) {
        auto added = std::make_shared<Probe>(record);
        task->taskData->activities.push_back(added);
        return *added;
    }
    void Open() {
        activities->RenderActivities(task, false).Forget();
        Frames(10);
        ASSERT_TRUE(isReady);
    }
    Ref<ActivityView> View(size_t index) { return activities->GetActivityViewAtIndex(index); }
    Ref<Button> Next() { return page->Q<Button>("NextButton"); }
    void Press(const char* button) {
        auto pressed = page->Q<Button>(button);
        if (pressed->IsEnabled()) pressed->Clicked();
        Frames(40); // buttons don't respond right after a page change
    }

    Held<LessonUserData> userData = Make<LessonUserData>("Mia", "female");
    Held<LessonTask> task = [] {
        auto made = Make<LessonTask>();
        made->taskData = std::make_shared<TaskData>();
        return made;
    }();
    Held<ActivitiesController> activities;
    bool isReady = false;
    int completions = 0;
};

} // namespace

TEST_F(ActivitiesTest, ATaskIsCompleteOnceAfterItsLastPage) {
    Add(), Add();
    Open();
    Press("NextButton");
    EXPECT_EQ(completions, 0) << "nothing has been done yet";
    View(0)->MarkComplete();
    Press("NextButton");
    View(1)->MarkComplete();
    for (int i = 0; i < 3; ++i) Press("NextButton");
    EXPECT_EQ(completions, 1);
}

TEST_F(ActivitiesTest, TurningBackAtOnceShowsThePageBefore) {
    Add(), Add();
    Open();
    View(0)->MarkComplete();
    Next()->Clicked(), Frames(12);
    EXPECT_FALSE(Next()->IsEnabled());
    page->Q<Button>("PreviousButton")->Clicked(), Frames(1);
    EXPECT_TRUE(Next()->IsEnabled());
}

TEST_F(ActivitiesTest, APageThatTurnsItselfHasAMomentToSetItselfUp) {
    Add(), Add().pages = 2;
    int shown = -1;
    LessonEvents::MovedToActivity.Add(*page, [&](int activity) { shown = activity; });
    Open();
    View(0)->MarkComplete();
    Next()->Clicked(), Frames(30);
    page->Q<Button>("PreviousButton")->Clicked(), Frames(10);
    EXPECT_EQ(shown, 1);
    Press("PreviousButton");
    EXPECT_EQ(shown, 0);

    Next()->Clicked();
    activities->CloseActivities(); // while buttons still ignore presses
    Open();
    View(0)->MarkComplete();
    Press("NextButton");
    EXPECT_EQ(shown, 1);
}

TEST_F(ActivitiesTest, LettersToTraceOpenOverTheirOwnPage) {
    Add();
    auto letters = std::make_shared<ActivityDataTracingAndWriting>();
    letters->letters = "m";
    task->taskData->activities.push_back(letters);
    int shown = -1, timesSet = 0;
    LessonEvents::MovedToActivity.Add(*page, [&](int activity) { shown = activity; });
    LetterTracingEvents::TracingLettersSet.Add(*page, [&](const std::string&, bool) { ++timesSet; });
    Open();
    LessonEvents::ActivityNextButtonPressed();
    Click start, startAgain; // two fingers at once
    View(1)->Top()->Q("StartButton")->Send(start);
    View(1)->Top()->Q("StartButton")->Send(startAgain);
    LessonEvents::ActivityPreviousButtonPressed(); // a third finger
    Frames(2);
    EXPECT_EQ(shown, 1);
    EXPECT_EQ(timesSet, 1);
}

TEST_F(ActivitiesTest, APageThatIsDoneWhileAnotherIsInViewStaysDone) {
    Add(), Add(), Add();
    Open();
    View(0)->MarkComplete();
    Press("NextButton");
    Press("PreviousButton");
    View(1)->MarkComplete();
    Press("NextButton");
    EXPECT_TRUE(Next()->IsEnabled());
    Press("NextButton");
    EXPECT_FALSE(Next()->IsEnabled()) << "the third page got what the second one had earned";
}

TEST_F(ActivitiesTest, NobodyGetsStuckOnAPageThatCannotBeShown) {
    Add(Probe(ActivityType::LetterDisplay)); // there's no view for it
    Add().breaks = true;
    Probe& turnsItsOwnPages = Add();
    turnsItsOwnPages.breaks = true;
    turnsItsOwnPages.pages = 3;
    Add().pages = 0;
    Add();
    Open();
    for (int i = 0; i < 3; ++i) Press("NextButton");
    EXPECT_FALSE(Next()->IsEnabled()) << "the last page is whole";
    View(4)->MarkComplete();
    Press("NextButton");
    EXPECT_EQ(completions, 1);
}

TEST_F(ActivitiesTest, ActivitiesMayTurnTheirOwnPages) {
    Add().pages = 3;
    Add();
    Open();
    EXPECT_EQ(page->Q("ActivityIndicatorContainer")->ChildCount(), 4u);
    for (int i = 0; i < 3; ++i) Press("NextButton");
    EXPECT_FALSE(Next()->IsEnabled()) << "the second activity has begun";
    EXPECT_EQ(completions, 0);
}

TEST(LessonTooltipViewTest, BubblesPointAtTheirTargets) {
    const Vector2 target{100, 200}, bubble{150, 60};
    using enum TooltipCorner;
    for (auto [corner, tip] : {std::pair(TopLeft, Vector2{0, 0}),
                               {Top, {0.5f, 0}},
                               {TopRight, {1, 0}},
                               {Left, {0, 0.5f}},
                               {Right, {1, 0.5f}},
                               {BottomLeft, {0, 1}},
                               {Bottom, {0.5f, 1}},
                               {BottomRight, {1, 1}},
                               {PunctuationBottomLeft, {0, 1}},
                               {PunctuationBottomRight, {1, 1}}}) {
        const Vector2 place = LessonTooltipView::CalculatePosition(corner, target, bubble);
        const Rect covered{place.x, place.y, bubble.x, bubble.y};
        EXPECT_LT((place + tip * bubble - target).Length(), 35)
            << EnumName(corner) << " is far from the target";
        EXPECT_FALSE(covered.Contains(target)) << EnumName(corner) << " covers the target";
    }
}
