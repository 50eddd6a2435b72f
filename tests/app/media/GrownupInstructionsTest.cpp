#include "app/media/GrownupInstructionsData.h"
#include "app/media/GrownupInstructionsView.h"
#include "app/media/LessonUserData.h"
#include "app/qvui/events/LetterTracingEvents.h"
#include "engine/ui/LayoutTemplate.h"
#include "tests/engine/ui/PageTest.h"

class GrownupInstructionsTest : public PageTest {
protected:
    static constexpr const char* HasTextbox = "grownup-instructions__top-container--has-textbox";

    Held<GrownupInstructionsView> Show(const std::string& child) {
        page->Clear();
        page->Add(Resources::Load<LayoutTemplate>("Layouts/Components/GrownupInstructions")->Instantiate());
        auto view = Make<GrownupInstructionsView>(page->Child(0));
        view->SetData(data, *Make<LessonUserData>(child, "female"));
        return view;
    }
    std::string Says(const Ref<Element>& element) {
        std::string text;
        for (auto& label : element->QAll<Label>())
            if (label->Name() != "LetterRoom") text += label->Text() + "|"; // LetterRoom is invisible
        return text;
    }
    bool HintShows() { return page->Q("HintTextParent")->IsDisplayed(); }

    GrownupInstructionsData data;
};

TEST_F(GrownupInstructionsTest, EachChildAndEachHintFindsTheRecordUntouched) {
    data.grownupPrompt = "Ask {child}.\nWait.";
    data.hintPrompt = "It says [m]";
    for (const char* child : {"Mia", "Ben"}) {
        auto view = Show(child);
        EXPECT_EQ(Says(view->TextboxTemplateRoot()), std::string("Ask ") + child + ".|Wait.|");
        EXPECT_EQ(Says(view->HintTextContainer()), "Hint: It says|m|");
        EXPECT_TRUE(view->TooltipAnchorHintSoundButton());
        EXPECT_TRUE(
            view->TopBarContainer()->HasClass("grownup-instructions__top-container--has-big-textbox"));
        view->SetHintData("Say it\n[m] again");
        view->SetHintData("Hint: none");
        EXPECT_EQ(view->HintTextContainer()->ChildCount(), 2u) << "the anchor, and one line";
        EXPECT_EQ(Says(view->HintTextContainer()), "Hint: none|");
        EXPECT_FALSE(view->TooltipAnchorHintSoundButton());
        EXPECT_TRUE(view->TooltipAnchorHintText()) << "stays for the next hint";
    }
}

TEST_F(GrownupInstructionsTest, TracingHidesTheBarsAndBringsBackOnlyWhatWasThere) {
    for (const char* text : {"Trace it", ""}) {
        data = {};
        data.grownupPrompt = data.hintPrompt = text;
        auto view = Show("Mia");
        const bool isThere = *text;
        for (bool isTracing : {false, true, false}) {
            if (isTracing)
                LetterTracingEvents::OpeningTracingAndWriting();
            else
                LetterTracingEvents::ClosingTracingAndWriting();
            EXPECT_EQ(view->TopBarContainer()->HasClass(HasTextbox), isThere && !isTracing) << text;
            EXPECT_EQ(HintShows(), isThere && !isTracing) << text;
        }
    }
}
