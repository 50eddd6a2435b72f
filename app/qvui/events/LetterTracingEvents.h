// LetterTracingEvents: tracing letters and writing them freehand.
#pragma once

#include "engine/base/Enum.h"
#include "engine/base/Event.h"
#include "engine/base/Vector.h"

#include <string>

ENUM(WritingMode, Tracing, Freehand)

struct LetterTracingEvents {
    static inline Event<std::string, bool> TracingLettersSet; // the letters, and whether they form a word
    static inline Event<> TracingStarted, TracingLineCompleted;
    static inline Event<Vector3> TracingLetterCompleted; // the brush's position in the world
    static inline Event<> UndoBecameImpossible, AllLettersTraced;
    static inline Event<WritingMode> WritingModeChanged;
    static inline Event<> FreehandWritingStarted, UndoPressed, OpeningTracingAndWriting,
        ClosingTracingAndWriting, PreviousButtonPressed, NextButtonPressed;
};
