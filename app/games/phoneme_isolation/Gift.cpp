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
    if (!voice) voice = Resources::Load<SoundClip>(PhonemeAt(*word, manager->Position())->m_PhonemeLoopAudio);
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
    if (!manager->IsNarrating() && Clock::Time() >= wordDue) wordDue = Clock::Time() + SayWord() + Pause;
}

bool Gift::IsInReach() const {
    const float edge = Camera::Main()->ViewToWorld({1, 0}).x - 1;
    return state == GiftState::Moving && isOnBelt && std::abs(GetObject()->Position().x) < edge;
}

// The belt is only a picture, so gifts move themselves.
void Gift::FixedFrame() {
    if (!isOnBelt || state == GiftState::Dragged || state == GiftState::Stored) return;
    GetObject()->Get<Body>()->velocity = {manager->IsConveyorBeltMoving() ? -Speed : 0, 0};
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
    wordDue = 0;
}

void Gift::OnGiftDragExit() {
    if (isNearGiftBox) return Add();
    LieDown(GiftState::Moving);
}

// The belt may have stopped while the gift was held.
void Gift::LieDown(GiftState newState) {
    SetOrder(OnBelt);
    ChangeState(newState);
    if (!manager->IsConveyorBeltMoving()) Stop();
}

void Gift::Add() {
    auto box = manager->CurrentGiftBox();
    if (!box->IsFilled() && box->IsPhonemeEqual(*word)) {
        ForceToPresentation();
        ObjectTweens::LocalRotation(look, Random::Range(-MaxTilt, MaxTilt), 0.2).SetEase(Ease::OutBack);
        HapticService::Success();
        return box->AddGift(this);
    }
    ObjectTweens::PunchRotation(look, MaxTilt, 0.25);
    HapticService::Warning();
    LieDown(GiftState::Idle);
    manager->OnWrongGiftDraggedToGiftbox();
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
    const double seconds = SayWord();
    ObjectTweens::Position(GetObject(), position, 0.4).SetEase(Ease::InBack);
    co_await Seconds(seconds + 0.05);
}
