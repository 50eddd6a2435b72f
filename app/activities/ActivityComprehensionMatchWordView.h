// ActivityComprehensionMatchWordView: a picture surrounded by words. The child drags the matching word onto
// it.
#pragma once

#include "app/curriculum/ActivityDataComprehensionMatchWord.h"
#include "app/lessons/ActivityView.h"
#include "app/media/DragAndDropActivityHandler.h"
#include "app/media/MatchWordItem.h"
#include "app/media/MatchWordSlot.h"

class ActivityComprehensionMatchWordView : public TypedActivityView<ActivityDataComprehensionMatchWord> {
public:
    using TypedActivityView::TypedActivityView;

private:
    struct MatchWordItemConfig { // where a card starts, in page points, and how it's tilted
        float Y;
        bool IsRightSide = false;         // to the right of the picture, not to the left
        bool IsSecondaryRotation = false; // tilted clockwise, not counterclockwise
    };
    static const std::vector<MatchWordItemConfig> ItemConfig2, ItemConfig3, ItemConfig4;
    const std::vector<MatchWordItemConfig>& ItemConfigs() const;

    void SetVisualElements() override;
    void OnDataUpdated() override;
    void OnGeometryChanged();

    Task<> CheckAnswer();                 // checks the card in the slot
    Task<> ReturnIncorrectItem(int turn); // as part of CheckAnswer's turn; see UIView::NextTurn
    void CancelCheck();                   // called when the card leaves the slot
    void ResetAllItems();

    Ref<Element> slotParent, itemParent;
    Held<MatchWordSlot> slot;
    std::vector<Held<MatchWordItem>> items;
    Held<DragAndDropActivityHandler> handler;
};
