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

bool MapCameraManager::IsHomeInView() const { return std::abs(home - Height() - offsetY) < orthographicSize; }

float MapCameraManager::MaxX() const { return orthographicSize * Screen::Size().x / Screen::Size().y; }

void MapCameraManager::AdjustCameraSize() {
    const float middle = Height() + offsetY;
    const bool isHomeInView = IsHomeInView();
    const Vector2 size = Screen::Size();
    const Rect safe = Screen::SafeArea();
    const float sizeSafe = size.y / safe.width * CameraDesiredSafeWidth / 2,
                sizeMax = size.y / size.x * CameraAbsoluteMaxWidth / 2;
    orthographicSize = std::min(sizeSafe, sizeMax);
    SetCameraOrthoSize();

    const float limit = std::max(0.f, 2 * (sizeMax - sizeSafe));
    const float x = std::clamp(offsetX + 2 * MaxX() * (0.5f - safe.Center().x / size.x), -limit, limit);
    offsetY = (size.y / 2 - safe.Center().y) / size.y * CameraDesiredSafeWidth;
    for (auto& camera : cameras) camera->GetObject()->localPosition = {x, offsetY, CameraZ};

    CalculateAdjustedMinY();
    CalculateAdjustedMaxY();
    if (!dragging) SetHeight(ClampY((isHomeInView ? home : middle) - offsetY, true));
    LessonsMapEvents::CameraResized(MaxX(), MaxY());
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
    home = y;
    SetHeight(ClampY(y - offsetY, true));
}

float MapCameraManager::ClampY(float requestedY, bool clampToSoft) const {
    return clampToSoft ? std::clamp(requestedY, softMinY, softMaxY)
                       : std::clamp(requestedY, hardMinY, hardMaxY);
}

// --- Scrolling ---

void MapCameraManager::Frame() {
    if (dragging) return trail.AppendSample({0, dragged});
    constexpr float longest = 1.f / 60; // longer steps would show more of what's past the edge
    for (float left = float(Clock::FrameLength()); left > 0; left -= longest)
        if (!bounceTween.IsActive()) Glide(std::min(left, longest));
}

void MapCameraManager::Glide(float seconds) {
    const float slower = std::exp(-Drag * seconds);
    SetHeight(ClampY(Height() + velocity * (1 - slower) / Drag, false));
    velocity *= slower;
    const float edge = ClampY(Height(), true);
    if (Height() == edge) return;
    velocity = 0;
    SetHeight(Lerp(edge, Height(), std::exp(-ElasticSnapbackForce * seconds)));
}

float MapCameraManager::Resistance(float height, float soft, float hard) const {
    return soft == hard ? 0 : std::clamp((height - hard) / (soft - hard), 0.f, 1.f);
}

void MapCameraManager::StartDragging() {
    bounceTween.Stop();
    if (std::exchange(dragging, true)) return;
    trail = {};
    dragged = 0;
    trail.AppendSample({});
}

void MapCameraManager::StopDragging() {
    if (std::exchange(dragging, false)) velocity = trail.ComputeVelocity({0, dragged}).y;
}

void MapCameraManager::DragCamera(float dragAmount) {
    bounceTween.Stop();
    if (dragAmount > 0 && Height() > softMaxY) dragAmount *= Resistance(Height(), softMaxY, hardMaxY);
    if (dragAmount < 0 && Height() < softMinY) dragAmount *= Resistance(Height(), softMinY, hardMinY);
    velocity = 0;
    dragged += dragAmount;
    SetHeight(ClampY(Height() + dragAmount, false));
}

void MapCameraManager::ScrollBy(float way) {
    bounceTween.Stop();
    const float goal = Height() + velocity / Drag + way; // where it would stop, plus the scroll distance
    velocity = (ClampY(goal, true) - Height()) * Drag;
}

void MapCameraManager::BounceCamera() {
    SetCameraOrthoSize();
    bounceTween.Stop();
    velocity = 0;
    const float rest = Height();
    SetHeight(ClampY(rest + 2, true));
    if (Height() - rest < 1.95f) return SetHeight(ClampY(rest, true));
    auto get = [this] { return Height(); };
    auto set = [this](float y) { SetHeight(ClampY(y, true)); };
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
    const float size = orthographicSize;
    const float low = std::ranges::min(rewardsY) + size,
                high = std::ranges::max(rewardsY) - size + RewardRoughHeightPaddingY;
    const float even = ((prevStoneY + curStoneY) / 2 + (low + high) / 2) / 2;
    const float best = even < high ? high : std::min(even, low);
    const float lowest = std::max(prevStoneY, curStoneY) - size + StoneRewardsPaddingY;
    return best < lowest ? lowest
                         : std::min(best, std::min(prevStoneY, curStoneY) + size - StoneRewardsPaddingY);
}

Routine MapCameraManager::PanCameraTo(float yDest, float duration) {
    home = yDest + offsetY;
    co_await Tweens::To([this] { return Height(); }, [this](float y) { SetHeight(ClampY(y, false)); }, yDest,
                        duration)
        .SetEase(Ease::InOutSine)
        .SetOwner(*this)
        .Ended();
}

Routine MapCameraManager::FollowPathWithSmoothing(Ref<PathManager> pathManager, float duration,
                                                  float smoothTime) {
    float speed = 0, top = Height();
    auto target = [&] {
        return ClampY(pathManager->GetPositionAtPseudoIndex(pathManager->LineProgress()).y, false);
    };
    auto follow = [&](float y) {
        top = std::max(top, SmoothDamp(top, y, speed, smoothTime, float(Clock::FrameLength())));
        SetHeight(top);
    };
    for (float timer = 0; timer < duration; timer += float(Clock::FrameLength())) {
        follow(target());
        co_await NextFrame();
    }
    const float last = target();
    while (top < last - 0.025f) {
        follow(last);
        co_await NextFrame();
    }
    SetHeight(std::max(top, last));
}
