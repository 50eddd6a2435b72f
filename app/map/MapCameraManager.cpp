#include "app/map/MapCameraManager.h"

#include "app/map/PathManager.h"
#include "app/qvui/DeviceOrientationUtility.h"
#include "app/qvui/events/LessonsMapEvents.h"
#include "engine/base/Clock.h"
#include "engine/base/Maths.h"
#include "engine/device/Screen.h"

COMPONENT(MapCameraManager)

void MapCameraManager::Created() {
    AdjustCameraSize();
    DeviceOrientationUtility::OnOrientationChange.Add(*this, [this] { AdjustCameraSize(); });
    Screen::Changed.Add(*this, [this] { AdjustCameraSize(); });
}

bool MapCameraManager::IsTargetInView() const {
    return std::abs(targetHeight - Height() - offsetY) < orthographicSize;
}

float MapCameraManager::MaxX() const { return orthographicSize * Screen::Size().x / Screen::Size().y; }

void MapCameraManager::AdjustCameraSize() {
    // Keeps the last target in the middle if it's in view, or else whatever is there now.
    const float center = IsTargetInView() ? targetHeight : Height() + offsetY;
    FitSafeArea();
    CalculateAdjustedMinY();
    CalculateAdjustedMaxY();
    if (!isDragging) SetHeight(ClampY(center - offsetY, SoftEdge));
    LessonsMapEvents::CameraResized(MaxX(), MaxY());
}

void MapCameraManager::FitSafeArea() {
    const Vector2 screen = Screen::Size();
    const Rect safe = Screen::SafeArea();
    // The safe area shows the desired width, unless the whole screen would then show more than the map has.
    const float desiredSize = screen.y / safe.width * CameraDesiredSafeWidth / 2;
    const float maxSize = screen.y / screen.x * CameraAbsoluteMaxWidth / 2;
    orthographicSize = std::min(desiredSize, maxSize);
    SetCameraOrthoSize();

    // Moves the middle of the view into the middle of the safe area, as far as the map's width allows.
    const float safeOffsetX = 2 * MaxX() * (0.5f - safe.Center().x / screen.x);
    const float maxOffsetX = std::max(0.f, 2 * (maxSize - desiredSize));
    const float x = std::clamp(offsetX + safeOffsetX, -maxOffsetX, maxOffsetX);
    offsetY = (screen.y / 2 - safe.Center().y) / screen.y * CameraDesiredSafeWidth;
    for (auto& camera : cameras) camera->GetObject()->localPosition = {x, offsetY, CameraZ};
}

void MapCameraManager::SetCameraOrthoSize() {
    for (auto& camera : cameras) camera->halfHeight = zoom * orthographicSize;
}

void MapCameraManager::SetZoom(float value) {
    zoom = value;
    SetCameraOrthoSize();
    CalculateAdjustedMinY();
    LessonsMapEvents::CameraResized(MaxX(), MaxY());
}

void MapCameraManager::SetOffsetX(float value) {
    offsetX = value;
    AdjustCameraSize();
}

void MapCameraManager::SetMaxY(float maxY) {
    velocity = 0;
    rawSoftMaxY = maxY;
    CalculateAdjustedMaxY();
}

void MapCameraManager::CalculateAdjustedMinY() {
    softMinY = zoom * orthographicSize + RawSoftMinY - offsetY;
    hardMinY = softMinY - HardOffsetY;
}

void MapCameraManager::CalculateAdjustedMaxY() {
    softMaxY = std::max(softMinY, rawSoftMaxY - orthographicSize - offsetY);
    hardMaxY = softMaxY + HardOffsetY;
}

void MapCameraManager::CenterOnPosition(float y) {
    bounceTween.Stop(); // otherwise it would move the camera back
    velocity = 0;
    targetHeight = y;
    SetHeight(ClampY(y - offsetY, SoftEdge));
}

float MapCameraManager::ClampY(float requestedY, bool clampToSoft) const {
    return clampToSoft ? std::clamp(requestedY, softMinY, softMaxY)
                       : std::clamp(requestedY, hardMinY, hardMaxY);
}

// --- Scrolling ---

void MapCameraManager::Frame() {
    // Resting fingers count too; otherwise, the map would still glide once they lift.
    if (isDragging) return trail.AppendSample({0, draggedDistance});
    if (bounceTween.IsActive()) return;
    constexpr float maxStep = 1.f / 60; // longer steps would show more of what's past the edge
    float remainingTime = float(Clock::FrameLength());
    while (remainingTime > 0) {
        Glide(std::min(remainingTime, maxStep));
        remainingTime -= maxStep;
    }
}

void MapCameraManager::Glide(float seconds) {
    const float slowdown = std::exp(-Drag * seconds);
    const float distance = velocity * (1 - slowdown) / Drag;
    SetHeight(ClampY(Height() + distance, HardEdge));
    velocity *= slowdown;

    const float edge = ClampY(Height(), SoftEdge);
    if (Height() == edge) return; // within the edges, so it keeps gliding
    velocity = 0;
    SetHeight(Lerp(edge, Height(), std::exp(-ElasticSnapbackForce * seconds)));
}

float MapCameraManager::DragFactor(float height, float soft, float hard) {
    return soft == hard ? 0 : std::clamp((height - hard) / (soft - hard), 0.f, 1.f);
}

void MapCameraManager::StartDragging() {
    bounceTween.Stop();
    if (isDragging) return;
    isDragging = true;
    draggedDistance = 0;
    trail = {};
    trail.AppendSample({});
}

void MapCameraManager::StopDragging() {
    if (!isDragging) return;
    isDragging = false;
    velocity = trail.ComputeVelocity({0, draggedDistance}).y;
}

void MapCameraManager::DragCamera(float dragAmount) {
    bounceTween.Stop();
    // The further the map is past an edge, the less it follows the finger.
    if (dragAmount > 0 && Height() > softMaxY) dragAmount *= DragFactor(Height(), softMaxY, hardMaxY);
    if (dragAmount < 0 && Height() < softMinY) dragAmount *= DragFactor(Height(), softMinY, hardMinY);
    velocity = 0;
    draggedDistance += dragAmount;
    SetHeight(ClampY(Height() + dragAmount, HardEdge));
}

void MapCameraManager::ScrollBy(float distance) {
    bounceTween.Stop();
    const float restingHeight = Height() + velocity / Drag; // where it would stop gliding
    const float destination = ClampY(restingHeight + distance, SoftEdge);
    velocity = (destination - Height()) * Drag; // glides exactly there
}

void MapCameraManager::BounceCamera() {
    SetCameraOrthoSize();
    bounceTween.Stop();
    velocity = 0;
    const float rest = Height();
    SetHeight(ClampY(rest + 2, SoftEdge));
    const bool hasRoom = Height() - rest >= 1.95f; // near the top, there's none
    if (!hasRoom) return SetHeight(ClampY(rest, SoftEdge));
    auto get = [this] { return Height(); };
    auto set = [this](float y) { SetHeight(ClampY(y, SoftEdge)); };
    bounceTween = Sequence()
                      .Then(Tweens::To(get, set, rest - 0.2f, 0.26).SetEase(Ease::OutCubic))
                      .Then(Tweens::To(get, set, rest, 0.46).SetEase(Ease::OutQuart))
                      .SetOwner(*this)
                      .OnEnd([this, rest] { SetHeight(rest); });
}

// --- Camera moves for the gifts ---

float MapCameraManager::GetBestRewardsCameraPosition(float prevStoneY, float curStoneY,
                                                     const std::vector<float>& rewardsY) const {
    if (rewardsY.empty()) return curStoneY;
    // The camera heights at which the lowest and the highest destination are just in view.
    const float forLowest = std::ranges::min(rewardsY) + orthographicSize;
    const float forHighest = std::ranges::max(rewardsY) - orthographicSize + RewardRoughHeightPaddingY;
    // Halfway between the stones and the destinations, unless that hides a destination.
    const float stones = (prevStoneY + curStoneY) / 2, destinations = (forLowest + forHighest) / 2;
    float best = (stones + destinations) / 2;
    if (best < forHighest)
        best = forHighest;
    else if (best > forLowest)
        best = forLowest;

    // Both stones have to be in view, even if a destination isn't.
    const float minHeight = std::max(prevStoneY, curStoneY) - orthographicSize + StoneRewardsPaddingY;
    const float maxHeight = std::min(prevStoneY, curStoneY) + orthographicSize - StoneRewardsPaddingY;
    if (best < minHeight) return minHeight;
    return std::min(best, maxHeight);
}

Routine MapCameraManager::PanCameraTo(float yDest, float duration) {
    targetHeight = yDest + offsetY;
    auto get = [this] { return Height(); };
    auto set = [this](float y) { SetHeight(ClampY(y, HardEdge)); };
    co_await Tweens::To(get, set, yDest, duration).SetEase(Ease::InOutSine).SetOwner(*this).Ended();
}

Routine MapCameraManager::FollowPathWithSmoothing(Ref<PathManager> pathManager, float duration,
                                                  float smoothTime) {
    float speed = 0, top = Height();
    auto lineHeight = [&] {
        return ClampY(pathManager->GetPositionAtPseudoIndex(pathManager->LineProgress()).y, HardEdge);
    };
    auto riseTowards = [&](float y) {
        const float next = SmoothDamp(top, y, speed, smoothTime, float(Clock::FrameLength()));
        top = std::max(top, next); // never sinks
        SetHeight(top);
    };
    for (float timer = 0; timer < duration; timer += float(Clock::FrameLength())) {
        riseTowards(lineHeight());
        co_await NextFrame();
    }
    // The line is complete, but the camera lags behind it.
    const float end = lineHeight();
    while (top < end - 0.025f) {
        riseTowards(end);
        co_await NextFrame();
    }
    SetHeight(std::max(top, end));
}
