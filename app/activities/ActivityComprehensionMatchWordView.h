// ActivityComprehensionMatchWordView: a picture, and words around it. The one that names it is dragged there.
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
    struct MatchWordItemConfig { // where a card lies
        float Y;
        bool IsRightSide = false, IsSecondaryRotation = false;
    };
    static const std::vector<MatchWordItemConfig> ItemConfig2, ItemConfig3, ItemConfig4;
    const std::vector<MatchWordItemConfig>& Places() const;

    void SetVisualElements() override;
    void OnDataUpdated() override;
    void OnGeometryChanged();

    Task<> CheckAnswer(); // judges the card in the slot
    Task<> ReturnIncorrectItem(int turn);
    void CancelCheck(); // the card has left it
    void ResetAllItems();

    Ref<Element> slotParent, itemParent;
    Held<MatchWordSlot> slot;
    std::vector<Held<MatchWordItem>> items;
    Held<DragAndDropActivityHandler> handler;
};
