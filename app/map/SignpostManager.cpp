#include "app/map/SignpostManager.h"

#include "app/base/ChildDataHelpers.h"
#include "app/curriculum/LessonDataManager.h"
#include "app/map/PathManager.h"
#include "app/map_pages/StoneState.h"
#include "app/qvui/DialogDataModel.h"
#include "app/qvui/events/LessonMapEvents.h"
#include "app/qvui/events/LessonsMapEvents.h"
#include "app/user/UserManager.h"

#include <fmt/core.h>

COMPONENT(SignpostManager)

void SignpostManager::Fields(Archive& archive) { EACH_FIELD(archive, signpostPrefab, milestoneData); }

void SignpostManager::Created() {
    LessonsMapEvents::SignpostClicked.Add(*this, [this](int index) { HandleSignpostClicked(index); });
}

// Finds a place for a signpost where no stone hides it: behind the path or, where the path climbs, to its
// left. If that's off the edge of a phone, the signpost goes on the right, below the path's bend.
static Vector2 BesidePath(const PathManager& path, float index) {
    const Vector2 position = path.GetPositionAtPseudoIndex(index);
    const Vector2 direction = path.GetPositionAtPseudoIndex(index + 0.2f) - position;
    const bool isClimbing = direction.y >= std::abs(direction.x);
    const Vector2 behind{0, 0.3f}, onLeft{-3.4f, -0.5f}, onRight{3.2f, -3};
    if (!isClimbing) return position + behind;
    const bool fitsOnLeft = position.x > -9;
    return position + (fitsOnLeft ? onLeft : onRight);
}

void SignpostManager::PlantSignposts(const PathManager& path) {
    const int lessonCount = LessonDataManager::I()->DefaultLessonSequence()->LessonCount();
    for (size_t i = 0; i < milestoneData.size(); ++i) {
        MilestoneData& milestone = milestoneData[i];
        if (milestone.lessonNumber > lessonCount) continue;
        const float stone = float(milestone.lessonNumber - 1); // its position on the path
        const bool isLast = milestone.lessonNumber == lessonCount;
        const float pathPosition = isLast ? stone - 0.5f : stone + 0.5f; // the path ends at the last stone
        auto signpost = signpostPrefab->Instantiate(path.GetObject());
        signpost->SetPosition({BesidePath(path, pathPosition), 0});
        milestone.signpost = signpost->Get<TappableSignpost>();
        milestone.signpost->signpostIndex = int(i);
    }
}

void SignpostManager::HandleMilestone(int visibleLessonNumber, StoneState stoneState) {
    const bool isCompleted = stoneState == StoneState::COMPLETED || stoneState == StoneState::JUST_COMPLETED;
    for (MilestoneData& milestone : milestoneData)
        if (milestone.lessonNumber == visibleLessonNumber && milestone.signpost)
            milestone.signpost->SetCompleted(isCompleted);
}

void SignpostManager::HandleSignpostClicked(int signpostIndex) {
    const MilestoneData& milestone = milestoneData.at(size_t(signpostIndex));
    const auto child = Child();
    const bool isCompleted = milestone.signpost->IsCompleted();
    LessonMapEvents::OpeningDialog({.Variant = DialogVariant::Milestone,
                                    .Title = milestone.title,
                                    .Subtitle = fmt::format("Lesson {}", milestone.lessonNumber),
                                    .MessageText = ChildDataHelpers::InsertChildData(
                                        milestone.description, child->childsName, child->childsGender),
                                    .ShouldCloseAfterResponse = true,
                                    .AvatarIndex = child->avatarNumber,
                                    .IsMilestoneCompleted = isCompleted});
}
