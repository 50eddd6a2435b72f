#include "app/games/dozuz_avivu/TraceCharacter.h"

#include "app/games/dozuz_avivu/DozuzAvivuGameManager.h"
#include "app/shell/HapticService.h"

COMPONENT(TraceCharacter)

void TraceCharacter::Fields(Archive& archive) {
    EACH_FIELD(archive, tracingLinesContainer, letterSprite, lids, letterFace, limbs, completeEffect,
               checkpointEffect, effects, voice, voLetterNameClip, voLetterSoundClip, checkpointClip,
               lineCompleteClip, letterCompleteClip, resetLineClip, pitchModifier);
}

const Messages& TraceCharacter::Handlers() const {
    static const Messages all{{"PresentAnimationMarker1", &TraceCharacter::PresentAnimationMarker1}};
    return all;
}

void TraceCharacter::Initialize(Ref<DozuzAvivuGameManager> characterOwner, Ref<TraceCursor> cursor,
                                Color newLineColor, bool isPartOfWord) {
    owner = characterOwner;
    color = newLineColor;
    isInWord = isPartOfWord;
    tracingLines = tracingLinesContainer->GetAllBelow<TraceCharacterLine>();
    for (auto& line : tracingLines) {
        line->Initialize(this, cursor, color);
        line->DeactivateLine();
    }
}

void TraceCharacter::Activate() { CurrentLine().ActivateLine(int(currentLine)); }

Rect TraceCharacter::Bounds() const {
    constexpr float halfLine = 0.65f; // half the width of the road that the letter is drawn on
    const float scale = GetObject()->localScale.x;
    // The center and half the size are in the letter's own units, before it's scaled.
    const auto squareAround = [scale](Vector2 center, float halfSize) {
        const float size = 2 * scale * halfSize;
        return Rect{scale * (center.x - halfSize), scale * (center.y - halfSize), size, size};
    };
    Rect bounds;
    // Each line's origin is the letter's origin, so the checkpoints' local positions can be used as they are.
    for (auto& line : tracingLines)
        for (auto& checkpoint : line->Checkpoints())
            bounds = bounds.Union(squareAround(checkpoint->GetObject()->localPosition.Flat(), halfLine));
    for (auto& lid : lids) {
        const Vector2 center = GetObject()->ToLocal(lid->GetObject()->Position().Flat());
        bounds = bounds.Union(squareAround(center, lid->size.x / 2));
    }
    return bounds;
}

// --- While it's being drawn ---

void TraceCharacter::PlayEffect(const Asset<SoundClip>& clip, float pitch) {
    effects->pitch = pitch;
    effects->PlayOnce(clip);
}

void TraceCharacter::LineCheckpoint(Vector2 position, int reached) {
    checkpointEffect->GetObject()->SetPosition(position);
    checkpointEffect->Play();
    PlayEffect(checkpointClip, 1 + pitchModifier * float(reached));
}

void TraceCharacter::LineCompleted() {
    HapticService::MediumTap();
    After(0.25, [this] { PlayEffect(lineCompleteClip, 1); });
    ++currentLine;
    if (IsLetterComplete())
        Start(WakeUp());
    else
        Activate(); // the next line
}

void TraceCharacter::TraceCursorOutOfBounds() {
    effects->PlayOnce(resetLineClip);
    HapticService::Warning();
}

// --- After it's drawn ---

Routine TraceCharacter::WakeUp() {
    co_await Seconds(0.25);
    owner->TracingLetterComplete();
    tracingLinesContainer->SetActive(false);
    letterSprite->color = color;
    for (auto& lid : lids) lid->color = color;
    letterFace->SetActive(true);
    limbs->SetActive(!isInWord);
    completeEffect->Effect().colors = {color, Color::White()};
    if (isInWord) completeEffect->Effect().burst /= 2;
    completeEffect->Play();
    HapticService::Success();
    GetObject()->Get<Animator>()->Play("Complete-0"); // calls PresentAnimationMarker1 as the letter lands
}

Routine TraceCharacter::Speak() {
    constexpr double overlap = 0.15, pauseAfterSound = 0.5;
    if (isInWord) {
        voice->PlayOnce(voLetterNameClip);
        co_await Seconds(voLetterNameClip->Length() - overlap);
    } else {
        PlayEffect(letterCompleteClip, 1);
        co_await Seconds(letterCompleteClip->Length() - overlap);
        voice->PlayOnce(voLetterSoundClip);
        co_await Seconds(voLetterSoundClip->Length() + pauseAfterSound);
    }
    owner->TracingLetterAnimComplete();
}

void TraceCharacter::HopAfter(double seconds) {
    if (IsLetterComplete()) After(seconds, [this] { GetObject()->Get<Animator>()->Play("Hop"); });
}

void TraceCharacter::TransitionOut() {
    StopRoutines();
    tracingLinesContainer->SetActive(false);
    GetObject()->Get<Animator>()->Play("WarpOut-0");
}
