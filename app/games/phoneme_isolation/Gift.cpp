#include "app/games/phoneme_isolation/Gift.h"

#include "app/game_kit/Draggable.h"
#include "app/games/phoneme_isolation/FloatAway.h"
#include "app/games/phoneme_isolation/PhonemeIsolationGameManager.h"
#include "app/shell/HapticService.h"
#include "engine/base/Clock.h"
#include "engine/base/Random.h"
#include "engine/draw/Camera.h"
#include "engine/draw/SortingGroup.h"
#include "engine/motion/ObjectTweens.h"
#include "engine/physics/Body.h"
#include "engine/sound/SoundSource.h"

COMPONENT(Gift)

const Messages& Gift::Handlers() const {
    static const Messages all{{"OnGiftDragEnter", &Gift::OnGiftDragEnter},
                              {"OnGiftDragExit", &Gift::OnGiftDragExit}};
    return all;
}

void Gift::Fields(Archive& archive) { EACH_FIELD(archive, picture, look); }

void Gift::Initialize(Asset<WordSO> ownWord, Ref<PhonemeIsolationGameManager> ownManager) {
    word = std::move(ownWord);
    manager = ownManager;
    picture->sprite = Sprite(Resources::Load<Picture>(word->m_Sprite).Shared());
    auto voice = Resources::Load<SoundClip>(word->m_Audio);
    if (!voice) {
        // Without a recording of its word, the gift says only the word's first, middle or last sound.
        const auto& phoneme = PhonemeAt(*word, manager->SoundPosition());
        voice = Resources::Load<SoundClip>(phoneme->m_PhonemeLoopAudio);
    }
    GetObject()->Get<SoundSource>()->clip = voice;
    ChangeState(GiftState::Moving);
}

void Gift::ChangeState(GiftState newState) {
    state = newState;
    GetObject()->Get<Collider>()->bounce = state == GiftState::Moving ? 0.3f : 0;
}

void Gift::SetOrder(Order order) { GetObject()->Get<SortingGroup>()->order = order; }

void Gift::ScaleTo(float size) { ObjectTweens::Scale(look, {size, size, 1}, 0.2).SetEase(Ease::OutBack); }

// --- On the belt ---

void Gift::Frame() {
    if (state == GiftState::Stored) return;
    if (GetObject()->Position().y < FallHeightLimit) return manager->RemoveGift(this);
    if (state != GiftState::Dragged) return;
    if (GetObject()->Get<Draggable>()->IsDragged()) manager->OnGiftDragged();
    RepeatWord();
}

void Gift::RepeatWord() {
    const bool maySpeak = !manager->IsNarrating() && Clock::Time() >= nextWordTime;
    if (!maySpeak) return;
    const double wordLength = SayWord();
    nextWordTime = Clock::Time() + wordLength + PauseBetweenWords;
}

bool Gift::IsInReach() const {
    constexpr float halfWidth = 1;
    const float screenEdge = Camera::Main()->ViewToWorld({1, 0}).x;
    const bool isFullyVisible = std::abs(GetObject()->Position().x) < screenEdge - halfWidth;
    return state == GiftState::Moving && isOnBelt && isFullyVisible;
}

// Only the belt's picture moves, not its collider, so gifts move themselves.
void Gift::FixedFrame() {
    if (!isOnBelt || state == GiftState::Dragged || state == GiftState::Stored) return;
    const float speed = manager->IsConveyorBeltMoving() ? -Speed : 0;
    GetObject()->Get<Body>()->velocity = {speed, 0};
}

void Gift::Stop() {
    if (state == GiftState::Dragged) return;
    SetDraggableState(false);
    SetOrder(OnBelt);
    ChangeState(GiftState::Idle);
    GetObject()->Get<Body>()->velocity = {};
}

void Gift::Move() {
    if (state == GiftState::Dragged) return;
    SetDraggableState(true);
    ChangeState(GiftState::Moving);
}

void Gift::SetDraggableState(bool on) { GetObject()->Get<Draggable>()->SetInteractiveState(on); }

void Gift::CollisionEntered(const Contact& with) {
    if (with.tag == "Ground") isOnBelt = true;
}

void Gift::CollisionLeft(const Contact& with) {
    if (with.tag == "Ground") isOnBelt = false;
}

void Gift::TriggerEntered(const Contact& with) {
    if (with.tag == "Wall") return manager->RemoveGift(this);
    if (with.tag != "DropTarget") return;
    isNearGiftBox = true;
    ScaleTo(SizeNearGiftBox);
}

void Gift::TriggerLeft(const Contact& with) {
    if (with.tag != "DropTarget") return;
    isNearGiftBox = false;
    ScaleTo(1);
}

double Gift::SayWord() {
    auto voice = GetObject()->Get<SoundSource>();
    voice->Play();
    return voice->clip->Length();
}

void Gift::OnGiftDragEnter() {
    ChangeState(GiftState::Dragged);
    SetOrder(Held);
    nextWordTime = 0; // the gift says its word at once
}

void Gift::OnGiftDragExit() {
    if (isNearGiftBox)
        DropIntoBox();
    else
        ReturnToBelt(GiftState::Moving);
}

void Gift::DropIntoBox() {
    const auto box = manager->CurrentGiftBox();
    const bool belongsThere = !box->IsFilled() && box->IsPhonemeEqual(*word);
    if (!belongsThere) return BounceOffBox();
    ForceToPresentation();
    ObjectTweens::LocalRotation(look, Random::Range(-MaxTilt, MaxTilt), 0.2).SetEase(Ease::OutBack);
    HapticService::Success();
    box->AddGift(this);
}

void Gift::BounceOffBox() {
    ObjectTweens::PunchRotation(look, MaxTilt, 0.25);
    HapticService::Warning();
    ReturnToBelt(GiftState::Idle);
    manager->OnWrongGiftDraggedToGiftbox();
}

void Gift::ReturnToBelt(GiftState newState) {
    SetOrder(OnBelt);
    ChangeState(newState);
    if (!manager->IsConveyorBeltMoving()) Stop(); // the belt may have stopped while a finger held the gift
}

Routine Gift::HoverOut(double duration) {
    ForceToPresentation();
    co_await FloatAway(GetObject(), HoverOutDistance, duration).Ended();
    GetObject()->Destroy();
}

// --- In a box ---

void Gift::ForceToPresentation() {
    ChangeState(GiftState::Stored);
    ScaleTo(1);
    SetOrder(Resting);
    Object::Destroy(*GetObject()->Get<Draggable>());
    Object::Destroy(*GetObject()->Get<Body>());
    Object::Destroy(*GetObject()->Get<Collider>());
}

Routine Gift::DropTo(Vector3 position) {
    SetOrder(Presented);
    co_await ObjectTweens::Position(GetObject(), position + Vector3(0, 1.3f), 0.15).Ended();
    SetOrder(Resting);
    co_await ObjectTweens::Position(GetObject(), position, 0.2).SetEase(Ease::InQuad).Ended();
}

Routine Gift::Present(Vector3 position) {
    SetOrder(Presented);
    ScaleTo(SizeNearGiftBox);
    co_await SetPosition(position);
    co_await Seconds(SayWord());
    ScaleTo(1);
}

Routine Gift::SetPosition(Vector3 position) {
    co_await ObjectTweens::Position(GetObject(), position, 0.5).SetEase(Ease::OutBack).Ended();
}

void Gift::ShowGift() {
    SetOrder(OnBelt);
    look->SetActive(true);
    look->localScale = {0.5f, 0.5f, 1};
    ObjectTweens::Scale(look, {1, 1, 1}, 0.35).SetEase(Ease::OutBack);
}

void Gift::HideGift() { look->SetActive(false); }

Routine Gift::FlyTo(Vector3 position) {
    SetOrder(Presented);
    const double wordLength = SayWord();
    ObjectTweens::Position(GetObject(), position, 0.4).SetEase(Ease::InBack);
    co_await Seconds(wordLength + 0.05);
}
