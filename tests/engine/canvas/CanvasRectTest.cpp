#include "engine/canvas/CanvasLayout.h"
#include "engine/canvas/CanvasText.h"
#include "engine/motion/ObjectTweens.h"
#include "tests/engine/canvas/CanvasPage.h"

#include <fmt/format.h>

using namespace testing;

namespace {

class CanvasRectTest : public CanvasPage {
protected:
    // "left,top width x height" within the parent, in whole units from its upper left corner.
    std::string Place(const std::string& name) {
        const auto object = Find(name);
        const Rect own = CanvasRect::BoundsOf(*object), around = CanvasRect::BoundsOf(*object->Parent());
        const Vector2 at = object->localPosition.Flat();
        return fmt::format("{:.0f},{:.0f} {:.0f}x{:.0f}", at.x + own.x - around.x,
                           around.Bottom() - at.y - own.Bottom(), own.width, own.height);
    }
    std::string Places(const std::string& parent) {
        std::string all;
        for (const auto& child : Find(parent)->Children())
            all += (all.empty() ? "" : "  ") + Place(child->name);
        return all;
    }
};

TEST_F(CanvasRectTest, IsPlacedInTheRectangleAroundIt) {
    Open(R"(<Object><Canvas referenceSize="400 200"/>
        <Object name="Footer"><CanvasRect anchorMin="0 0" anchorMax="1 0" pivot="0.5 0" size="-20 50"/>
            <Object name="Close" position="-5 -5"><CanvasRect anchorMin="1 1" anchorMax="1 1" pivot="1 1" size="10 10"/></Object>
        </Object></Object>)");
    EXPECT_EQ(Place("Footer"), "10,150 380x50");
    EXPECT_EQ(Place("Close"), "365,5 10x10");
    const auto footer = Find("Footer")->Get<CanvasRect>(), close = Find("Close")->Get<CanvasRect>();

    Display::Resize({200, 100}); // doesn't change the size in units
    Frames(1);
    EXPECT_EQ(Place("Footer"), "10,150 380x50");
    footer->SetHeight(100);
    EXPECT_EQ(Place("Footer"), "10,100 380x100");
    EXPECT_EQ(Place("Close"), "365,5 10x10");
    EXPECT_EQ(close->AnchoredPosition(), Vector2(-5, -5));

    footer->SetAnchors({{0, 0}, {1, 1}});
    EXPECT_EQ(Place("Footer"), "10,-100 380x300");
    footer->SetLowerOffset({0, 0});
    footer->SetUpperOffset({-40, -20});
    EXPECT_EQ(Place("Footer"), "0,20 360x180");

    EXPECT_EQ(Place("Close"), "345,5 10x10");
    Find("Close")->SetParent(page);
    EXPECT_EQ(Place("Close"), "345,25 10x10");
    close->SetAnchoredPosition({-5, -5});
    Find("Close")->SetParent(Find("Footer"), Object::Keep::Local);
    EXPECT_EQ(Place("Close"), "345,5 10x10");
}

TEST_F(CanvasRectTest, GroupsArrangeWhatIsInThem) {
    struct Case {
        const char* group;
        const char* places;
    };
    for (
        const Case& c : {
            Case{R"(<CanvasRow spacing="10" padding="5 6 7 8"/>)", "5,6 40x20  55,6 60x40"},
            Case{R"(<CanvasRow align="MiddleCenter"/>)", "50,40 40x20  90,30 60x40"},
            Case{R"(<CanvasRow isReversed="true" align="LowerRight"/>)", "160,80 40x20  100,60 60x40"},
            Case{R"(<CanvasRow expandsWidth="true" align="UpperCenter"/>)", "25,0 40x20  115,0 60x40"},
            Case{
                R"(<CanvasRow controlsWidth="true" expandsWidth="true" controlsHeight="true" expandsHeight="true"/>)",
                "0,0 90x100  90,0 110x100"},
            Case{R"(<CanvasRow controlsWidth="true" spacing="150"/>)", "0,0 20x20  170,0 30x40"},
            Case{R"(<CanvasColumn align="LowerCenter" spacing="4"/>)", "80,36 40x20  70,60 60x40"},
            Case{R"(<CanvasFlow perRow="1" align="UpperRight" spacing="0 10"/>)",
                 "160,0 40x20  140,30 60x40"},
            Case{R"(<CanvasFlow spacing="10 0"/>)", "0,0 40x20  50,0 60x40"},
        }) {
        Open(std::string(R"(<Object><Canvas referenceSize="400 200"/><Object name="Group">
            <CanvasRect size="200 100"/>)") +
             c.group + R"(
            <Object name="Small"><CanvasRect size="40 20"/></Object>
            <Object name="Hidden" active="false"><CanvasRect size="40 20"/></Object>
            <Object name="Large"><CanvasRect size="60 40"/></Object></Object></Object>)");
        Find("Hidden")->Destroy();
        Frames(1);
        EXPECT_EQ(Places("Group"), c.places) << c.group;
        page->Destroy();
    }
}

TEST_F(CanvasRectTest, ABalancedFlowLeavesNoWordAlone) {
    std::string words;
    for (int i = 0; i < 4; ++i)
        words += fmt::format("<Object name='{}'><CanvasRect size='60 10'/></Object>", i);
    Open("<Object><Canvas referenceSize='400 200'/><Object name='Line'><CanvasRect size='200 100'/>"
         "<CanvasFlow isBalanced='true'/>" +
         words + "</Object></Object>");
    Frames(1);
    EXPECT_EQ(Places("Line"), "0,0 60x10  60,0 60x10  0,10 60x10  60,10 60x10");
}

TEST_F(CanvasRectTest, AGroupLeavesAloneWhatIsOnItsWay) {
    Open(R"(<Object><Canvas referenceSize="400 200"/><Object name="Group">
        <CanvasRect size="200 100"/><CanvasColumn/>
        <Object name="First"><CanvasRect size="40 20"/></Object>
        <Object name="Text"><CanvasText text="Hi" fontSize="10"/></Object>
        <Object name="Last"><CanvasRect size="40 20"/></Object></Object></Object>)");
    EXPECT_THAT(Places("Group"), MatchesRegex("0,0 40x20  0,20 .*x12  0,32 40x20"));
    Find("First")->localPosition.x += 30;
    Find("Text")->Get<CanvasText>()->text = "Hi<br>there";
    Frames(1);
    EXPECT_THAT(Places("Group"), MatchesRegex("30,0 40x20  0,20 .*x24  0,44 40x20"));
    Find("Group")->Get<CanvasColumn>()->SetEnabled(false);
    Find("Group")->Get<CanvasColumn>()->SetEnabled(true);
    Find("Last")->SetSiblingIndex(0);
    Find("Group")->Get<CanvasRect>()->LayOutNow();
    EXPECT_THAT(Places("Group"), MatchesRegex("0,0 40x20  0,20 40x20  0,40 .*x24"));
}

TEST_F(CanvasRectTest, WhatIsIgnoredLeavesItsRoomToTheOthers) {
    Open(R"(<Object><Canvas referenceSize="400 200"/><Object name="Group">
        <CanvasRect size="200 100"/><CanvasRow controlsWidth="true"/>
        <Object name="Buttons"><CanvasRect size="0 20"/><CanvasItem minSize="50 0"/></Object>
        <Object name="Page"><CanvasRect size="0 20"/><CanvasItem flexible="1 1"/></Object></Object></Object>)");
    EXPECT_EQ(Places("Group"), "0,0 50x20  50,0 150x20");
    Find("Buttons")->Get<CanvasItem>()->isIgnored = true;
    Frames(1);
    EXPECT_EQ(Places("Group"), "0,0 50x20  0,0 200x20");
}

TEST_F(CanvasRectTest, ACopyIsWhereTheOriginalIs) {
    Open(R"(<Object><Canvas referenceSize="400 200"/><Object name="Card"><CanvasRect size="100 80"/>
        <Object name="Badge" position="-10 -5"><CanvasRect anchorMin="1 1" anchorMax="1 1" size="20 20"/></Object>
    </Object></Object>)");
    const auto copy = Find("Card")->Copy(page);
    Frames(2);
    EXPECT_EQ(copy->Find("Badge")->localPosition.Flat(), (Vector2{40, 35}));
    EXPECT_EQ(copy->Find("Badge")->Get<CanvasRect>()->AnchoredPosition(), (Vector2{-10, -5}));
}

TEST_F(CanvasRectTest, WhatIsCopiedAsksItsGroupForNoMoreThanBefore) {
    Open(R"(<Object><Canvas referenceSize="400 200"/><Object name="Group">
        <CanvasRect size="200 100"/><CanvasRow controlsWidth="true"/>
        <Object name="First"><CanvasRect size="40 20"/><CanvasItem flexible="1 1"/></Object>
        <Object name="Last"><CanvasRect size="40 20"/><CanvasItem flexible="1 1"/></Object></Object></Object>)");
    EXPECT_EQ(Places("Group"), "0,0 100x20  100,0 100x20");
    Find("First")->Copy(page);
    Find("Group")->Get<CanvasRect>()->LayOutNow();
    EXPECT_EQ(Places("Group"), "0,0 100x20  100,0 100x20");
    Find("First")->Copy(Find("Group"))->name = "Copy";
    Frames(1);
    EXPECT_EQ(Places("Group"), "0,0 67x20  67,0 67x20  133,0 67x20");
}

TEST_F(CanvasRectTest, ACanvasAtRestIsNotLaidOut) {
    std::string cards;
    for (int i = 0; i < 200; ++i)
        cards +=
            R"(<Object name="Card"><CanvasRect/><CanvasColumn controlsWidth="true"/><CanvasFit width="true" height="true"/>
            <Object><CanvasText text="A title" fontSize="10"/></Object>
            <Object name="Line"><CanvasText text="and a line" fontSize="10"/></Object></Object>)";
    Open(R"(<Object><Canvas referenceSize="400 200"/><Object name="Cards"><CanvasRect size="400 200"/>
        <CanvasFlow/>)" +
         cards + "</Object></Object>");
    Frames(1);
    int64_t count = CanvasPass::LayoutCount();
    Find("Card")->localPosition.x += 5; // as an animation would
    Find("Card")->localScale = {2, 2, 1};
    Frames(3);
    EXPECT_EQ(CanvasPass::LayoutCount(), count);
    Find("Line")->Get<CanvasText>()->text = "and another line";
    Frames(1);
    EXPECT_LT(CanvasPass::LayoutCount(), count + 20); // the text, its card and the flow, in both directions
}

} // namespace
