#include "app/qvui/ParticleFullscreenCameraHelper.h"
#include "engine/draw/Camera.h"
#include "engine/scene/ObjectTemplate.h"
#include "tests/engine/ContentTest.h"

using ParticleFullscreenCameraHelperTest = ContentTest;

static void ExpectNear(Vector3 place, Vector3 expected) {
    EXPECT_LT((place - expected).Length(), 0.001f) << place.x << ", " << place.y << ", " << place.z;
}

TEST_F(ParticleFullscreenCameraHelperTest, ThePictureAndItsParticlesFillEachScreen) {
    Write("Party.xml", R"(
        <Object name="Party">
          <Object name="Camera">
            <Camera halfHeight="3"/>
            <ParticleFullscreenCameraHelper optionalParticles="#Confetti" optionalParticlesCameraAnchor="0.5 1"
                optionalParticlesOffset="0 1" optionalParticlesScaleFactor="2"/>
          </Object>
          <Object name="Confetti"/>
        </Object>)");
    auto party = Resources::Load<ObjectTemplate>("Party")->Instantiate();
    auto confetti = party->Find("Confetti");
    auto helper = party->GetBelow<ParticleFullscreenCameraHelper>();
    Frames(2);
    auto texture = helper->GetRenderTexture();
    EXPECT_EQ(texture->Size(), Vector2(1024, 768));
    ExpectNear(confetti->localPosition, {2, 4});
    ExpectNear(confetti->localScale, {1.5f, 1.5f, 1});

    Display::Resize({400, 800});
    Frames(2);
    EXPECT_EQ(helper->GetRenderTexture(), texture);
    EXPECT_EQ(helper->GetRenderTexture(true)->Size(), Vector2(400, 800));
    ExpectNear(confetti->localPosition, {0.75f, 4});
    ExpectNear(confetti->localScale, {0.1f, 0.1f, 1});
    EXPECT_THAT(log, testing::IsEmpty());
}
