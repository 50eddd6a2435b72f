#include "app/qvui/events/LessonMapEvents.h"
#include "engine/canvas/Canvas.h"
#include "engine/draw/Camera.h"
#include "older/games/GamePortal.h"
#include "older/games/GamesGridController.h"
#include "older/games/PrintableGameMenuItem.h"
#include "older/games/UIGameButton.h"
#include "older/games/UIGameContentDescriptorList.h"
#include "older/games/UIGamesSelection.h"
#include "tests/app/user/FamilyTest.h"

using testing::ElementsAre;

namespace {

// The menu with the app's real lessons.
class GamesMenuTest : public FamilyTest {
protected:
    GamesMenuTest() {
        MainLoop::Close();
        Resources::SetFolder("older/content");
        Resources::SetSecondFolder("content");
        Resources::Load<ObjectTemplate>("Shell/App")->Instantiate();
        LogIn();
        map = Object::New("Map");
        Object::New("Eye")->Add<Camera>();
        const auto canvas = map->Add<Canvas>();
        canvas->referenceSize = {2732, 2048};
        menu = Resources::Load<ObjectTemplate>("Older/Games")->Instantiate(map)->Get<UIGamesSelection>();
    }
    void Reopen() {
        menu->Hide();
        Frames(2);
        menu->Show(map);
        Seconds(1);
    }
    std::vector<std::string> Texts(const std::string& name) const {
        std::vector<std::string> texts;
        for (auto& text : map->GetAllBelow<CanvasText>())
            if (text->GetObject()->name == name) texts.push_back(text->text);
        return texts;
    }
    Ref<Object> map;
    Ref<UIGamesSelection> menu;
};

TEST_F(GamesMenuTest, ACardThatIsTooWideForTheRestOfARowBeginsTheNextOne) {
    std::vector<GamesGridController::GamePortalData> portals;
    for (int columns : {3, 1, 1, 2, 1}) portals.push_back({MinigameType::PartyTime, columns});
    std::vector<std::vector<int>> rows;
    for (auto& row : GamesGridController::RowsOf(portals)) {
        rows.emplace_back();
        for (auto& portal : row) rows.back().push_back(portal.columnWidth);
    }
    EXPECT_THAT(rows, ElementsAre(ElementsAre(3), ElementsAre(1, 1), ElementsAre(2, 1)));
    EXPECT_TRUE(GamesGridController::RowsOf({}).empty());
}

TEST_F(GamesMenuTest, OneCardGrowsAtATimeAndNoneStaysOpenOnceTheMenuIsLeft) {
    int open = 0;
    LessonMapEvents::OpeningGamePortal.Add(*menu, [&] { ++open; });
    LessonMapEvents::ClosingGamePortal.Add(*menu, [&] { --open; });
    Reopen();
    auto cards = map->GetAllBelow<GamePortal>();
    ASSERT_EQ(cards.size(), 5u);
    const auto place = cards[1]->GetObject()->Parent();
    const Vector2 size = cards[1]->GetObject()->Get<CanvasRect>()->Size();
    cards[1]->OpenPortal();
    cards[2]->OpenPortal();
    Seconds(1);
    EXPECT_EQ(cards[1]->CurrentState(), GamePortal::PortalState::Expanded);
    EXPECT_EQ(cards[2]->CurrentState(), GamePortal::PortalState::Collapsed);
    cards[1]->ClosePortal();
    Seconds(1);
    EXPECT_EQ(cards[1]->GetObject()->Parent(), place);
    EXPECT_EQ(cards[1]->GetObject()->Get<CanvasRect>()->Size(), size);
    EXPECT_EQ(open, 0);

    cards[2]->OpenPortal();
    Seconds(0.2);
    Reopen();
    EXPECT_EQ(open, 0);
    cards = map->GetAllBelow<GamePortal>();
    ASSERT_EQ(cards.size(), 5u);
    cards[0]->OpenPortal();
    EXPECT_EQ(cards[0]->CurrentState(), GamePortal::PortalState::Expanding);
    menu->Hide();
    Frames(2);
    EXPECT_EQ(open, 0);
}

TEST_F(GamesMenuTest, PacksAreCountedUpToTheirNumberAndNoFurther) {
    const auto game = std::make_shared<MinigameDataObjectSO>();
    game->startingUnlockedGameContentRewards.push_back(std::make_shared<GameContentRewardSO>());
    for (int lesson : {4, 9, 12}) {
        const auto pack = std::make_shared<GameContentRewardSO>();
        LessonDataManager::I()->DefaultLessonSequence()->GetLessonSO(lesson)->rewardDataObjects.push_back(
            pack);
    }
    const auto item = Resources::Load<ObjectTemplate>("Older/Games/Printable")->Instantiate(map);
    const auto text = [&](const char* name) { return item->Find(name)->Get<CanvasText>()->text; };
    struct Case {
        int lesson;
        const char *counted, *next;
    };
    for (auto& [lesson, counted, next] :
         {Case{0, "1/4 collected", "Next pack at Lesson 5"},
          Case{10, "3/4 collected", "Next pack at Lesson 13"}, Case{13, "4/4 collected", nullptr},
          Case{100, "4/4 collected", nullptr}}) {
        Child(Mila).SetCurrentLessonIndex(lesson);
        item->Get<PrintableGameMenuItem>()->Setup(game);
        EXPECT_EQ(text("Counter"), counted);
        EXPECT_EQ(item->Find("Next Pack")->IsActiveSelf(), next != nullptr) << lesson;
        EXPECT_EQ(item->Find("All Packs")->IsActiveSelf(), next == nullptr) << lesson;
        if (next) EXPECT_EQ(text("Next Pack"), next);
    }
}

TEST_F(GamesMenuTest, ALessonBringsOneRowHoweverManyTablesNameIt) {
    const auto reward = [](const std::string& text, bool isHidden = false) {
        const auto content = std::make_shared<GameContentRewardSO>();
        content->rewardDescriptor = text;
        content->hiddenReward = isHidden;
        return Asset<LessonRewardDataObjectSO>(content);
    };
    const auto letters = std::make_shared<UnlockCurriculumSo>(),
               words = std::make_shared<UnlockCurriculumSo>();
    letters->AddToNewCurriculum(-1, reward("m and s"));
    letters->AddToNewCurriculum(4, reward("t"));
    letters->AddToNewCurriculum(4, reward("p"));
    letters->AddToNewCurriculum(6, reward("a secret", true));
    letters->AddToNewCurriculum(9, reward("q"));
    words->AddToNewCurriculum(4, reward("pat"));
    Child(Mila).SetCurrentLessonIndex(9);
    Reopen();
    const auto list = map->GetBelow<UIGameContentDescriptorList>(Object::Among::All);
    list->Show(MinigameDataObjectSO::ContentUnlockGiftColor::Pink, {letters, words});
    EXPECT_THAT(Texts("Pack Lesson"), ElementsAre("From the start", "Lesson 5", "Lesson 10"));
    EXPECT_THAT(Texts("Pack Text"), ElementsAre("m and s", "t\n\np\n\npat", "q"));
    int gifts = 0;
    for (auto& image : list->GetObject()->GetAllBelow<CanvasImage>())
        gifts += image->GetObject()->name == "Gift";
    EXPECT_EQ(gifts, 1) << "only the last lesson isn't done";
}

class GameOwner : public Script {
public:
    Ref<UIGameButton> asked;

private:
    void GamePlayRequestMsg(Ref<UIGameButton> button) { asked = button; }
    const Messages& Handlers() const override {
        static const Messages all{{"GamePlayRequestMsg", &GameOwner::GamePlayRequestMsg}};
        return all;
    }
};
COMPONENT(GameOwner)

TEST_F(GamesMenuTest, AGameButtonOpensOnceItsLessonIsDone) {
    std::ofstream(folder / "button.xml") << R"(<Object name="Owner"><GameOwner/>
        <Object name="Button"><UIGameButton gameSceneIndex="PartyTime" unlockLessonIndex="4" parentObj="#Owner"
                lockedObj="#Lock" playButton="#Play" gameTitle="#Title" unlockedAfterText="#Lesson"/>
            <Object name="Lock"/><Object name="Play"/>
            <Object name="Title"><CanvasText text="Party Time"/></Object><Object name="Lesson"><CanvasText/></Object>
        </Object></Object>)";
    const std::string file = folder / "button.xml";
    Child(Mila).SetCurrentLessonIndex(4);
    const auto owner = AssetKind<ObjectTemplate>::Load({file, file})->Instantiate();
    const auto button = owner->GetBelow<UIGameButton>();
    EXPECT_TRUE(owner->Find("Lock")->IsActive());
    EXPECT_FALSE(owner->Find("Play")->IsActive());
    EXPECT_EQ(owner->Find("Lesson")->Get<CanvasText>()->text, "Lesson 5");
    Child(Mila).SetCurrentLessonIndex(5);
    button->UpdateState();
    EXPECT_FALSE(owner->Find("Lock")->IsActive());
    EXPECT_TRUE(owner->Find("Play")->IsActive());
    button->OnButtonClicked();
    ASSERT_TRUE(owner->Get<GameOwner>()->asked);
    EXPECT_EQ(owner->Get<GameOwner>()->asked->GameSceneIndex(), SceneIndex::PartyTime);
}

} // namespace
