#include "app/games/vavoro_vazur/CloudCharacter.h"

#include "app/game_kit/ProceduralEyes.h"
#include "app/games/vavoro_vazur/LetterCharacter.h"
#include "app/shell/HapticService.h"
#include "engine/base/SmoothingFactor.h"
#include "engine/draw/Camera.h"
#include "engine/motion/Figure.h"
#include "engine/motion/ObjectTweens.h"
#include "engine/physics/Body.h"
#include "engine/sound/SoundSource.h"

COMPONENT(CloudCharacter)

using State = CloudCharacter::CloudCharacterState;

void CloudCharacter::Fields(Archive& archive) {
    EACH_FIELD(archive, reactingClip, chompObjectClip, popClip, appearingClip, popEffect, appearEffect,
               chompEffect, cloudObj, eyes);
}

void CloudCharacter::Created() {
    const auto figure = cloudObj->GetObject();
    mouth = figure->Find("Mouth");
    maw = figure->Find("Maw");
    face = figure->Find("Lift");
    eyes->Eyes = {{figure->Find("Pupils"), GazeWidth}};
    restingFaceY = face->localPosition.y;
}

void CloudCharacter::SetupAfterSpawn(Ref<Object> ownerGO) {
    owner = ownerGO;
    SetState(State::Appearing);
}

// --- States ---

void CloudCharacter::SetState(State newState) {
    if (newState == state) return;
    state = newState;
    nextAction.Stop();
    switch (newState) {
    case State::None:
    case State::Idling:
        break;
    case State::Appearing:
        Appear();
        break;
    case State::Reacting:
        cloudObj->Fire("triggerTickle");
        chompEffect->Play();
        Play(reactingClip);
        SetStateAfter(ReactTime, State::Idling);
        break;
    case State::Eating:
        Eat();
        break;
    case State::Digesting:
        Digest();
        break;
    case State::Presenting:
        PresentEatenLetter();
        break;
    case State::Waiting:
        WaitForTap();
        break;
    case State::Popping:
        Pop();
        break;
    case State::Hiding:
        cloudObj->GetObject()->SetActive(false);
        break;
    }
}

void CloudCharacter::SetStateAfter(float seconds, State newState) {
    nextAction = After(seconds, [this, newState] { SetState(newState); });
}

void CloudCharacter::Appear() {
    GetObject()->SetPosition(HomePosition()); // the cloud may have popped elsewhere
    cloudObj->sortingLayer = SortingLayer::Midground;
    cloudObj->GetObject()->SetActive(true);
    cloudObj->Fire("triggerAppear");
    appearEffect->Play();
    Play(appearingClip);
    SetState(State::Idling); // the cloud can eat even before it has finished appearing
}

void CloudCharacter::Eat() {
    HapticService::Success();
    probableObjToEat->Send("CharacterGonnaBeEatenMsg");
    ObjectTweens::Position(probableObjToEat, mouth->Position(), BiteTime).SetEase(Ease::InQuad);
    ObjectTweens::Scale(probableObjToEat, {0, 0, 1}, BiteTime).SetEase(Ease::InQuad);
    nextAction = After(BiteTime, [this] {
        Play(chompObjectClip);
        chompEffect->Play();
        cloudObj->SetSwitch("isHungry", false);
        cloudObj->Fire("triggerChomp");
        SetStateAfter(MaxEatTime - BiteTime, State::Digesting); // eating always takes MaxEatTime
    });
}

// The cloud floats to the middle of the screen to present the letter it has eaten.
void CloudCharacter::Digest() {
    cloudObj->sortingLayer = SortingLayer::Foreground; // in front of the backdrop that covers the valley
    lean = 0;
    owner->Send("CloudCharacterPrePresentingMsg");
    const Vector2 middle = Camera::Main()->GetObject()->Position().Flat();
    ObjectTweens::Position(GetObject(), middle + Vector2{0, DigestionDisplacementY}, MaxDigestTime)
        .SetEase(Ease::OutSine);
    SetStateAfter(MaxDigestTime, State::Presenting);
}

void CloudCharacter::PresentEatenLetter() {
    cloudObj->Fire("triggerFull");
    SetStateAfter(PresentTime, State::Waiting);
    const Ref<Object> eaten = probableObjToEat;
    SetTarget(nullptr); // clears probableObjToEat
    const auto letter = eaten->Get<LetterCharacter>();
    eaten->Send("CharacterEatenMsg");
    if (letter) owner->Send("CloudCharacterPresentingMsg", letter->GetAsciiCode());
}

void CloudCharacter::WaitForTap() {
    const bool needsHint = !hasBeenPopped;
    if (needsHint) GetObject()->Send("StartOnboardingMsg"); // a hand taps the cloud, see CloudTapOnboarding
    SetStateAfter(MaxWaitingTime, State::Popping);
}

void CloudCharacter::Pop() {
    HapticService::HeavyTap();
    Play(popClip);
    popEffect->Play();
    if (!hasBeenPopped) GetObject()->Send("CancelOnboardingMsg");
    hasBeenPopped = true;
    owner->Send("CloudCharacterPoppedMsg");
    SetState(State::Hiding);
}

void CloudCharacter::Play(const Asset<SoundClip>& clip) { GetObject()->Get<SoundSource>()->PlayOnce(clip); }

// --- Hovering and looking ---

Vector2 CloudCharacter::HomePosition() const {
    return {Camera::Main()->GetObject()->Position().x, CloudOffsetY};
}

bool CloudCharacter::IsHovering() const { return state == State::Idling || state == State::Reacting; }

void CloudCharacter::Frame() {
    if (IsHovering()) return Hover();
    MoveMouth(state == State::Eating ? 1 : 0);
}

// A letter thrown this fast can't be caught.
static bool IsTooFast(const Object& letter) {
    constexpr float MaxChaseXVel = 22, MaxChaseYVel = 18;
    const Vector2 velocity = letter.Get<Body>()->velocity;
    return std::abs(velocity.x) > MaxChaseXVel && std::abs(velocity.y) > MaxChaseYVel;
}

// The cloud catches letters here and not in Frame, since at a low frame rate, a letter could fly through its
// mouth between two frames.
void CloudCharacter::FixedFrame() {
    if (!IsHovering() || !probableObjToEat) return;
    if (IsTooFast(*probableObjToEat))
        SetTarget(nullptr);
    else if (DistanceToLetter() < BiteDistance)
        SetState(State::Eating);
}

float CloudCharacter::DistanceToLetter() const {
    return (middleOfLetter->Position() - mouth->Position()).Flat().Length();
}

void CloudCharacter::Hover() {
    const Vector2 home = HomePosition();
    float wantedLean = 0, wantedOpening = 0;
    if (probableObjToEat) {
        wantedLean = middleOfLetter->Position().x - home.x;
        const float distanceToBite = DistanceToLetter() - BiteDistance;
        wantedOpening = 1 - std::clamp(distanceToBite / ReactDistance, 0.f, 1.f);
    }
    lean = Lerp(lean, wantedLean, SmoothingFactor(MoveSpeed));
    GetObject()->SetPosition({home + Vector2{lean, 0}, GetObject()->Position().z});
    MoveMouth(wantedOpening);
}

void CloudCharacter::MoveMouth(float wantedOpening) {
    mouthOpening = Lerp(mouthOpening, wantedOpening, SmoothingFactor(FaceSpeed));
    const float size = Lerp(1.f, MaxCloudBodyScale, mouthOpening);
    cloudObj->GetObject()->localScale = Vector3(1, 1, 1) * size;
    // The cloud only grows downwards, or the curl on top of it would leave the screen.
    cloudObj->GetObject()->localPosition.y = (1 - size) * CurlHeight;
    maw->localScale = Vector3(1, 1, 1) * Lerp(MinMouthScale, MaxMouthScale, mouthOpening);
    face->localPosition.y = restingFaceY + MaxFaceLift * mouthOpening;
}

// --- Noticing letters ---

void CloudCharacter::SetTarget(Ref<Object> letterDetector) {
    middleOfLetter = letterDetector;
    probableObjToEat = letterDetector ? letterDetector->Parent() : nullptr;
    cloudObj->SetSwitch("isHungry", bool(letterDetector));
    eyes->SetLookatTarget(letterDetector);
}

// Only letters that a finger carries or has thrown have a detector.
void CloudCharacter::NoticeLetter(const Contact& with) {
    if (!IsHovering() || probableObjToEat || with.tag != "LetterDetector") return;
    if (!IsTooFast(*with.object->Parent())) SetTarget(with.object);
}

void CloudCharacter::TriggerLeft(const Contact& with) {
    if (IsHovering() && with.object == middleOfLetter) SetTarget(nullptr);
}

void CloudCharacter::PointerClicked(const WorldPointer&) {
    if (state == State::Idling && !probableObjToEat) SetState(State::Reacting);
    if (state == State::Waiting) SetState(State::Popping);
}
