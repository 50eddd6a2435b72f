#include "engine/ui/Document.h"

#include "engine/base/Fields.h"

COMPONENT(Document)

void Document::Prepared() { Build(); }

// The root is kept: scripts of the same object that are switched off after it can still read the elements.
void Document::Disabled() {
    if (panel) root = panel->Root();
    panel = nullptr;
}

void Document::Build() {
    panel = Make<Panel>(settings, order);
    root = panel->Root();
    if (layout) layout->AddTo(*root);
}

void Document::SetLayout(Asset<LayoutTemplate> now) {
    layout = std::move(now);
    if (panel) Build();
}

void Document::SetSettings(Asset<PanelSettings> now) {
    settings = std::move(now);
    if (panel) panel->SetSettings(settings);
}

void Document::SetOrder(int now) {
    order = now;
    if (panel) panel->SetOrder(now);
}

void Document::Fields(Archive& archive) {
    archive("layout", layout);
    archive("settings", settings);
    archive("order", order);
}
