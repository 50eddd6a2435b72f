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
    CatchUp();
    if (state != State::Arriving && state != State::Leaving) return;
    GetObject()->SetPosition(Lerp(Position(), destPos, SmoothingFactor(speed)));
    constexpr float near = 0.22f;
    if ((destPos - Position()).Length() < near) Arrive();
}

// The visible ship glides to the cursor's position, and its hull turns in the direction of travel.
void TraceCursor::CatchUp() {
    constexpr float catchUpSpeed = 12;
    const float share = SmoothingFactor(catchUpSpeed);
    craft->localPosition = craft->localPosition * (1 - share);
    const float rotation = traceObj->LocalRotation();
    const float remainingTurn = std::remainder(wantedRotation - rotation, 360.f); // the shorter way around
    traceObj->SetLocalRotation(rotation + remainingTurn * share);
}

void TraceCursor::TurnTowards(Vector2 direction) { wantedRotation = SignedAngle({0, 1}, direction); }

// --- Coming and going ---

void TraceCursor::Setup(Vector2 startPos, Vector2 startDrawPos) {
    leaving.Stop();
    HideHint();
    ShowMood(PilotMood::Calm);
    trail->SetEnabled(false); // otherwise the trail would stretch here from the ship's old position
    GetObject()->SetPosition(startPos);
    TurnTowards(startDrawPos - startPos);
    // The visible ship doesn't have to catch up: it appears in the right place and direction.
    craft->localPosition = {};
    traceObj->SetLocalRotation(wantedRotation);
    Fly(State::Arriving, startDrawPos, warpInClip);
}

void TraceCursor::TracingComplete(double delayToTransitionOut) {
    if (state == State::Unavailable || state == State::Leaving) return;
    HideHint();
    ShowMood(PilotMood::Glad);
    state = State::Unavailable; // the ship is still there, but no finger can take it anymore
    leaving.Stop();
    leaving = After(delayToTransitionOut, [this] {
        constexpr float farAway = 19;
        Fly(State::Leaving, Position() + traceObj->Up() * farAway, warpOutClip);
    });
}

void TraceCursor::Fly(State newState, Vector2 destination, const Asset<SoundClip>& sound) {
    state = newState;
    destPos = destination;
    trail->SetEnabled(true);
    flame->SetActive(true);
    GetObject()->Get<SoundSource>()->PlayOnce(sound);
}

void TraceCursor::Arrive() {
    state = state == State::Arriving ? State::Ready : State::Unavailable;
    trail->SetEnabled(false);
    flame->SetActive(false);
}

// --- Being dragged ---

bool TraceCursor::IsTouchedAt(Vector2 point) const {
    return state == State::Ready && (point - Position()).Length() <= touchRadius;
}

void TraceCursor::TraceCursorTouched() {
    touchedEffect->Play();
    ShowMood(PilotMood::Glad);
}

void TraceCursor::TracingStart() {
    HideHint();
    ShowMood(PilotMood::Glad);
    calmingDown.Stop();
    flame->SetActive(true);
}

void TraceCursor::TracingEnd() {
    ShowMood(PilotMood::Glad);
    flame->SetActive(false);
}

void TraceCursor::Drag(Vector2 position, Vector2 direction) {
    GetObject()->SetPosition(position);
    TurnTowards(direction);
}

void TraceCursor::MoveTo(Vector2 position, Vector2 direction) {
    const Vector3 visiblePosition = craft->Position();
    GetObject()->SetPosition(position);
    craft->SetPosition(visiblePosition); // the visible ship catches up over the next frames
    TurnTowards(direction);
}

void TraceCursor::ShowMood(PilotMood mood) {
    pilot->sprite = moods[mood];
    calmingDown.Stop();
    calmingDown = After(1.2, [this] { pilot->sprite = moods[PilotMood::Calm]; });
}

// --- The helping hand ---

void TraceCursor::ShowHint(const std::vector<Vector2>& path) {
    if (state == State::Ready) GetObject()->Get<HelpingHand>()->Show(GetObject(), path, 2);
}

void TraceCursor::HideHint() { GetObject()->Get<HelpingHand>()->Hide(); }
