#include "app/qvui/Dialog.h"
#include "app/qvui/DialogText.h"
#include "app/qvui/Toaster.h"
#include "engine/ui/LayoutTemplate.h"
#include "tests/engine/ui/PageTest.h"

class DialogTest : public PageTest {
protected:
    DialogTest() {
        for (const char* name : {"Dialog", "Toaster"}) {
            Held<Element> element =
                Resources::Load<LayoutTemplate>(std::string("Layouts/Components/") + name)->Instantiate();
            element->SetName(name);
            page->Add(element);
        }
        dialog = Make<Dialog>(page->Q("Dialog"));
        toaster = Make<Toaster>(page->Q("Toaster"));
    }
    void Press(const char* name) { page->Q<Button>(name)->Clicked(); }
    bool Shows(const char* name) { return page->Q(name)->IsDisplayed(); }

    Held<Dialog> dialog;
    Held<Toaster> toaster;
    std::vector<std::string> told;
};

TEST_F(DialogTest, ShowsWhatItIsGivenAndNothingOfTheLastTime) {
    dialog
        ->Open({.Character = DialogCharacter::None,
                .Title = "Oops!",
                .MessageText = "Try again",
                .FirstButtonText = "Yes",
                .SecondButtonText = "No"})
        .Forget();
    Seconds(1);
    dialog->Close().Forget();
    dialog->Open({.Character = DialogCharacter::Mom, .Title = "Hello", .FirstButtonText = "Hi"}).Forget();
    Seconds(1);
    EXPECT_EQ(page->Q<Label>("HeaderText")->Text(), "Hello");
    EXPECT_EQ(page->Q<Label>("ButtonOneLabel")->Text(), "Hi");
    EXPECT_TRUE(Shows("ButtonOne") && Shows("Character"));
    EXPECT_FALSE(Shows("MessageText") || Shows("SubheaderText") || Shows("ButtonTwo"));
}

TEST_F(DialogTest, ReportsHowItWasClosed) {
    auto open = [&](bool nonDismissable, std::vector<DialogCloseSource> sources) {
        told.clear();
        dialog
            ->Open({.Title = "Shall we?",
                    .FirstButtonText = "Yes",
                    .FirstButtonPressedHandler = [this] { told.push_back("yes"); },
                    .ShouldCloseAfterResponse = true,
                    .NonDismissable = nonDismissable,
                    .CloseButtonPressedHandler = [this] { told.push_back("no"); },
                    .AfterCloseCallback = [this](DialogCloseSource s) { told.push_back(EnumName(s)); },
                    .AfterCloseTriggerSources = std::move(sources)})
            .Forget();
    };
    auto touchBeside = [&] {
        Click click;
        page->Q("Skrim")->Send(click);
    };
    using testing::ElementsAre;

    open(false, {});
    Press("ButtonOne");
    EXPECT_THAT(told, ElementsAre()) << "nobody has had time to read the text";
    Seconds(1);
    Press("ButtonOne"), Press("ButtonOne"), Press("CloseButton");
    Seconds(1);
    EXPECT_THAT(told, ElementsAre("yes", "FirstButton"));
    open(false, {DialogCloseSource::CloseButton});
    Seconds(1);
    Press("ButtonOne");
    Seconds(1);
    EXPECT_THAT(told, ElementsAre("yes"));

    dialog->Open({.FirstButtonText = "Yes", .FirstButtonPressedHandler = [this] { told.push_back("yes"); }})
        .Forget();
    Seconds(1);
    Press("ButtonOne"), Press("ButtonOne");
    EXPECT_THAT(told, ElementsAre("yes", "yes"))
        << "while the page acts on the answer, it can't be given again";
    Seconds(1);
    touchBeside();
    Seconds(1);
    EXPECT_TRUE(dialog->IsHidden()) << "the child doesn't have to wait for the page";

    open(false, {});
    touchBeside();
    Seconds(1);
    EXPECT_THAT(told, ElementsAre()) << "a dialog ignores touches beside it while it opens";
    touchBeside();
    Seconds(1);
    EXPECT_THAT(told, ElementsAre("no", "Skrim"));
    open(true, {});
    Seconds(1);
    touchBeside();
    Seconds(1);
    EXPECT_THAT(told, ElementsAre());
    EXPECT_FALSE(dialog->IsHidden());
}

TEST_F(DialogTest, OneDialogLeadsToTheNext) {
    auto next = [this] { dialog->Open({.Title = "And now?", .ShouldCloseAfterResponse = true}).Forget(); };
    dialog->Open({.Title = "First", .AfterCloseCallback = [next](DialogCloseSource) { next(); }}).Forget();
    Seconds(1);
    dialog->Close().Forget();
    Seconds(2);
    EXPECT_FALSE(dialog->IsHidden()) << "the first dialog's callback has opened another";
    dialog->Close().Forget();

    dialog
        ->Open({.FirstButtonText = "Yes",
                .FirstButtonPressedHandler = next,
                .ShouldCloseAfterResponse = true,
                .AfterCloseCallback = [this](DialogCloseSource) { told.push_back("closed"); }})
        .Forget();
    Seconds(1);
    Press("ButtonOne");
    Seconds(2);
    EXPECT_FALSE(dialog->IsHidden()) << "the first dialog's button has opened another";
    EXPECT_THAT(told, testing::ElementsAre("closed")) << "the first dialog has reported that it's closed";

    dialog->Open({.Title = "Page", .CloseButtonPressedHandler = [this] { dialog = nullptr; }}).Forget();
    Press("CloseButton"); // this also destroys the dialog
    Seconds(1);
    EXPECT_THAT(log, testing::IsEmpty());
}

TEST_F(DialogTest, TheNextOneDoesNotWaitForTheLastAnswer) {
    dialog->Open({.FirstButtonText = "Send"}).Forget();
    Press("ButtonOne");
    dialog->SetButtonOnePending(true);
    EXPECT_TRUE(page->Q("ButtonOne")->HasClass("button--loading"));
    dialog->Open({.FirstButtonText = "Send again"}).Forget();
    EXPECT_FALSE(page->Q("ButtonOne")->HasClass("button--loading"));
}

static Task<bool> Work(bool isDone) {
    co_await Delay(2000);
    co_return isDone;
}

TEST_F(DialogTest, AnAnswerThatTakesTimeClosesOnlyItsOwnDialog) {
    const auto ask = [this](const char* title, bool succeeds) {
        dialog
            ->Open({.Title = title,
                    .FirstButtonText = "Delete",
                    .FirstButtonPressedHandler =
                        [this, succeeds] {
                            told.push_back("asked");
                            dialog->CloseAfterSuccess(Work(succeeds)).Forget();
                        },
                    .SecondButtonText = "Cancel"})
            .Forget();
        Seconds(1);
    };
    ask("First", false);
    Press("ButtonOne"), Press("ButtonOne");
    EXPECT_FALSE(page->Q("ButtonTwo")->IsEnabledInTree()) << "it's too late to cancel";
    Seconds(2.1);
    EXPECT_FALSE(dialog->IsHidden()) << "the dialog stays open after a failure";
    EXPECT_TRUE(page->Q("ButtonTwo")->IsEnabledInTree());
    Press("ButtonOne");
    EXPECT_EQ(told.size(), 2u);
    Press("CloseButton");
    Seconds(1);

    ask("Second", true);
    Press("ButtonOne"), Press("CloseButton");
    Seconds(1);
    ask("Third", true);
    Press("ButtonOne");
    Seconds(1);
    EXPECT_FALSE(dialog->IsHidden()) << "only the second dialog's task is done";
    Seconds(2);
    EXPECT_TRUE(dialog->IsHidden());
}

TEST_F(DialogTest, APageGivesTheButtonsOtherLooks) {
    dialog->Open({.FirstButtonText = "Delete", .SecondButtonText = "Keep"}).Forget();
    dialog->ConfigureButtons(DialogVariant::Basic, DialogButtonType::OutlineError,
                             DialogButtonType::TextLink);
    EXPECT_TRUE(page->Q("ButtonOne")->HasClass("button--outline--error"));
    EXPECT_TRUE(page->Q("ButtonTwo")->HasClass("text-link"));
}

TEST_F(DialogTest, IsLaidOutUnseenBeforeTheFirstOneOfALesson) {
    dialog->ConfigureDialogForLesson().Forget();
    Frames(1);
    EXPECT_GT(page->Q("ButtonOneCurriculum")->Box().width, 0);
    EXPECT_FALSE(page->Q({}, "dialog")->HasClass("dialog--active"));
    Seconds(0.5);
    EXPECT_TRUE(dialog->IsHidden());

    dialog->ConfigureDialogForLesson().Forget();
    dialog->Open({.Title = "Already?"}).Forget();
    Seconds(0.5);
    EXPECT_FALSE(dialog->IsHidden());
}

TEST_F(DialogTest, AnErrorInAHandlerLeavesNoDialogBehind) {
    dialog
        ->Open({.FirstButtonText = "Yes",
                .FirstButtonPressedHandler = [] { throw std::runtime_error("no such child"); },
                .ShouldCloseAfterResponse = true})
        .Forget();
    Seconds(1);
    Press("ButtonOne");
    Seconds(1);
    EXPECT_TRUE(dialog->IsHidden());
    EXPECT_THAT(log, testing::ElementsAre(testing::HasSubstr("no such child")));
}

TEST_F(DialogTest, AMessageLeavesAfterFiveSecondsOfItsOwn) {
    auto isOn = [&] { return page->Q({}, "toaster")->HasClass("toaster--active"); };
    auto tell = [this](const char* text) { return [this, text] { told.push_back(text); }; };
    toaster->Show({.Message = "One", .OnClosedCallback = tell("one")});
    Seconds(3);
    toaster->Show({.Message = "Two", .OnClosedCallback = tell("two")});
    Seconds(4.5);
    EXPECT_TRUE(isOn());
    Press("CloseButtonDefault");
    EXPECT_FALSE(isOn());
    Seconds(10);
    EXPECT_THAT(told, testing::ElementsAre("two"));

    toaster->Show(
        {.Message = "Three", .IsBanner = true, .BannerButtonText = "", .OnClosedCallback = tell("three")});
    Seconds(5.1);
    EXPECT_FALSE(isOn()) << "a banner without a button closes by itself";
    toaster->Show({.Message = "Soon gone"});
    Seconds(1);
    toaster->Show({.Message = "Four", .IsDismissible = true, .OnClosedCallback = tell("four")});
    Seconds(60);
    EXPECT_TRUE(isOn());
    toaster->Dismiss();
    Press("CloseButtonDefault"); // a tap while the toast is still fading has no effect
    EXPECT_THAT(told, testing::ElementsAre("two", "three"));
}

TEST_F(DialogTest, EachOfItsTextsIsWritten) {
    for (auto& [name, text] : NamesOf(DialogText()).All()) EXPECT_NE(TextOf(DialogText(text)), "") << name;
    EXPECT_EQ(log, std::vector<std::string>());
}
