// Steps for tracing letters, with a finger as shaky as a child's.

#include "app/qvui/events/LetterTracingEvents.h"
#include "app/tracing/WorldspaceTracingHandler.h"
#include "engine/scene/Scenes.h"
#include "tools/play/Finger.h"
#include "tools/play/Steps.h"

#include <fmt/core.h>

static std::string ShowLetters(App&, PlayWords& words) {
    const std::string text = words.Word("letters");
    const bool isWord = words.Skip("word");
    ClearScene();
    Resources::Load<ObjectTemplate>("Lessons/Tracing")->Instantiate();
    RunFor(0.05);
    LetterTracingEvents::TracingLettersSet(text, isWord);
    LetterTracingEvents::OpeningTracingAndWriting();
    RunFor(0.05);
    return "";
}

constexpr float UsualWobble = 0.4f, UsualSpeed = 8; // in units of the world, and units per second

// The letter to be traced next, if any.
static Ref<WorldspaceTracingHandler> FindLetter() {
    for (auto& letter : Scenes::FindAll<WorldspaceTracingHandler>())
        if (letter->traceInput->IsEnabled()) return letter;
    return nullptr;
}

static void TraceLetter(const Ref<WorldspaceTracingHandler>& letter, float wobble, float speed) {
    const Finger::Projection toFinger = Finger::Wobbling(letter->traceInput->Camera, wobble);
    std::vector<std::vector<Vector2>> strokes;
    for (const GeometryData& part : letter->traceInput->GeometryContainer->SegmentsData) {
        const bool beginsStroke = !part.Object->ShouldContinue; // always true for the first part
        if (beginsStroke) strokes.emplace_back();
        strokes.back().insert(strokes.back().end(), part.Points.begin(), part.Points.end());
    }
    const float unitsAtATime = speed / 60; // there are 60 finger events a second
    for (auto& stroke : strokes) {
        // Children overshoot the end of a line.
        const Vector2 end = stroke.back();
        const Vector2 direction = (end - stroke[stroke.size() - 2]).Normalized();
        stroke.push_back(end + direction * 0.4f);
        Finger::Draw(stroke, unitsAtATime, toFinger);
        WaitUntil([&] { return !letter->traceInput->IsEnabled() || !letter->IsAnimatingToNextGeometry(); },
                  "the next line doesn't come");
    }
    if (letter->traceInput->IsEnabled())
        throw PlayError(fmt::format("only {:.0f} % of the letter '{}' could be traced",
                                    letter->traceInput->GetProgress() * 100, letter->GetObject()->name));
}

void TraceAllLetters() {
    while (const auto letter = FindLetter()) TraceLetter(letter, UsualWobble, UsualSpeed);
}

static std::string Trace(App&, PlayWords& words) {
    const int count = words.IsEmpty() ? 1 : int(words.Number("a number of letters"));
    const float wobble = words.IsEmpty() ? UsualWobble : float(words.Number("a length"));
    const float speed = words.IsEmpty() ? UsualSpeed : float(words.Number("a speed"));
    for (int i = 0; i < count; ++i) {
        const auto letter = FindLetter();
        if (!letter) throw PlayError("no letter waits to be traced");
        TraceLetter(letter, wobble, speed);
    }
    return "";
}

static const PlaySteps steps{
    {"letters", "TEXT [word] - shows letters to trace, in place of the scene", &ShowLetters},
    {"trace",
     "[COUNT [WOBBLE [SPEED]]] - traces the next letters as a child does, a bit off the line, at 8 units "
     "a second or at SPEED",
     &Trace},
};
