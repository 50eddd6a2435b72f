// UIContentShelves: a page beside the tabs of the older map, on which things stand on boards, three on each.
#pragma once

#include "engine/scene/ObjectTemplate.h"
#include "older/widgets/OverlayPanel.h"

class UIContentShelves : public OverlayPanel {
public:
    void Fields(Archive& archive) override;

protected:
    void Created() override;
    void Enabled() override { RefreshLocks(); }

    virtual void FillShelves() = 0;  // with an Add for each thing
    virtual void RefreshLocks() = 0; // for the lesson that the child has come to
    Ref<Object> Add();               // a new one, at the next place

private:
    static constexpr size_t PerShelf = 3;

    Ref<Object> container;
    Asset<ObjectTemplate> shelfTemplate, thingTemplate;
    Color boardColor, boardEdgeColor;

    size_t count = 0;
};
