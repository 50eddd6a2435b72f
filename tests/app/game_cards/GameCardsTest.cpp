#include "app/game_cards/LevelSelectView.h"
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

TEST_F(GameCardsTest, TheNextLevelIsTheFirstOpenOneThatIsNotDone) {
    using Levels = std::vector<GameLevelInfo>;
    const GameLevelInfo done{true, true}, open{true, false}, locked{false, false, 9};
    for (auto& [levels, next] : {std::pair<Levels, int>{{done, open, open, locked}, 1},
                                 {{done, done, locked}, 1},
                                 {{locked}, -1},
                                 {{}, -1}})
        EXPECT_EQ(GameLevelInfo::GetLowestUncompletedIndex(levels), next) << levels.size();
}
