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

// Behind the path, or to its left where it climbs, so that no stone hides the signpost. If that's off the
// edge of a phone, the signpost goes on the right, below the path's bend.
static Vector2 BesidePath(const PathManager& path, float index) {
    constexpr float leftmost = -9;
    const Vector2 place = path.GetPositionAtPseudoIndex(index),
                  way = path.GetPositionAtPseudoIndex(index + 0.2f) - place;
    if (std::abs(way.x) > way.y) return place + Vector2{0, 0.3f};
    return place + (place.x > leftmost ? Vector2{-3.4f, -0.5f} : Vector2{3.2f, -3});
}

void SignpostManager::PlantSignposts(const PathManager& path) {
    const int lessons = LessonDataManager::I()->DefaultLessonSequence()->LessonCount();
    for (size_t i = 0; i < milestoneData.size(); ++i) {
        MilestoneData& milestone = milestoneData[i];
        if (milestone.lessonNumber > lessons) continue;
        const float after = float(milestone.lessonNumber) - (milestone.lessonNumber < lessons ? 0.5f : 1.5f);
        auto signpost = signpostPrefab->Instantiate(path.GetObject());
        signpost->SetPosition({BesidePath(path, after), 0});
        milestone.signpost = signpost->Get<TappableSignpost>();
        milestone.signpost->signpostIndex = int(i);
    }
}

void SignpostManager::HandleMilestone(int visibleLessonNumber, StoneState stoneState) {
    for (MilestoneData& milestone : milestoneData)
        if (milestone.lessonNumber == visibleLessonNumber && milestone.signpost)
            milestone.signpost->SetCompleted(stoneState == StoneState::COMPLETED ||
                                             stoneState == StoneState::JUST_COMPLETED);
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
