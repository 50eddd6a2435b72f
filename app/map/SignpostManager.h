// SignpostManager: signposts at lessons that unlock something new to do. Tapping one explains it.
#pragma once

#include "app/map/MapProps.h"
#include "engine/scene/ObjectTemplate.h"

class PathManager;
enum class StoneState : int32_t;

struct MilestoneData {
    int lessonNumber = 0; // as shown to users
    std::string title, description;
    Ref<TappableSignpost> signpost = {}; // null until the map is built
    FIELDS(lessonNumber, title, description)
};

class SignpostManager : public Script {
public:
    void PlantSignposts(const PathManager& path); // places each one just past its lesson
    // Updates the lesson's signpost, if it has one.
    void HandleMilestone(int visibleLessonNumber, StoneState stoneState);
    void Fields(Archive& archive) override;

private:
    void Created() override;
    void HandleSignpostClicked(int signpostIndex);

    Asset<ObjectTemplate> signpostPrefab;
    std::vector<MilestoneData> milestoneData;
};
