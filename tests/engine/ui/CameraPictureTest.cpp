#include "engine/ui/CameraPicture.h"
#include "engine/scene/ObjectTemplate.h"
#include "engine/ui/InlineStyle.h"
#include "tests/engine/ContentTest.h"

class CameraPictureTest : public ContentTest {
protected:
    CameraPictureTest() { Display::Open("World", Window::Kind::Headless, {400, 300}); }
    ~CameraPictureTest() override {
        MainLoop::Close();
        Display::Close();
    }
};

TEST_F(CameraPictureTest, AFigureFillsItsElementWhereverItGoes) {
    Write("Page.xml", "<Element><Element name='Child'/></Element>");
    Write("Parts.xml", "<Object/>");
    Write("Clown.xml", "<FigureDrawing size='4 6' center='0 3'><looks><Look name='Plain' "
                       "parts='Parts'/></looks></FigureDrawing>");
    Write("Scene.xml", R"(<Object name="Scene">
        <Object name="Page"><Document layout="Page"/></Object>
        <Object name="Clown" position="10 0"><Figure drawing="Clown"/></Object>
        <Object name="Eye"><Camera/><CameraPicture document="#Page" element="Child" figure="#Clown"/></Object></Object>)");
    auto scene = Resources::Load<ObjectTemplate>("Scene")->Instantiate();
    auto clown = scene->Find("Clown");
    auto camera = scene->GetBelow<Camera>();
    auto child = scene->GetBelow<Document>()->Root()->Q("Child");
    child->Style().width = 100, child->Style().height = 100;
    Frames(2);
    EXPECT_EQ(child->Resolved().backgroundImage.texture->Size(), (Vector2{100, 100}));
    EXPECT_EQ(camera->GetObject()->Position().Flat(), (Vector2{10, 3}));
    EXPECT_EQ(camera->halfHeight, 3);

    auto settings = std::make_shared<PanelSettings>();
    settings->referenceSize = {400, 300};
    scene->GetBelow<Document>()->SetSettings(settings);
    Display::Resize({800, 600});
    Frames(2);
    EXPECT_EQ(child->Resolved().backgroundImage.texture->Size(), (Vector2{200, 200})) << "as sharp as before";

    clown->localPosition = {0, 20, 0};
    clown->localScale = {2, 1, 1};
    Frames(1);
    EXPECT_EQ(camera->GetObject()->Position().Flat(), (Vector2{0, 23}));
    EXPECT_EQ(camera->halfHeight, 4) << "its width has to fit too";

    child->SetDisplayed(false);
    Frames(1);
    EXPECT_FALSE(camera->IsActive()) << "what nobody sees isn't drawn";
    child->SetDisplayed(true);
    Frames(1);
    EXPECT_TRUE(camera->IsActive());
    clown->Destroy();
    Frames(1);
    EXPECT_FALSE(camera->IsActive());
    EXPECT_THAT(log, testing::IsEmpty());
}
