// UILetterDisplayLetter: a large letter that briefly grows when it's talked about.
#pragma once

#include "engine/scene/Script.h"
#include "older/lessons/UIGrapheme.h"

ENUM(LetterDisplayState, AWAKING, IDLING, EMPHASIZING, HOLDING, DEMPHASIZING)

class UILetterDisplayLetter : public Script {
public:
    void Setup(const LetterDisplayData& letter);
    void EmphasizeLetter() { SetDisplayLetterState(LetterDisplayState::EMPHASIZING); }
    void SetDisplayLetterState(LetterDisplayState newState);

    void PlayForward() { Run(1); }
    void PlayBackwards() { Run(-1); }
    void StopAnimation() { Run(0); }

private:
    void Run(float speed);
};
