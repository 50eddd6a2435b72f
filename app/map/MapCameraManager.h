// MapCameraManager: fits the map's width to the screen and scrolls up and down. Beyond a soft edge it meets
// more and more resistance and springs back.
#pragma once

#include "engine/draw/Camera.h"
#include "engine/input/FingerTrail.h"
#include "engine/motion/Tween.h"
#include "engine/scene/Script.h"

class PathManager;

class MapCameraManager : public Script {
public:
    static constexpr float RawSoftMinY = -10, // the map's lower end
        HardOffsetY = 5;                      // how far it can be pulled past both ends

    // Half of its view, in world units.
    float MaxX() const;
    float MaxY() const { return orthographicSize; }

    float Zoom() const { return zoom; }
    void SetZoom(float value);
    void SetOffsetX(float value);
    void SetMaxY(float maxY); // the highest place that can be seen
    void CalculateAdjustedMinY();
    void CalculateAdjustedMaxY();
    void CenterOnPosition(float y);
    float Height() const { return GetObject()->localPosition.y; }
    void SetHeight(float y) { GetObject()->localPosition = {0, y, 0}; }
    float ClampY(float requestedY, bool clampToSoft) const;

    void StartDragging();
    void StopDragging();               // the camera glides on as fast as it was dragged
    void DragCamera(float dragAmount); // in world units; upwards is positive
    void ScrollBy(float way);          // glides on, as far as the soft edge

    // From where a child sees both stones, and as many of its gifts' places as fit.
    float GetBestRewardsCameraPosition(float prevStoneY, float curStoneY,
                                       const std::vector<float>& rewardsY) const;
    Routine PanCameraTo(float yDest, float duration);
    Routine FollowPathWithSmoothing(Ref<PathManager> pathManager, float duration, float smoothTime);
    void BounceCamera(); // drops in from a little above

    void Fields(Archive& archive) override { EACH_FIELD(archive, cameras); }

private:
    static constexpr float CameraDesiredSafeWidth = 29, CameraAbsoluteMaxWidth = 40.96f, CameraZ = -1,
                           StoneRewardsPaddingY = 1, RewardRoughHeightPaddingY = 3;
    // How much slower it glides in a second, and how fast the rest of the way back to the edge shrinks.
    static constexpr float Drag = 5.5f, ElasticSnapbackForce = 3;

    void Created() override;
    void Frame() override;
    bool IsHomeInView() const;
    void AdjustCameraSize();
    void SetCameraOrthoSize();
    void Glide(float seconds);
    float Resistance(float height, float soft, float hard) const; // 1 at the soft edge, 0 at the hard one

    std::vector<Ref<Camera>> cameras;
    float orthographicSize = 5, offsetX = 0, offsetY = 0, zoom = 1;
    float softMinY = 0, hardMinY = 0, rawSoftMaxY = 0, softMaxY = 0, hardMaxY = 0;
    bool dragging = false;
    float home = 0;     // the height to which it went last; another screen shows it too, while it is in view
    float velocity = 0; // with which it glides on, in world units a second
    float dragged = 0;  // how far since the finger took it
    FingerTrail trail;  // of that way
    Tween bounceTween;
};
