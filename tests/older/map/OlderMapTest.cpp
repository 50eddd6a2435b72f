#include "engine/device/Calendar.h"
#include "older/map/BirthdayGateController.h"
#include "older/map/UIMapButtonsPanel.h"
#include "tests/engine/canvas/CanvasPage.h"

namespace {

class OlderMapTest : public CanvasPage {};

TEST_F(OlderMapTest, TheTabsFollowTheLastRequest) {
    Open(R"(<Object><Canvas referenceSize="400 200"/>
        <Object name="Shown"/><Object name="Hidden" position="100 0"/>
        <Object name="Tabs"><CanvasRect size="80 200"/><CanvasGroup/>
            <UIMapButtonsPanel mapTransform="#Map" booksTransform="#Books" gamesTransform="#Games"
                videoTransform="#Videos" whiteBackground="#White" shownPosition="#Shown"
                hiddenPosition="#Hidden" verticalLayoutGroup="#Buttons"/>
            <Object name="Buttons"><CanvasColumn/><Object name="Map"><Object name="White"/></Object>
                <Object name="Books"/><Object name="Games"/><Object name="Videos"/>
            </Object></Object></Object>)");
    const auto tabs = page->GetBelow<UIMapButtonsPanel>();
    const auto place = [&] { return Find("Tabs")->localPosition.x; };
    tabs->Setup();
    tabs->HideTab(true);
    Seconds(0.1);
    EXPECT_EQ(place(), 100);

    tabs->ShowTab(false);
    Seconds(0.1);
    tabs->HideTab(false); // while it's still sliding in
    tabs->OnGamesButtonSelected();
    EXPECT_EQ(Find("White")->Parent()->name, "Map") << "a tab can't be chosen while the panel slides out";
    tabs->ForceBooksButtonSelected();
    EXPECT_EQ(Find("White")->Parent()->name, "Books");
    Seconds(1);
    EXPECT_EQ(place(), 100);
    tabs->ShowTab(false);
    Seconds(1);
    EXPECT_EQ(place(), 0);
}

class BirthYearTest : public OlderMapTest {
protected:
    BirthYearTest() {
        Write("UI/InteractionConfig.xml", R"(<InteractionConfigSO easeEmphasizedDecelerateLength="0.4">
            <easeEmphasizedDecelerate><Key time="0" value="0"/><Key time="1" value="1"/>
            </easeEmphasizedDecelerate>
        </InteractionConfigSO>)");
        std::string boxes;
        for (const char* name : {"A", "B", "C", "D"})
            boxes += std::string("<Object><CanvasImage/><Object name='") + name +
                     "'><CanvasText/></Object></Object>";
        Open(
            R"(<Object><Canvas referenceSize="400 200"/>
            <Object name="Gate" active="false"><CanvasGroup/><SoundSource/>
            <BirthdayGateController middleContentContainer="#Boxes" mainCanvasGroup="#Gate"
                contentCanvasGroup="#Content"
                disclaimerText="#Line" hiddenInputField="#Field" digitBoxesContainer="#Boxes"/>
            <Object name="Content"><CanvasGroup/><Object name="Line"><CanvasText/></Object>
                <Object name="Boxes">)" +
            boxes +
            R"(</Object><Object name="Field"><CanvasTextField/></Object></Object></Object></Object>)");
        gate = page->GetBelow<BirthdayGateController>(Object::Among::All);
        gate->Show([this] { ++passed; });
        Seconds(1);
    }
    void Type(const std::string& text) { Find("Field")->Get<CanvasTextField>()->SetText(text); }
    std::string TextOf(const char* name) { return Find(name)->Get<CanvasText>()->text; }

    Ref<BirthdayGateController> gate;
    int passed = 0;
};

TEST_F(BirthYearTest, OnlyAnAdultsYearPasses) {
    const int now = int(Calendar::Today().year());
    const std::pair<std::string, std::string> refused[] = {
        {std::to_string(now + 1), "Invalid birth year"},
        {std::to_string(now), "Too young"},
        {std::to_string(now - BirthdayGateController::MinAgeCutoff + 1), "Too young"},
        {"0012", "Were you really born in 12?"}};
    for (auto& [year, warning] : refused) {
        Type(year);
        EXPECT_EQ(TextOf("Line"), warning) << year;
        Seconds(1.2);
        EXPECT_EQ(TextOf("D"), "") << "the boxes are empty again";
    }
    Seconds(4);
    EXPECT_EQ(TextOf("Line"), "We do not store this information");

    Type(std::to_string(now - BirthdayGateController::MinAgeCutoff));
    Type("1234"); // somebody keeps typing
    Seconds(1);
    EXPECT_EQ(passed, 0);
    Seconds(1);
    EXPECT_EQ(passed, 1);
    EXPECT_FALSE(gate->GetObject()->IsActive());
}

TEST_F(BirthYearTest, ClosingTheGateLetsNobodyPass) {
    Type("1980");
    gate->OnCloseButtonClicked();
    Seconds(3);
    EXPECT_EQ(passed, 0);
    EXPECT_FALSE(gate->GetObject()->IsActive());
}

} // namespace
