#include "app/games/vavoro_vazur/CloudCharacter.h"

#include "app/games/vavoro_vazur/LetterCharacter.h"
#include "app/shell/HapticService.h"
#include "engine/base/Clock.h"
#include "engine/draw/Camera.h"
#include "engine/motion/Figure.h"
#include "engine/motion/ObjectTweens.h"
#include "engine/physics/Body.h"
#include "engine/sound/SoundSource.h"

COMPONENT(CloudCharacter)

using State = CloudCharacter::CloudCharacterState;

void CloudCharacter::Fields(Archive& archive) {
    static const FieldNames names(
        "reactingClip, chompObjectClip, popClip, appearingClip, popEffect, chompEffect, cloudObj");
    archive.Each(names, reactingClip, chompObjectClip, popClip, appearingClip, popEffect, chompEffect,
                 cloudObj);
}

void CloudCharacter::Created() {
    for (auto& [part, name] :
         {std::pair(&mouth, "Mouth"), {&maw, "Maw"}, {&face, "Lift"}, {&pupils, "Pupils"}})
        *part = cloudObj->GetObject()->Find(name);
    restOfFace = face->localPosition.y;
}

void CloudCharacter::SetupAfterSpawn(Ref<Object> ownerGO) {
    owner = ownerGO;
    GetObject()->SetPosition(Home());
    SetState(State::Appearing);
}

// --- What it does ---

void CloudCharacter::SetState(State now) {
    if (now == state) return;
    state = now;
    next.Stop();
    switch (now) {
    case State::None:
    case State::Idling:
        break;
    case State::Appearing:
        cloudObj->sortingLayer = SortingLayer::Midground;
        cloudObj->GetObject()->SetActive(true);
        cloudObj->Fire("triggerAppear");
        Play(appearingClip);
        SetState(State::Idling);
        break;
    case State::Reacting:
        cloudObj->Fire("triggerTickle");
        Play(reactingClip);
        GoOnTo(State::Idling, ReactTime);
        break;
    case State::Eating:
        Eat();
        break;
    case State::Digesting:
        Digest();
        break;
    case State::Presenting:
        Present();
        break;
    case State::Waiting:
        if (!hasBeenPopped) GetObject()->Send("StartOnboardingMsg");
        GoOnTo(State::Popping, MaxWaitingTime);
        break;
    case State::Popping:
        Pop();
        break;
    case State::Hiding:
        cloudObj->GetObject()->SetActive(false);
        break;
    }
}

void CloudCharacter::GoOnTo(State following, float seconds) {
    next = After(seconds, [this, following] { SetState(following); });
}

void CloudCharacter::Eat() {
    HapticService::Success();
    probableObjToEat->Send("CharacterGonnaBeEatenMsg");
    ObjectTweens::Position(probableObjToEat, mouth->Position(), BiteTime).SetEase(Ease::InQuad);
    ObjectTweens::Scale(probableObjToEat, {0, 0, 1}, BiteTime).SetEase(Ease::InQuad);
    next = After(BiteTime, [this] {
        Play(chompObjectClip);
        chompEffect->Play();
        cloudObj->Set("isHungry", false);
        cloudObj->Fire("triggerChomp");
        GoOnTo(State::Digesting, MaxEatTime - BiteTime);
    });
}

void CloudCharacter::Digest() {
    cloudObj->sortingLayer = SortingLayer::Foreground; // before the backdrop
    owner->Send("CloudCharacterPrePresentingMsg");
    const Vector2 middle = Camera::Main()->GetObject()->Position().Flat();
    ObjectTweens::Position(GetObject(), middle + Vector2{0, DigestionDisplacementY}, MaxDigestTime)
        .SetEase(Ease::OutSine);
    GoOnTo(State::Presenting, MaxDigestTime);
}

// Its owner hears of it last, and may want it to reappear.
void CloudCharacter::Present() {
    cloudObj->Fire("triggerFull");
    GoOnTo(State::Waiting, PresentTime);
    const Ref<Object> eaten = std::exchange(probableObjToEat, nullptr);
    const auto letter = eaten->Get<LetterCharacter>();
    eaten->Send("CharacterEatenMsg");
    if (letter) owner->Send("CloudCharacterPresentingMsg", letter->GetAsciiCode());
}

void CloudCharacter::Pop() {
    HapticService::HeavyTap();
    Play(popClip);
    popEffect->Play();
    if (!std::exchange(hasBeenPopped, true)) GetObject()->Send("CancelOnboardingMsg");
    owner->Send("CloudCharacterPoppedMsg");
    SetState(State::Hiding);
}

void CloudCharacter::Play(const Asset<SoundClip>& clip) { GetObject()->Get<SoundSource>()->PlayOnce(clip); }

// --- How it hovers and looks ---

Vector2 CloudCharacter::Home() const { return {Camera::Main()->GetObject()->Position().x, CloudOffsetY}; }

static float ShareOfWay(float speed) { return 1 - std::exp(-speed * float(Clock::FrameLength())); }

void CloudCharacter::Frame() {
    if (state == State::Idling || state == State::Reacting) return Hover();
    if (state != State::Eating) Look(mouth->Position().Flat(), 0);
}

void CloudCharacter::Hover() {
    Vector2 goal = Home(), seen = goal - Vector2{0, ReactDistance};
    float wanted = 0;
    if (probableObjToEat) {
        seen = detector->Position().Flat();
        const float distance = (seen - mouth->Position().Flat()).Length();
        if (distance < BiteDistance) return SetState(State::Eating);
        goal.x = seen.x;
        wanted = 1 - std::min((distance - BiteDistance) / ReactDistance, 1.f);
    }
    const Vector3 here = GetObject()->Position();
    GetObject()->SetPosition({Lerp(here.Flat(), goal, ShareOfWay(MoveSpeed)), here.z});
    Look(seen, wanted);
}

void CloudCharacter::Look(Vector2 at, float wanted) {
    const float share = ShareOfWay(FaceSpeed);
    appetite = Lerp(appetite, wanted, share);
    cloudObj->GetObject()->localScale = Vector3(1, 1, 1) * Lerp(1.f, MaxCloudBodyScale, appetite);
    maw->localScale = Vector3(1, 1, 1) * Lerp(0.6f, MaxMouthScale, appetite);
    face->localPosition.y = restOfFace + MaxFaceLift * appetite;
    const Vector2 gaze = (at - GetObject()->Position().Flat()).Normalized() * GazeWidth;
    pupils->localPosition = Lerp(pupils->localPosition, Vector3(gaze), share);
}

// --- What it notices ---

void CloudCharacter::Target(Ref<Object> seen) {
    detector = seen;
    probableObjToEat = seen ? seen->Parent() : nullptr;
    cloudObj->Set("isHungry", bool(seen));
}

// Only letters in the air have a detector.
void CloudCharacter::Notice(const Contact& with) {
    const bool isFree = !probableObjToEat && (state == State::Idling || state == State::Reacting);
    if (!isFree || with.tag != "LetterDetector") return;
    const Vector2 velocity = with.object->Parent()->Get<Body>()->velocity;
    const bool isTooFast = std::abs(velocity.x) > MaxChaseXVel && std::abs(velocity.y) > MaxChaseYVel;
    if (!isTooFast) Target(with.object);
}

void CloudCharacter::TriggerLeft(const Contact& with) {
    const bool isEating = state != State::Idling && state != State::Reacting;
    if (!isEating && with.object == detector) Target(nullptr);
}

void CloudCharacter::PointerClicked(const WorldPointer&) {
    if (state == State::Idling && !probableObjToEat) SetState(State::Reacting);
    if (state == State::Waiting) SetState(State::Popping);
}
