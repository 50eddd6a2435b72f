#include "older/lessons/UILetterDisplayLetter.h"

#include "engine/motion/Animator.h"

COMPONENT(UILetterDisplayLetter)

void UILetterDisplayLetter::Setup(const LetterDisplayData& letter) {
    GetObject()->Get<UIGrapheme>()->SetupGraphemeOnly(letter.graphemeType, letter.letter);
    SetDisplayLetterState(LetterDisplayState::DEMPHASIZING);
}

void UILetterDisplayLetter::SetDisplayLetterState(LetterDisplayState newState) {
    using enum LetterDisplayState;
    PlayForward();
    GetObject()->Get<Animator>()->Play(newState == EMPHASIZING    ? "Emphasize"
                                       : newState == DEMPHASIZING ? "Deemphasize"
                                                                  : "Idle");
}

void UILetterDisplayLetter::Run(float speed) {
    const auto animator = GetObject()->Get<Animator>();
    animator->SetParameter("animSpeed", speed);
    animator->speed = speed == 0 ? 0 : 1;
}
