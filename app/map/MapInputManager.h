// MapInputManager: turns touches on the map into scrolling and taps on objects. Only one layer of objects
// responds at a time. While something covers the map, the default layer ignores touches, but the gifts' layer
// doesn't.
#pragma once

#include "app/map/MapInputReceiver.h"
#include "engine/input/DragFingers.h"
#include "engine/input/Input.h"

class Camera;
class MapCameraManager;

class MapInputManager : public Script {
public:
    static constexpr const char *DefaultLayerName = "Default", *RewardsLayerName = "Gift";

    void EnableInput() { inputDisabled = false; }
    void DisableInput();
    void EnableScrolling() { scrollingDisabled = false; }
    void DisableScrolling() { scrollingDisabled = true; }
    void DropAllTouches(); // ignores all current fingers until they lift
    void SetLayerToDefault() { activeLayer = DefaultLayerName; }
    void SetLayerToRewards() { activeLayer = RewardsLayerName; }

    void Fields(Archive& archive) override;

private:
    static constexpr float DragThreshold = 0.5f; // how far a tap may move, in world units

    struct TouchInfo {
        bool IgnoreThisTouch = false;
        Vector2 InitTouchPos;
        float InitScrolledDistance = 0;
        Ref<MapInputReceiver> InputReceiver;
    };
    void Created() override;
    void Frame() override;
    void Follow(const Touch& touch, TouchInfo& info);
    void Begin(const Touch& touch, TouchInfo& info, Vector2 world);
    bool HasMoved(const Touch& touch, const TouchInfo& info) const; // too far for a tap
    void Scroll(const Touch& touch);
    static void ReleaseReceiver(TouchInfo& info);

    Ref<MapCameraManager> cameraManager;
    Ref<Camera> mainCamera;
    std::vector<TouchInfo> touchInfos; // indexed by finger
    DragFingers fingers;               // fingers that can scroll the map
    float scrolledDistance = 0;        // since the map opened
    std::string activeLayer = DefaultLayerName;
    bool inputDisabled = false, scrollingDisabled = false;
};
