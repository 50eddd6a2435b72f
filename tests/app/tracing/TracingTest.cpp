#include "app/qvui/events/LetterTracingEvents.h"
#include "app/spare/TraceCanvasScaler.h"
#include "app/tracing/TracingAndWritingManager.h"
#include "engine/input/Input.h"
#include "engine/scene/Scenes.h"
#include "tests/engine/ContentTest.h"
#include "tests/engine/PixelAt.h"

namespace {

// A letter with a corner and a dot:  |   .
//                                    |__
constexpr const char* Picture =
    R"(<Object name="Picture"><SpriteRenderer sprite="white" size="10 10"/></Object>)";
constexpr const char* Letter = R"(
    <Object name="l">
      <WorldspaceTracingHandler traceInput="#Strokes"/>
      <Object name="Picture"><SpriteRenderer sprite="white" size="10 10"/></Object>
      <Object name="Brush"><SpriteRenderer sprite="white" size="1 1"/></Object>
      <Object name="Strokes">
        <GeometryContainer/>
        <Line Start="0 2" End="0 -2"/>
        <Line Start="0 -2" End="2 -2" ShouldContinue="true"/>
        <Line Start="2 2" End="2 1.9" TreatAsDot="true"/>
        <TracePainter TraceObject="#Picture" BrushObject="#Brush" BrushTexture="white" BrushScale="0.1 0.1" BrushShader="Shaders/Stamp" MaskShader="Shaders/Masked"/>
        <TraceBrushMover Speed="4"/>
        <TraceFiller/>
        <TraceInput TracePainter="#Strokes" GeometryContainer="#Strokes" BrushMover="#Strokes" brushObjToRotateOnMove="#Brush"/>
      </Object>
    </Object>)";

class TracingTest : public ContentTest {
protected:
    TracingTest() {
        std::filesystem::create_directories(folder);
        std::filesystem::copy("content/Shaders", folder / "Shaders");
        Display::Open("Tracing", Window::Kind::Headless, {1000, 500});
        RenderTexture white(100, 100);
        white.AsTarget().Fill(Color::White());
        white.AsTarget().Save(folder / "white.png");
        Write("UI/Tracing/New/Trace_lc_l.xml", Letter);
        // The same letter, with its picture on a canvas in the world, and on one that covers the screen.
        WriteOnCanvas('c', R"(scale="0.01 0.01 1"><Canvas/><CanvasRect size="1000 1000"/>)", "1 1");
        WriteOnCanvas('s', R"(><Canvas referenceSize="1000 500"/>)", "0.3 0.3");
        Write("UI/Tracing/New/Trace_lc_x.xml", "<Object name='x'/>");
        Write("Manager.xml", R"(
            <Object name="Manager">
              <TracingAndWritingManager tracingLetterParent="#Traced" freehandWriting="#Written"
                  tracingAndWritingCamera="#Eye" guidelinesSprite="#Lines"/>
              <Object name="Eye" position="0 0 -10"><Camera/></Object>
              <Object name="Lines"><SpriteRenderer/></Object>
              <Object name="Traced"/>
              <Object name="Written" active="false"><FreehandWriting Camera="#Eye"/></Object>
            </Object>)");
        using Events = LetterTracingEvents;
        const Owner owner(*listener);
        Events::TracingStarted.Add(owner, [this] { told += "started "; });
        Events::TracingLineCompleted.Add(owner, [this] { told += "line "; });
        Events::TracingLetterCompleted.Add(owner, [this](Vector3) { told += "letter "; });
        Events::AllLettersTraced.Add(owner, [this] { told += "all "; });
        Events::UndoBecameImpossible.Add(owner, [this] { told += "begin "; });
        Events::FreehandWritingStarted.Add(owner, [this] { told += "wrote "; });
    }
    void WriteOnCanvas(char letter, const std::string& canvas, const std::string& brushScale) {
        const std::string picture =
            "<Object name='Page' " + canvas +
            "<Object name='Picture'><CanvasImage sprite='white' stretches='true'/></Object></Object>";
        Write(fmt::format("UI/Tracing/New/Trace_lc_{}.xml", letter),
              Replace(Replace(Letter, Picture, picture), "\"0.1 0.1\"", "\"" + brushScale + "\""));
    }
    void TearDown() override {
        ContentTest::TearDown();
        Display::Close();
    }

    void Open(const std::string& letters, bool isWord = true) {
        Resources::Load<ObjectTemplate>("Manager")->Instantiate();
        LetterTracingEvents::TracingLettersSet(letters, isWord);
        LetterTracingEvents::OpeningTracingAndWriting();
        Frames(1);
        all = Scenes::FindAll<WorldspaceTracingHandler>();
    }
    void Touch(PointerPhase phase, Vector2 place, int finger = 0) {
        Input::AddFingerEvent(finger, phase, Camera::Main()->WorldToScreen(place));
        Frames(1);
    }
    void Draw(std::vector<Vector2> way, int finger = 0) {
        Touch(PointerPhase::Down, way.front(), finger);
        for (Vector2 place : way) Touch(PointerPhase::Move, place, finger);
        Lift(way.back(), finger);
    }
    void Lift(Vector2 place, int finger = 0) {
        Touch(PointerPhase::Up, place, finger);
        Touch(PointerPhase::Gone, place, finger);
    }
    void DrawLetter(float x) {
        Draw({{x, 2}, {x, 0}, {x, -2}, {x + 1, -2}, {x + 2, -2}});
        Seconds(0.5);
        Draw({{x + 2, 2}});
    }
    Vector2 Brush(size_t letter = 0) const {
        return all[letter]->traceInput->TracePainter->BrushObject->Position().Flat();
    }
    std::string Told() { return std::exchange(told, ""); }

    Held<Kept> listener = Make<Kept>();
    std::string told;
    std::vector<Ref<WorldspaceTracingHandler>> all;
};

void ExpectNear(Vector2 place, Vector2 expected) {
    EXPECT_LT((place - expected).Length(), 0.06f) << place.x << ", " << place.y;
}

TEST_F(TracingTest, TheBrushFollowsTheFingerAlongItsLine) {
    Open("l");
    ExpectNear(Brush(), {0, 2});
    Touch(PointerPhase::Down, {0.4f, 2}); // slightly off center
    Touch(PointerPhase::Move, {0.4f, 1});
    ExpectNear(Brush(), {0, 1});
    Touch(PointerPhase::Move, {1.4f, 1.5f}); // backwards and off the line
    ExpectNear(Brush(), {0, 1});
    Touch(PointerPhase::Down, {0, -2}, 1); // a second finger
    Touch(PointerPhase::Move, {0, -1}, 1);
    ExpectNear(Brush(), {0, 1});
    Lift({0, -1}, 1);
    Touch(PointerPhase::Move, {0.4f, 0});
    ExpectNear(Brush(), {0, 0});
    Touch(PointerPhase::Move, {0.4f, -5}); // too far away to keep the brush
    Touch(PointerPhase::Move, {0.4f, -1});
    ExpectNear(Brush(), {0, 0});
    Lift({0, -1});

    Touch(PointerPhase::Down, {4, 0}); // starts elsewhere and slides onto the brush
    Touch(PointerPhase::Move, {0, 0});
    Touch(PointerPhase::Move, {0, -1});
    ExpectNear(Brush(), {0, 0});
    Lift({0, -1});
    EXPECT_EQ(Told(), "started ");

    Draw({{0, 0}, {0, -2}, {2, -2}}); // around the corner
    Seconds(0.5);
    ExpectNear(Brush(), {2, 2});
    EXPECT_EQ(Told(), "line ");
    Draw({{2.5f, 2.5f}});
    EXPECT_EQ(Told(), "letter all ");
}

TEST_F(TracingTest, AFingerThatWaitsAtTheNextStrokeTakesTheBrushAsItArrives) {
    for (double rate : {30, 60, 144}) { // frames per second
        SCOPED_TRACE(rate);
        Clock::SetSteppedRate(rate);
        for (int finger : {0, 1}) { // the finger that drew the first stroke, or one of the other hand
            Open("l");
            Touch(PointerPhase::Down, {0, 2});
            for (float y : {0, -2}) Touch(PointerPhase::Move, {0, y});
            if (finger == 1) Touch(PointerPhase::Down, {2, 2}, 1);
            Touch(PointerPhase::Move, {2, -2});
            Lift({2, -2});
            if (finger == 0) Touch(PointerPhase::Down, {2, 2});
            Told();
            Seconds(1);
            EXPECT_EQ(Told(), "line letter all ");
            Lift({2, 2}, finger);
            Scenes::FindObject("Manager")->Destroy();
            Frames(1);
        }
    }
}

TEST_F(TracingTest, AFingerThatHasDrawnAStrokeLiftsBeforeTheNext) {
    Open("l");
    for (auto [phase, place] : {std::pair(PointerPhase::Down, Vector2{0, 2}),
                                {PointerPhase::Move, {0, 0}},
                                {PointerPhase::Move, {0, -2}},
                                {PointerPhase::Move, {2, -2}},
                                {PointerPhase::Move, {2, 2}}})
        Touch(phase, place);
    Told();
    Seconds(1);
    EXPECT_EQ(Told(), "line ");
}

TEST_F(TracingTest, AThumbThatRestsOnTheBrushLeavesItToTheFingerThatDraws) {
    Open("l");
    Touch(PointerPhase::Down, {0.3f, 2}, 1);
    Draw({{0, 2}, {0, 0}});
    ExpectNear(Brush(), {0, 0});
    Touch(PointerPhase::Down, {0, 0});
    Touch(PointerPhase::Down, {0.3f, 0}, 2); // right next to the drawing finger
    Touch(PointerPhase::Move, {0, -1});
    Touch(PointerPhase::Move, {0.3f, 0.2f}, 2);
    ExpectNear(Brush(), {0, -1});
}

TEST_F(TracingTest, AThumbThatTheBrushHasLeftBehindDoesNotKeepItFromTheFingerThatDraws) {
    Open("l");
    Touch(PointerPhase::Down, {0, 2});
    Touch(PointerPhase::Down, {0.3f, 2}, 1);
    Touch(PointerPhase::Move, {0, 0});
    Seconds(1);
    Touch(PointerPhase::Move, {0.3f, 0.5f}, 1);
    Touch(PointerPhase::Move, {0, -1});
    ExpectNear(Brush(), {0, -1});
}

TEST_F(TracingTest, AFingerDrawsSlowlyFromTheEdgeOfTheBrushBesideAThumb) {
    Open("l");
    Touch(PointerPhase::Down, {0.3f, 2}, 1);
    Touch(PointerPhase::Down, {0, 1.2f});
    for (float y = 1.1f; y > 0; y -= 0.1f) Touch(PointerPhase::Move, {0, y});
    Touch(PointerPhase::Move, {0, 0});
    ExpectNear(Brush(), {0, 0});
}

TEST_F(TracingTest, AFingerOnTheBrushDrawsOnOnceTheOneBeforeItLifts) {
    Open("l");
    Touch(PointerPhase::Down, {0, 2}, 1);
    Touch(PointerPhase::Down, {0.3f, 2});
    Lift({0, 2}, 1);
    Touch(PointerPhase::Move, {0.3f, 1});
    Touch(PointerPhase::Move, {0, 0});
    ExpectNear(Brush(), {0, 0});
}

TEST_F(TracingTest, AnAppThatWasLeftForgetsAllFingersOnTheBrush) {
    Open("l");
    Touch(PointerPhase::Down, {0, 2}, 1);
    Touch(PointerPhase::Down, {0.3f, 2});
    Lift({0, 2}, 1);
    MainLoop::FocusChanged(false);
    MainLoop::FocusChanged(true);
    Touch(PointerPhase::Move, {0.3f, 1});
    Touch(PointerPhase::Move, {0, 0});
    ExpectNear(Brush(), {0, 2});
}

// At a low frame rate, a quick stroke takes just three frames.
TEST_F(TracingTest, NothingOfAQuickStrokeIsLost) {
    Open("l");
    const auto point = [](PointerPhase phase, Vector2 place) {
        Input::AddFingerEvent(0, phase, Camera::Main()->WorldToScreen(place));
    };
    point(PointerPhase::Down, {0, 2});
    point(PointerPhase::Move, {0, 0});
    Frames(2);
    ExpectNear(Brush(), {0, 0});
    point(PointerPhase::Move, {0, -2});
    point(PointerPhase::Move, {2, -2});
    point(PointerPhase::Up, {2, -2});
    Seconds(0.5);
    EXPECT_EQ(Told(), "started line ");
}

TEST_F(TracingTest, WhatTheBrushHasGoneOverIsShown) {
    for (const char* letter : {"l", "c", "s"}) {
        Open(letter);
        auto isPainted = [](Vector2 place) {
            Display::Draw();
            const Vector2 onScreen = Camera::Main()->WorldToScreen(place);
            return PixelAt({onScreen.x, Display::Size().y - onScreen.y}).r > 0.5f;
        };
        Touch(PointerPhase::Down, {0, 2});
        for (float y = 2; y > -1; y -= 0.01f) Touch(PointerPhase::Move, {0, y}); // extremely slowly
        EXPECT_TRUE(isPainted({0, 1}));
        EXPECT_FALSE(isPainted({1, 1}));
        Lift({0, -1});

        auto filler = all[0]->GetObject()->GetBelow<TraceFiller>();
        const std::pair<float, bool> shares[] = {{0, false}, {0.2f, false}, {0.8f, true}, {1, true}};
        for (auto [share, isDone] : shares) {
            filler->UpdateProgress(share);
            Frames(1);
            EXPECT_EQ(isPainted({0, -1}), isDone) << share;
            EXPECT_FALSE(isPainted({1, 0}));
        }
        ExpectNear(Brush(), {2, 1.9f});
        Scenes::FindObject("Manager")->Destroy();
        Frames(1);
    }
}

TEST_F(TracingTest, LettersAreTracedOneAfterTheOther) {
    Open("lxl?l");
    ASSERT_EQ(all.size(), 3u); // skipped characters still take up space
    EXPECT_EQ(log.size(), 2u);
    DrawLetter(0);
    EXPECT_EQ(Told(), "started line letter ");
    Draw({{12, 2}, {12, 0}});
    EXPECT_EQ(Told(), "started ");

    const std::pair<Vector2, const char*> undone[] = {{{12, 2}, ""}, {{0, 2}, "begin "}, {{0, 2}, "begin "}};
    for (auto& [place, said] : undone) {
        LetterTracingEvents::UndoPressed();
        ExpectNear(Brush(place.x > 0), place);
        EXPECT_EQ(Told(), said);
    }
    for (float x : {0.f, 12.f, 24.f}) DrawLetter(x);
    EXPECT_EQ(Told(), "started line letter started line letter started line letter all ");
}

TEST_F(TracingTest, ALetterBegunAgainWaitsAtItsBeginning) {
    Open("l");
    Draw({{0, 2}, {0, -2}, {2, -2}});
    Frames(3); // the brush is moving to the dot
    LetterTracingEvents::NextButtonPressed();
    LetterTracingEvents::PreviousButtonPressed();
    Seconds(1);
    ExpectNear(Brush(), {0, 2});
    Touch(PointerPhase::Down, {0, 2});
    MainLoop::FocusChanged(false);
    Touch(PointerPhase::Move, {0, 0});
    ExpectNear(Brush(), {0, 2});
    Lift({0, 0});
    DrawLetter(0);
    EXPECT_TRUE(Told().ends_with("letter all "));
}

TEST_F(TracingTest, StrokesGrowWithTheirCanvas) {
    Open("l");
    const auto canvas = Object::New("Canvas")->Add<Canvas>();
    const auto scaler = all[0]->traceInput->GetObject()->Add<TraceCanvasScaler>();
    scaler->Canvas = canvas;
    scaler->Container = all[0]->traceInput->GeometryContainer;
    scaler->Input = all[0]->traceInput;
    scaler->Filler = scaler->GetObject()->Get<TraceFiller>();
    scaler->PixelsPerUnit = 1;
    for (float scale : {1.f, 2.f}) {
        canvas->GetObject()->localScale = {scale, scale, 1};
        Frames(1);
        ExpectNear(Brush(), {0, 2 * scale});
        scaler->Filler->UpdateProgress(1);
        ExpectNear(Brush(), {2 * scale, 1.9f * scale});
    }
}

TEST_F(TracingTest, FingersWriteOnTheirOwn) {
    Open("l", false);
    LetterTracingEvents::NextButtonPressed();
    Told();
    auto lines = [] { return Scenes::FindAll<LineRenderer>(); };
    Draw({{0, 0}});
    ASSERT_EQ(lines().size(), 1u);
    EXPECT_EQ(lines()[0]->points, (std::vector<Vector2>(2, lines()[0]->points[0])));
    EXPECT_EQ(Told(), "wrote ");
    Draw({{2, 3}, {2, 0}, {2, -3}, {4, 3}}); // with a sharp turn
    EXPECT_EQ(lines().size(), 3u);
    Draw({{2, 8}}); // on the buttons
    EXPECT_EQ(lines().size(), 3u);

    LetterTracingEvents::UndoPressed();
    EXPECT_EQ(lines().size(), 1u);
    Touch(PointerPhase::Down, {0, 0});
    LetterTracingEvents::UndoPressed(); // another finger taps the button
    Touch(PointerPhase::Move, {0, 2});
    Lift({0, 2});
    EXPECT_EQ(lines().size(), 2u); // the first finger keeps drawing
    LetterTracingEvents::UndoPressed();
    LetterTracingEvents::UndoPressed();
    EXPECT_TRUE(lines().empty());
    EXPECT_TRUE(Told().ends_with("begin "));

    Touch(PointerPhase::Down, {6, 0}, 1); // a hand resting on the paper
    Touch(PointerPhase::Move, {6.6f, 0}, 1);
    Draw({{0, 0}, {0, 2}, {0, 3}});
    Frames(2);
    ASSERT_EQ(lines().size(), 1u);
    ExpectNear(lines()[0]->points.back(), {0, 3});

    Lift({6, 0}, 1);
    Touch(PointerPhase::Down, {9, 8}, 1); // a thumb resting beside it
    Draw({{4, 0}, {4, 3}});
    EXPECT_EQ(lines().size(), 2u);
}

} // namespace
