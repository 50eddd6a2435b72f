// GrownupGateEvents: the question that only grown-ups can answer.
#pragma once

#include "engine/base/Enum.h"
#include "engine/base/Event.h"

ENUM(GrownupGateHapticType, LightTap, Success, Warning)

struct GrownupGateEvents {
    // ClosedGrownupGateFailed means that the gate was closed without being passed. A wrong answer raises
    // RecordingGrownupGateFailed and leaves the gate open.
    static inline Event<> OpeningGrownupGate, OpenedGrownupGate, ClosingGrownupGate, ClosingGrownupGatePassed,
        ClosingGrownupGateFailed, ClosedGrownupGate, ClosedGrownupGatePassed, ClosedGrownupGateFailed,
        EnteredCorrectInput, EnteredIncorrectInput;
    static inline Event<int> TappedNumberButton;
    static inline Event<> TappedCloseButton, RecordingGrownupGateShown, RecordingGrownupGateCompleted,
        RecordingGrownupGateDismissed, RecordingGrownupGateFailed;
    static inline Event<GrownupGateHapticType> HapticRequested;
};
