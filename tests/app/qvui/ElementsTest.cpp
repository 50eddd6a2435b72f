#include "app/qvui/ButtonExtensions.h"
#include "app/qvui/ElementExtensions.h"
#include "app/qvui/ElementPositionAnchor.h"
#include "app/qvui/KeyboardHandler.h"
#include "app/qvui/PositionExtensions.h"
#include "engine/device/Screen.h"
#include "engine/device/SimulatedDevice.h"
#include "engine/ui/InlineStyle.h"
#include "tests/engine/ui/PageTest.h"

class ElementsTest : public PageTest {};

TEST_F(ElementsTest, ASpinnerTurnsAgainAfterAnEarlyStop) {
    Sheet(".loop-rotate { rotate: 360deg; transition: rotate 900ms linear }");
    auto button = Add<Button>("button");
    auto loading = Add("", button);
    loading->SetName("Loading");
    loading->value = 7;
    ButtonExtensions::EnableLoopingAnimation(button);
    Seconds(0.05);
    ButtonExtensions::DisableLoopingAnimation(button);
    EXPECT_EQ(std::any_cast<int>(loading->value), 7) << "the element's value belongs to the page";
    Seconds(0.5);
    EXPECT_FALSE(button->HasClass("button--loading"));
    EXPECT_EQ(loading->Resolved().rotate, 0);

    ButtonExtensions::EnableLoopingAnimation(button);
    int turns = 0;
    loading->On<TransitionEnd>(Owner(), [&](TransitionEnd&) { ++turns; });
    Seconds(5);
    EXPECT_EQ(turns, 5);

    button->SetDisplayed(false); // happens when its page is hidden
    Seconds(1);
    button->SetDisplayed(true);
    Seconds(5);
    EXPECT_EQ(turns, 10);
}

TEST_F(ElementsTest, AnElementPulsesAsOftenAsAskedAndStartsAgain) {
    auto element = Add("card");
    auto countPulses = [&] {
        int pulses = 0;
        bool before = false;
        for (int frame = 0; frame < 6 * 60; ++frame) {
            const bool now = element->HasClass("animate-pulse");
            pulses += now && !before;
            before = now;
            Frames(1);
        }
        return pulses;
    };
    ButtonExtensions::EnablePulseAnimation(element, 3);
    Seconds(0.9);
    ButtonExtensions::EnablePulseAnimation(element, 3);
    EXPECT_EQ(countPulses(), 3);
    ButtonExtensions::EnablePulseAnimation(element, 1, true, 1000);
    EXPECT_EQ(countPulses(), 4); // one every 1.6 s
    ButtonExtensions::DisablePulseAnimation(element);
    EXPECT_EQ(countPulses(), 0);
}

TEST_F(ElementsTest, AShakeEndsWhereItBeganOrWithItsElement) {
    auto element = Add("card");
    element->SetOffset({7, 0, 0});
    auto shake = ElementExtensions::Shake(element, true);
    EXPECT_EQ(element->Offset().x, 2);
    Seconds(0.1);
    EXPECT_EQ(element->Offset().x, 12);
    Seconds(0.5);
    EXPECT_EQ(element->Offset().x, 7);
    EXPECT_TRUE(shake.IsDone());

    ElementExtensions::Shake(element, true).Forget();
    Seconds(0.3);
    ElementExtensions::Shake(element, true).Forget();
    Seconds(1);
    EXPECT_EQ(element->Offset().x, 7) << "two shakes at once end where the first began";

    ElementExtensions::Shake(element).Forget();
    element->RemoveFromParent();
    Seconds(0.5);
    EXPECT_THAT(log, testing::IsEmpty());
}

TEST_F(ElementsTest, AChangeWithoutItsTransition) {
    Sheet(".card { transition: opacity 1s } .pale { opacity: 0 }");
    auto element = Add("card");
    Frames(1);
    ElementExtensions::DisableTransitionForOneFrame(element);
    element->AddClass("pale");
    Frames(1);
    EXPECT_EQ(element->Resolved().opacity, 0);
    element->RemoveClass("pale");
    Seconds(0.5);
    EXPECT_LT(element->Resolved().opacity, 1) << "the next change has its transition again";
}

TEST_F(ElementsTest, AnEntranceBeginsWhereItsElementHasJustBeenPut) {
    auto element = Add("card");
    Frames(1);
    element->Style().opacity = 0;
    UIElementTweenExtensions::TweenFade(element, 1, 1).SetEase(Ease::Linear);
    Frames(1);
    EXPECT_NEAR(element->Resolved().opacity, 0, 0.05f);
    Seconds(0.5);
    EXPECT_NEAR(element->Resolved().opacity, 0.5f, 0.05f);
}

TEST_F(ElementsTest, PagesAndTheWorldMeet) {
    Sheet(".card { position: absolute; left: 300px; top: 50px; width: 40px; height: 20px }"
          ".star { position: absolute; left: 30px; top: -10px; width: 20px; height: 20px }");
    auto card = Add("card");
    Add("star", card);
    Frames(1);
    EXPECT_EQ(PositionExtensions::GetWorldPosition(card), Vector3()) << "there is no camera";
    auto camera = Object::New("Camera")->Add<Camera>();
    camera->halfHeight = 3; // 50 points per unit
    const Vector3 place = PositionExtensions::GetWorldPosition(card);
    EXPECT_LT((place - Vector3{2.4f, 1.8f, 10}).Length(), 0.001f);

    auto anchor = Object::New("Anchor")->Add<ElementPositionAnchor>();
    anchor->Follow(card, camera);
    card->Style().left = 250;
    Frames(1);
    EXPECT_LT((anchor->GetObject()->Position() - Vector3{1.4f, 1.8f, 10}).Length(), 0.001f)
        << "the anchor follows in the same frame";
    card->Style().left = 300;
    Frames(1);

    card->SetOffset({500, -500});
    PositionExtensions::ClampToScreenBounds(card);
    EXPECT_EQ(card->PanelBox(), Rect(350, 10, 40, 20)) << "the card's star is on the screen, too";
    EXPECT_EQ(PositionExtensions::DistanceFromBottomOfScreen(card), 270);
    EXPECT_EQ(PositionExtensions::GetAbsolutePositionY(card), 50);
    PositionExtensions::MoveToWorldPosition(card, place, {0.8f, 0.4f});
    EXPECT_LT(card->Offset().Length(), 0.001f) << "the card is back where it was";

    card->Style().borderLeftWidth = 10;
    card->Style().borderTopWidth = 7;
    Frames(1);
    EXPECT_EQ(PositionExtensions::GetScreenCoordinate({160, 28}, card), Screen::Size() / 2);
}

TEST_F(ElementsTest, WhatIsTypedIntoStaysAboveTheKeyboard) {
    Sheet(".form { position: absolute; left: 0; top: 0; width: 400px; height: 300px }"
          ".glides { transition: translate 300ms }"
          ".field { position: absolute; top: 200px; height: 40px; width: 100px }");
    auto form = Add("form"), field = Add("field", form);
    field->SetFocusable(true);
    auto keyboard = Make<KeyboardHandler>(form, field);
    keyboard->RegisterTextField(field);
    auto& device = SimulatedDevice::I();
    device.isKeyboardOpen = true;

    field->Focus();
    EXPECT_TRUE(keyboard->IsKeyboardVisible());
    for (auto [height, bottom] : {std::pair(0, 240), {30, 240}, {120, 156}, {150, 126}, {40, 236}}) {
        device.keyboardHeight = float(height); // slides in, then gets a row of suggestions
        Seconds(0.1);
        EXPECT_EQ(field->PanelBox().Bottom(), bottom) << "keyboard of " << height;
    }
    form->AddClass("glides");
    device.keyboardHeight = 150;
    Seconds(0.5);
    EXPECT_NEAR(field->PanelBox().Bottom(), 126, 1) << "a form with a transition ends at the same place";

    field->Blur();
    Seconds(0.5);
    EXPECT_EQ(field->PanelBox().Bottom(), 240);
    device.isKeyboardOpen = false;
}

TEST_F(ElementsTest, AMarginPullsWhatIsCentredAboveTheKeyboard) {
    Sheet(".page { height: 300px; justify-content: center } .form { height: 100px }");
    auto form = Add("form", Add("page"));
    auto field = Add("", form);
    field->SetFocusable(true);
    auto keyboard = Make<KeyboardHandler>(form, 20);
    keyboard->RegisterTextField(field);
    auto& device = SimulatedDevice::I();
    device.isKeyboardOpen = true;
    field->Focus();
    for (auto [height, margin] : {std::pair(0, 0), {60, 0}, {120, -30}, {150, -60}, {80, 0}}) {
        device.keyboardHeight = float(height);
        Seconds(0.1);
        EXPECT_EQ(form->Resolved().flex.margin.top.value, margin) << "keyboard of " << height;
    }
    field->Blur();
    device.isKeyboardOpen = false;
}
