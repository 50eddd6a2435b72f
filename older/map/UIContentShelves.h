// UIContentShelves: a page next to the older map's tabs, with three things on each shelf.
#pragma once

#include "engine/scene/ObjectTemplate.h"
#include "older/widgets/OverlayPanel.h"

class UIContentShelves : public OverlayPanel {
public:
    void Fields(Archive& archive) override;

protected:
    void Created() override;
    void Enabled() override { RefreshLocks(); }

    virtual void FillShelves() = 0;  // calls Add for each thing
    virtual void RefreshLocks() = 0; // based on the child's current lesson
    Ref<Object> Add();               // adds a thing at the next free place

private:
    static constexpr size_t PerShelf = 3;

    Ref<Object> container;
    Asset<ObjectTemplate> shelfTemplate, thingTemplate;
    Color boardColor, boardEdgeColor;

    size_t count = 0;
};
