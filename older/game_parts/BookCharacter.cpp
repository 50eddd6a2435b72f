#include "older/game_parts/BookCharacter.h"

#include "app/game_kit/BlobShadow.h"
#include "engine/draw/SortingGroup.h"
#include "engine/motion/Animator.h"
#include "engine/sound/SoundSource.h"

COMPONENT(BookCharacter)

void BookCharacter::Fields(Archive& archive) {
    EACH_FIELD(archive, bookCharObj, spawnAnimation, idleAnimation, reactAnimation, passByAnimation,
               tapEffect, tapClip, waveClip, blobShadow, bookCharacterScale);
}

const Messages& BookCharacter::Handlers() const {
    static const Messages all{{"IngoreUserInputMsg", &BookCharacter::IngoreUserInputMsg},
                              {"PassbyAnimCompleteMsg", &BookCharacter::BackToIdle},
                              {"ReactAnimCompleteMsg", &BookCharacter::BackToIdle}};
    return all;
}

void BookCharacter::Created() {
    animator = GetObject()->GetBelow<Animator>();
    if (blobShadow) blobShadow->Init(GetObject());
}

void BookCharacter::SetupAfterSpawn(Ref<Object> owner) {
    spawner = owner;
    bookCharObj->SetActive(true);
    // The book should stand on its position, instead of being centered on it.
    if (auto collider = GetObject()->Get<BoxCollider>())
        GetObject()->localPosition.y += collider->Bounds().height / 2;
    SetSortingGroupData(SortingLayer::Foreground, 11);
    SetState(BookCharacterState::Idling);
}

void BookCharacter::SetState(BookCharacterState newState) {
    if (newState == characterState) return;
    characterState = newState;
    reacting.Stop();
    switch (newState) {
    case BookCharacterState::Spawning:
        bookCharObj->SetActive(true);
        if (blobShadow) blobShadow->HideShadow();
        Play(spawnAnimation);
        break;
    case BookCharacterState::Idling:
        Play(idleAnimation);
        break;
    case BookCharacterState::Reacting:
        if (tapEffect) tapEffect->Play();
        React(reactAnimation, tapClip);
        break;
    case BookCharacterState::Waving:
        React(passByAnimation, waveClip);
        break;
    }
}

void BookCharacter::React(const std::string& animation, const Asset<SoundClip>& clip) {
    if (auto source = GetObject()->Get<SoundSource>()) source->PlayOnce(clip);
    Play(animation);
    const float length = animator && !animation.empty() ? animator->StateLength() : MaxReactTime;
    reacting = After(length, [this] { BackToIdle(); });
}

void BookCharacter::Play(const std::string& animation) {
    if (animator && !animation.empty()) animator->Play(animation);
}

void BookCharacter::TriggerEntered(const Contact& with) {
    if (with.object->layer == PassersBy) Play(passByAnimation);
}

void BookCharacter::BackToIdle() {
    SetState(BookCharacterState::Idling);
    // SetState doesn't play the animation after an idle book has waved at a passer-by, since the book's state
    // was Idling all along.
    Play(idleAnimation);
}

void BookCharacter::PointerClicked(const WorldPointer&) {
    if (!ignoreInput) SetState(BookCharacterState::Reacting);
}

void BookCharacter::SetSortingGroupData(SortingLayer layer, int order) {
    const auto group = GetObject()->Get<SortingGroup>();
    if (!group) return;
    group->sortingLayer = layer;
    group->order = order;
}

void BookCharacter::OverrideSortingLayer(int order) { GetObject()->Get<SortingGroup>()->order = order; }

void BookCharacter::ShowAsReward() {
    if (!GetObject()->Get<SortingGroup>()) GetObject()->Add<SortingGroup>();
    SetSortingGroupData(SortingLayer::UI, 13);
    GetObject()->localScale = {2, 2, 2};
}
