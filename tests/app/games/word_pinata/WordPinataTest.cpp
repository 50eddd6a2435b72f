#include "app/games/word_pinata/AnswerHitCandyPiece.h"
#include "app/games/word_pinata/WordPinataManager.h"
#include "app/user/UserManager.h"
#include "engine/assets/Resources.h"
#include "engine/input/Input.h"
#include "engine/physics/Collider.h"
#include "engine/scene/Scenes.h"
#include "engine/store/Files.h"
#include "tests/engine/EngineTest.h"

#include <set>

using testing::AllOf, testing::Ge, testing::IsEmpty, testing::Le;

namespace {

// The real game, just before the first word is spoken.
class WordPinataTest : public EngineTest {
protected:
    WordPinataTest() {
        Files::SetDataFolder(folder);
        UseBuiltContent();
        Display::Open("Piñata", Window::Kind::Headless, {1024, 768});
        Scenes::Load("WordPinatas");
        Seconds(2.5);
        game = Scenes::Find<WordPinataManager>();
    }
    void TearDown() override {
        std::erase_if(log, [](auto& text) { return text.starts_with("The device vibrates"); });
        EXPECT_THAT(log, IsEmpty());
        EngineTest::TearDown();
        Display::Close();
        std::filesystem::remove_all(folder);
    }

    template <class T> static Ref<T> Find() { return Scenes::Find<T>(); }
    static std::vector<Ref<WordRenderer>> Cards() { return Scenes::FindAll<WordRenderer>(); }
    static size_t CandyInJar() { return Scenes::FindObject("Candies")->ChildCount(); }

    void Tap(Vector2 place, int finger = 0) {
        for (PointerPhase phase : {PointerPhase::Down, PointerPhase::Up, PointerPhase::Gone})
            Input::AddFingerEvent(finger, phase, Camera::Main()->WorldToScreen(place));
        Frames(1);
    }
    void Tap(const Component& component, int finger = 0) {
        Tap(component.GetObject()->Position().Flat(), finger);
    }
    bool IsRight(const Ref<WordRenderer>& card) const { return card->GetWord() == game->CorrectWord(); }
    // Waits until a word has risen and isn't covered by another.
    Ref<WordRenderer> WaitForWord(bool isRight) {
        for (int frame = 0; frame < 6000; ++frame, Frames(1))
            for (auto& card : Cards()) {
                const Vector2 place = card->GetObject()->Position().Flat();
                const auto isThere = [&](auto& other) { return other->IsAt(place); };
                if (card->CanBeTapped() && IsRight(card) == isRight &&
                    std::ranges::count_if(Cards(), isThere) == 1 &&
                    card->GetObject()->Get<Body>()->velocity.y < 5)
                    return card;
            }
        ADD_FAILURE() << "no such word comes";
        return {};
    }
    void EarnPinata() {
        while (game->Points() < WordPinataManager::TotalPointsToWin) Tap(*WaitForWord(true));
        for (int frame = 0; frame < 600 && !Find<Pinata>()->CanBeHit(); ++frame) Frames(1);
        Seconds(3); // until the camera has moved
    }

    const std::filesystem::path folder = testing::TempDir() + "word_pinata";
    Ref<WordPinataManager> game;
};

TEST_F(WordPinataTest, NoWordIsWrongThatSoundsLikeTheRightOne) {
    Users().CurrentChild()->SetCurrentLessonIndex(125); // early lessons have no words that sound alike
    Scenes::Load("WordPinatas");
    Frames(2);
    const auto words = Find<WordListManager>();
    const auto alike = Resources::Load<SoundAlikesSO>("Minigames/Sound Alikes");
    std::string last;
    words->AddMissedWord("to");
    for (int round = 0; round < 300; ++round) {
        const auto all = words->GetWordsForLaunch(5);
        ASSERT_EQ(all.size(), 5u);
        EXPECT_TRUE(all[0].isCorrect && all[0].voxClip) << all[0].word;
        EXPECT_NE(all[0].word, last);
        std::set<std::string> different{all[0].word, last};
        last = all[0].word;
        for (size_t i = 1; i < all.size(); ++i) {
            EXPECT_TRUE(different.insert(all[i].word).second) << all[i].word;
            EXPECT_FALSE(alike->AreAlike(last, all[i].word)) << last << " " << all[i].word;
        }
    }
}

// On a phone, a point is 1/414 of the screen's height; on a tablet, 1/896 of its width.
TEST_F(WordPinataTest, WordsAreHighestInsideTheViewAndLargeEnoughForFingers) {
    for (auto [size, pixelsPerPoint] : {std::pair(Vector2{1024, 768}, 1024 / 896.f),
                                        {{1334, 750}, 750 / 414.f},
                                        {{2340, 1080}, 1080 / 414.f}}) {
        Display::Resize(size);
        Frames(2);
        const auto camera = Camera::Main();
        const float smallest = 48 * pixelsPerPoint * 2 * camera->halfHeight / size.y;
        const auto launcher = Find<WordLauncher>();
        float highest = -camera->halfHeight;
        for (int launch = 0; launch < 10; ++launch) {
            launcher->StartNextLaunches({{"popcorn", true}, {"rabbit"}, {"am"}, {"the"}, {"Sam"}}, false);
            for (Frames(30); !Cards().empty(); Frames(1))
                for (auto& card : Cards()) {
                    highest = std::max(highest, Renderer::BoundsBelow(*card->GetObject()).Bottom());
                    const Vector2 target = card->GetObject()->Get<BoxCollider>()->size;
                    EXPECT_GE(std::min(target.x, target.y), smallest) << card->GetWord();
                }
        }
        EXPECT_THAT(highest, AllOf(Le(camera->halfHeight), Ge(camera->halfHeight * 0.6f))) << size.x;
    }
}

TEST_F(WordPinataTest, WordsThatNobodyTapsComeAgainAndTheEarlierOnesCountNoMore) {
    const auto first = WaitForWord(true);
    const std::string word = first->GetWord();
    Find<WordLauncher>()->StartNextLaunches({{word, true}}, false);
    EXPECT_FALSE(first->CanBeTapped());
    const double since = Clock::Time();
    EXPECT_EQ(WaitForWord(true)->GetWord(), word);
    EXPECT_LT(Clock::Time(), since + 6.5);
}

TEST_F(WordPinataTest, ThePinataIsOutOfSightWhileWordsFly) {
    WaitForWord(true);
    for (Vector2 size : {Vector2{1334, 750}, {750, 1334}}) {
        Display::Resize(size);
        Frames(2);
        const Rect pinata = Renderer::BoundsBelow(*Find<Pinata>()->GetObject());
        EXPECT_GT(pinata.y, Camera::Main()->halfHeight) << size.x;
    }
}

TEST_F(WordPinataTest, EveryFingerCountsAndEachRoundOnce) {
    const auto first = WaitForWord(true);
    Input::AddFingerEvent(0, PointerPhase::Down, {10, 10}); // a resting palm
    Tap(*first, 1);
    EXPECT_EQ(game->Points(), 1);
    EXPECT_EQ(game->CorrectWord(), "");

    const auto second = WaitForWord(true), wrong = WaitForWord(false);
    const Vector2 place = wrong->GetObject()->Position().Flat();
    Tap(*second, 2);
    Tap(place, 1); // doesn't count until the next words fly
    EXPECT_EQ(game->Points(), 2);
    Seconds(5);
    EXPECT_EQ(CandyInJar(), 30u);
}

TEST_F(WordPinataTest, TheThirdWrongWordCostsAPoint) {
    Tap(*WaitForWord(true));
    for (int cost : {0, 0, 1, 0}) {
        Seconds(4);
        const int points = game->Points();
        const size_t candy = CandyInJar();
        Tap(*WaitForWord(false));
        EXPECT_EQ(game->Points(), points - cost);
        EXPECT_EQ(CandyInJar(), candy - 5);
        for (auto& card : Cards()) EXPECT_FALSE(card->CanBeTapped());
        Tap(*WaitForWord(true));
    }
}

TEST_F(WordPinataTest, TheFifteenthHitBreaksItAndTheNextGameStartsAfresh) {
    EarnPinata();
    const auto pinata = Find<Pinata>();
    for (int hit = 1; hit <= 15; ++hit) {
        EXPECT_TRUE(pinata->CanBeHit()) << hit;
        Tap(*pinata);
        Tap(*pinata, 1); // too soon to count as another hit
        Seconds(0.2);
    }
    EXPECT_FALSE(pinata->CanBeHit());
    for (int frame = 0; frame < 600 && !Scenes::FindObject("Play Again"); ++frame) Frames(1);
    game->PlayAgain();
    Seconds(3);
    EXPECT_EQ(game->Points(), 0);
    EXPECT_EQ(CandyInJar(), 0u);
    EXPECT_FALSE(Find<AnswerHitCandyPiece>());
    EXPECT_FALSE(Scenes::FindObject("Play Again"));
    EarnPinata();
    EXPECT_TRUE(pinata->CanBeHit());
    EXPECT_TRUE(pinata->GetObject()->Find("Candy")->IsActive());
}

} // namespace
