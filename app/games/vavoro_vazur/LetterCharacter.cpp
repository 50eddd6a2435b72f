#include "app/games/vavoro_vazur/LetterCharacter.h"

#include "app/base/HelpersAndExtensions.h"
#include "app/game_kit/BlobShadow.h"
#include "app/game_kit/ObjectPool.h"
#include "app/map/TappableLetterCharacter.h"
#include "app/shell/CameraManager.h"
#include "app/shell/LetterCharacterTinter.h"
#include "engine/draw/Camera.h"
#include "engine/draw/SortingGroup.h"
#include "engine/draw/SpriteTrail.h"
#include "engine/motion/ObjectTweens.h"
#include "engine/physics/Body.h"
#include "engine/scene/Scenes.h"
#include "engine/sound/SoundSource.h"

#include <fmt/format.h>

#include <cctype>

COMPONENT(LetterCharacter)

using State = LetterCharacter::LetterCharacterState;
using Mode = LetterCharacter::LetterCharacterMode;

void LetterCharacter::Fields(Archive& archive) {
    EACH_FIELD(archive, landClip, noticeMeCollider, blobShadow);
}

const Messages& LetterCharacter::Handlers() const {
    static const Messages all{{"IngoreUserInputMsg", &LetterCharacter::IngoreUserInputMsg},
                              {"ApplicationPausedMsg", &LetterCharacter::OnForceEndDrag},
                              {"LandAnimationCompleteMsg", &LetterCharacter::LandAnimationCompleteMsg},
                              {"CharacterGonnaBeEatenMsg", &LetterCharacter::CharacterGonnaBeEatenMsg},
                              {"CharacterEatenMsg", &LetterCharacter::Dissipate},
                              {"CharacterBuildingWordMsg", &LetterCharacter::CharacterBuildingWordMsg},
                              {"LeavePlatformMsg", &LetterCharacter::LeavePlatformMsg}};
    return all;
}

// --- Life cycle ---

void LetterCharacter::Created() {
    body = GetObject()->Get<Body>();
    blobShadow->Init(GetObject());
    offScreenIdleMultiplier = Random::Range(2.f, 6.f);
}

void LetterCharacter::BecomeLetter(char letter) {
    state = State::Spawning; // a letter reused from the pool still has its last state
    asciiCode = letter;
    const char lowerCase = char(std::tolower(letter));
    sound = Resources::Load<SoundClip>(fmt::format("Letters/LetterSounds/LetterSound_{}", lowerCase));
    if (look) look->Destroy();
    const std::string path = fmt::format("Prefabs/Letters/{}_{}", std::isupper(letter) ? "uc" : "lc", letter);
    look = Resources::Load<ObjectTemplate>(path)->Instantiate(GetObject());
    // The look was made for the map, where TappableLetterCharacter handles taps.
    Object::Destroy(*look->Get<TappableLetterCharacter>());
    look->tag = "LetterCharacter";
    look->localScale = {Size, Size, 1};
    look->Get<Collider>()->isTrigger = true;
    look->Find("Rim")->SetActive(true); // keeps the letter visible in front of things of the same color
    trail = look->Find("Shape")->Add<SpriteTrail>();
    trail->order = -1;
    trail->distance = 1.2f;
    trail->life = 0.3f;
    bodyAnimator = look->Get<Animator>();
    sortingGroup = look->Get<SortingGroup>();
}

void LetterCharacter::SetupAfterSpawn(char letter, Ref<Object> letterOwner, SpawnPointType from,
                                      float autoReleaseTime) {
    BecomeLetter(letter);
    owner = letterOwner;
    letterCharacterMode = Mode::Playing;
    ignoreInput = false;
    staysInSight = false;
    autoReleaseTimer = autoReleaseTime;
    noticeMeCollider->SetActive(false);
    if (from == SpawnPointType::HideSpotBackground) {
        constexpr int behindBush = 6;
        SetSortingGroupData(SortingLayer::Background, behindBush);
        SetState(State::Hiding);
    } else {
        SetSortingGroupData(SortingLayer::Character, 0);
        SetState(from == SpawnPointType::Anchored ? State::Anchoring : State::Falling);
    }
}

void LetterCharacter::SetupAfterSpawnToDisplayAsReward(char letter, Ref<Object> letterOwner) {
    BecomeLetter(letter);
    owner = letterOwner;
    letterCharacterMode = Mode::Presenting;
    SetState(State::Idling);
}

void LetterCharacter::SetupAfterSpawnToDisplayOnMap(char letter, Ref<Object> letterOwner) {
    BecomeLetter(letter);
    owner = letterOwner;
    letterCharacterMode = Mode::MapDisplaying;
    body->kind = BodyKind::Kinematic;
    SetSortingGroupData(SortingLayer::Foreground, 11);
    SetState(State::Idling);
}

static bool IsAboveGround(State state) {
    return state == State::Falling || state == State::Jumping || state == State::Hiding;
}

void LetterCharacter::SetState(State newState) {
    if (newState == state) return;
    const State previousState = state;
    state = newState;
    idleTimer = reactingTimer = 0;

    LeaveState(previousState);
    const bool isThrown = newState == State::Falling && previousState == State::Dragging;
    trail->isOn = newState == State::Dragging || isThrown;

    switch (newState) {
    case State::Spawning:
    case State::Hiding:
        StopMoving();
        blobShadow->HideShadow();
        bodyAnimator->Play("hide");
        break;
    case State::Waiting:
    case State::Idling:
        BeginToIdle();
        break;
    case State::Wandering:
        BeginToWander();
        break;
    case State::Reacting:
        reactingTimer = ReactTime;
        Say();
        bodyAnimator->Play("tap");
        break;
    case State::Reaching:
        bodyAnimator->Play("reach");
        break;
    case State::Dragging:
        BeginToDrag(IsAboveGround(previousState));
        break;
    case State::Joining:
        blobShadow->HideShadow();
        StopMoving(FallGravityScale);
        bodyAnimator->Play("idle");
        break;
    case State::Anchoring:
        StopMoving(FallGravityScale);
        bodyAnimator->Play("idle");
        break;
    case State::Falling:
        body->gravityScale = FallGravityScale;
        autoReleaseTimer = 0;
        bodyAnimator->Play("fall");
        break;
    case State::Jumping:
        bodyAnimator->Play("fall");
        break;
    case State::Disappearing:
        noticeMeCollider->SetActive(false);
        saying.Stop();
        owner->Send("LetterBeingEatenMsg", 0);
        break;
    }
}

void LetterCharacter::LeaveState(State previousState) {
    if (previousState == State::Dragging) {
        grip.LetGo();
        owner->Send("LetterNotBeingDraggedMsg", 0);
    }
    if (previousState == State::Hiding) SetSortingGroupData(SortingLayer::Character, 0);
}

void LetterCharacter::StopMoving(float gravityScale) {
    body->velocity = {};
    body->gravityScale = gravityScale;
}

void LetterCharacter::BeginToIdle() {
    StopMoving();
    saying.Stop();
    noticeMeCollider->SetActive(false);
    if (letterCharacterMode == Mode::Presenting)
        blobShadow->HideShadow();
    else
        blobShadow->AttachShadow();
    // Only an Idling letter in Playing mode walks on by itself. Any other stands still until something
    // happens to it.
    const bool isPlaying = letterCharacterMode == Mode::Playing && state == State::Idling;
    if (isPlaying) {
        constexpr float idleTimeOutOfSight = 0.2f; // the letter soon walks on
        idleTimer = IsInSight() ? Random::Range(MinIdleTime, MaxIdleTime) : idleTimeOutOfSight;
    }
    const bool isEager = isPlaying && Random::Range(0.f, 100.f) < ReachUpOnIdleChance;
    bodyAnimator->Play(isEager ? "reach" : "idle");
}

// Whether a letter at the object's position is fully visible, not just an arm.
static bool IsSeenAt(const Object& object) {
    constexpr float Edge = 0.06f; // as a fraction of the screen
    const float x = Camera::Main()->WorldToView(object.Position()).x;
    return x > Edge && x < 1 - Edge;
}

void LetterCharacter::BeginToWander() {
    FreeWanderPoint();
    auto points = Scenes::FindAll<WanderPoint>();
    std::erase_if(points, [](const auto& point) { return point->IsUsed; });
    CollectionExtensions::Shuffle(points);
    if (staysInSight) // moves the points on the screen to the front
        std::ranges::partition(points, [](const auto& point) { return IsSeenAt(*point->GetObject()); });
    if (points.empty()) return; // the letter stands still until a finger touches it
    currentWanderTgt = points.front();
    currentWanderTgt->IsUsed = true;
    const bool isToLeft = currentWanderTgt->GetObject()->Position().x < GetObject()->Position().x;
    bodyAnimator->Play(isToLeft ? "walk-left" : "walk-right");
}

void LetterCharacter::FreeWanderPoint() {
    if (currentWanderTgt) currentWanderTgt->IsUsed = false;
    currentWanderTgt = nullptr;
}

static float UpperSide(const Collider& ground) { return ground.Bounds().Bottom(); } // y points up here

void LetterCharacter::BeginToDrag(bool isAboveGround) {
    Tweens::Stop(*GetObject());
    StopMoving();
    FreeWanderPoint();
    LeaveShadowOnGround(isAboveGround);
    if (letterCharacterMode != Mode::WordBuilding) {
        noticeMeCollider->SetActive(true);
        saying.Stop(); // in case the letter was caught in the air
        saying = Start(KeepSaying());
        owner->Send("LetterBeingDraggedMsg", GetObject());
    }
    bodyAnimator->Play("drag");
}

void LetterCharacter::LeaveShadowOnGround(bool isAboveGround) {
    blobShadow->AttachShadow(); // puts the shadow under the letter's feet, wherever it was before
    blobShadow->DetachShadow(); // leaves it at that height while the letter is carried away
    if (!isAboveGround) return;
    for (auto& ground : Scenes::WithTag("Ground")) // each scene has just one
        blobShadow->SetToGround(UpperSide(*ground->Get<Collider>()));
}

void LetterCharacter::Land(const Contact& ground) {
    const float groundHeight = UpperSide(*ground.collider);
    const bool isAbove = GetObject()->Position().y > groundHeight, isRising = body->velocity.y > 0;
    if (isAbove || isRising) return; // the letter touches the ground, but its feet haven't come down to it
    SetState(ground.tag == "Stage" ? State::Waiting : State::Idling);
    ObjectTweens::Position(GetObject(), &Vector3::y, groundHeight, 0.1);
    bodyAnimator->Play("land");
    if (IsInSight()) CameraManager::I()->PlayOnce(landClip, 0.2f);
}

void LetterCharacter::Dissipate() {
    FreeWanderPoint();
    owner->Send("LetterCharacterDissipatedMsg", int(asciiCode));
    GetObject()->Get<ObjectPool>()->Destroying();
}

// --- Every frame ---

// Returns whether the timer has just run out.
static bool CountDown(float& timer, float seconds) {
    if (timer <= 0) return false;
    timer -= seconds;
    return timer <= 0;
}

void LetterCharacter::Frame() {
    if (state == State::Disappearing) return;
    if (state == State::Dragging) grip.Carry(*GetObject());
    const float seconds = float(Clock::FrameLength());
    // If the view moves away from an idling letter, the letter's time runs faster, so that it soon walks on.
    const float idleSeconds = IsInSight() ? seconds : seconds * offScreenIdleMultiplier;
    // SetState resets timers, so each one is counted down only once the previous one has taken effect.
    const bool hasIdled = CountDown(idleTimer, idleSeconds);
    if (hasIdled) SetState(State::Wandering);
    const bool hasHiddenLongEnough = CountDown(autoReleaseTimer, seconds);
    if (hasHiddenLongEnough && state == State::Hiding) SetState(State::Falling);
    const bool hasReacted = CountDown(reactingTimer, seconds);
    if (hasReacted) SetState(State::Idling);
    UpdateSortingOrder();
}

void LetterCharacter::UpdateSortingOrder() {
    if (letterCharacterMode != Mode::Playing || state == State::Hiding) return;
    const int groundOrder = Round(-GetObject()->Position().y * 100); // lower letters are nearer
    sortingGroup->order = IsStanding() ? groundOrder : MaxSortingOrder;
}

void LetterCharacter::FixedFrame() {
    if (state != State::Wandering || !currentWanderTgt) return;
    const Vector3 position = GetObject()->Position();
    const Vector2 destination = currentWanderTgt->GetObject()->Position().Flat();
    const float speed = IsInSight() ? DefaultWalkSpeed : MaxWalkSpeed;
    const Vector2 next = MoveTowards(position.Flat(), destination, speed * float(Clock::FixedStep));
    GetObject()->SetPosition({next, position.z});
    if (next == destination) SetState(State::Idling);
}

bool LetterCharacter::IsInSight() const { return IsSeenAt(*GetObject()); }

bool LetterCharacter::IsStanding() const {
    return state == State::Idling || state == State::Wandering || state == State::Reacting ||
           state == State::Waiting || state == State::Reaching;
}

// --- Fingers ---

void LetterCharacter::PointerDown(const WorldPointer& pointer) { grip.Touch(*GetObject(), pointer); }

// While one letter is being carried, no finger can pick up another, but a second finger may hold the same
// one.
bool LetterCharacter::TakesDrag(Vector2) const {
    if (state == State::Dragging) return true;
    if (ignoreInput || letterCharacterMode == Mode::MapDisplaying) return false;
    return state != State::Anchoring && state != State::Disappearing;
}

void LetterCharacter::DragBegan(const WorldPointer& pointer) {
    grip.BeginDrag(pointer);
    SetState(State::Dragging);
}

void LetterCharacter::DragEnded(const WorldPointer& pointer) {
    if (!grip.LetGo(pointer)) return;
    SetState(State::Falling);
    body->Push(grip.ThrowVelocity(MaxFlingVel));
}

void LetterCharacter::PointerClicked(const WorldPointer&) {
    if (ignoreInput) return;
    if (letterCharacterMode == Mode::MapDisplaying) {
        Say();
        bodyAnimator->Play("tap");
    } else if (state == State::Hiding) {
        Say();
        SetState(State::Falling);
        body->Push({0, HopOutOfHiding});
    } else if (state == State::Idling || state == State::Wandering) {
        SetState(State::Reacting);
    }
}

// --- Collisions ---

void LetterCharacter::Touch(const Contact& with) {
    if (state != State::Falling || letterCharacterMode == Mode::WordBuilding) return;
    if (with.tag == "Wall")
        body->velocity.x = 0; // the letter falls straight down along the wall
    else if (with.tag == "Ground" || with.tag == "Stage")
        Land(with);
}

void LetterCharacter::TriggerEntered(const Contact& with) {
    if (letterCharacterMode == Mode::MapDisplaying)
        bodyAnimator->Play("reach"); // the letter greets anything that passes by
    else
        Touch(with);
}

void LetterCharacter::TriggerLeft(const Contact& with) {
    if (with.tag == "Stage" && state == State::Waiting) SetState(State::Falling);
}

void LetterCharacter::OnForceEndDrag() {
    if (state == State::Dragging) SetState(State::Falling);
    noticeMeCollider->SetActive(false);
}

void LetterCharacter::CharacterGonnaBeEatenMsg() {
    StopMoving();
    blobShadow->KillShadow();
    SetState(State::Disappearing);
}

void LetterCharacter::CharacterBuildingWordMsg() { look->tag = "StageLetter"; }

void LetterCharacter::LeavePlatformMsg() {
    if (state != State::Anchoring) SetState(State::Jumping);
}

// --- Appearance and sound ---

int LetterCharacter::GetLetterAlphabetIndex() const { return std::toupper(asciiCode) - 'A'; }

void LetterCharacter::BeginAnimAtRand() {
    if (hasBegunAtRand) return;
    hasBegunAtRand = true;
    bodyAnimator->Restart(Random::Range(0.f, 5.f));
}

void LetterCharacter::SetColorOnLetter(Color color) { look->Get<LetterCharacterTinter>()->Tint(color); }

void LetterCharacter::SetSortingGroupData(SortingLayer layer, int order) {
    sortingGroup->sortingLayer = layer;
    OverrideSortingLayer(order);
}

void LetterCharacter::OverrideSortingLayer(int order) { sortingGroup->order = order; }

static void SetLayerBelow(const Object& object, const std::string& layer) {
    for (auto& child : object.Children()) {
        child->layer = layer;
        SetLayerBelow(*child, layer);
    }
}

void LetterCharacter::SetAllLayers(const std::string& layer) { SetLayerBelow(*GetObject(), layer); }

void LetterCharacter::Say() { GetObject()->Get<SoundSource>()->PlayOnce(sound); }

Routine LetterCharacter::KeepSaying() {
    for (;;) {
        Say();
        co_await Seconds(sound->Length() + PauseBetweenSounds);
    }
}
