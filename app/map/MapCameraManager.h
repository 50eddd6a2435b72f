// MapCameraManager: fits the map's width to the screen and scrolls up and down. Past a soft edge, it meets
// increasing resistance and springs back.
#pragma once

#include "engine/draw/Camera.h"
#include "engine/input/FingerTrail.h"
#include "engine/motion/Tween.h"
#include "engine/scene/Script.h"

class PathManager;

class MapCameraManager : public Script {
public:
    static constexpr float RawSoftMinY = -10, // the bottom of the map
        HardOffsetY = 5;                      // how far it can be dragged past either end

    // Half the view's width and height, in world units, before zooming.
    float MaxX() const;
    float MaxY() const { return orthographicSize; }

    float Zoom() const { return zoom; }
    void SetZoom(float value);
    void SetOffsetX(float value);
    void SetMaxY(float maxY); // the highest visible point of the map, unlike MaxY()
    // Both update the limits of Height(). MapCameraManager calls them itself.
    void CalculateAdjustedMinY();
    void CalculateAdjustedMaxY();
    void CenterOnPosition(float y);
    // How high this object is on the map. Its cameras are offsetY higher.
    float Height() const { return GetObject()->localPosition.y; }
    void SetHeight(float y) { GetObject()->localPosition = {0, y, 0}; }
    static constexpr bool SoftEdge = true, HardEdge = false; // for ClampY
    float ClampY(float requestedY, bool clampToSoft) const;  // requestedY is a value for Height()

    void StartDragging();
    void StopDragging();               // the camera keeps gliding at the drag speed
    void DragCamera(float dragAmount); // in world units; up is positive
    void ScrollBy(float distance);     // glides, but no further than the soft edge

    // A value for CenterOnPosition that shows both stones, and as many of the gifts' destinations as fit.
    float GetBestRewardsCameraPosition(float prevStoneY, float curStoneY,
                                       const std::vector<float>& rewardsY) const;
    Routine PanCameraTo(float yDest, float duration); // yDest is a value for Height()
    // Rises about smoothTime seconds behind the end of the path's line, which grows for `duration`.
    Routine FollowPathWithSmoothing(Ref<PathManager> pathManager, float duration, float smoothTime);
    void BounceCamera(); // drops the view in from slightly above

    void Fields(Archive& archive) override { EACH_FIELD(archive, cameras); }

private:
    static constexpr float CameraDesiredSafeWidth = 29, CameraAbsoluteMaxWidth = 40.96f, CameraZ = -1,
                           StoneRewardsPaddingY = 1, RewardRoughHeightPaddingY = 3;
    // How quickly the camera stops gliding and springs back to the edge, per second.
    static constexpr float Drag = 5.5f, ElasticSnapbackForce = 3;

    void Created() override;
    void Frame() override;
    // The middle of the view is offsetY above this object.
    float MiddleOfView() const { return Height() + offsetY; }
    void MoveMiddleOfViewTo(float y) { SetHeight(ClampY(y - offsetY, SoftEdge)); } // as far as the map goes
    bool IsTargetInView() const;
    void AdjustCameraSize();
    void FitSafeArea();
    void SetCameraOrthoSize();
    void Glide(float seconds);
    static float DragFactor(float height, float soft, float hard); // 1 at the soft edge, 0 at the hard one

    std::vector<Ref<Camera>> cameras;
    float orthographicSize = 5; // half the view's height, in world units, before zooming
    float offsetX = 0;          // the requested sideways shift of the view
    float offsetY = 0;          // how far the cameras are above this object, because of the safe area
    float zoom = 1;
    float rawSoftMaxY = 0; // the highest visible point
    // Limits for Height(). Past a soft one, the camera springs back; it never gets past a hard one.
    float softMinY = 0, hardMinY = 0, softMaxY = 0, hardMaxY = 0;
    bool isDragging = false;
    // Where the last move led. If that's in view, it stays in view when the screen changes.
    float targetHeight = 0;
    float velocity = 0; // gliding speed, in world units per second
    float draggedDistance = 0;
    FingerTrail trail; // recent drag positions
    Tween bounceTween;
};
