#include "app/games/word_building/WordBuildGameManager.h"
#include "app/qvui/events/GameCompleteEvents.h"
#include "app/qvui/events/WordBuildingEvents.h"
#include "engine/assets/Resources.h"
#include "engine/scene/Scenes.h"
#include "engine/store/Files.h"
#include "tests/engine/EngineTest.h"

using testing::ElementsAre;
using TileState = WordBuildLetterTile::TileState;

namespace {

// The game without its pages. "_" is an open slot.
class WordBuildingTest : public EngineTest {
protected:
    WordBuildingTest() {
        UseBuiltContent();
        Files::SetDataFolder(testing::TempDir() + "word building");
        Display::Resize({1334, 750});
        auto page = Resources::Load<ObjectTemplate>("Minigames/Word Building/Game")->Instantiate();
        game = page->GetBelow<WordBuildGameManager>();
        row = page->GetBelow<WordBuildSlotManager>();
        letters = page->GetBelow<WordBuildTileManager>();
        Owner owner(*game);
        GameCompleteEvents::ShowGameComplete.Add(owner, [this](int number) { won = number; });
        WordBuildingEvents::DuplicateWordFound.Add(owner,
                                                   [this](const std::string& word) { repeated = word; });
    }

    void Begin(const std::string& slots, const std::string& tiles, std::vector<std::string> words,
               int required = 0) {
        auto level = std::make_shared<WordBuildLevelSO>();
        for (char slot : slots) level->slots.push_back({slot == '_' ? '\0' : slot});
        level->playableLetters = tiles;
        level->targetWords = std::move(words);
        level->requiredWordCount = required;
        game->OnBackButtonPressed();
        game->StartGame(level, 7);
    }
    void Play(const std::string& slots, const std::string& tiles, std::vector<std::string> words,
              int required = 0) {
        Begin(slots, tiles, std::move(words), required);
        WaitForTurn();
    }
    void WaitForTurn() {
        for (int i = 0; i < 1200 && !game->AcceptsInput() && !won; ++i) Frames(1);
    }
    Ref<WordBuildLetterTile> Tile(char letter) {
        auto found =
            std::ranges::find_if(letters->Tiles(), [&](auto& tile) { return tile->Letter() == letter; });
        return found == letters->Tiles().end() ? nullptr : *found;
    }
    void Drop(char letter, size_t slot) {
        Tile(letter)->HandleTouchDown();
        Tile(letter)->HandleTouchDrag(row->Slots()[slot]->AnchorPosition().Flat());
        Tile(letter)->HandleTouchUp({});
    }
    void Build(const std::string& word) { // skips letters that are already in place
        Seconds(2);                       // until dropped letters are back
        for (size_t i = 0; i < word.size(); ++i)
            if (row->Slots()[i]->GetLetter() != word[i]) {
                Drop(word[i], i);
                Seconds(0.5);
            }
        WaitForTurn();
    }
    std::string Row() const {
        std::string word;
        for (auto& slot : row->Slots()) word += slot->GetLetter() ? slot->GetLetter() : '_';
        return word;
    }

    Ref<WordBuildGameManager> game;
    Ref<WordBuildSlotManager> row;
    Ref<WordBuildTileManager> letters;
    int won = 0;
    std::string repeated;
};

TEST_F(WordBuildingTest, EachWordRaisesAPlatformUntilTheOtherSideIsReached) {
    Play("__t", "cahs", {"cat", "hat", "sat"});
    const auto hero = Scenes::FindObject("Hero");
    float reached = hero->Position().x;
    for (auto word : {"cat", "hat", "sat"}) {
        EXPECT_EQ(won, 0);
        Build(word);
        EXPECT_GT(hero->Position().x, reached + 2) << word;
        reached = hero->Position().x;
        Seconds(2);
        EXPECT_EQ(bool(Tile('a')), !won) << word; // kept while other words need it
        EXPECT_FALSE(Tile(word[0])) << word;
    }
    EXPECT_EQ(won, 7);
}

TEST_F(WordBuildingTest, WhatFitsAnotherWordStaysAfterAWrongOne) {
    const std::vector<std::string> all{"cat", "cot", "dog"};
    struct Case {
        std::string built; // in order, from left to right
        std::vector<std::string> remaining;
        std::string stays;
    };
    for (auto& [built, remaining, stays] : {Case{"dat", all, "d__"},
                                            {"cot", {"cat", "dog"}, "c_t"},
                                            {"cat", {"Cat"}, "ca_"},
                                            {"ogd", all, "___"}}) {
        Begin("___", "catodg", {"none"});
        for (size_t i = 0; i < 3; ++i) {
            Tile(built[i])->SnapToSlot(row->Slots()[i]);
            Frames(2);
        }
        Seconds(0.4);
        ASSERT_EQ(Row(), built);
        row->ReturnNonAnchoredTilesSelectively(row->ComputeKeepIndices(remaining));
        EXPECT_EQ(Row(), stays) << built;
    }
}

TEST_F(WordBuildingTest, AWrongLetterFallsAloneAndComesBack) {
    Play("___", "catodg", {"cat", "cot", "dad"});
    Drop('c', 0);
    Seconds(0.5);
    Drop('g', 1); // no word starts this way
    Seconds(0.5);
    EXPECT_FALSE(game->AcceptsInput());
    WaitForTurn();
    EXPECT_EQ(Row(), "c__");
    Seconds(1);
    EXPECT_EQ(Tile('g')->State(), TileState::Bobbing);
}

TEST_F(WordBuildingTest, ARepeatedWordLeavesWhatTheNextOneNeeds) {
    Play("_a_", "ptc", {"pat", "tap", "cat"});
    Build("pat");
    Seconds(2);
    Drop('t', 2);
    Seconds(0.5);
    Drop('p', 0);
    Seconds(0.5);
    EXPECT_EQ(repeated, "pat");
    WaitForTurn();
    EXPECT_EQ(Row(), "_at");
}

TEST_F(WordBuildingTest, ALetterPrefersAFreeCardEvenIfATakenOneIsNearer) {
    for (double rate : {30, 60, 144}) {
        SCOPED_TRACE(rate);
        Clock::SetSteppedRate(rate);
        Play("___p", "shi", {"ship"});
        Drop('s', 0);
        Seconds(0.5);
        const auto card = [this](size_t slot) { return row->Slots()[slot]->AnchorPosition().Flat(); };
        Tile('h')->HandleTouchDown();
        Tile('h')->HandleTouchDrag(Lerp(card(0), card(1), 0.4f));
        Tile('h')->HandleTouchUp({});
        Seconds(0.5);
        EXPECT_EQ(Row(), "sh_p");
    }
}

TEST_F(WordBuildingTest, OfTwoLettersForOneSlotTheFirstFliesHome) {
    Play("_at", "ch", {"cat", "hat"});
    Drop('h', 0);
    Drop('c', 0); // while the other one is still flying
    Seconds(0.5);
    EXPECT_EQ(Row(), "cat");
    EXPECT_EQ(Tile('h')->State(), TileState::Bobbing);
    EXPECT_THAT(game->RemainingWords(), ElementsAre("hat"));
}

TEST_F(WordBuildingTest, LettersTakeTheSizeOfTheScreenThatTheyComeTo) {
    Play("_at", "ch", {"cat", "hat"});
    const auto look = [&] {
        const auto c = Tile('c')->GetObject(), h = Tile('h')->GetObject();
        return std::pair(c->localScale.x, std::round(h->Position().x - c->Position().x));
    };
    const auto phone = look();
    Display::Resize({1024, 768});
    Seconds(10); // time to drift
    const auto tablet = look();
    Play("_at", "ch", {"cat", "hat"});
    EXPECT_EQ(look(), tablet);
    EXPECT_GT(tablet.first, phone.first);
}

TEST_F(WordBuildingTest, LettersFollowAFingerAndFlyOnUnlessItRests) {
    Clock::SetSteppedRate(30); // at this rate, the last frame, in which the finger hardly moves, matters most
    Play("_at", "ch", {"cat", "hat"});
    const auto tile = Tile('c');
    const auto place = [](Vector2 world) { return Camera::Main()->WorldToScreen(world); };
    for (bool rests : {true, false}) {
        const Vector2 from = tile->GetObject()->Position().Flat();
        Input::AddFingerEvent(0, PointerPhase::Down, place(from));
        Frames(1);
        for (int i = 1; i <= 10; ++i) {
            Input::AddFingerEvent(0, PointerPhase::Move, place(from + Vector2{-0.8f * float(i), 0}));
            Frames(1);
            EXPECT_NEAR(tile->GetObject()->Position().x, from.x - 0.8f * float(i), 0.1);
        }
        if (rests) Frames(6);
        Input::AddFingerEvent(0, PointerPhase::Up, place(from + Vector2{-8.05f, 0}));
        Frames(1);
        EXPECT_EQ(tile->State(), rests ? TileState::Bobbing : TileState::Flying);
        Seconds(2);
        EXPECT_EQ(tile->State(), TileState::Bobbing);
        EXPECT_NEAR(tile->GetObject()->Position().x, from.x, 0.5);
    }
}

} // namespace
