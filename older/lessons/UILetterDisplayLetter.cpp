#include "older/lessons/UILetterDisplayLetter.h"

#include "engine/motion/Animator.h"

COMPONENT(UILetterDisplayLetter)

void UILetterDisplayLetter::Setup(const LetterDisplayData& letter) {
    GetObject()->Get<UIGrapheme>()->SetupGraphemeOnly(letter.graphemeType, letter.letter);
    SetDisplayLetterState(LetterDisplayState::DEMPHASIZING);
}

void UILetterDisplayLetter::SetDisplayLetterState(LetterDisplayState newState) {
    using enum LetterDisplayState;
    PlayForward(); // the previous animation may have been stopped or played backward
    const auto animator = GetObject()->Get<Animator>();
    if (newState == EMPHASIZING)
        animator->Play("Emphasize");
    else if (newState == DEMPHASIZING)
        animator->Play("Deemphasize");
    else
        animator->Play("Idle");
}

void UILetterDisplayLetter::Run(float speed) {
    const auto animator = GetObject()->Get<Animator>();
    animator->SetParameter("animSpeed", speed);
    animator->speed = speed == 0 ? 0 : 1;
}
