#include "engine/ui/Document.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/Script.h"
#include "engine/ui/InlineStyle.h"
#include "tests/engine/ui/PageTest.h"

#include <fstream>

using testing::ElementsAre;
using testing::IsEmpty;

namespace {
class Gauge : public Button {
public:
    std::string calls;
    void SetLevel(int level) { calls += "level " + std::to_string(level) + "; "; }
    void SetFull(bool full) { calls += full ? "full; " : "not full; "; }
    void Fields(Archive& archive) override {
        Button::Fields(archive);
        Set(archive, "level", this, &Gauge::SetLevel);
        Set(archive, "full", this, &Gauge::SetFull);
    }
};
CONTROL(Gauge)

class DocumentTest : public PageTest {
protected:
    DocumentTest() {
        std::filesystem::create_directories(folder);
        Resources::SetFolder(folder);
    }
    ~DocumentTest() override { std::filesystem::remove_all(folder); }
    Asset<LayoutTemplate> Layout(const std::string& name, const std::string& text) {
        std::ofstream(folder / (name + ".xml")) << text;
        return Resources::Load<LayoutTemplate>(name);
    }
    std::filesystem::path folder = testing::TempDir() + "layouts";
};
} // namespace

TEST_F(DocumentTest, TagsAreElementsAndAttributesGoThroughTheirSetters) {
    Layout("Part", R"(<Label name="Title" class="title big" textKey="Part.Title" text="Hello"/>)");
    auto layout = Layout("Page", R"(<Element takesHits="false">
  <Template name="First" layout="Part"/>
  <Gauge full="true" level="3" text="G"/>
  <Wheel size="3"><Label text="inside" colour="red">outside</Label></Wheel>
</Element>)");
    auto copy = layout->Instantiate();
    EXPECT_EQ(copy->Q<Label>("Title", "big")->Text(), "Hello");
    EXPECT_EQ(copy->Q<Label>()->textKey, "Part.Title");
    EXPECT_EQ(copy->Q<Gauge>()->calls, "level 3; full; ") << "in declared order";
    EXPECT_EQ(copy->QAll<Label>().back()->Text(), "inside");
    EXPECT_EQ(copy->QAll<TemplateContainer>().size(), 2u);
    EXPECT_FALSE(copy->Child(0)->TakesHits());
    layout->Instantiate();
    EXPECT_THAT(log,
                ElementsAre("Page.xml:4: 'outside' isn't in an attribute",
                            "Page.xml:4: there is no element 'Wheel'", "Page.xml:4: 'Label' has no 'colour'"))
        << "each is reported once";
    EXPECT_THAT([&] { copy->Q<Gauge>("Renamed")->Clear(); },
                testing::ThrowsMessage<MissingError>(testing::EndsWith("; Page.xml:1 has no 'Renamed'")));
}

TEST_F(DocumentTest, EachActivationBuildsAFreshTreeBeforeAnyScriptRuns) {
    struct Reader : Script {
        void Created() override { text = GetObject()->Get<Document>()->Root()->Q<Label>()->Text(); }
        std::string text;
    };
    Layout("Page", R"(<Label text="Hello"/>)");
    std::ofstream(folder / "Chrome.xml") << R"(<Object><Document layout="Page" order="3"/></Object>)";
    Ref<Object> object = Resources::Load<ObjectTemplate>("Chrome")->Instantiate();
    Ref<Document> document = object->Get<Document>();
    EXPECT_EQ(object->Add<Reader>()->text, "Hello");
    EXPECT_THAT([&] { document->Root()->Q<Label>("Renamed")->Clear(); },
                testing::ThrowsMessage<MissingError>(testing::EndsWith("; Page.xml:1 has no 'Renamed'")));
    document->Root()->Q<Label>()->SetText("Changed");
    document->SetSettings(settings);
    Frames(1);
    EXPECT_EQ(document->Root()->Q<Label>()->Text(), "Changed");
    EXPECT_EQ(document->Root()->Box().width, 400);

    object->SetActive(false);
    EXPECT_FALSE(document->Root()->GetPanel());
    object->SetActive(true);
    EXPECT_EQ(document->Root()->Q<Label>()->Text(), "Hello");
    document->SetEnabled(false);
    document->SetEnabled(true);
    EXPECT_EQ(document->Root()->Q<Label>()->Text(), "Hello");
    document->SetLayout(Layout("Other", "<Button/>"));
    EXPECT_TRUE(document->Root()->Q<Button>());
    object->Destroy();
    Frames(1);
    EXPECT_EQ(Panels::InOrder().size(), 1u);
}

TEST_F(DocumentTest, HandlersMayCloseTheirPage) {
    for (bool isLaidOut : {false, true}) {
        Ref<Object> object = Object::New("Page");
        Ref<Element> root = object->Add<Document>()->Root(), box = root->Add<Element>();
        int heard = 0;
        auto close = [&](auto&) { object->SetActive(false), ++heard; };
        if (isLaidOut) Frames(1);
        box->On<GeometryChanged>({}, close);
        box->On<TransitionEnd>({}, close);
        root->Add<Element>()->On<GeometryChanged>({}, close);
        box->Style().transitionDuration = std::vector<float>{50};
        box->Style().opacity = 0.f;
        Frames(10);
        EXPECT_EQ(heard, 1);
        object->Destroy();
    }
}

TEST_F(DocumentTest, ATextThatWasSetOutsideOfThePageIsLaidOutAsItComesBack) {
    Sheet("Label { width: 60px; height: 80px }");
    Held<Label> label = Add<Label>("");
    label->SetText("short");
    int laidOut = 0;
    label->On<TextLaidOut>({}, [&](TextLaidOut&) { ++laidOut; });
    Frames(1);
    label->RemoveFromParent();
    label->SetText("a long text in several lines");
    page->Add(label);
    Frames(1);
    EXPECT_EQ(laidOut, 2);
}

TEST_F(DocumentTest, PointsFollowTheReferenceSize) {
    settings->referenceSize = {800, 414};
    settings->match = 1;
    Display::Resize({2688, 1242}); // a phone held sideways
    Frames(1);
    EXPECT_EQ(panel->PixelsPerPoint(), 3);
    EXPECT_EQ(panel->Size(), (Vector2{896, 414}));
    EXPECT_EQ(panel->ToScreen({10, 14}), (Vector2{30, 1200}));
    EXPECT_EQ(panel->FromScreen({30, 1200}), (Vector2{10, 14}));
}
