// SignpostManager: signposts at lessons after which a child can do something new. A tap tells what it is.
#pragma once

#include "app/map/MapProps.h"
#include "engine/scene/ObjectTemplate.h"

class PathManager;
enum class StoneState : int32_t;

struct MilestoneData {
    int lessonNumber = 0; // as people read it
    std::string title, description;
    Ref<TappableSignpost> signpost = {}; // none before the map stands
    FIELDS(lessonNumber, title, description)
};

class SignpostManager : public Script {
public:
    void PlantSignposts(const PathManager& path); // each behind the way on from its lesson
    void HandleMilestone(int visibleLessonNumber, StoneState stoneState);
    void Fields(Archive& archive) override;

private:
    void Created() override;
    void HandleSignpostClicked(int signpostIndex);

    Asset<ObjectTemplate> signpostPrefab;
    std::vector<MilestoneData> milestoneData;
};
