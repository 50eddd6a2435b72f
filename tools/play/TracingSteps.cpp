// Steps about letters to trace, followed by a finger as wobbly as a child's.

#include "app/qvui/events/LetterTracingEvents.h"
#include "app/tracing/WorldspaceTracingHandler.h"
#include "engine/base/Maths.h"
#include "engine/scene/Scenes.h"
#include "tools/play/Steps.h"

#include <fmt/core.h>

static std::string ShowLetters(App&, PlayWords& words) {
    const std::string text = words.Word("letters");
    const bool isWord = words.Skip("word");
    for (auto& root : Scenes::Active()->Roots()) root->Destroy();
    Resources::Load<ObjectTemplate>("Lessons/Tracing")->Instantiate();
    RunFor(0.05);
    LetterTracingEvents::TracingLettersSet(text, isWord);
    LetterTracingEvents::OpeningTracingAndWriting();
    RunFor(0.05);
    return "";
}

// The letter whose turn it is.
static Ref<WorldspaceTracingHandler> FindLetter() {
    for (auto& letter : Scenes::FindAll<WorldspaceTracingHandler>())
        if (letter->traceInput->IsEnabled()) return letter;
    throw PlayError("no letter waits to be traced");
}

class Child {
public:
    Child(Ref<Camera> shownBy, float unitsBeside) : camera(shownBy), wobble(unitsBeside) {}

    // Down at the first point, along all others, and up.
    void Draw(const std::vector<Vector2>& line) {
        place = line.front();
        Do(PointerPhase::Down);
        for (Vector2 target : line)
            while (place != target) {
                place = MoveTowards(place, target, Speed / 60);
                Do(PointerPhase::Move);
            }
        Do(PointerPhase::Up);
        Do(PointerPhase::Gone);
    }

private:
    static constexpr float Speed = 8; // units in a second

    void Do(PointerPhase phase) {
        way += phase == PointerPhase::Move ? 0.2f : 0;
        const Vector2 beside{std::sin(way * 1.7f) + std::sin(way * 3.1f), std::sin(way * 2.3f + 1)};
        Input::Point(0, phase, camera->WorldToScreen(place + beside * (wobble / 2)));
        RunFor(1.0 / 60);
    }

    Ref<Camera> camera;
    const float wobble;
    Vector2 place;
    float way = 0;
};

static void TraceLetter(const Ref<WorldspaceTracingHandler>& letter, float wobble) {
    Child child(letter->traceInput->Camera, wobble);
    std::vector<std::vector<Vector2>> strokes;
    for (const GeometryData& part : letter->traceInput->GeometryContainer->SegmentsData) {
        if (!part.Object->ShouldContinue) strokes.emplace_back();
        strokes.back().insert(strokes.back().end(), part.Points.begin(), part.Points.end());
    }
    for (auto& stroke : strokes) {
        // Children don't stop where a line does.
        const Vector2 end = stroke.back(), way = end - stroke[stroke.size() - 2];
        stroke.push_back(end + way.Normalized() * 0.4f);
        child.Draw(stroke);
        while (letter->traceInput->IsEnabled() && letter->IsAnimatingToNextGeometry()) RunFor(1.0 / 60);
    }
    if (letter->traceInput->IsEnabled())
        throw PlayError(fmt::format("only {:.0f} % of the letter '{}' could be traced",
                                    letter->traceInput->GetProgress() * 100, letter->GetObject()->name));
}

static std::string Trace(App&, PlayWords& words) {
    const int count = words.IsEmpty() ? 1 : int(words.Number("a number of letters"));
    const float wobble = words.IsEmpty() ? 0.4f : float(words.Number("a length"));
    for (int i = 0; i < count; ++i) TraceLetter(FindLetter(), wobble);
    return "";
}

static const PlaySteps steps{
    {"letters", "TEXT [word] - shows letters to trace, in place of the scene", &ShowLetters},
    {"trace", "[COUNT [WOBBLE]] - traces the next letters as a child does, a bit beside the line", &Trace},
};
