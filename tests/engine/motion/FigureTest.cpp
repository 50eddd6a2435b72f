#include "engine/motion/Figure.h"
#include "engine/draw/SpriteRenderer.h"
#include "tests/engine/ContentTest.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {
class FigureTest : public ContentTest {
protected:
    FigureTest() {
        Write("Acrobat.xml", R"(<FigureDrawing size="4 6" center="0 3" on="isAwake">
            <looks><Look name="Plain" parts="Plain"/><Look name="Striped" parts="Striped"/></looks>
            <switches><Switch name="hasHat" part="Hat"/><Switch name="hasHat" part="Hair" isOff="true"/></switches>
            <colors><Color name="coat" part="Coat"/></colors>
            <numbers>
                <Number name="handX" part="Hand"/><Number name="handY" part="Hand" value="PositionY"/>
                <Number name="handRot" part="Hand" value="Rotation"/>
            </numbers>
            <clips>
                <Clip name="stand" length="1"/>
                <Clip name="salto"><tracks>
                    <Track object="Body" value="PositionY"><Key time="0" value="0"/><Key time="0.5" value="3"/><Key time="1" value="0"/></Track>
                    <Track object="Body" value="Rotation"><Key time="0" value="0"/><Key time="1" value="360"/></Track>
                </tracks></Clip>
                <Clip name="stretch" length="2"><tracks>
                    <Track object="Arm" value="Rotation"><Key time="0" value="90"/></Track>
                    <Track object="Arm" value="ScaleX"><Key time="0" value="2"/></Track>
                </tracks></Clip>
                <Clip name="shine" loop="true"><tracks><Track object="Coat" value="Alpha"><Key time="0" value="0.5"/></Track></tracks></Clip>
            </clips>
            <layers>
                <Layer>
                    <State clip="stand"/>
                    <State clip="salto" on="triggerSalto" next="stand"/>
                    <State clip="stretch" on="triggerStretch" next="stand"/>
                </Layer>
                <Layer><State name="rest"/><State clip="shine" during="isShining"/></Layer>
            </layers></FigureDrawing>)");
        const std::string body = R"(<Object name="Body" position="0 2">
            <Object name="Coat"><SpriteRenderer color="#ff0000"/></Object><Object name="Hat" active="false"/><Object name="Hair"/>
            <Object name="Arm" position="1 1" rotation="10" scale="3 1 1"><Object name="Hand" position="1 0"/></Object></Object>)";
        Write("Plain.xml", "<Object>" + body + "</Object>");
        Write("Striped.xml", "<Object><Object name='Stripes'/>" + body + "</Object>");
        Write("Stage.xml",
              "<Object name='Stage' position='5 0' scale='2 2 1'><Figure drawing='Acrobat'/></Object>");
        figure = Resources::Load<ObjectTemplate>("Stage")->Instantiate()->Get<Figure>();
    }
    Ref<Object> Part(const char* name) const { return figure->GetObject()->Find(name); }

    Ref<Figure> figure;
};
} // namespace

TEST_F(FigureTest, ANewMoveBeginsInTheOldPoseAndBringsBackWhatItDoesntMove) {
    Frames(2);
    EXPECT_TRUE(figure->Fire("triggerSalto"));
    float height = Part("Body")->localPosition.y, turned = 0;
    auto watch = [&](int frames, float maxUp, float maxTurned) {
        while (frames-- > 0) {
            Frames(1);
            const Ref<Object> body = Part("Body");
            EXPECT_LT(std::abs(body->localPosition.y - height), maxUp);
            const float now = body->LocalRotation();
            EXPECT_LT(std::abs(WrapAngle(now - turned + 180) - 180), maxTurned);
            height = body->localPosition.y, turned = now;
        }
    };
    watch(30, 0.3f, 15);
    EXPECT_GT(height, 4.5f) << "high in the air";
    EXPECT_TRUE(figure->Fire("triggerStretch"));
    watch(60, 0.5f, 30); // checks that no part jumps
    EXPECT_NEAR(height, 2, 0.01f);
    EXPECT_NEAR(WrapAngle(turned + 180), 180, 0.5f);
    EXPECT_NEAR(Part("Arm")->LocalRotation(), 100, 0.5f) << "on top of how it is drawn";
    EXPECT_NEAR(Part("Arm")->localScale.x, 6, 0.01f);
    EXPECT_FALSE(figure->Fire("triggerFly"));
    Seconds(2);
    EXPECT_TRUE(figure->IsIn("stand"));
    EXPECT_NEAR(Part("Arm")->LocalRotation(), 10, 0.5f);

    figure->Fire("triggerSalto");
    Seconds(1.5);
    EXPECT_NEAR(WrapAngle(Part("Body")->LocalRotation() + 180), 180, 0.5f) << "round and no way back";
    EXPECT_THAT(log, ElementsAre("The figure 'Acrobat' has no move on 'triggerFly'"));
}

TEST_F(FigureTest, PartsFollowNames) {
    EXPECT_TRUE(Part("Hair")->IsActive());
    figure->SetSwitch("hasHat", true);
    EXPECT_TRUE(Part("Hat")->IsActive());
    EXPECT_FALSE(Part("Hair")->IsActive());

    EXPECT_EQ(figure->GetColor("coat"), (Color{1, 0, 0, 1}));
    figure->SetColor("coat", {0, 1, 0, 1});
    EXPECT_EQ(Part("Coat")->Get<SpriteRenderer>()->color, (Color{0, 1, 0, 1}));

    Part("Arm")->SetLocalRotation(0);
    EXPECT_NEAR(figure->GetNumber("handX"), 4, 0.001f);
    EXPECT_NEAR(figure->GetNumber("handY"), -3, 0.001f) << "as drawings count, downwards";
    figure->GetObject()->SetLocalRotation(30);
    Part("Arm")->SetLocalRotation(-20);
    EXPECT_NEAR(figure->GetNumber("handRot"), 20, 0.001f);
    figure->GetObject()->SetLocalRotation(0);
    EXPECT_EQ(figure->Bounds(), (Rect{1, 0, 8, 12}));

    figure->SetSwitch("isShining", true);
    Frames(2);
    EXPECT_TRUE(figure->IsIn("shine", 1));
    figure->SetSwitch("isShining", false);
    Frames(2);
    EXPECT_TRUE(figure->IsIn("rest", 1));

    for (auto name : {"", "nothing"}) {
        figure->SetSwitch(name, true);
        figure->SetColor(name, {});
        EXPECT_EQ(figure->GetColor(name), Color::Clear());
        EXPECT_EQ(figure->GetNumber(name), 0);
        figure->SetLook(name);
        EXPECT_EQ(figure->Look(), "Plain");
    }
    figure->SetLook("Striped");
    EXPECT_TRUE(Part("Stripes"));
    EXPECT_FALSE(Part("Hat")->IsActive()) << "a look begins as it is drawn";
    Frames(2);
    EXPECT_THAT(log, IsEmpty());
}

TEST_F(FigureTest, AFigureThatWasSwitchedOffComesBackInItsNewDrawing) {
    Write("Clown.xml", "<FigureDrawing><looks><Look name='Red' parts='Striped'/></looks></FigureDrawing>");
    figure->GetObject()->SetActive(false);
    figure->SetDrawing(Resources::Load<FigureDrawing>("Clown"));
    figure->GetObject()->SetActive(true);
    EXPECT_TRUE(Part("Stripes"));
}

TEST_F(FigureTest, ALateListenerStillHearsThatItIsLoaded) {
    int heard = 0;
    figure->WhenLoaded(*figure, [&] { ++heard; });
    EXPECT_EQ(heard, 1);
    Frames(3);
    EXPECT_EQ(heard, 1);
}

TEST_F(FigureTest, AnEarlyListenerHearsWhenItsDrawingComes) {
    const auto empty = Object::New("Empty")->Add<Figure>();
    int heard = 0;
    empty->WhenLoaded(*empty, [&] { ++heard; });
    Frames(1);
    EXPECT_EQ(heard, 0);
    empty->SetDrawing(Resources::Load<FigureDrawing>("Acrobat"));
    Frames(1);
    EXPECT_EQ(heard, 1);
}
