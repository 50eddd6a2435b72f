// Document: shows a layout for as long as its object is active.
//
//     <Document layout="Layouts/Map/Chrome" settings="UI/PhoneLandscape" order="10"/>
//
// With settings that have `pointsPerUnit` it stands in the world, wherever its object goes, and the cameras
// draw it.
//
// Each activation builds a fresh tree, before any script of the object gets Created or Enabled.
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
    void SetLayout(Asset<LayoutTemplate> layout); // has its root at once
    const Asset<PanelSettings>& Settings() const { return settings; }
    void SetSettings(Asset<PanelSettings> settings); // the elements stay as they are
    int Order() const { return order; }
    void SetOrder(int order);

    void Fields(Archive& archive) override;

private:
    void Prepared() override;
    void Disabled() override;
    void Build();
    void ShowInWorld();

    Asset<LayoutTemplate> layout;
    Asset<PanelSettings> settings;
    int order = 0;
    Held<Panel> panel; // while it is active
    Held<Element> root;
    Ref<PageRenderer> renderer; // if it has stood in the world
};
