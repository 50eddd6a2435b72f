#include "older/activities/UILessonActivityComprehensionSorting.h"

#include "older/lessons/LessonActivities.h"

COMPONENT(UILessonActivityComprehensionSorting)

void UILessonActivityComprehensionSorting::Fields(Archive& archive) {
    UILessonActivity::Fields(archive);
    EACH_FIELD(archive, board);
}

void UILessonActivityComprehensionSorting::Setup(Ref<Object> activityOwner,
                                                 Ref<LessonActivityInfo> activityInfo) {
    UILessonActivity::Setup(activityOwner, activityInfo);
    std::vector<SortingBoard::Card> pictures;
    for (auto& sprite : Info<LessonActivityComprehensionSorting>().SpritesToSort)
        pictures.push_back({.picture = sprite});
    board->Begin(int(pictures.size()), pictures);
}

// The child can continue even if the order is wrong.
void UILessonActivityComprehensionSorting::Activate(bool isAlreadyCompleted) {
    UILessonActivity::Activate(isAlreadyCompleted);
    SendToPanel("EnableGotoNextActivityMsg");
}

void UILessonActivityComprehensionSorting::Deactivate() {
    UILessonActivity::Deactivate();
    board->OnUndoButtonClicked();
}
