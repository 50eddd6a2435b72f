#include "app/spare/ObjectCuller.h"

#include "engine/base/Clock.h"

COMPONENT(ObjectCuller)

void ObjectCuller::Fields(Archive& archive) { EACH_FIELD(archive, cullDistance, culledObjects); }

void ObjectCuller::Frame() {
    if (Clock::FrameNumber() % FramesBetween != 0) return;
    std::erase_if(culledObjects, [](const CulledObject& culled) { return !culled.targetObject; });
    for (auto& culled : culledObjects) {
        const auto& pivot = culled.measurementPivot ? culled.measurementPivot : culled.targetObject;
        const float limit = culled.cullDistance > 0 ? culled.cullDistance : cullDistance;
        culled.targetObject->SetActive(std::abs(pivot->Position().y) <= limit);
    }
}
