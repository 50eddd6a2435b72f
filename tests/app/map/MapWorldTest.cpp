#include "app/map/DancingNameManager.h"
#include "app/map/MapCameraManager.h"
#include "app/map/MapInputManager.h"
#include "app/map/PathManager.h"
#include "app/map/RewardsGiftboxManager.h"
#include "app/map/TappableAnimatedObject.h"
#include "engine/physics/Collider.h"
#include "engine/sound/SoundSource.h"
#include "tests/engine/ContentTest.h"

#include <fmt/core.h>

using testing::ElementsAre;
using testing::FloatNear;

namespace {

class MapWorldTest : public ContentTest {
protected:
    Ref<Object> Build(const std::string& text) {
        const std::string name = fmt::format("part {}", ++parts);
        Write(name + ".xml", text);
        return Resources::Load<ObjectTemplate>(name)->Instantiate();
    }
    // Builds a camera, along with other objects that refer to it as "#Rig".
    Ref<MapCameraManager> BuildCamera(const std::string& others = "") {
        world = Build("<Object><Object name='Rig'>"
                      "<MapCameraManager><cameras><Camera>#Eye</Camera></cameras></MapCameraManager>"
                      "<Object name='Eye'><Camera/></Object></Object>" +
                      others + "</Object>");
        return world->Find("Rig")->Get<MapCameraManager>();
    }
    Ref<MapCameraManager> BuildCameraWithInput() {
        return BuildCamera("<Object name='Input'><MapInputManager cameraManager='#Rig'/></Object>");
    }
    Ref<Object> world;
    int parts = 0;
};

// A path of four straight pieces, each going up ten units.
class PathTest : public MapWorldTest {
protected:
    PathTest() {
        std::string pieces, names;
        for (int i = 0; i < 4; ++i) {
            pieces += fmt::format("<Object name='P{}' position='0 {}'><SplineRenderer/>"
                                  "<PathNodeSingle pathShape='#P{}'/></Object>",
                                  i, 10 * i, i);
            names += fmt::format("<Node>#P{}</Node>", i);
        }
        auto all = Build("<Object><PathManager animationNode='#Head'><pathNodes>" + names +
                         "</pathNodes></PathManager><Object name='Head'><SplineRenderer/><PathNodeAnimated "
                         "pathShape='#Head' pathEndPoint='#End'/><Object name='End'><SpriteRenderer/>"
                         "</Object></Object>" +
                         pieces + "</Object>");
        path = all->Get<PathManager>();
        head = all->Find("Head");
        for (auto& node : path->pathNodes)
            for (float y : {0, 5, 10})
                node->GetSplineAtProgress(0).Spline->spline.Add(
                    {.position = {0, y}, .left = {0, -1}, .right = {0, 1}});
    }
    std::string Shown() const {
        std::string shown;
        for (auto& node : path->pathNodes) shown += node->GetObject()->IsActiveSelf() ? '#' : '.';
        return shown;
    }
    float HeadTop() const { return head->Get<PathNodeAnimated>()->GetWorldPositionAtProgress(1).y; }

    Ref<PathManager> path;
    Ref<Object> head;
};

TEST_F(PathTest, StonesAreWhereThePiecesMeet) {
    for (auto [index, y] : {std::pair(0.f, 0.f), {1.f, 10.f}, {3.f, 30.f}, {2.5f, 25.f}, {9.f, 40.f}})
        EXPECT_THAT(path->GetPositionAtPseudoIndex(index).y, FloatNear(y, 0.01f)) << index;
}

TEST_F(PathTest, TheLineGrowsThroughItsHead) {
    path->DrawLineUpTo(2.5f);
    EXPECT_EQ(Shown(), "##..");
    EXPECT_THAT(HeadTop(), FloatNear(25, 0.05f));
    path->DrawLineUpTo(0);
    EXPECT_EQ(Shown(), "....");

    path->DrawLineUpTo(1);
    Routine growing = path->AnimateLineTo(3, 1, std::nullopt);
    growing.Start();
    Seconds(0.75);
    EXPECT_EQ(Shown(), "##..");
    EXPECT_THAT(HeadTop(), FloatNear(25, 0.5f));
    Seconds(0.5);
    EXPECT_TRUE(growing.IsOver());
    EXPECT_EQ(path->LineProgress(), 3);
    EXPECT_EQ(Shown(), "###.");
    EXPECT_FALSE(head->Find("End")->IsActiveSelf());
}

TEST_F(MapWorldTest, TheCameraShowsTheMapsWidthOnEveryScreen) {
    auto camera = BuildCamera();
    struct Case {
        Vector2 screen;
        float width, height;
    };
    for (auto [screen, width, height] : {Case{{2048, 1536}, 29, 21.75f}, Case{{1334, 750}, 29, 16.3f}}) {
        Display::Resize(screen);
        Frames(2);
        EXPECT_THAT(2 * camera->MaxX(), FloatNear(width, 0.01f));
        EXPECT_THAT(2 * camera->MaxY(), FloatNear(height, 0.01f));
    }
}

TEST_F(MapWorldTest, AScreenThatChangesStillShowsTheChildsStone) {
    Display::Resize({750, 1334});
    auto camera = BuildCamera();
    auto sees = [&](float y) { return std::abs(camera->Height() - y) < camera->MaxY(); };
    camera->SetMaxY(200);
    Frames(2);
    camera->CenterOnPosition(3); // near the bottom, on a tall screen
    camera->BounceCamera();
    Seconds(1);
    for (Vector2 screen : {Vector2{1334, 750}, {1536, 2048}, {2048, 1536}}) {
        Display::Resize(screen);
        Frames(2);
        EXPECT_TRUE(sees(3)) << screen.x;
    }
    camera->SetHeight(100); // the user scrolls away
    Display::Resize({750, 1334});
    Frames(2);
    EXPECT_EQ(camera->Height(), 100);
}

TEST_F(MapWorldTest, WhereTheCameraIsSentItStays) {
    auto camera = BuildCamera();
    camera->SetMaxY(200);
    camera->CenterOnPosition(50);
    camera->BounceCamera(); // as when the tab is tapped
    Frames(3);
    camera->CenterOnPosition(100); // a sync has moved the child forward
    const float height = camera->Height();
    Seconds(1);
    EXPECT_EQ(camera->Height(), height);
}

TEST_F(MapWorldTest, BeyondItsEdgeTheCameraResistsAndSpringsBack) {
    auto camera = BuildCamera();
    camera->SetMaxY(60);
    const float top = camera->ClampY(1000, true);
    auto height = [&] { return camera->GetObject()->localPosition.y; };
    camera->CenterOnPosition(1000);
    camera->StartDragging();
    camera->DragCamera(2.5f); // no resistance at the edge itself
    EXPECT_THAT(height(), FloatNear(top + 2.5f, 0.01f));
    camera->DragCamera(1);
    EXPECT_THAT(height(), FloatNear(top + 3, 0.01f));
    camera->DragCamera(100);
    EXPECT_LE(height(), top + 5);
    camera->DragCamera(0);
    camera->StopDragging();
    Seconds(3);
    EXPECT_THAT(height(), FloatNear(top, 0.05f));
}

TEST_F(MapWorldTest, GiftsAreSeenWithBothStones) {
    auto camera = BuildCamera(); // shows 10.875 units to each side
    struct Case {
        std::vector<float> gifts;
        float height;
    };
    for (auto& [gifts, height] :
         {Case{{}, 32}, Case{{31}, 31.75f}, Case{{100}, 39.875f}, Case{{-50}, 22.125f}})
        EXPECT_THAT(camera->GetBestRewardsCameraPosition(30, 32, gifts), FloatNear(height, 0.01f));
}

struct Bell : MapInputReceiver {
    void TapDown(Vector3) override { heard += "down "; }
    void TapUp(Vector3) override { heard += "up "; }
    void ReleaseHold() override { heard += "release "; }
    std::string heard;
};

// Fingers on a tall map, with a bell in the center of the screen.
class MapFingersTest : public MapWorldTest {
protected:
    MapFingersTest() {
        camera->SetMaxY(200);
        camera->CenterOnPosition(100);
        auto place = Object::New("Bell", world);
        place->SetPosition({0, 100, 0});
        place->Add<CircleCollider>()->radius = 3;
        bell = place->Add<Bell>();
        Frames(2);
    }
    void Put(PointerPhase phase, Vector2 place, int finger) {
        Input::AddFingerEvent(finger, phase, place);
        Frames(1);
    }
    void Draw(Vector2 from, float way, int finger = 1) {
        Put(PointerPhase::Down, from, finger);
        for (int step = 1; step <= 10; ++step)
            Put(PointerPhase::Move, from - Vector2{0, way * float(step) / 10}, finger);
    }

    static constexpr float unit = 1024 / 29.f; // in pixels
    const Vector2 middle{512, 384}, beside{900, 600};
    const Ref<MapCameraManager> camera = BuildCameraWithInput();
    const Ref<MapInputManager> input = world->Find("Input")->Get<MapInputManager>();
    Ref<Bell> bell;
};

TEST_F(MapFingersTest, AFingerTapsOrScrolls) {
    struct Case {
        const char* what;
        std::function<void()> before, meanwhile;
        float way; // how far the finger moves, in units
        std::string heard;
        bool scrolls;
    };
    auto none = [] {};
    for (auto& [what, before, meanwhile, way, heard, scrolls] : {
             Case{"a tap that slips by less than half a unit", none, none, 0.45f, "down up ", false},
             Case{"a tap on a map that drops in", [&] { camera->BounceCamera(); }, none, 0, "down up ",
                  false},
             Case{"a drag", none, none, 3, "down release ", true},
             Case{"a drag while nothing scrolls", [&] { input->DisableScrolling(); }, none, 3,
                  "down release ", false},
             Case{"a tap while only gifts answer", [&] { input->SetLayerToRewards(); }, none, 0, "", false},
             Case{"a tap that a page interrupts", none, [&] { input->DropAllTouches(); }, 0, "down release ",
                  false},
             Case{"a drag that is switched off", none, [&] { input->DisableInput(); }, 3, "down release ",
                  false},
             Case{"and afterwards a tap", none, none, 0, "down up ", false},
         }) {
        input->EnableInput();
        input->EnableScrolling();
        input->SetLayerToDefault();
        camera->CenterOnPosition(100);
        bell->heard.clear();
        before();
        Vector2 finger = middle;
        Put(PointerPhase::Down, finger, 0);
        meanwhile();
        for (int step = 0; step < 6; ++step) {
            finger.y -= way * unit / 6;
            Put(PointerPhase::Move, finger, 0);
        }
        const bool hasScrolled = camera->Height() > 101;
        Put(PointerPhase::Up, finger, 0);
        EXPECT_EQ(bell->heard, heard) << what;
        EXPECT_EQ(hasScrolled, scrolls) << what;
        Seconds(2);
    }
}

TEST_F(MapFingersTest, AFingerThatRestsOnTheMapWhileAnotherScrollsTapsNothing) {
    Put(PointerPhase::Down, middle, 0);
    Draw(beside, 300);
    Put(PointerPhase::Up, middle, 0);
    EXPECT_EQ(bell->heard, "down release ");
}

TEST_F(MapFingersTest, TwoFingersScrollItAsFarAsOne) {
    const float before = camera->Height();
    Put(PointerPhase::Down, {300, 600}, 0), Put(PointerPhase::Down, {700, 600}, 1);
    for (float y = 590; y >= 300; y -= 10)
        Input::AddFingerEvent(0, PointerPhase::Move, {300, y}), Put(PointerPhase::Move, {700, y}, 1);
    EXPECT_NEAR(camera->Height() - before, 300 / unit, 1.2);
}

TEST_F(MapWorldTest, AThrownMapGlidesAsFarOnEveryScreen) {
    auto camera = BuildCameraWithInput();
    camera->SetMaxY(200);
    for (double rate : {30, 60, 144}) {
        Clock::SetSteppedRate(rate);
        camera->CenterOnPosition(100);
        const double begin = Clock::Time();
        for (int report = 0; report <= 12; ++report) { // 60 per second, like a real finger
            while (Clock::Time() < begin + report / 60. - 1e-6) Frames(1);
            const PointerPhase phase = report == 0    ? PointerPhase::Down
                                       : report == 12 ? PointerPhase::Up
                                                      : PointerPhase::Move;
            Input::AddFingerEvent(0, phase, {512, 600 - 20 * float(std::min(report, 11))});
        }
        Seconds(3);
        EXPECT_THAT(camera->Height(), FloatNear(112, 1)) << rate;
    }
}

TEST_F(MapWorldTest, AWheelScrollsAsFarAsTheMapGoes) {
    auto camera = BuildCameraWithInput();
    auto input = world->Find("Input")->Get<MapInputManager>();
    camera->SetMaxY(100);
    camera->CenterOnPosition(40);
    const auto turn = [&](float notches) {
        const float before = camera->Height();
        for (int i = 0; i < 4; ++i, Frames(3)) Input::TurnWheel({500, 400}, {0, notches / 4});
        Seconds(2);
        return camera->Height() - before;
    };
    const float notch = 2 * camera->MaxY() / 8;
    EXPECT_THAT(turn(-2), FloatNear(2 * notch, 0.05f));
    EXPECT_THAT(turn(1), FloatNear(-notch, 0.05f));
    input->DisableScrolling();
    EXPECT_THAT(turn(-1), FloatNear(0, 0.05f));
    input->EnableScrolling();
    turn(-100);
    EXPECT_THAT(camera->Height(), FloatNear(camera->ClampY(1000, true), 0.05f));
}

// Confetti also falls for lessons that only unlock a guide for grown-ups.
TEST_F(MapWorldTest, ConfettiFallsFromTheUpperEdgeEvenWithoutGifts) {
    const auto camera =
        BuildCamera("<Object name='Gifts' active='false'><RewardsGiftboxManager cameraManager='#Rig' "
                    "confettiParticles='#Confetti' hintText='#Hint'/><Object name='Hint'/>"
                    "<Object name='Confetti'><ParticleSystem/></Object></Object>");
    world->Find("Gifts")->SetActive(true);
    Frames(1);
    EXPECT_EQ(world->Find("Confetti")->Position().y, camera->Height() + camera->MaxY());
}

TEST_F(MapWorldTest, GiftsStandInARowThatFits) {
    auto row = [](size_t count) {
        std::vector<float> places;
        for (Vector2 place : RewardsGiftboxManager::CalculateBoxPositions(count)) places.push_back(place.x);
        return places;
    };
    EXPECT_THAT(row(1), ElementsAre(0));
    EXPECT_THAT(row(3), ElementsAre(-7, 0, 7));
    EXPECT_THAT(row(5), ElementsAre(-8.5f, -4.25f, 0, 4.25f, 8.5f));
}

TEST_F(MapWorldTest, NamesAreSpeltWithTheLettersThatThereAre) {
    for (auto [name, spelt] : {std::pair("Zoë", "Zoe"),
                               {"Søren", "Soren"},
                               {"Anne-Marie", "Anne Marie"},
                               {"O'Neil 3", "ONeil "},
                               {"Зоя", ""}})
        EXPECT_EQ(DancingNameManager::RemoveSpecialCharacters(name), spelt);
    const auto places = DancingNameManager::CalculateLetterPositions("Sam");
    ASSERT_EQ(places.size(), 3u);
    EXPECT_THAT(places[1], FloatNear(2.85f, 0.001f));
    EXPECT_THAT(places[2], FloatNear(5.65f, 0.001f));
}

TEST_F(MapWorldTest, FingersReachTheEyesOfEachLetter) {
    UseBuiltContent();
    for (auto& [name, shape] : Resources::LoadAll<ObjectTemplate>("Prefabs/Letters")) {
        const auto letter = shape->Instantiate();
        for (const char* eye : {"Left Eye", "Right Eye"}) {
            const Vector2 place = letter->Find(eye)->Find("Ball")->Position().Flat();
            EXPECT_TRUE(letter->Get<Collider>()->Contains(place)) << name;
        }
    }
}

TEST_F(MapWorldTest, LettersAndFriendsSpeakOneAtATimeAndSceneryRingsBeside) {
    world =
        Build("<Object><Object name='Sounds'><SoundSource/><CameraManager globalAudioSource='#Sounds'/>"
              "</Object><Object name='Narrator'><SoundSource group='Voice' loop='true'/></Object></Object>");
    auto narrator = world->Find("Narrator")->Get<SoundSource>();
    UseBuiltContent();
    narrator->clip = Resources::Load<SoundClip>("Letters/Voice Overs/b");
    for (auto [thing, speaks] :
         {std::pair("Prefabs/Letters/lc_a", true), {"Prefabs/Snail", true}, {"Map/Props/Fish", false}}) {
        narrator->Play();
        Resources::Load<ObjectTemplate>(thing)->Instantiate()->Get<TappableAnimatedObject>()->TapUp({});
        EXPECT_EQ(narrator->IsPlaying(), !speaks) << thing;
    }
}

} // namespace
