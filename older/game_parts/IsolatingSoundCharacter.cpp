#include "older/game_parts/IsolatingSoundCharacter.h"

#include "app/games/vavoro_vazur/WordPanel.h"
#include "engine/physics/Body.h"
#include "engine/sound/SoundSource.h"

COMPONENT(IsolatingSoundCharacter)

using State = IsolatingSoundCharacter::IsolatingSoundCharacterState;

void IsolatingSoundCharacter::Fields(Archive& archive) {
    EACH_FIELD(archive, stickerID, soundClip, wordClip, wordObj, noticeMeCollider, wordTextPanel);
}

const Messages& IsolatingSoundCharacter::Handlers() const {
    using Self = IsolatingSoundCharacter;
    static const Messages all{{"RevealMsg", &Self::RevealMsg},
                              {"CharacterGonnaBeEatenMsg", &Self::CharacterGonnaBeEatenMsg}};
    return all;
}

void IsolatingSoundCharacter::SetupAfterSpawn(Ref<Object> wordCharacterOwner, char letter) {
    owner = wordCharacterOwner;
    asciiChar = letter;
    wordTextPanel->Hide();
    SetState(State::Appearing);
}

void IsolatingSoundCharacter::SetState(State newState) {
    if (newState == state) return;
    state = newState;
    nextStep.Stop();
    noticeMeCollider->SetActive(newState == State::Dragging || newState == State::Falling);
    switch (newState) {
    case State::Nothing:
        break;
    case State::Appearing:
        SetState(State::Idling);
        break;
    case State::Introducing:
        wordTextPanel->ShowLetter(stickerID, asciiChar);
        SayLetterSoundWithDelay(0.25f);
        nextStep = After(RestDelay, [this] {
            wordTextPanel->ShowRest();
            SayLetterWordSound(0.2f);
            nextStep = After(IntroduceTime, [this] { SetState(State::Idling); });
        });
        break;
    case State::Reacting:
        Say(soundClip, 0);
        nextStep = After(ReactTime, [this] { SetState(State::Idling); });
        break;
    case State::Falling:
        ResetMotion(FallGravityScale);
        break;
    case State::Destroying:
        wordTextPanel->Hide();
        wordObj->SetActive(false);
        [[fallthrough]];
    case State::Idling:
    case State::Dragging:
    case State::Disappearing:
        ResetMotion(0);
        break;
    }
}

void IsolatingSoundCharacter::ResetMotion(float gravityScale) {
    const auto body = GetObject()->Get<Body>();
    body->velocity = {};
    body->gravityScale = gravityScale;
}

void IsolatingSoundCharacter::Say(const Asset<SoundClip>& clip, float delay) {
    const auto source = GetObject()->Get<SoundSource>();
    source->clip = clip;
    source->PlayAfter(delay);
}

void IsolatingSoundCharacter::Frame() {
    if (state == State::Dragging) grip.Carry(*GetObject());
}

void IsolatingSoundCharacter::PointerDown(const WorldPointer& pointer) { grip.Touch(*GetObject(), pointer); }

bool IsolatingSoundCharacter::TakesDrag(Vector2) const {
    return state != State::Dragging && state != State::Disappearing && state != State::Destroying;
}

void IsolatingSoundCharacter::DragBegan(const WorldPointer& pointer) {
    grip.BeginDrag(pointer);
    SetState(State::Dragging);
}

void IsolatingSoundCharacter::Dragged(const WorldPointer& pointer) { grip.Move(pointer); }

void IsolatingSoundCharacter::DragEnded(const WorldPointer& pointer) {
    if (grip.LetGo(pointer)) OnForceEndDrag();
}

void IsolatingSoundCharacter::OnForceEndDrag() {
    grip.LetGo();
    if (state == State::Dragging) SetState(State::Falling);
}

void IsolatingSoundCharacter::PointerClicked(const WorldPointer&) {
    if (state == State::Idling) SetState(State::Reacting);
}

void IsolatingSoundCharacter::Land(const Contact& contact) {
    if (state != State::Falling || contact.tag != "Ground") return;
    const float groundTop = contact.collider->Bounds().Bottom(); // y points up here
    if (GetObject()->Position().y <= groundTop) SetState(State::Idling);
}
