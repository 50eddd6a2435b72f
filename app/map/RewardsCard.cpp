#include "app/map/RewardsCard.h"

#include "app/map/TappableAnimatedObject.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/Maths.h"
#include "engine/draw/ParticleSystem.h"
#include "engine/draw/SortingGroup.h"
#include "engine/motion/Ease.h"
#include "engine/physics/Collider.h"

COMPONENT(RewardsCardSprite)
COMPONENT(RewardsCardCharacter)

void RewardsCardBase::Fields(Archive& archive) { EACH_FIELD(archive, sortingGroup, presentParticles); }

void RewardsCardBase::Created() {
    if (!sortingGroup) Log::Error("Sorting group is null on {}", GetObject()->name);
}

void RewardsCardBase::SetSortingOrder(int order) {
    initSortingOrder = order;
    SortBackToInit();
}
void RewardsCardBase::SortToFront() {
    sortingGroup->order = initSortingOrder + PresentCardSortingOrderOffset;
}
void RewardsCardBase::SortBackToInit() { sortingGroup->order = initSortingOrder; }

void RewardsCardBase::PlayCardFocusInAnimation(bool clockwise) {
    presenting = Start(PresentAnimation(clockwise, /*forwards*/ true));
}

Routine RewardsCardBase::WaitThenPresentAnimation(bool clockwise, bool forwards) {
    while (!presenting.IsOver()) co_await NextFrame();
    co_await PresentAnimation(clockwise, forwards);
}

// Presents the card or, without `forwards`, puts it back. `clockwise` is always how the card's gift leans.
Routine RewardsCardBase::PresentAnimation(bool clockwise, bool forwards) {
    const Vector3 startScale = GetObject()->localScale;
    const Vector3 endScale = forwards ? startScale * PresentCardScale : startScale / PresentCardScale;
    const float startRotation = GetObject()->LocalRotation();
    const float forwardTurn = clockwise ? PresentCardRotation : -PresentCardRotation;
    const float turn = forwards ? forwardTurn : -forwardTurn;
    if (forwards) SortToFront();
    float time = 0;
    while (time < PresentCardAnimationTime) {
        time += float(Clock::FrameLength());
        const float progress = std::min(time / PresentCardAnimationTime, 1.f);
        const float easedProgress = float(Ease(Ease::InOutSine)(progress));
        GetObject()->localScale = Lerp(startScale, endScale, easedProgress);
        GetObject()->SetLocalRotation(Lerp(startRotation, startRotation + turn, easedProgress));
        if (time >= PresentCardParticlesDelay) PlayParticlesOnce();
        co_await NextFrame();
    }
    if (!forwards) SortBackToInit();
}

void RewardsCardBase::PlayParticlesOnce() {
    if (hasPlayedParticles) return;
    hasPlayedParticles = true;
    for (auto& particles : presentParticles) particles->Play();
}

void RewardsCardSprite::Fields(Archive& archive) {
    RewardsCardBase::Fields(archive);
    EACH_FIELD(archive, cardSpriteRenderer, coverSpriteRenderer, coReadTag);
}

void RewardsCardSprite::Initialize(const Sprite& sprite, Color spriteColor, bool enableTag, int order) {
    cardSpriteRenderer->sprite = sprite;
    // Loads the pictures now, or the card would still be blank when it bursts out of its gift.
    SpriteRenderer::Prepare(*GetObject());
    // Fits the picture into the card, keeping its proportions.
    const Vector2 cardSize = cardSpriteRenderer->size, pictureSize = sprite.area.Size();
    if (pictureSize.x > 0 && pictureSize.y > 0) {
        const float scale = std::min(cardSize.x / pictureSize.x, cardSize.y / pictureSize.y);
        cardSpriteRenderer->size = pictureSize * scale;
    }
    if (coverSpriteRenderer) coverSpriteRenderer->color = spriteColor; // a book's cover, around its picture
    if (coReadTag) coReadTag->SetActive(enableTag);
    SetSortingOrder(order);
}

void RewardsCardCharacter::Fields(Archive& archive) {
    RewardsCardBase::Fields(archive);
    EACH_FIELD(archive, characterParent);
}

void RewardsCardCharacter::Initialize(const Sprite&, Color, bool /*enableTag*/, int order) {
    if (!characterParent || characterParent->ChildCount() == 0)
        return Log::Error("Character parent is null or empty on {}", GetObject()->name);
    for (auto& renderer : characterParent->GetAllBelow<Renderer>(Object::Among::All))
        renderer->insideMask = true;
    // Without colliders, the characters don't respond to fingers.
    for (auto& collider : GetObject()->GetAllBelow<Collider>()) collider->SetEnabled(false);
    characters = GetObject()->GetAllBelow<TappableAnimatedObject>(Object::Among::All);
    for (auto& character : characters) {
        character->SetEnabled(false);
        character->RemoveTapSound(); // PlayCharacterAnimation taps them while a voice says their name
    }
    SetSortingOrder(order);
}

void RewardsCardCharacter::PlayCharacterAnimation() {
    for (auto& character : characters) {
        character->TapDown(GetObject()->Position());
        character->TapUp(GetObject()->Position());
    }
}
