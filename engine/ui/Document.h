// Document: shows a layout while its object is active.
//
//     <Document layout="Layouts/Map/Chrome" settings="UI/PhoneLandscape" order="10"/>
//
// If its settings have `pointsPerUnit`, the page is part of the world: it moves with its object and is drawn
// by the cameras.
//
// Each activation builds a new tree, before Created or Enabled runs for any of the object's scripts.
#pragma once

#include "engine/scene/Component.h"
#include "engine/ui/LayoutTemplate.h"
#include "engine/ui/Panel.h"

class PageRenderer;

class Document : public Component {
public:
    Ref<Element> Root() const { return root; }
    Ref<Panel> GetPanel() const { return panel; }

    const Asset<LayoutTemplate>& Layout() const { return layout; }
    void SetLayout(Asset<LayoutTemplate> layout); // Root() changes immediately
    const Asset<PanelSettings>& Settings() const { return settings; }
    void SetSettings(Asset<PanelSettings> settings); // keeps the existing elements
    int Order() const { return order; }
    void SetOrder(int order);

    void Fields(Archive& archive) override;

private:
    void Prepared() override;
    void Disabled() override;
    void Build();
    void UpdateRenderer();

    Asset<LayoutTemplate> layout;
    Asset<PanelSettings> settings;
    int order = 0;
    Held<Panel> panel; // null while inactive
    Held<Element> root;
    Ref<PageRenderer> renderer; // set if the page was ever in the world
};
