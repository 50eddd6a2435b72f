#include "app/games/vavoro_vazur/CloudCharacter.h"
#include "app/games/vavoro_vazur/LetterCharacter.h"
#include "app/games/vavoro_vazur/StickerLetter.h"
#include "app/games/vavoro_vazur/VavoroVazursGameManager.h"
#include "app/games/vavoro_vazur/WordCharacter.h"
#include "app/media/WordVoice.h"
#include "app/user/UserManager.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Picture.h"
#include "engine/input/Input.h"
#include "engine/motion/Animator.h"
#include "engine/physics/Collider.h"
#include "engine/scene/Scenes.h"
#include "engine/sound/Mixer.h"
#include "engine/sound/SoundSource.h"
#include "engine/store/Files.h"
#include "tests/engine/EngineTest.h"

#include <tuple>

using testing::TempDir;
using GameState = VavoroVazursGameState;
using CloudState = CloudCharacter::CloudCharacterState;

namespace {

// The real game on a phone, with a child who has never played it.
class ValleyTest : public EngineTest {
protected:
    ValleyTest() {
        Files::SetDataFolder(folder);
        UseBuiltContent();
        Display::Resize({1334, 750});
        auto child = std::make_shared<ChildModel>();
        child->childsId = "mila";
        Users().Grownup().children = {child};
    }
    void TearDown() override {
        EngineTest::TearDown();
        std::filesystem::remove_all(folder);
    }

    void Open(int plays = 0) {
        Users().CurrentChild()->vavoroVazurPlays = plays;
        Scenes::Load("VavoroVazur");
        Seconds(3);
        ASSERT_TRUE(Game());
    }
    static Ref<VavoroVazursGameManager> Game() { return VavoroVazursGameManager::I(); }
    static Ref<CloudCharacter> Cloud() { return Scenes::Find<CloudCharacter>(); }
    static std::vector<Ref<LetterCharacter>> Letters() { return Scenes::FindAll<LetterCharacter>(); }
    static Vector2 OnScreen(Vector2 world) { return Camera::Main()->WorldToScreen(world); }
    static Vector2 Sun() { return OnScreen(Scenes::FindObject("Sun")->Position().Flat()); }
    static float ViewX() { return Camera::Main()->GetObject()->Position().x; }

    void Finger(PointerPhase phase, Vector2 place, int finger = 0) {
        Input::AddFingerEvent(finger, phase, place);
        Frames(1);
    }
    void Drag(Vector2 from, Vector2 to, int frames) {
        Finger(PointerPhase::Down, from);
        for (int i = 1; i <= frames; ++i)
            Finger(PointerPhase::Move, Lerp(from, to, float(i) / float(frames)));
        Finger(PointerPhase::Up, to);
        Finger(PointerPhase::Gone, to);
    }
    void Feed(const Ref<LetterCharacter>& letter) {
        Drag(OnScreen(letter->Middle()), OnScreen(Cloud()->GetObject()->Position().Flat()), 40);
    }

    const std::filesystem::path folder = TempDir() + "valley";
};

TEST_F(ValleyTest, TheFirstLetterNeverGetsLost) {
    Open();
    EXPECT_EQ(Game()->GameState(), GameState::Tutorial);
    // Letters flung past the cloud and over the nearer edge of the screen, high and low.
    for (float y : {240.f, 700.f, 10.f, 740.f, 400.f, 240.f, 10.f}) {
        ASSERT_EQ(Letters().size(), 1u);
        const auto letter = Letters().front();
        const Vector2 from = OnScreen(letter->Middle()), to{from.x < 667 ? 5.f : 1330.f, y};
        Drag(from, to, 4);
        Seconds(5);
        const Vector2 place = OnScreen(letter->Middle());
        EXPECT_TRUE(letter->IsStanding()) << "after " << to.x << ' ' << to.y;
        EXPECT_TRUE((Rect{40, 100, 1254, 400}.Contains(place))) << place.x << ' ' << place.y;
    }
}

TEST_F(ValleyTest, ACarriedLetterStaysUnderTheFinger) {
    Open();
    const auto letter = Letters().front();
    const Vector2 from = OnScreen(letter->Middle());
    Finger(PointerPhase::Down, from);
    for (float way = 0; way <= 100; way += 10) Finger(PointerPhase::Move, from + Vector2{way, 0});
    EXPECT_NEAR(OnScreen(letter->Middle()).x, from.x + 100, 5);
}

TEST_F(ValleyTest, ALetterThatIsCaughtInTheAirFallsSilentOnceItIsLetGo) {
    Open();
    const auto letter = Letters().front();
    const Vector2 from = OnScreen(letter->Middle());
    Drag(from, from + Vector2{0, 40}, 8);
    Frames(10);
    ASSERT_FALSE(letter->IsStanding());
    const Vector2 inTheAir = OnScreen(letter->Middle());
    Drag(inTheAir, inTheAir + Vector2{60, 0}, 8);
    Seconds(4);
    ASSERT_TRUE(letter->IsStanding());
    for (int i = 0; i < 20; ++i) {
        EXPECT_FALSE(letter->GetObject()->Get<SoundSource>()->IsPlaying());
        Seconds(0.1);
    }
}

TEST_F(ValleyTest, TheCloudLeansOverToALetterThatIsHeldBelowIt) {
    Open();
    const Vector2 from = OnScreen(Letters().front()->Middle());
    Finger(PointerPhase::Down, from);
    for (float way = 0; way < 1; way += 0.1f) Finger(PointerPhase::Move, from + Vector2{150, 40} * way);
    const auto away = [] {
        return std::abs(Cloud()->GetObject()->Position().x - Letters().front()->Middle().x);
    };
    EXPECT_GT(away(), 2); // far enough away for the child to see it coming
    Seconds(1.5);
    EXPECT_EQ(Cloud()->GetState(), CloudState::Idling);
    EXPECT_LT(away(), 0.5f);
}

TEST_F(ValleyTest, TheFirstLetterLeadsNobodyOutOfTheValley) {
    Open();
    Vector2 finger = OnScreen(Letters().front()->Middle());
    Finger(PointerPhase::Down, finger);
    for (Vector2 goal : {Vector2{667, 300}, {1240, 300}}) // the cloud follows
        while (finger != goal) Finger(PointerPhase::Move, finger = MoveTowards(finger, goal, 10));
    Seconds(40);
    EXPECT_GT(Cloud()->GetObject()->Position().x, 10);
    EXPECT_NEAR(ViewX(), 0, 0.1f);
}

TEST_F(ValleyTest, AnEatenLetterBecomesASticker) {
    Open();
    Feed(Letters().front());
    EXPECT_EQ(Game()->GameState(), GameState::Takeover);
    Seconds(15); // the cloud eventually bursts on its own
    EXPECT_EQ(Game()->GameState(), GameState::Normal);
    EXPECT_EQ(Users().CurrentChild()->vavoroVazurPlays, 1);
    const auto stickers = Scenes::FindAll<StickerLetter>();
    EXPECT_EQ(std::ranges::count_if(stickers, [](auto& sticker) { return sticker->IsOccupied(); }), 1);
    EXPECT_TRUE(stickers.front()->IsOccupied());
}

TEST_F(ValleyTest, TheMusicIsAsBeforeIfSomebodyLeavesWhileTheCloudEats) {
    const float before = Mixer::Level("musicVolume");
    Open();
    Feed(Letters().front());
    EXPECT_LT(Mixer::Level("musicVolume"), before);
    Scenes::Load("DozuzAvivu");
    Seconds(1);
    EXPECT_EQ(Mixer::Level("musicVolume"), before);
}

TEST_F(ValleyTest, ThereAreNeverMoreThanFiveLettersAndNoTwoAlike) {
    Open(1);
    size_t most = 0;
    for (int second = 0; second < 60; ++second) {
        Seconds(1);
        std::set<int> alphabet;
        for (auto& letter : Letters()) alphabet.insert(letter->GetLetterAlphabetIndex());
        EXPECT_EQ(alphabet.size(), Letters().size());
        most = std::max(most, Letters().size());
    }
    EXPECT_EQ(most, 5u);
}

// No matter what moves it: fingers, a letter carried to the side, or other code.
TEST_F(ValleyTest, TheViewNeverJumps) {
    Open(1);
    float last = ViewX(), fastest = 0;
    const auto watch = [&](int frames) {
        for (; frames > 0; --frames) {
            Frames(1);
            fastest = std::max(fastest, std::abs(ViewX() - std::exchange(last, ViewX())));
        }
    };
    for (float to : {300.f, 900.f, 200.f}) {
        for (auto [phase, x] : {std::pair(PointerPhase::Down, 667.f),
                                {PointerPhase::Move, (667 + to) / 2},
                                {PointerPhase::Move, to},
                                {PointerPhase::Up, to},
                                {PointerPhase::Gone, to}}) {
            Input::AddFingerEvent(0, phase, {x, 690});
            watch(3);
        }
        watch(60);
    }
    // A second finger takes over from the first.
    for (auto [finger, phase, x] : {std::tuple(0, PointerPhase::Down, 300.f),
                                    {0, PointerPhase::Move, 330.f},
                                    {1, PointerPhase::Down, 1200.f},
                                    {0, PointerPhase::Up, 330.f},
                                    {0, PointerPhase::Gone, 330.f},
                                    {1, PointerPhase::Move, 1190.f},
                                    {1, PointerPhase::Up, 1190.f},
                                    {1, PointerPhase::Gone, 1190.f}}) {
        const float before = ViewX();
        Input::AddFingerEvent(finger, phase, {x, 690});
        watch(10);
        EXPECT_LT(std::abs(ViewX() - before), 3);
    }
    EXPECT_GT(std::abs(ViewX()), 3);
    EXPECT_LT(fastest, 2.5f) << "units in a frame";

    const float before = ViewX();
    Camera::Main()->GetObject()->SetPosition({before - 6, 0, -10});
    Seconds(1);
    EXPECT_NEAR(ViewX(), before - 6, 1);
}

TEST_F(ValleyTest, OnlyTheFingerThatTookALetterMovesIt) {
    Open();
    const auto letter = Letters().front();
    const Vector2 start = OnScreen(letter->Middle()), aside = start + Vector2{-100, 60};
    Finger(PointerPhase::Down, start, 1);
    Finger(PointerPhase::Move, aside, 1);
    Finger(PointerPhase::Move, aside, 1);
    const Vector2 held = letter->Middle();
    Finger(PointerPhase::Down, aside, 2);
    Finger(PointerPhase::Move, aside + Vector2{300, 0}, 2);
    Finger(PointerPhase::Cancel, aside, 2);
    EXPECT_LT((letter->Middle() - held).Length(), 0.1f);
    EXPECT_EQ(letter->GetState(), LetterCharacter::LetterCharacterState::Dragging);
    Finger(PointerPhase::Cancel, aside, 1);
    EXPECT_EQ(letter->GetState(), LetterCharacter::LetterCharacterState::Falling);
}

TEST_F(ValleyTest, ASecondFingerTakesOnlyTheLetterThatIsCarried) {
    for (double rate : {30, 60, 144}) {
        SCOPED_TRACE(rate);
        Clock::SetSteppedRate(rate);
        Open();
        Game()->SpawnLetterCharacter();
        const auto letters = Letters();
        const auto carried =
            *std::ranges::find_if(letters, [](auto& letter) { return letter->IsStanding(); });
        const Vector2 place = OnScreen(carried->Middle());
        Finger(PointerPhase::Down, place);
        Finger(PointerPhase::Move, place + Vector2{0, 50});
        ASSERT_GT(letters.size(), 1u);
        for (auto& letter : letters) {
            const DragHandler& handler = *letter;
            EXPECT_EQ(handler.TakesDrag({}), letter == carried) << char(letter->GetAsciiCode());
        }
        // A letter still held while the cloud eats another would keep saying its sound during the new word.
        (letters[0] == carried ? letters[1] : letters[0])->GetObject()->Send("CharacterGonnaBeEatenMsg");
        EXPECT_EQ(carried->GetState(), LetterCharacter::LetterCharacterState::Falling);
        Finger(PointerPhase::Cancel, place);
    }
}

TEST_F(ValleyTest, TheSunGoesOnlyWhenALetterIsLetGoBeforeIt) {
    Open(1);
    const Vector2 place = Sun();
    const auto letters = Letters();
    const auto standing = std::ranges::find_if(letters, [](auto& letter) { return letter->IsStanding(); });
    Vector2 finger = OnScreen((*standing)->Middle());
    Finger(PointerPhase::Down, finger);
    for (Vector2 goal : {Vector2{place.x, 150}, place}) // beyond the cloud's reach
        while (finger != goal) Finger(PointerPhase::Move, finger = MoveTowards(finger, goal, 20));
    Seconds(3);
    EXPECT_LT((Sun() - place).Length(), 20);
    Finger(PointerPhase::Up, finger);
    Seconds(2);
    EXPECT_GT((Sun() - place).Length(), 200);
}

TEST_F(ValleyTest, TheSunHearsTheLastFingerOfAHandThatTaps) {
    Clock::SetSteppedRate(20);
    Open(1);
    const Vector2 place = Sun();
    for (const auto phase : {PointerPhase::Down, PointerPhase::Up}) {
        for (int finger = 0; finger < 4; ++finger)
            Input::AddFingerEvent(finger, phase, finger < 3 ? Vector2{10, 740} : place);
        Frames(1);
    }
    Seconds(2);
    EXPECT_GT((Sun() - place).Length(), 200);
}

TEST_F(ValleyTest, WhatStandsAtTheEdgeOfATabletResponds) {
    Display::Resize({1024, 768});
    Open(1);
    const auto cat = Scenes::FindObject("Cat");
    Finger(PointerPhase::Down, {1015, OnScreen(cat->Position().Flat() + Vector2{0, 1}).y});
    EXPECT_TRUE(cat->Get<SoundSource>()->IsPlaying());
}

TEST_F(ValleyTest, AStickerComesOutOfTheBookAndGoesBack) {
    Open(1);
    const auto places = Scenes::FindAll<StickerLetter>();
    const auto word =
        Resources::Load<ObjectTemplate>("Minigames/Hungry Cloud/Word")->Instantiate()->Get<WordCharacter>();
    word->SetupAfterSpawn("sun", 's', Game()->GetObject(), places.front()->GetObject());
    word->ShowAsSticker(places.back()->GetObject());
    const auto isAt = [&](auto& place) {
        return (word->GetObject()->Position() - place->GetObject()->Position()).Flat().Length() < 0.1f;
    };
    Seconds(2);
    EXPECT_TRUE(isAt(places.back()));
    Seconds(6);
    EXPECT_TRUE(isAt(places.front()));
    EXPECT_FALSE(word->GetObject()->IsActive());
}

TEST_F(ValleyTest, ALetterOnTheMapGreetsWhoeverPasses) {
    Open(1);
    const auto letter = Resources::Load<ObjectTemplate>("Minigames/Hungry Cloud/Letter")
                            ->Instantiate()
                            ->Get<LetterCharacter>();
    letter->SetupAfterSpawnToDisplayOnMap('m', Game()->GetObject());
    letter->GetObject()->SetPosition({0, 30});
    const auto look = letter->GetObject()->GetBelow<Animator>();
    Seconds(10);
    EXPECT_EQ(letter->GetObject()->Position(), Vector3(0, 30));
    EXPECT_TRUE(look->IsIn("idle"));
    const auto guest = Object::New("Guest");
    guest->Add<CircleCollider>()->isTrigger = true;
    guest->SetPosition({0, 32});
    Seconds(0.2);
    EXPECT_TRUE(look->IsIn("reach"));
}

TEST_F(ValleyTest, EachLetterHasWordsThatCanBeSeenAndHeard) {
    std::string letters;
    for (auto& data : Resources::Load<LetterTable>("Minigames/Hungry Cloud/Letters")->letters) {
        letters += data.letter;
        EXPECT_FALSE(data.words.empty()) << data.letter;
        for (auto& word : data.words) {
            EXPECT_TRUE(word.starts_with(data.letter)) << word;
            EXPECT_TRUE(Resources::Load<Picture>("Lessons/Pictures/" + word)) << word;
            EXPECT_TRUE(FindWordVoice(word)) << word;
        }
    }
    EXPECT_EQ(letters, "abcdefghijklmnopqrstuvwxyz");
}

} // namespace
