// ActivityComprehensionDragAndDropView: pictures from a book, to be dragged into the order of the story.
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
    void AddSlots(int count);
    void AddItemOrigins(int count);
    void AddItems(const std::vector<std::string>& sprites);
    void OnGeometryChanged();

    void CheckAnswers(); // does nothing until every slot has a picture
    void ResetBadItems();

    Ref<Element> slotParent, itemParent;
    std::vector<Held<DragAndDropSlot>> slots;
    std::vector<Held<DragAndDropItem>> items;
    std::vector<Ref<Element>> itemOrigins; // placeholders at the items' starting positions
    std::vector<int> shuffledIndexes;      // for each item, its place in the shuffled row below the slots
    Held<DragAndDropActivityHandler> handler;
    ScheduledStep resetBorders;
};
