#include "app/game_cards/LevelSelectView.h"
#include "app/qvui/ThemeManager.h"
#include "engine/ui/InlineStyle.h"
#include "engine/ui/ScrollView.h"
#include "tests/app/user/FamilyTest.h"

class GameCardsTest : public FamilyTest {
protected:
    GameCardsTest() {
        Resources::SetFolder("content");
        LogIn();
    }
    bool IsMoving(const Ref<Element>& card) {
        auto places = [&] {
            std::vector<Vector3> all;
            for (auto& part : card->QAll()) all.push_back(part->Offset() + Vector3{0, 0, part->Rotation()});
            return all;
        };
        const auto before = places();
        Frames(30);
        return places() != before;
    }
    Held<Element> page = Make<Element>();
};

TEST_F(GameCardsTest, CardsMoveWhileTheyAreShownAndGoWithTheirView) {
    using enum MinigameType;
    for (auto game : {VavoroVazur, PartyTime, DozuzAvivu, WordPinata, WordBuilding}) {
        auto card = GameCardView::Instantiate(game, page);
        ASSERT_TRUE(card) << EnumName(game);
        EXPECT_FALSE(IsMoving(page)) << EnumName(game);
        card->Show();
        EXPECT_TRUE(IsMoving(page)) << EnumName(game);
        card->Hide();
        EXPECT_FALSE(IsMoving(page)) << EnumName(game);
        card = nullptr;
        EXPECT_EQ(page->ChildCount(), 0u);
    }
    EXPECT_FALSE(GameCardView::Instantiate(SoundBingo, page));
}

TEST_F(GameCardsTest, EachCardFillsItsContainer) {
    auto document = Object::New("Page")->Add<Document>();
    ThemeManager::KeepFittedToScreen(document);
    auto container = document->Root()->Add<Element>();
    container->Style().width = 300;
    for (auto game : {MinigameType::PartyTime, MinigameType::WordPinata}) { // one at a time
        auto card = GameCardView::Instantiate(game, container);
        Frames(2);
        EXPECT_EQ(card->Top()->PanelBox().width, 300) << EnumName(game);
    }
}

TEST_F(GameCardsTest, TheNextLevelIsTheFirstOpenOneThatIsNotDone) {
    using Levels = std::vector<GameLevelInfo>;
    const GameLevelInfo done{true, true}, open{true, false}, locked{false, false, 9};
    for (auto& [levels, next] : {std::pair<Levels, int>{{done, open, open, locked}, 1},
                                 {{done, done, locked}, 1},
                                 {{locked}, -1},
                                 {{}, -1}})
        EXPECT_EQ(GameLevelInfo::GetLowestUncompletedIndex(levels), next) << levels.size();
}

TEST_F(GameCardsTest, TheLevelThatWasJustWonIsInSight) {
    auto document = Object::New("Levels")->Add<Document>();
    document->SetLayout(Resources::Load<LayoutTemplate>("Layouts/Components/GameLevelSelect/LevelSelect"));
    ThemeManager::KeepFittedToScreen(document);
    auto levels = Make<LevelSelectView>(document->Root()->Q("PageGameLevelSelect"));
    auto scroll = document->Root()->Q<ScrollView>("LevelScrollView");
    for (int won : {40, 0, 60}) {
        levels->SetLevels(std::vector<GameLevelInfo>(80, {true, true}), won);
        levels->CenterOnLevel(won);
        Seconds(1);
        const Rect button = document->Root()->Q("LevelGrid")->Child(size_t(won))->PanelBox();
        EXPECT_TRUE(scroll->PanelBox().Contains(button.Center())) << won;
    }
}
