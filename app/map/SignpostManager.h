// SignpostManager: signposts at lessons after which a child can do something new. A tap tells what it is.
#pragma once

#include "app/map/MapProps.h"

enum class StoneState : int32_t;

struct MilestoneData {
    int lessonNumber = 0; // as people read it
    std::string title, description;
    Ref<TappableSignpost> signpost;
    FIELDS(lessonNumber, title, description, signpost)
};

class SignpostManager : public Script {
public:
    void HandleMilestone(int visibleLessonNumber, StoneState stoneState);
    void Fields(Archive& archive) override { archive("milestoneData", milestoneData); }

private:
    void Created() override;
    void HandleSignpostClicked(int signpostIndex);

    std::vector<MilestoneData> milestoneData;
};
