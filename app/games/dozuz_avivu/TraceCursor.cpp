#include "app/games/dozuz_avivu/TraceCursor.h"

#include "app/games/dozuz_avivu/HelpingHand.h"
#include "engine/base/SmoothingFactor.h"
#include "engine/sound/SoundSource.h"

COMPONENT(TraceCursor)

void TraceCursor::Fields(Archive& archive) {
    EACH_FIELD(archive, craft, traceObj, flame, pilot, moods, touchedEffect, trail, warpInClip, warpOutClip,
               speed, touchRadius);
}

void TraceCursor::Frame() {
    const float share = SmoothingFactor(12), turn = traceObj->LocalRotation();
    craft->localPosition = craft->localPosition * (1 - share);
    traceObj->SetLocalRotation(turn + std::remainder(wantedTurn - turn, 360.f) * share);
    if (state != State::Coming && state != State::Leaving) return;
    GetObject()->SetPosition(Lerp(Place(), destPos, SmoothingFactor(speed)));
    constexpr float near = 0.22f;
    if ((destPos - Place()).Length() < near) Arrive();
}

void TraceCursor::Turn(Vector2 way) { wantedTurn = SignedAngle({0, 1}, way); }

// --- Coming and going ---

void TraceCursor::Setup(Vector2 startPos, Vector2 startDrawPos) {
    leaving.Stop();
    HideHint();
    Feel(PilotMood::Calm);
    trail->SetEnabled(false); // otherwise it would stretch here from the ship's old position
    GetObject()->SetPosition(startPos);
    craft->localPosition = {};
    Turn(startDrawPos - startPos);
    traceObj->SetLocalRotation(wantedTurn);
    Fly(State::Coming, startDrawPos, warpInClip);
}

void TraceCursor::TracingComplete(double delayToTransitionOut) {
    if (state == State::Away || state == State::Leaving) return;
    HideHint();
    Feel(PilotMood::Glad);
    state = State::Away;
    leaving.Stop();
    leaving = After(delayToTransitionOut, [this] {
        constexpr float farAway = 19;
        Fly(State::Leaving, Place() + traceObj->Up() * farAway, warpOutClip);
    });
}

void TraceCursor::Fly(State newState, Vector2 to, const Asset<SoundClip>& sound) {
    state = newState;
    destPos = to;
    trail->SetEnabled(true);
    flame->SetActive(true);
    GetObject()->Get<SoundSource>()->PlayOnce(sound);
}

void TraceCursor::Arrive() {
    state = state == State::Coming ? State::Here : State::Away;
    trail->SetEnabled(false);
    flame->SetActive(false);
}

// --- Being dragged ---

bool TraceCursor::IsTouchedAt(Vector2 place) const {
    return state == State::Here && (place - Place()).Length() <= touchRadius;
}

void TraceCursor::TraceCursorTouched() {
    touchedEffect->Play();
    Feel(PilotMood::Glad);
}

void TraceCursor::TracingStart() {
    HideHint();
    Feel(PilotMood::Glad);
    calmingDown.Stop();
    flame->SetActive(true);
}

void TraceCursor::TracingEnd() {
    Feel(PilotMood::Glad);
    flame->SetActive(false);
}

void TraceCursor::Drag(Vector2 place, Vector2 way) {
    GetObject()->SetPosition(place);
    Turn(way);
}

void TraceCursor::MoveTo(Vector2 place, Vector2 way) {
    const Vector3 seenAt = craft->Position();
    GetObject()->SetPosition(place);
    craft->SetPosition(seenAt);
    Turn(way);
}

void TraceCursor::Feel(PilotMood mood) {
    pilot->sprite = moods[mood];
    calmingDown.Stop();
    calmingDown = After(1.2, [this] { pilot->sprite = moods[PilotMood::Calm]; });
}

// --- The helping hand ---

void TraceCursor::ShowHint(const std::vector<Vector2>& way) {
    if (state == State::Here) GetObject()->Get<HelpingHand>()->Show(GetObject(), way, 2);
}

void TraceCursor::HideHint() { GetObject()->Get<HelpingHand>()->Hide(); }
