// ActivityComprehensionDragAndDropView: pictures of a book, to drag into the order of its story.
#pragma once

#include "app/curriculum/ActivityDataComprehensionDragAndDrop.h"
#include "app/lessons/ActivityView.h"
#include "app/media/DragAndDropActivityHandler.h"
#include "app/media/DragAndDropItem.h"

class ActivityComprehensionDragAndDropView : public TypedActivityView<ActivityDataComprehensionDragAndDrop> {
public:
    using TypedActivityView::TypedActivityView;

private:
    void SetVisualElements() override;
    void OnDataUpdated() override;
    void OnGeometryChanged();

    void CheckAnswers(); // once each slot has a picture
    void ResetBadItems();

    Ref<Element> slotParent, itemParent;
    std::vector<Held<DragAndDropSlot>> slots;
    std::vector<Held<DragAndDropItem>> items;
    std::vector<Ref<Element>> itemOrigins; // marks of the homes of the items
    std::vector<int> shuffledIndexes;      // the column of each home
    Held<DragAndDropActivityHandler> handler;
    ScheduledStep resetBorders;
};
