#include "app/base/PrefsUtil.h"
#include "app/books/BookManager.h"
#include "app/curriculum/LessonDataManager.h"
#include "app/curriculum/LessonRewards.h"
#include "app/curriculum/LessonSequenceSO.h"
#include "app/media/TooltipData.h"
#include "app/qvui/DialogDataModel.h"
#include "app/qvui/events/BookEvents.h"
#include "app/qvui/events/LessonEvents.h"
#include "app/user/ChildModel.h"
#include "app/user/UserManager.h"
#include "engine/device/SimulatedDevice.h"
#include "engine/input/Input.h"
#include "engine/scene/Scenes.h"
#include "engine/store/Files.h"
#include "engine/ui/Button.h"
#include "engine/ui/InlineStyle.h"
#include "engine/ui/Label.h"
#include "engine/ui/Panels.h"
#include "tests/engine/EngineTest.h"

namespace {

// Real books from the app, on a tablet held sideways. Touch positions are fractions of the screen, from the
// lower left.
class BookTest : public EngineTest {
protected:
    static constexpr Vector2 Book{0.5f, 0.5f}, Text{0.25f, 0.5f}, Next{0.98f, 0.04f}, Back{0.02f, 0.04f};

    BookTest() {
        Files::SetDataFolder(folder);
        UseBuiltContent();
        Display::Open("Books", Window::Kind::Headless, {1024, 768});
        const Owner owner(*listener);
        BookEvents::OnBookOpened.Add(owner, [this] { told += "opened "; });
        BookEvents::OnBookClosed.Add(owner, [this] { told += "closed "; });
        BookEvents::PageTurnAnimationComplete.Add(owner, [this] { told += "turned "; });
        BookEvents::ScratchCardCleared.Add(owner, [this](int page) { told += fmt::format("free{} ", page); });
        LessonEvents::RequestDestroyBookViewer.Add(owner, [this] { told += "left "; });
    }
    void TearDown() override {
        EngineTest::TearDown();
        Display::Close();
        std::filesystem::remove_all(folder);
    }

    void Lay(const std::string& title, BookLessonFlags flags = {}, const TextboxData& hint = {}) {
        auto viewer = Resources::Load<ObjectTemplate>("BookReader/Book")->Instantiate();
        viewer->GetBelow<BookManager>()->BuildBook(
            Resources::Load<BookDataObjectSO>("Books/" + title)->bookContents,
            BookManager::BookAvailability::Unlocked, hint, "", flags);
        Seconds(0.3);
    }
    // Pass a wait of 0 to continue while the effects of the tap are still in progress.
    void Tap(Vector2 place, double wait = 1.3) {
        for (PointerPhase phase : {PointerPhase::Down, PointerPhase::Up, PointerPhase::Gone}) {
            Input::AddFingerEvent(0, phase, place * Display::Size());
            Frames(1);
        }
        Seconds(wait);
    }
    void Rub() {
        Input::AddFingerEvent(0, PointerPhase::Down, Vector2{0.55f, 0.75f} * Display::Size());
        Frames(1);
        for (float y = 0.75f; y > 0.3f; y -= 0.1f)
            for (float x : {0.55f, 0.95f}) {
                Input::AddFingerEvent(0, PointerPhase::Move, Vector2{x, y} * Display::Size());
                Frames(1);
            }
        Input::AddFingerEvent(0, PointerPhase::Up, {});
        Frames(1);
        Input::AddFingerEvent(0, PointerPhase::Gone, {});
        Frames(1);
    }
    void ComeToFirstBookReadAlone() {
        Object::New("Lessons")->Add<LessonDataManager>()->SetNewLessonSequence(
            Resources::Load<LessonSequenceSO>("Data/Curriculum"));
        SimulatedDevice::I().network = NetworkKind::None;
        Users().Grownup().SetGrownupId(1);
        auto child = std::make_shared<ChildModel>();
        child->childsId = "reader";
        child->childsName = "Mila";
        child->SetCurrentLessonIndex(BookManager::CoReadGraduationLessonIndex());
        Users().AddChild(child);
        Users().EquipChild("reader");
    }
    std::string Told() { return std::exchange(told, ""); }
    static Ref<Element> Find(const char* name) {
        for (auto& panel : Panels::InOrder())
            if (auto found = panel->Root()->Q(name)) return found;
        return {};
    }
    static bool AreSlidersShown() { return Find("SliderReading")->IsDisplayed(); }

    const std::filesystem::path folder = testing::TempDir() + "books";
    Held<Kept> listener = Make<Kept>();
    std::string told;
};

TEST_F(BookTest, IsReadFromCoverToCover) {
    Lay("Sam Sat");
    Tap(Next); // the book isn't open yet
    EXPECT_EQ(Told(), "");
    Tap(Book);
    EXPECT_EQ(Told(), "opened ");

    Tap(Next); // a hand points out that the picture is still covered
    EXPECT_EQ(Told(), "");
    Rub();
    EXPECT_EQ(Told(), "free0 ");
    Tap(Next);
    Tap(Back);
    Tap(Next); // no need to uncover the picture on a page she has already left
    EXPECT_EQ(Told(), "turned turned turned ");

    for (int page = 1; page < 3; ++page) { // tapping again skips the picture
        Tap(Next);
        Tap(Next);
    }
    EXPECT_EQ(Told(), "turned turned ");
    Tap(Back);
    Tap(Next); // already skipped once, so one tap is enough
    EXPECT_EQ(Told(), "turned turned ");
    Tap(Next);
    Tap(Next);
    EXPECT_EQ(Told(), "closed ");

    Tap(Book); // turns the closed book over to its front
    EXPECT_EQ(Told(), "");
    Tap(Book);
    Tap(Back); // back from the first page to the cover
    EXPECT_EQ(Told(), "opened closed ");
}

TEST_F(BookTest, AThumbThatHoldsTheOpenBookDoesNothing) {
    Lay("Sam Sat", {.isLesson = true, .isReferenceMode = true});
    const auto touch = [this](Vector2 from, float slip, double seconds) {
        const Vector2 place = from * Display::Size(), inwards{from.x < 0.5f ? slip : -slip, 0};
        Input::AddFingerEvent(0, PointerPhase::Down, place);
        Frames(1);
        Input::AddFingerEvent(0, PointerPhase::Move, place + inwards);
        Seconds(seconds);
        Input::AddFingerEvent(0, PointerPhase::Up, place + inwards);
        Seconds(1.3);
        return Told();
    };
    const float slip = Input::MaxSlip();
    for (double rate : {30, 60, 144}) {
        SCOPED_TRACE(rate);
        Clock::SetSteppedRate(rate);
        EXPECT_EQ(touch(Book, 3 * slip, 1.5), "opened ") << "a finger that pulls the cover, however slowly";
        for (Vector2 place : {Next, Back, Text})
            for (float way : {0.f, slip + 1}) EXPECT_EQ(touch(place, way, 3.5), "");
        EXPECT_EQ(touch(Text, 0, 1.5), "");
        EXPECT_EQ(touch(Next, 0, 2), "turned ") << "a child who presses everything for long";
        Tap(Back);
        EXPECT_EQ(Told(), "turned ");
        touch(Text, slip + 1, 0.2);
        EXPECT_FALSE(AreSlidersShown()) << "a finger that follows the words";
        EXPECT_EQ(touch(Next, slip + 1, 0.2), "turned ") << "a short pull";
        Tap(Back);
        Tap(Back);
        EXPECT_EQ(Told(), "turned closed ");
    }
}

TEST_F(BookTest, AFingerThatPullsAPageOverLeavesTheNextPictureCovered) {
    Lay("Sam Sat");
    int rubs = 0;
    const Owner owner(*listener);
    BookEvents::ScratchCardProgressMade.Add(owner, [&] { ++rubs; });
    for (auto [phase, x] : {std::pair(PointerPhase::Down, 0.98f), {PointerPhase::Move, 0.9f}})
        Input::AddFingerEvent(1, phase, Vector2{x, 0.6f} * Display::Size());
    Tap(Book);
    EXPECT_EQ(rubs, 0) << "a thumb that holds the tablet";
    Input::AddFingerEvent(1, PointerPhase::Up, {});
    Rub();
    rubs = 0;
    for (auto [phase, place] : {std::pair(PointerPhase::Down, Next), {PointerPhase::Move, {0.7f, 0.5f}}}) {
        Input::AddFingerEvent(0, phase, place * Display::Size());
        Frames(1);
    }
    Seconds(1);
    EXPECT_EQ(Told(), "opened free0 turned ");
    EXPECT_EQ(rubs, 0);

    for (PointerPhase phase : {PointerPhase::Move, PointerPhase::Up}) {
        Input::AddFingerEvent(0, phase, Next * Display::Size());
        Frames(1);
    }
    Seconds(1);
    EXPECT_EQ(Told(), "") << "a finger that comes back";
}

TEST_F(BookTest, AHandShowsHowToRubAPictureUntilTheChildDoes) {
    Lay("Sam Sat");
    Tap(Book);
    const auto isMoving = [&] {
        for (auto& panel : Panels::InOrder())
            if (const auto hand = panel->Root()->Q("TutorialHand"); hand && panel->Root()->IsDisplayed()) {
                const Rect before = hand->PanelBox();
                Frames(20);
                return hand->IsDisplayed() && hand->Resolved().opacity == 1 && hand->PanelBox() != before;
            }
        return false;
    };
    const Vector2 picture{0.7f, 0.6f};
    Tap(Next);
    EXPECT_TRUE(isMoving());
    Tap(picture);
    EXPECT_FALSE(isMoving());
    Tap(Next);
    EXPECT_EQ(Told(), "opened turned ");

    Tap(picture);
    Tap(Next);
    EXPECT_EQ(Told(), "") << "most of it is still covered";
    EXPECT_FALSE(isMoving());
}

TEST_F(BookTest, ReadsLineByLineAndOnlyWhenItLiesStill) {
    Lay("Ten Men", {.isLesson = true, .isReferenceMode = true});
    Tap(Book);
    Tap(Next);
    Tap(Next, 0.1);
    Tap(Text, 0); // while the page is turning
    Seconds(1);
    EXPECT_FALSE(AreSlidersShown());
    EXPECT_EQ(Told(), "opened turned turned ");

    Tap(Text);
    EXPECT_TRUE(AreSlidersShown());
    EXPECT_EQ(Find("SliderContainer")->ChildCount(), 2u);
    for (Vector2 screen : {Vector2{1334, 750}, {1024, 768}}) {
        Display::Resize(screen);
        Seconds(0.5);
        EXPECT_NEAR(Find("SliderContainer")->Child(0)->PanelBox().Center().y,
                    Find("SliderReading")->PanelBox().Center().y, 5)
            << "the line is in the middle of each screen";
    }
    const Ref<Button> next = Find("SliderReading")->Q<Button>("NextButton");
    next->Clicked();
    EXPECT_TRUE(next->HasClass("activity__button-navigate--complete"));
    next->Clicked(); // that was the last line, so the sliders fade out
    Seconds(0.1);
    BookEvents::TextboxTapped(); // opens them again during the fade
    Seconds(1);
    EXPECT_TRUE(AreSlidersShown());
    EXPECT_EQ(Find("SliderContainer")->ChildCount(), 2u);
}

TEST_F(BookTest, ClosesDuringATurn) {
    Lay("Sam Sat", {.isLesson = true, .isReferenceMode = true});
    Tap(Book);
    Tap(Next, 0.1);
    BookEvents::CloseButtonTapped();
    Seconds(1.3);
    EXPECT_EQ(Told(), "opened turned closed ");
    Tap(Next);
    Tap(Text);
    EXPECT_EQ(Told(), "");
    Find("TableUI")->Q<Button>("ExitButton")->Clicked();
    EXPECT_EQ(Told(), "left ");
}

TEST_F(BookTest, FollowsTheScreen) {
    Lay("Ten Men");
    Tap(Book);
    auto letters = [] { return Find("Textbox")->Q<Label>()->Resolved().text.fontSize; };
    const float size = letters();
    Display::Resize({1334, 750}); // narrower pages
    Seconds(0.3);
    EXPECT_LT(letters(), size);
    Display::Resize({1024, 768});
    Seconds(0.3);
    EXPECT_EQ(letters(), size);

    Tap(Next);
    Tap(Next, 0.1);
    Display::Resize({1334, 750}); // while the page is turning
    Seconds(0.5);
    Rub();
    Tap(Back);
    EXPECT_EQ(Told(), "opened turned free1 turned ");
}

TEST_F(BookTest, HasOneBubbleAPage) {
    auto ask = [](const std::string& text, int page, std::vector<TooltipType> types) {
        std::vector<TooltipTextPair> requested;
        for (TooltipType type : types) requested.push_back({type, {"?"}});
        auto found = BookPageController::GetTooltipForPage(text, page, requested);
        return found ? found->type : TooltipType::None;
    };
    using enum TooltipType;
    EXPECT_EQ(ask("Is it a rat?", 1, {ExamplePeriod, ExampleQuestion}), ExampleQuestion);
    EXPECT_EQ(ask("\"It is!\"", 1, {ExampleExclamation, ExampleQuotation}), ExampleExclamation);
    EXPECT_EQ(ask("Wait…", 1, {ExampleEllipsis}), ExampleEllipsis);
    EXPECT_EQ(ask("Sam", 1, {BookCoReadIntro, ExamplePeriod}), None);
    EXPECT_EQ(ask("Sam.", 0, {BookCoReadIntro, ExamplePeriod}), BookCoReadIntro);
    EXPECT_EQ(ask("Sam.", 0, {SayTheSoundSlowly}), None);
}

TEST_F(BookTest, PointsAtItsMarks) {
    std::vector<TooltipData> shown;
    LessonEvents::ShowTooltip.Add(*listener,
                                  [&](const TooltipRequest& request) { shown = request.tooltips; });
    for (const char* other : {"BookCoReadIntro", "ExamplePeriod", "ExampleQuestion", "ExampleComma"})
        for (auto& pair : Resources::Load<TooltipTextSO>("Data/Tooltips")->tooltipPairs)
            if (EnumName(pair.type) == other) PrefsUtil::RecordLessonTaskTooltipSeen(pair.text[0]);
    Lay("Ten Men", {.isLesson = true});
    Tap(Book);
    for (int i = 0; i < 4; ++i) Tap(Next);
    ASSERT_EQ(shown.size(), 1u);
    EXPECT_EQ(shown[0].PunctuationCharacter, "\"");
    EXPECT_GT(shown[0].ExactWidth, 100); // spans both quotation marks
    EXPECT_GT(shown[0].Rise, 20) << "the line above can be read";
    const Rect text = shown[0].Target->Parent()->Q("Text")->PanelBox();
    EXPECT_LT(std::abs(shown[0].Target->PanelBox().x - text.x), 20);

    Told();
    Tap(Text);
    Tap(Back);
    EXPECT_FALSE(AreSlidersShown()) << "while a mark is explained";
    EXPECT_EQ(Told(), "");

    LessonEvents::AllTooltipsViewed();
    Tap(Text);
    EXPECT_TRUE(AreSlidersShown());
}

TEST_F(BookTest, BubblesLeaveTheWordsBesideAMarkFree) {
    std::map<std::string, float> rises;
    LessonEvents::ShowTooltip.Add(*listener, [&](const TooltipRequest& request) {
        for (auto& tooltip : request.tooltips) rises[tooltip.PunctuationCharacter] = tooltip.Rise;
    });
    Lay("Sam Sat", {.isLesson = true});
    Tap(Book);
    for (int i = 0; i < 2; ++i) {
        LessonEvents::AllTooltipsViewed();
        Rub();
        Tap(Next);
    }
    ASSERT_TRUE(rises.contains("."));
    EXPECT_EQ(rises["."], 0) << "Sam sat.";
    EXPECT_GT(rises["?"], 20) << "Sam? Sam?";
}

TEST_F(BookTest, LivesWithAnEmptyHint) {
    TextboxData hint;
    hint.Lines.emplace_back();
    Lay("Sam Sat", {}, hint);
    EXPECT_TRUE(Find("HintTextContainer")->IsDisplayed());
}

TEST_F(BookTest, CelebratesTheFirstOneThatIsReadAlone) {
    EXPECT_EQ(BookManager::CoReadGraduationLessonIndex(), -1) << "without lessons";
    ComeToFirstBookReadAlone();

    DialogDataModel dialog;
    LessonEvents::OpenDialog.Add(*listener, [&](const DialogDataModel& asked) { dialog = asked; });
    Lay("A Rat", {.isLesson = true});
    LessonEvents::CompletedTaskOpenTransition();
    Tap(Book);
    EXPECT_EQ(Told(), "") << "under the dialog";
    EXPECT_EQ(dialog.Title, "Mila has graduated from co-read books!");
    dialog.AfterCloseCallback(DialogCloseSource::FirstButton);
    Seconds(0.2);
    Tap(Book);
    EXPECT_EQ(Told(), "opened ");
    EXPECT_TRUE(PrefsUtil::HasCoReadGraduationDialogBeenSeen());
    SimulatedDevice::I() = {};
}

TEST_F(BookTest, OpensEvenIfAnotherDeviceHasReadItBeforeItsCelebration) {
    ComeToFirstBookReadAlone();
    Lay("A Rat", {.isLesson = true});
    const auto child = Users().CurrentChild();
    child->SetCurrentLessonIndex(child->CurrentLessonIndex() + 1);
    LessonEvents::CompletedTaskOpenTransition();
    Seconds(0.2);
    Tap(Book);
    EXPECT_EQ(Told(), "opened ");
    SimulatedDevice::I() = {};
}

} // namespace
