// ObjectCuller: hides objects that are far above or below height 0, wherever the camera is.
#pragma once

#include "engine/scene/Script.h"

struct CulledObject {
    Ref<Object> targetObject;
    Ref<Object> measurementPivot; // the point to measure from; the object itself if null
    float cullDistance = -1;      // -1 to use the culler's own
    FIELDS(targetObject, measurementPivot, cullDistance)
};

class ObjectCuller : public Script {
public:
    void AddCulledObject(Ref<Object> go, float distance) { culledObjects.push_back({go, {}, distance}); }
    void Fields(Archive& archive) override;

private:
    static constexpr int FramesBetween = 10;

    void Frame() override;

    float cullDistance = 30;
    std::vector<CulledObject> culledObjects;
};
