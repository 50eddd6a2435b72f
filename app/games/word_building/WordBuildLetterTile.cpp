#include "app/games/word_building/WordBuildLetterTile.h"

#include "app/games/word_building/Ripple.h"
#include "app/games/word_building/WordBuildTileManager.h"
#include "app/shell/AppManager.h"
#include "app/shell/HapticService.h"
#include "engine/base/Clock.h"
#include "engine/base/Random.h"
#include "engine/base/SmoothingFactor.h"
#include "engine/device/Screen.h"
#include "engine/draw/Camera.h"
#include "engine/motion/ObjectTweens.h"

COMPONENT(WordBuildLetterTile)

using enum WordBuildLetterTile::TileState;

static constexpr float MobileScaleFactor = 0.725f;
static constexpr int BaseSortingOrder = -5, DraggingSortingOrder = 10, FlyingSortingOrder = 100;

void WordBuildLetterTile::Fields(Archive& archive) {
    EACH_FIELD(archive, border, background, letterText, tileCollider, ghostTemplate, flingGravity);
}

void WordBuildLetterTile::Initialize(char letterChar, float offsetX, float rotation, float timeOffset) {
    tileManager = GetObject()->GetInParents<WordBuildTileManager>();
    originalParent = GetObject()->Parent();
    letter = letterChar;
    letterText->text = letter;
    initialLetterY = letterText->GetObject()->localPosition.y;
    homeOffsetX = offsetX;
    rotationHome = rotation;
    animationTimeOffset = timeOffset;
    driftOffset = TargetDrift(); // the tile starts there, instead of drifting there at first
    GetObject()->SetPosition(ShiftedHomePosition());
    GetObject()->localScale = BaseScale();
    SetSortingOrder(BaseSortingOrder);
    Screen::Changed.Add(*this, [this] { FitScreen(); });
}

bool WordBuildLetterTile::IsDescender() const {
    return std::string_view("gjpqy").find(letter) != std::string_view::npos;
}

// Phones only have room for smaller letters, closer together.
static float ScaleForScreen() { return AppManager::IsTablet() ? 1 : MobileScaleFactor; }

Vector3 WordBuildLetterTile::BaseScale() { return {ScaleForScreen(), ScaleForScreen(), 1}; }

Vector3 WordBuildLetterTile::HomePosition() const {
    return originalParent->Position() + Vector3(homeOffsetX * ScaleForScreen(), 0);
}

void WordBuildLetterTile::FitScreen() {
    if (!IsDragging() && !CurrentSlot) GetObject()->localScale = BaseScale();
    if (ghost) ghost->localScale = BaseScale();
}

void WordBuildLetterTile::SetSortingOrder(int order) {
    border->order = order - 1;
    background->order = order;
    letterText->order = order + 1;
}

void WordBuildLetterTile::CancelTweens() {
    Tweens::Stop(*GetObject());
    nudgeOffset = {};
}

void WordBuildLetterTile::Disable() {
    CancelTweens();
    state = TileState::Disabled;
    SetInteractive(false);
    UpdateLift();
}

// --- In the row ---

void WordBuildLetterTile::Frame() {
    constexpr float driftSpeed = 0.15f;
    // Tiles that are away from the row drift as well. Otherwise, they might come back onto a neighbor.
    driftOffset = Lerp(driftOffset, TargetDrift(), SmoothingFactor(driftSpeed));
    if (IsInRow()) Bob();
    if (state == Flying && !isShrinking) Fly(float(Clock::FrameLength()));
    if (ghost) ghost->SetPosition(ShiftedHomePosition());
}

void WordBuildLetterTile::Bob() {
    const float time = float(Clock::Time()) + animationTimeOffset;
    const float height = 0.3f * std::sin(1.5f * time) + rippleOffsetY;
    const float tilt = 2 * std::sin(2.5f * time);
    GetObject()->SetPosition(ShiftedHomePosition() + Vector3(0, height));
    GetObject()->SetRotation(rotationHome + tilt);
}

// On phones, where there's little room, letters move aside for the child jumping below them.
Vector3 WordBuildLetterTile::TargetDrift() const {
    constexpr float range = 25, maxDrift = 1.75f;
    if (AppManager::IsTablet() || !tileManager->playerTransform) return {};
    const float distance = HomePosition().x - tileManager->playerTransform->Position().x;
    const float nearness = std::clamp(1 - std::abs(distance) / range, 0.f, 1.f);
    const float fullDrift = std::copysign(maxDrift, distance);
    return {fullDrift * nearness * nearness * (3 - 2 * nearness), 0}; // changes gently at both ends
}

// The tail of a g or p would dip into the water, so the letter is raised while its tile floats there.
void WordBuildLetterTile::UpdateLift() {
    constexpr float lift = 0.6f;
    if (!IsDescender()) return;
    const bool isFloating = IsInRow() || state == TileState::Disabled; // a disabled tile stays in the water
    const float letterY = isFloating ? initialLetterY + lift : initialLetterY;
    auto text = letterText->GetObject();
    Tweens::Stop(*text);
    ObjectTweens::LocalPosition(text, &Vector3::y, letterY, 0.1);
}

void WordBuildLetterTile::SetNudgeOffset(Vector3 offset, double seconds) {
    nudge.Stop();
    nudge = Tweens::To([this] { return nudgeOffset; }, [this](Vector3 value) { nudgeOffset = value; }, offset,
                       seconds)
                .SetEase(Ease::InOutQuad)
                .SetOwner(*GetObject());
}

void WordBuildLetterTile::ShowGhost() {
    HideGhost();
    ghost = ghostTemplate->Instantiate(originalParent);
    ghost->name = std::string("Ghost_") + letter;
    ghost->localScale = BaseScale();
    ghost->SetPosition(ShiftedHomePosition());
    ghost->SetRotation(rotationHome);
    auto text = ghost->GetBelow<TextRenderer>();
    text->text = letter;
    text->GetObject()->localPosition = letterText->GetObject()->localPosition;
}

void WordBuildLetterTile::HideGhost() {
    if (ghost) ghost->Destroy();
}

// --- Fingers ---

void WordBuildLetterTile::HandleTouchDown() {
    constexpr float liftedScale = 1.2f, liftedRotation = 5.73f; // the rotation is in degrees
    if (state == Dragging || state == Snapping || state == TileState::Disabled) return;
    const bool wasInRow = IsInRow();
    CancelTweens();
    rippleOffsetY = 0;
    GetObject()->SetParent(originalParent);
    state = Dragging;
    UpdateLift(); // lowers a g or p on its tile, which no longer floats
    HapticService::MediumTap();
    // This comes before the tile leaves its slot, since the sound depends on where the tile was.
    tileManager->OnTileDragStarted(this);
    ObjectTweens::Scale(GetObject(), {liftedScale, liftedScale, 1}, 0.3);
    ObjectTweens::Rotation(GetObject(), liftedRotation, 0.3);
    if (wasInRow) ShowGhost();
    if (CurrentSlot) LeaveSlot();
    SetSortingOrder(DraggingSortingOrder);
}

void WordBuildLetterTile::LeaveSlot() {
    CurrentSlot->RemoveTile();
    CurrentSlot = nullptr;
    tileManager->OnTileRemoved(this);
}

void WordBuildLetterTile::HandleTouchDrag(Vector2 worldPosition) {
    if (!IsDragging()) return;
    GetObject()->SetPosition(worldPosition);
    tileManager->OnTileDragging(this);
}

void WordBuildLetterTile::HandleTouchUp(Vector2 worldVelocity) {
    if (!IsDragging()) return;
    velocity = worldVelocity;
    SetSortingOrder(BaseSortingOrder);
    // The game puts the tile in a slot, throws it or sends it home, all of which end the Dragging state. But
    // if the game isn't accepting tiles now, nothing happens.
    tileManager->OnTileDropped(this);
    const bool isIgnored = IsDragging();
    if (isIgnored) return TeleportHomeWithBounce();
    if (state != Flying) HideGhost(); // a thrown tile's ghost marks its place until it's back
}

// --- Flying ---

bool WordBuildLetterTile::TryLaunchFlingFromRelease() {
    constexpr float minSpeed = 12;
    if (!IsDragging() || velocity.Length() < minSpeed) return false;
    CancelTweens();
    state = Flying;
    isShrinking = false;
    airTime = 0;
    SetSortingOrder(FlyingSortingOrder);
    return true;
}

void WordBuildLetterTile::Fly(float seconds) {
    constexpr float maxAirTime = 1, spin = -2; // spin is in degrees per unit flown to the right
    velocity.y += flingGravity * seconds;
    GetObject()->SetPosition(GetObject()->Position() + Vector3(velocity * seconds));
    GetObject()->SetRotation(GetObject()->Rotation() + spin * velocity.x * seconds);
    airTime += seconds;
    const bool isOver = airTime >= maxAirTime || IsFarOffscreen();
    if (!isOver) return;
    isShrinking = true;
    ObjectTweens::Scale(GetObject(), {0, 0, 1}, 0.15).SetEase(Ease::InBack).OnComplete([this] {
        TeleportHomeWithBounce();
    });
}

bool WordBuildLetterTile::IsFarOffscreen() const {
    constexpr float margin = 5;
    const auto camera = Camera::Main();
    const float halfWidth = camera->halfHeight * camera->Aspect();
    const Vector2 fromMiddle = GetObject()->Position().Flat() - camera->GetObject()->Position().Flat();
    return std::abs(fromMiddle.x) >= halfWidth + margin ||
           std::abs(fromMiddle.y) >= camera->halfHeight + margin;
}

// --- Entering and leaving ---

void WordBuildLetterTile::SnapToSlot(Ref<WordBuildSlot> slot) {
    constexpr double seconds = 0.3;
    CurrentSlot = slot;
    slot->ReceiveTile(this);
    CancelTweens();
    state = Snapping;
    UpdateLift();
    GetObject()->SetParent(slot->CardParent());
    ObjectTweens::Scale(GetObject(), {1, 1, 1}, seconds);
    ObjectTweens::LocalRotation(GetObject(), 0, seconds).SetEase(Ease::OutBack);
    ObjectTweens::LocalPosition(GetObject(), {}, seconds).SetEase(Ease::OutBack).OnComplete([this] {
        state = Slotted;
        CurrentSlot->PlaceTile();
        tileManager->OnTilePlaced(this);
    });
}

// Puts the tile back into the row of letters, whatever it was doing.
void WordBuildLetterTile::GoHome(float offsetBelow) {
    CancelTweens();
    HideGhost();
    GetObject()->SetParent(originalParent);
    CurrentSlot = nullptr;
    GetObject()->SetPosition(ShiftedHomePosition() - Vector3(0, offsetBelow));
    GetObject()->SetRotation(rotationHome);
    GetObject()->localScale = BaseScale();
    SetSortingOrder(BaseSortingOrder);
}

void WordBuildLetterTile::TeleportHomeWithBounce() {
    GoHome();
    GetObject()->localScale = BaseScale() * 0.4f;
    ObjectTweens::Scale(GetObject(), BaseScale(), 0.4).SetEase(Ease::OutBack);
    state = Bobbing;
    UpdateLift();
}

void WordBuildLetterTile::HideOffscreenBelow(float offsetY) {
    GoHome(offsetY);
    state = TileState::Disabled;
}

void WordBuildLetterTile::RippleInFromBelow(float offsetY, double seconds) {
    GoHome(/*offsetBelow*/ offsetY);
    state = RipplingIn;
    rippleOffsetY = -offsetY; // relative to the tile's place; the ripple brings it to 0
    UpdateLift();
    const auto getHeight = [this] { return rippleOffsetY; };
    const auto setHeight = [this](float height) { rippleOffsetY = height; };
    Ripple(getHeight, setHeight, {.overshoot = 0.8f, .swingBack = -0.4f, .seconds = seconds})
        .SetOwner(*GetObject())
        .OnComplete([this] { state = Bobbing; });
}

void WordBuildLetterTile::FallOffScreen(float targetY, std::function<void()> onLanded) {
    constexpr double secondsInAir = 0.6;
    CancelTweens();
    GetObject()->SetParent(originalParent);
    state = TileState::Disabled;
    SetSortingOrder(FlyingSortingOrder);
    const float side = Random::Value() > 0.5f ? 1 : -1;
    const float tilt = Random::Range(-3.f, 3.f) + 20 * side;
    const Vector3 start = GetObject()->Position();
    const float height = start.y - targetY;
    // The tile tips over to one side as it falls faster and faster.
    auto fall = [this, side, tilt, start, height](float t) {
        GetObject()->SetPosition(start + Vector3(0.5f * side * t, -height * t * t));
        GetObject()->SetRotation(tilt * std::pow(t, 2.6f));
    };
    Sequence()
        .Then(Tweens::Between(0.f, 1, fall, secondsInAir).SetEase(Ease::Linear))
        .Wait(FallDuration - secondsInAir)
        .Call(std::move(onLanded))
        .SetOwner(*GetObject());
}
