#include "app/qvui/events/FtueEvents.h"
#include "app/spare/CharacterCreation.h"
#include "app/spare/CurvedLineRenderer.h"
#include "app/spare/FtuePageGetStartedAbNew.h"
#include "app/spare/ObjectCuller.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/motion/Animator.h"
#include "tests/engine/PixelAt.h"
#include "tests/engine/canvas/CanvasPage.h"
#include "tests/engine/ui/PageTest.h"

namespace {

class SpareTest : public CanvasPage {};

TEST_F(SpareTest, FarThingsAreHiddenUntilTheyComeBack) {
    Open(
        R"(<Object><ObjectCuller cullDistance="10"/><Object name="Near" position="0 5"/><Object name="Far" position="0 20"/>
        </Object>)");
    const auto far = Find("Far"), near = Find("Near");
    const auto culler = page->Get<ObjectCuller>();
    culler->AddCulledObject(near, -1);
    culler->AddCulledObject(far, -1);
    Frames(11);
    EXPECT_TRUE(near->IsActiveSelf());
    EXPECT_FALSE(far->IsActiveSelf());
    far->localPosition.y = -9;
    near->Destroy();
    Frames(11);
    EXPECT_TRUE(far->IsActiveSelf());
}

TEST_F(SpareTest, ARigForgetsTheHatOfTheCharacterBefore) {
    Write("Plain.xml",
          R"(<CharacterCreationSO isAnimal="true"><positions Mouth="1 0 0"/></CharacterCreationSO>)");
    Write("Moved.xml", R"(<CharacterCreationSO hasLashes="true"><positions Head="0 2 0" Mouth="1 0 0"/>
        </CharacterCreationSO>)");
    Open(R"(<Object><CharacterCreation><places Head="#Head" Mouth="#Mouth"/>
            <animalEyes left="#Animal Eye" leftLashes="#Animal Lashes"/>
            <humanEyes left="#Human Eye" leftLashes="#Human Lashes"/></CharacterCreation>
        <Object name="Head"/><Object name="Mouth"/><Object name="Animal Eye"/><Object name="Animal Lashes"/>
        <Object name="Human Eye"/><Object name="Human Lashes"/></Object>)");
    const auto shown = [&] {
        std::string names;
        for (auto name : {"Animal Eye", "Animal Lashes", "Human Eye", "Human Lashes"})
            if (Find(name)->IsActiveSelf()) names += std::string(name) + ", ";
        return names;
    };
    const auto rig = page->Get<CharacterCreation>();
    rig->Initialize(Resources::Load<CharacterCreationSO>("Plain"));
    EXPECT_EQ(shown(), "Animal Eye, ");
    EXPECT_EQ(Find("Mouth")->localPosition.x, 0); // positions are ignored if the head has none
    rig->Initialize(Resources::Load<CharacterCreationSO>("Moved"));
    EXPECT_EQ(shown(), "Human Eye, Human Lashes, ");
    EXPECT_EQ(Find("Mouth")->localPosition.x, 1);
    Write("Bare.xml", R"(<CharacterCreationSO><positions Head="0 2 0"/></CharacterCreationSO>)");
    rig->Initialize(Resources::Load<CharacterCreationSO>("Bare"));
    EXPECT_EQ(Find("Mouth")->localPosition.x, 0);
}

class SetSpriteBoundsTest : public SpareTest {
protected:
    SetSpriteBoundsTest() { Display::Open("Sheet", Window::Kind::Headless, {400, 200}); }
    void TearDown() override {
        SpareTest::TearDown();
        Display::Close();
    }
};

TEST_F(SetSpriteBoundsTest, AMaterialKnowsWhichPartOfTheTextureItPaints) {
    std::filesystem::create_directories(folder);
    const auto star =
        std::filesystem::read_symlink("/proc/self/exe").parent_path() / "content/UI/Textures/star.png";
    std::filesystem::copy(star, folder / "sheet.png");
    Write("bounds.glsl", "uniform vec4 _SpriteBounds; vec4 Paint(vec2 uv) { return _SpriteBounds; }");
    const Vector2 size = Resources::Load<Picture>("sheet")->Size();
    Open(fmt::format(R"(<Object><SetSpriteBounds/><SpriteRenderer sprite="sheet" area="{} 0 {} {}" size="2 2"
                        material="bounds"/></Object>)",
                     size.x * 0.2f, size.x * 0.4f, size.y));
    Frames(5);
    Display::Draw();
    const Color painted = PixelAt({200, 100});
    EXPECT_NEAR(painted.r, 0.2f, 0.01f);
    EXPECT_NEAR(painted.g, 0.6f, 0.01f);
    EXPECT_EQ(painted.b, 0);
}

TEST_F(SpareTest, AFaceShowsTheLooksThatItsAnimationCallsFor) {
    const auto pictures =
        std::filesystem::read_symlink("/proc/self/exe").parent_path() / "content/UI/Textures";
    std::filesystem::create_directories(folder);
    for (auto name : {"glad", "eating", "raised"})
        std::filesystem::copy(pictures / "star.png", folder / (std::string(name) + ".png"));
    Write("Moves.xml", R"(<Animation><clips><Clip name="smile" length="1"><calls>
            <Call time="0" method="AnimEvent_Eyes" argument="Happy"/>
            <Call time="0" method="AnimEvent_Mouth" argument="Eat"/>
            <Call time="0" method="AnimEvent_Brows" argument="Up"/></calls></Clip></clips>
        <layers><Layer><State name="rest"/><State clip="smile"/></Layer></layers></Animation>)");
    Open(R"(<Object><Animator animation="Moves"/>
        <EyesController eyes="#Eyes"><eyeSets><Style Happy="glad"/><Style Happy="glad"/></eyeSets></EyesController>
        <MouthController mouth="#Mouth"><mouthAnimations Eat="eating"/></MouthController>
        <BrowsController brows="#Brows"><browAnimations Up="raised"/></BrowsController>
        <Object name="Eyes"><SpriteRenderer/></Object><Object name="Mouth"><SpriteRenderer/></Object>
        <Object name="Brows"><SpriteRenderer/></Object></Object>)");
    page->Get<Animator>()->Play("smile");
    Frames(2);
    for (auto& [part, picture] : {std::pair("Eyes", "glad"), {"Mouth", "eating"}, {"Brows", "raised"}})
        EXPECT_EQ(Find(part)->Get<SpriteRenderer>()->sprite.texture,
                  Resources::Load<Picture>(picture).Shared());
}

TEST_F(SpareTest, ACurvedLinePassesThroughItsMarkers) {
    const auto line = LineSmoother::SmoothLine({{0, 0}, {1, 0}, {1, 0.1f}}, 0.15f);
    ASSERT_EQ(line.size(), 8u); // five extra points between the first two, none between close ones
    EXPECT_EQ(line[6], Vector2(1, 0));
    EXPECT_EQ(line[7], Vector2(1, 0.1f));
}

TEST_F(SpareTest, ThingsSuitTheScreenWithTheirShadowsBelowThem) {
    Display::Resize({1024, 768});
    Open(R"(<Object name="Balloon" position="3 4">
        <ScaleForOrientation phonePortraitScale="0.5" tabletLandscapeScale="2"/>
        <Object name="Shadow" position="0 -1"><DropShadowPositionAdjuster/></Object></Object>)");
    EXPECT_EQ(page->localScale, Vector3(2, 2, 1));
    page->SetLocalRotation(90);
    Frames(1);
    EXPECT_LT((Find("Shadow")->Position() - Vector3(3, 3)).Length(), 0.001f);
    Display::Resize({400, 800});
    Frames(2);
    EXPECT_EQ(page->localScale, Vector3(0.5f, 0.5f, 1));
}

class FtuePageGetStartedAbNewTest : public PageTest {};

TEST_F(FtuePageGetStartedAbNewTest, AnIntroLeadsOnUnlessSomebodyWasFaster) {
    for (const char* name : {"GetStartedButton", "LoginButtonAB", "LoadingFill", "JoinContainer"})
        Add("fade-out")->SetName(name);
    auto start = Make<FtuePageGetStartedAbNew>(page, "");
    int continued = 0;
    FtueEvents::ContinueButtonPressed.Add(*start, [&] { ++continued; });
    start->ItemCameIntoView();
    Seconds(2);
    EXPECT_FALSE(page->Q("JoinContainer")->HasClass("fade-out"));
    start->ItemLeftView();
    Seconds(5);
    EXPECT_EQ(continued, 0);
    start->ItemCameIntoView();
    Seconds(1);
    start->ItemCameIntoView(); // starts over
    Seconds(5);
    EXPECT_EQ(continued, 0);
    Seconds(1);
    EXPECT_EQ(continued, 1);
}

} // namespace
