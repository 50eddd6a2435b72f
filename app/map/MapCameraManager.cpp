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
    return std::abs(targetHeight - MiddleOfView()) < orthographicSize;
}

float MapCameraManager::MaxX() const { return orthographicSize * Screen::Size().x / Screen::Size().y; }

void MapCameraManager::AdjustCameraSize() {
    // The view keeps its middle. If it shows the target of the last move, the target moves to the middle.
    const float newMiddle = IsTargetInView() ? targetHeight : MiddleOfView();
    FitSafeArea();
    CalculateAdjustedMinY();
    CalculateAdjustedMaxY();
    if (!isDragging) MoveMiddleOfViewTo(newMiddle);
    LessonsMapEvents::CameraResized(MaxX(), MaxY());
}

void MapCameraManager::FitSafeArea() {
    const Vector2 screen = Screen::Size();
    const Rect safe = Screen::SafeArea();
    // The safe area shows the desired width, unless the whole screen would then show more than the map has.
    const float desiredHalfHeight = screen.y / safe.width * CameraDesiredSafeWidth / 2;
    const float maxHalfHeight = screen.y / screen.x * CameraAbsoluteMaxWidth / 2;
    orthographicSize = std::min(desiredHalfHeight, maxHalfHeight);
    SetCameraOrthoSize();

    // Centers the map horizontally in the safe area, as far as the map's width allows.
    const float viewWidth = 2 * MaxX();
    const float safeOffsetX = viewWidth * (0.5f - safe.Center().x / screen.x);
    // How much of the map is left on each side. Held sideways, phones with a notch are about twice as wide as
    // they're high.
    constexpr float widthPerHeight = 2;
    const float maxOffsetX = std::max(0.f, widthPerHeight * (maxHalfHeight - desiredHalfHeight));
    const float x = std::clamp(offsetX + safeOffsetX, -maxOffsetX, maxOffsetX);
    // offsetY is scaled like a horizontal distance, so it's larger than necessary on a wide screen.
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
    bounceTween.Stop(); // a bounce ends where it began, so it would move the camera back
    velocity = 0;
    targetHeight = y;
    MoveMiddleOfViewTo(y);
}

float MapCameraManager::ClampY(float requestedY, bool clampToSoft) const {
    return clampToSoft ? std::clamp(requestedY, softMinY, softMaxY)
                       : std::clamp(requestedY, hardMinY, hardMaxY);
}

// --- Scrolling ---

void MapCameraManager::Frame() {
    // Adds a sample even while the finger rests. Otherwise, the map would glide when the finger lifts.
    if (isDragging) return trail.AppendSample({0, draggedDistance});
    if (bounceTween.IsActive()) return;
    // Glide first moves the map, and then pulls it back from an edge. Long frames are divided into short
    // steps, so that the map never goes far past the edge.
    constexpr float maxStep = 1.f / 60;
    float remainingTime = float(Clock::FrameLength());
    while (remainingTime > 0) {
        Glide(std::min(remainingTime, maxStep));
        remainingTime -= maxStep;
    }
}

void MapCameraManager::Glide(float seconds) {
    const float slowdown = std::exp(-Drag * seconds);        // the share of the velocity that remains
    const float distance = velocity * (1 - slowdown) / Drag; // covered while slowing down
    SetHeight(ClampY(Height() + distance, HardEdge));
    velocity *= slowdown;

    const float nearestAllowed = ClampY(Height(), SoftEdge);
    const bool isPastSoftEdge = Height() != nearestAllowed;
    if (!isPastSoftEdge) return;
    velocity = 0; // the map stops gliding and springs back
    SetHeight(Lerp(nearestAllowed, Height(), std::exp(-ElasticSnapbackForce * seconds)));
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
    trail.AppendSample({0, draggedDistance}); // where the drag begins; a quick flick may have no other sample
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
    const float restingHeight = Height() + velocity / Drag; // where the map would stop gliding
    const float destination = ClampY(restingHeight + distance, SoftEdge);
    velocity = (destination - Height()) * Drag; // the map glides exactly to its destination
}

void MapCameraManager::BounceCamera() {
    SetCameraOrthoSize();
    bounceTween.Stop();
    velocity = 0;
    constexpr float drop = 2; // how far above its place the view starts
    constexpr float tolerance = 0.05f;
    const float rest = Height();
    const float start = ClampY(rest + drop, SoftEdge);
    const bool hasRoom = start - rest >= drop - tolerance; // false near the top of the map
    if (!hasRoom) return SetHeight(ClampY(rest, SoftEdge));
    SetHeight(start);
    auto get = [this] { return Height(); };
    auto set = [this](float y) { SetHeight(ClampY(y, SoftEdge)); };
    bounceTween = Sequence()
                      .Then(Tweens::To(get, set, rest - 0.2f, 0.26).SetEase(Ease::OutCubic))
                      .Then(Tweens::To(get, set, rest, 0.46).SetEase(Ease::OutQuart))
                      .SetOwner(*this)
                      .OnEnd([this, rest] { SetHeight(rest); }); // even if something stops the bounce early
}

// --- Camera moves for the gifts ---

float MapCameraManager::GetBestRewardsCameraPosition(float prevStoneY, float curStoneY,
                                                     const std::vector<float>& rewardsY) const {
    if (rewardsY.empty()) return curStoneY;
    // Between these camera heights, all the places where gifts will land are in view.
    const float maxForGifts = std::ranges::min(rewardsY) + orthographicSize;
    const float minForGifts = std::ranges::max(rewardsY) - orthographicSize + RewardRoughHeightPaddingY;
    const float middleOfStones = (prevStoneY + curStoneY) / 2;
    const float middleOfGifts = (maxForGifts + minForGifts) / 2;
    float best = (middleOfStones + middleOfGifts) / 2;
    // If the gifts are too far apart to be in view together, the minimum is above the maximum, which
    // std::clamp doesn't allow. The camera then shows either the highest gift or the lowest.
    if (best < minForGifts)
        best = minForGifts;
    else if (best > maxForGifts)
        best = maxForGifts;

    // Both stones have to be in view, even if a gift isn't.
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
    constexpr float closeEnough = 0.025f; // in world units
    float speed = 0, cameraHeight = Height();
    auto lineEndHeight = [&] {
        return ClampY(pathManager->GetPositionAtPseudoIndex(pathManager->LineProgress()).y, HardEdge);
    };
    auto riseTowards = [&](float y) {
        const float next = SmoothDamp(cameraHeight, y, speed, smoothTime, float(Clock::FrameLength()));
        cameraHeight = std::max(cameraHeight, next); // never sinks
        SetHeight(cameraHeight);
    };
    for (float timer = 0; timer < duration; timer += float(Clock::FrameLength())) {
        riseTowards(lineEndHeight());
        co_await NextFrame();
    }
    // The line is complete, but the camera lags behind it.
    const float end = lineEndHeight();
    while (cameraHeight < end - closeEnough) {
        riseTowards(end);
        co_await NextFrame();
    }
    SetHeight(std::max(cameraHeight, end));
}
