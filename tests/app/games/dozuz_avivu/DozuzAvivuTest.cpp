#include "app/curriculum/LessonDataManager.h"
#include "app/games/dozuz_avivu/DozuzAvivuGameManager.h"
#include "app/user/UserManager.h"
#include "engine/base/Random.h"
#include "engine/draw/Camera.h"
#include "engine/scene/Scenes.h"
#include "engine/store/Files.h"
#include "tests/engine/canvas/CanvasPage.h"

#include <fmt/ranges.h>

namespace {

using Kind = DozuzAvivuRewardSO::DozuzAvivuRewardType;

Asset<DozuzAvivuRewardSO> Pack(Kind kind, const std::string& text) {
    auto bucket = std::make_shared<DozuzAvivuBucketSO>();
    bucket->Weight = DozuzAvivuWeightClass::Medium; // counts three times
    bucket->Content = {text};
    auto pack = std::make_shared<DozuzAvivuRewardSO>();
    pack->rewardType = kind;
    pack->Buckets = {bucket};
    return pack;
}

TEST(TraceSetsTest, WhatIsNewestComesMostOften) {
    UnlockCurriculumSo curriculum;
    for (auto& [lesson, letter] : {std::pair(-1, "m"), {2, "s"}, {5, "t"}, {40, "b"}})
        curriculum.AddToNewCurriculum(lesson, Pack(Kind::Letter, letter));
    for (auto& [lesson, word] : {std::pair(30, "sat"), {35, "mat"}, {45, "bat"}})
        curriculum.AddToNewCurriculum(lesson, Pack(Kind::Word, word));
    const auto rules = std::make_shared<DozuzAvivuConfigurationSO>();

    struct Case {
        int lesson;
        const char *letters, *words;
    };
    for (const Case& each : {
             Case{1, "m m m s", ""},               // the first half, with one letter still to come
             {8, "m s s", ""},                     // older letters in that half appear less often
             {32, "m s s t t t b", ""},            // the last lesson with only single letters
             {33, "m s s t t t b", "sat sat sat"}, // the first one with words, too
             {50, "", "sat mat mat bat bat bat"},  // only words
         }) {
        SCOPED_TRACE(each.lesson);
        const TraceSets sets(curriculum, each.lesson, rules);
        EXPECT_EQ(fmt::format("{}", fmt::join(sets.Letters(), " ")), each.letters);
        EXPECT_EQ(fmt::format("{}", fmt::join(sets.Words(), " ")), each.words);
    }
}

TEST(TraceSetsTest, NothingComesTwiceInARowUnlessItIsAlone) {
    Random::Seed(1);
    auto rules = std::make_shared<DozuzAvivuConfigurationSO>();
    UnlockCurriculumSo curriculum;
    curriculum.AddToNewCurriculum(-1, Pack(Kind::Letter, "m"));
    TraceSets alone(curriculum, 1, rules);
    int capitals = 0;
    for (int i = 0; i < 1000; ++i) capitals += alone.ChooseNext() == "M";
    EXPECT_NEAR(capitals, 150, 50); // 15 percent

    curriculum.AddToNewCurriculum(2, Pack(Kind::Letter, "a"));
    rules->capitalLetterChance = 0;
    TraceSets two(curriculum, 10, rules);
    for (int i = 0; i < 20; ++i) EXPECT_NE(two.ChooseNext(), two.ChooseNext());

    curriculum.AddToNewCurriculum(30, Pack(Kind::Word, "MAT"));
    TraceSets oneWord(curriculum, 40, rules);
    std::string before;
    std::set<std::string> drawn;
    for (int i = 0; i < 40; ++i) {
        const std::string next = oneWord.ChooseNext();
        EXPECT_NE(next, std::exchange(before, next));
        drawn.insert(next);
    }
    EXPECT_THAT(drawn, testing::ElementsAre("a", "m", "mat")); // words are never capitalized
}

// The game with the app's real lessons and rules.
class SpaceTest : public EngineTest {
protected:
    SpaceTest() {
        Files::SetDataFolder(folder);
        UseBuiltContent();
        Display::Resize({1334, 750});
        Users().Grownup().children = {std::make_shared<ChildModel>()};
        Scenes::Load("DozuzAvivu");
        Frames(1);
    }
    ~SpaceTest() override { std::filesystem::remove_all(folder); }

    const std::filesystem::path folder = testing::TempDir() + "space";
};

TEST_F(SpaceTest, AtLeastTwoOfThreeLettersHaveBeenTaught) {
    const auto content = LessonDataManager::I()->GetMinigameContent(MinigameType::DozuzAvivu);
    const auto rules = Resources::Load<DozuzAvivuConfigurationSO>("Minigames/Space Trace/Rules");
    for (int lesson = 5; lesson <= rules->onlyWordsAfterLesson; ++lesson) {
        std::set<std::string> taught;
        for (auto& [unlocksAt, reward] : content->All<DozuzAvivuRewardSO>())
            if (unlocksAt < lesson)
                for (auto& bucket : reward->Buckets)
                    taught.insert(bucket->Content.begin(), bucket->Content.end());
        const auto letters = TraceSets(*content, lesson, rules).Letters();
        EXPECT_FALSE(letters.empty()) << "in lesson " << lesson;
        const auto known =
            std::ranges::count_if(letters, [&](auto& letter) { return taught.contains(letter); });
        EXPECT_GE(known * 3, int(letters.size()) * 2) << "in lesson " << lesson;
    }
}

TEST_F(SpaceTest, AWordStaysInViewWhenTheScreenGetsNarrower) {
    const auto game = Scenes::Find<DozuzAvivuGameManager>();
    game->SetupTrace("much");
    Seconds(2);
    Display::Resize({750, 1334});
    Frames(1);
    for (auto& letter : game->Letters())
        EXPECT_TRUE((Rect{0, 0, 1, 1}.Contains(Camera::Main()->WorldToView(letter->GetStartPoint()))));
}

// An L with two strokes, down and to the right. Each is two units long and has three checkpoints.
class TraceCharacterTest : public CanvasPage {
protected:
    TraceCharacterTest() {
        Files::SetDataFolder(folder);
        Write("Light.xml",
              R"(<Animation><layers><Layer><State name="Idle"/><State name="Pulse"/><State name="Drawn on"/>
            <State name="Inactive"/></Layer></layers></Animation>)");
        Write("Checkpoint.xml", R"(<Object><TraceCharacterLineCheckpoint marker="#Light"/>
            <Object name="Light"><Animator animation="Light"/></Object></Object>)");
        Open(R"(<Object>
            <Object name="Ship"><SoundSource/><HelpingHand hand="#Hand"/>
                <TraceCursor craft="#Craft" traceObj="#Craft" flame="#Flame" pilot="#Craft"
                    touchedEffect="#Craft" trail="#Craft"/>
                <Object name="Craft"><SpriteRenderer/><ParticleSystem/><TrailRenderer/></Object>
                <Object name="Flame"/><Object name="Hand"/>
            </Object>
            <Object name="L"><SoundSource/>
                <TraceCharacter effects="#L" tracingLinesContainer="#Strokes" checkpointEffect="#Spark"/>
                <Object name="Spark"><ParticleSystem/></Object>
                <Object name="Strokes">
                    <Object><LineRenderer/><TraceCharacterLine/>
                        <Object template="Checkpoint" position="0 2" rotation="180"/>
                        <Object template="Checkpoint" position="0 1" rotation="180"/>
                        <Object template="Checkpoint" position="0 0" rotation="180"/></Object>
                    <Object><LineRenderer/><TraceCharacterLine/>
                        <Object template="Checkpoint" position="0 0" rotation="-90"/>
                        <Object template="Checkpoint" position="1 0" rotation="-90"/>
                        <Object template="Checkpoint" position="2 0" rotation="-90"/></Object>
                </Object></Object>
        </Object>)");
        ship = Find("Ship")->Get<TraceCursor>();
        letter = Find("L")->Get<TraceCharacter>();
        letter->Initialize({}, ship, Color::White(), false);
        letter->Activate();
        ship->Setup({0, 5}, letter->GetStartPoint());
        Frames(90);
    }
    // Takes a point in the world, on a screen that is 10 units high.
    void Put(PointerPhase phase, Vector2 place, int finger = 0) {
        Input::AddFingerEvent(finger, phase, Vector2{200, 100} + place * 20);
        Frames(1);
    }
    void Draw(std::vector<Vector2> way, int finger = 0) {
        Put(PointerPhase::Down, way[0], finger);
        for (size_t i = 1; i < way.size(); ++i)
            for (float share = 0.1f; share < 1.05f; share += 0.1f)
                Put(PointerPhase::Move, Lerp(way[i - 1], way[i], share), finger);
    }
    bool IsFirstStrokeDone() const { return letter->GetStartPoint() == Vector2(); }

    Ref<TraceCursor> ship;
    Ref<TraceCharacter> letter;
};

TEST_F(TraceCharacterTest, OneFingerDrawsBesideARestingPalm) {
    Put(PointerPhase::Down, {5, -3}, 1);
    Draw({{0.2f, 2}, {0.3f, 1}, {-0.2f, -0.2f}, {1, 0.3f}}, 2); // around the corner without lifting
    EXPECT_TRUE(IsFirstStrokeDone());
    EXPECT_NEAR(ship->Position().x, 1, 0.2f);
    EXPECT_FALSE(letter->IsLetterComplete());
}

TEST_F(TraceCharacterTest, TheFingerThatDrawsKeepsTheShip) {
    Draw({{0, 2}, {0, 1.5f}}, 1);
    Put(PointerPhase::Down, ship->Position(), 2); // this finger stays there
    for (float y = 1.5f; y > -0.1f; y -= 0.1f) Put(PointerPhase::Move, {0, y}, 1);
    EXPECT_TRUE(IsFirstStrokeDone());
}

TEST_F(TraceCharacterTest, AFingerThatLeavesTheWayBeginsAgainAtTheLastCheckpoint) {
    const Vector2 last{0, 1};
    for (Vector2 astray : {Vector2{2, 0.8f}, {0, 2.4f}}) { // off to the side, then backwards
        Draw({ship->Position(), {0, 0.8f}, astray});
        EXPECT_EQ(ship->Position(), last);
        Put(PointerPhase::Up, astray);
    }
    Draw({last, {0, -0.1f}});
    EXPECT_TRUE(IsFirstStrokeDone());
}

TEST_F(TraceCharacterTest, AHandShowsTheWayWhenTheShipIsTapped) {
    for (int tap = 0; tap < 10; ++tap) {
        Put(PointerPhase::Down, {0, 2});
        Put(PointerPhase::Up, {0, 2});
        Seconds(0.4);
    }
    EXPECT_TRUE(Find("Hand")->IsActive());
    Draw({{0, 2}, {0, 1.5f}});
    EXPECT_FALSE(Find("Hand")->IsActive());
}

TEST_F(TraceCharacterTest, ATouchThatTheSystemTakesAwayDrawsNoMore) {
    Draw({{0, 2}, {0, 1.5f}});
    Put(PointerPhase::Cancel, {0, 1.5f});
    Put(PointerPhase::Move, {0, 0});
    EXPECT_NEAR(ship->Position().y, 1.5f, 0.1f);
}

} // namespace
