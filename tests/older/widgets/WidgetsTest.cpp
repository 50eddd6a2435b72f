#include "engine/device/SimulatedDevice.h"
#include "engine/input/Input.h"
#include "older/widgets/AlertModal.h"
#include "older/widgets/QVButtonGroup.h"
#include "older/widgets/RevealWordCharacters.h"
#include "older/widgets/RuntimeUtilities.h"
#include "older/widgets/SafeAreaMarginAdjuster.h"
#include "older/widgets/SlidesController.h"
#include "older/widgets/ToasterMessage.h"
#include "older/widgets/UIButtonPulse.h"
#include "older/widgets/UIPopups.h"
#include "older/widgets/UIProgressBar.h"
#include "tests/engine/canvas/CanvasPage.h"

using testing::ElementsAre;

namespace {

class WidgetsTest : public CanvasPage {
protected:
    WidgetsTest() {
        Write("UI/InteractionConfig.xml", R"(<InteractionConfigSO>
            <bounceBackEase><Key time="0" value="0"/><Key time="1" value="1"/></bounceBackEase>
        </InteractionConfigSO>)");
    }
    void Touch(Vector2 place, PointerPhase phase) {
        Input::AddFingerEvent(0, phase, place);
        Frames(2);
    }
};

std::string Button(const std::string& name, float x) {
    return "<Object name='" + name + "' position='" + std::to_string(x) + R"( 0'>
        <CanvasRect size="80 40"/><CanvasImage/><CanvasButton/>
        <QVButton scaleTarget="#)" +
           name + R"(" textContainer="#)" + name + R"( Label" primaryText="#)" + name +
           R"( Label" defaultStateColor="#0000ff" activeStateColor="#00ff00" disabledStateColor="#ff0000"/>
        <Object name=")" +
           name + R"( Label"><CanvasRect size="60 20"/><CanvasText text="Yes"/></Object>
    </Object>)";
}

TEST_F(WidgetsTest, AButtonGivesWayUnderTheFingerAndItsGroupHasOneSelected) {
    Open("<Object><Canvas referenceSize='400 200'/><QVButtonGroup/>" + Button("Left", -100) +
         Button("Right", 100) + "</Object>");
    const auto color = [&](const char* label) { return Find(label)->Get<CanvasText>()->color; };
    const auto label = Find("Left Label")->Get<CanvasRect>();

    Touch({100, 100}, PointerPhase::Down);
    EXPECT_EQ(label->AnchoredPosition().y, -3);
    Touch({100, 100}, PointerPhase::Up);
    EXPECT_EQ(label->AnchoredPosition().y, 0);
    EXPECT_EQ(color("Left Label"), (Color{0, 1, 0, 1}));
    EXPECT_EQ(color("Right Label"), (Color{0, 0, 1, 1}));

    // A button that's hidden loses its selection, too.
    Find("Left")->SetActive(false);
    Touch({300, 100}, PointerPhase::Down);
    Touch({300, 100}, PointerPhase::Up);
    Find("Left")->SetActive(true);
    EXPECT_EQ(color("Left Label"), (Color{0, 0, 1, 1}));
    Touch({100, 100}, PointerPhase::Down);
    Touch({100, 100}, PointerPhase::Up);

    // If disabled while pressed, a button is released without a click.
    Touch({300, 100}, PointerPhase::Down);
    Find("Right")->Get<QVButton>()->SetButtonDisabled();
    Touch({300, 100}, PointerPhase::Up);
    Seconds(0.5);
    EXPECT_EQ(Find("Right Label")->Get<CanvasRect>()->AnchoredPosition().y, 0);
    EXPECT_FLOAT_EQ(Find("Right")->localScale.x, 1);
    EXPECT_EQ(color("Left Label"), (Color{0, 1, 0, 1}));
}

std::vector<std::string> answers;

Task<> Ask(Ref<AlertModal> modal) {
    const bool yes = co_await modal->ShowPrompt();
    answers.push_back(std::string(yes ? "yes" : "no") + (modal->GetObject()->IsActiveSelf() ? ", open" : ""));
    if (yes) modal->ShowPrompt().Forget(); // a follow-up question
}

TEST_F(WidgetsTest, AQuestionIsGoneBeforeItsAnswerIsHeard) {
    Open("<Object><Canvas referenceSize='400 200'/><Object name='Modal' "
         "active='false'><AlertModal/></Object></Object>");
    const auto modal = page->GetBelow<AlertModal>(Object::Among::All);
    Ask(modal).Forget();
    Frames(2);
    modal->OnYesClick();
    Frames(2);
    EXPECT_TRUE(modal->GetObject()->IsActiveSelf());
    Ask(modal).Forget();
    modal->GetObject()->SetActive(false); // closes without an answer
    Frames(2);
    EXPECT_THAT(answers, ElementsAre("yes", "no"));
}

struct Owner : Script {
    const Messages& Handlers() const override {
        static const Messages all{{"AlertPopupClosedMsg", &Owner::Closed}};
        return all;
    }
    void Closed() {
        GetObject()->Parent()->GetBelow<UIAlertPopup>(Object::Among::All)->Show(GetObject(), "Again", 0);
    }
};

TEST_F(WidgetsTest, APopupMayOpenAgainAsItCloses) {
    Open(
        R"(<Object><Canvas referenceSize="400 200"/><Object name="Owner"/><Object name="Popup" active="false">
        <UIAlertPopup alertText="#Text"/><Object name="Text"><CanvasText text="Authored"/></Object>
    </Object></Object>)");
    Find("Owner")->Add<Owner>();
    const auto popup = page->GetBelow<UIAlertPopup>(Object::Among::All);
    popup->Show(Find("Owner"), 0.5f);
    Frames(2);
    EXPECT_EQ(Find("Text")->Get<CanvasText>()->text, "Authored");
    Seconds(0.6);
    EXPECT_TRUE(popup->GetObject()->IsActiveSelf());
    EXPECT_EQ(Find("Text")->Get<CanvasText>()->text, "Again");
}

TEST_F(WidgetsTest, AnOlderToastsTimeLeavesTheNewerOneThere) {
    Open(R"(<Object><Canvas referenceSize="400 200"/><Object name="Toast" active="false">
        <CanvasRect size="200 40"/><ToasterMessage/></Object></Object>)");
    const auto toast = page->GetBelow<ToasterMessage>(Object::Among::All);
    toast->Show(500).Forget();
    Seconds(1);
    toast->Show(1000).Forget();
    Seconds(0.9); // the first toast would have ended by now
    EXPECT_TRUE(toast->IsShown());
    EXPECT_EQ(Find("Toast")->Get<CanvasRect>()->AnchoredPosition().y, 100);
    Seconds(1.7);
    EXPECT_FALSE(toast->IsShown());
    EXPECT_FALSE(toast->GetObject()->IsActiveSelf());
}

TEST_F(WidgetsTest, PulsesAreCounted) {
    Open("<Object><Canvas referenceSize='400 200'/><Object "
         "name='Go'><CanvasButton/><UIButtonPulse/></Object></Object>");
    const auto pulse = page->GetBelow<UIButtonPulse>();
    pulse->Pulse(2, 0.3f);
    Seconds(0.3);
    EXPECT_NEAR(Find("Go")->localScale.x, 1.2, 0.02);
    Seconds(0.7);
    EXPECT_TRUE(pulse->IsTweening());
    Seconds(0.3);
    EXPECT_FALSE(pulse->IsTweening());
    EXPECT_FLOAT_EQ(Find("Go")->localScale.x, 1);
}

TEST_F(WidgetsTest, AProgressBarWaitsForItsWidthAndGrowsByEqualSteps) {
    Open(R"(<Object><Canvas referenceSize="400 200"/><Object name="Bar"><CanvasRect size="0 20"/>
        <UIProgressBar bar="#Fill"/><Object name="Fill"><CanvasRect size="0 20"/></Object></Object></Object>)");
    const auto bar = page->GetBelow<UIProgressBar>();
    const auto fill = Find("Fill")->Get<CanvasRect>();
    bar->Initialize(4);
    Seconds(0.2);
    Find("Bar")->Get<CanvasRect>()->SetWidth(200);
    Frames(3);
    for (int i = 0; i < 3; ++i) bar->AddProgress();
    Seconds(0.3);
    EXPECT_FLOAT_EQ(fill->Size().x, 150);
    bar->AddInstantProgress();
    Frames(2);
    EXPECT_FLOAT_EQ(fill->Size().x, 200);
}

TEST_F(WidgetsTest, ASlideThatGoesTakesItsMarkAlong) {
    const auto slide = [](const std::string& id) {
        return "<Object name='Slide " + id + "'><CanvasRect size='300 100'/><Slide slideID='" + id +
               "'/></Object>";
    };
    const auto mark = [](const std::string& id) {
        return "<Object name='Mark " + id + "'><UILessonActivityProgressMarker notCurrentMarkerObj='#Dot " +
               id + "' handleToColor='#Dot " + id + "' currentMarkerObj='#Ring " + id +
               "'/><Object name='Dot " + id + "'><CanvasImage/></Object><Object name='Ring " + id +
               "'/></Object>";
    };
    const auto button = [](const std::string& name) {
        return "<Object name='" + name + "'><CanvasButton/></Object>";
    };
    Open(
        R"(<Object><Canvas referenceSize="400 200"/><SlidesController activityMarkersContainer="#Marks" scroll="#Pager"
            nextButton="#Next" previousButton="#Previous" completeButton="#Complete" exitButton="#Exit"/>
        <Object name="Pager"><CanvasRect size="300 100"/><CanvasPager content="#Pages"/>
            <Object name="Pages"><CanvasRect/>)" +
        slide("1") + slide("2") + slide("3") + "</Object></Object><Object name='Marks'><CanvasRect/>" +
        mark("1") + mark("2") + mark("3") + mark("4") + "</Object>" + button("Next") + button("Previous") +
        button("Complete") + button("Exit") + "</Object>");
    const auto slides = page->Get<SlidesController>();
    const auto marks = [&] {
        std::string shown;
        for (auto id : {"1", "2", "3", "4"})
            if (Find(std::string("Mark ") + id)->IsActiveSelf())
                shown += Find(std::string("Ring ") + id)->IsActiveSelf() ? "O" : ".";
        return shown;
    };
    slides->Show();
    Seconds(0.1);
    EXPECT_EQ(marks(), "O..");
    slides->SetCompletedSlide(2);
    EXPECT_TRUE(slides->IsSlideComplete(2));
    slides->SetIncompleteSlide(2);
    EXPECT_FALSE(slides->IsSlideComplete(2));
    for (int i = 0; i < 2; ++i) {
        slides->SlideNext();
        Seconds(1);
    }
    EXPECT_EQ(marks(), "..O");
    EXPECT_TRUE(Find("Complete")->IsActiveSelf());
    slides->RemoveSlide(1);
    EXPECT_TRUE(slides->IsCurrentSlide(3));
    EXPECT_TRUE(slides->IsPreviousSlide(2));
    slides->RemoveSlide(3); // the visible slide
    Seconds(1);
    EXPECT_TRUE(slides->IsCurrentSlide(2));
    EXPECT_EQ(marks(), "O");
}

TEST_F(WidgetsTest, AWordIsWholeAgainAfterItWasCutShort) {
    Open(R"(<Object><Canvas referenceSize="400 200"/><Object name="Word"><CanvasText text="cät"/></Object>
        <Object name="Reveal"><RevealWordCharacters wordToReveal="#Word" reverseReveal="true"/></Object></Object>)");
    const auto word = Find("Word")->Get<CanvasText>();
    Seconds(0.22);
    EXPECT_EQ(word->text, "ät");
    Find("Reveal")->SetActive(false);
    EXPECT_EQ(word->text, "cät");
}

TEST_F(WidgetsTest, AFadeOfTheLensMayBeginTheNextOne) {
    Open("<Object name='Eye'><DepthOfField/><DepthOfFieldController/></Object>");
    const auto lens = page->Get<DepthOfField>();
    const auto controller = page->Get<DepthOfFieldController>();
    controller->FadeIn(0, [controller] { controller->FadeOut(1); });
    Frames(1);
    EXPECT_FLOAT_EQ(lens->focusDistance, 0.1f);
    Seconds(0.5);
    EXPECT_NEAR(lens->focusDistance, 1.5, 0.15);
    Seconds(0.6);
    EXPECT_FLOAT_EQ(lens->focusDistance, 3);
}

TEST(SafeAreaMarginTest, PushesAnEdgeOutOfTheUnsafeBand) {
    const struct {
        SafeAreaMarginAdjuster::Edge edge;
        float movement;
    } cases[] = {
        {{10, 80, 0}, 70},  {{10, 80, 1}, 80},  {{10, 80, -0.5f}, 35}, {{10, 80, -1}, 0},
        {{-20, 80, 0}, 20}, {{-20, 80, 1}, 80}, {{-20, 80, 0.5f}, 50}, {{-20, 80, 0.5f, true}, 80},
        {{100, 80, 0}, 0},  {{100, 80, 1}, 80}, {{10, 0, 1}, 0},
    };
    for (auto& [edge, movement] : cases)
        EXPECT_FLOAT_EQ(SafeAreaMarginAdjuster::InwardMovement(edge), movement)
            << edge.gap << " " << edge.band << " " << edge.factor;
}

TEST_F(WidgetsTest, WhatIsAskedForBeforeThePageIsLaidOutIsDoneAfterwards) {
    SimulatedDevice::I().safeAreaInsets.top = 80; // the left side when the device is held sideways
    Open(R"(<Object><Canvas referenceSize="400 200"/><Object name="Panel" position="-160 0" scale="2">
        <CanvasRect size="20 20"/><SafeAreaMarginAdjuster adjustOnStart="false" leftMarginPreservation="0"/>
    </Object></Object>)");
    page->GetBelow<SafeAreaMarginAdjuster>()->AdjustMargins(true);
    Seconds(0.5);
    EXPECT_FLOAT_EQ(Find("Panel")->localPosition.x, -100); // moves its left edge from 20 to 80
    SimulatedDevice::I() = {};
}

} // namespace
