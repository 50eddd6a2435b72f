// UIController: a page. It creates and owns the views for the elements below its root.
#pragma once

#include "engine/ui/Element.h"

class UIController : public Kept {
public:
    explicit UIController(Held<Element> rootElement) : RootElement(std::move(rootElement)) {
        if (!RootElement) ThrowMissing("rootElement");
    }
    Ref<Element> Root() const { return RootElement; }

protected:
    void Initialize() override { InstantiateViews(); }
    virtual void InstantiateViews() = 0;

    const Held<Element> RootElement;
};
