#include "engine/ui/Document.h"

#include "engine/base/Fields.h"
#include "engine/draw/Renderer.h"
#include "engine/scene/NotCopied.h"

COMPONENT(Document)

// Draws a page in the world.
class PageRenderer : public Renderer, public NotCopied {
public:
    Ref<Panel> panel;

private:
    Rect OwnBounds() const override {
        if (!panel || !panel->IsInWorld()) return {};
        const Vector2 size = panel->Size() / panel->Settings()->pointsPerUnit;
        return {-size.x / 2, -size.y / 2, size.x, size.y};
    }
    bool IsTouchedAt(Vector2 worldPoint) const override {
        return panel && panel->IsInWorld() && panel->ElementAt(panel->FromWorld(worldPoint));
    }
    void Draw(Painter& painter) override {
        if (panel && panel->IsInWorld()) panel->DrawInWorld(painter);
    }
};

void Document::Prepared() { Build(); }

// Keeps the root, since scripts on the same object that are disabled later may still read the elements.
void Document::Disabled() {
    if (panel) root = panel->Root();
    panel = nullptr;
}

void Document::Build() {
    panel = Make<Panel>(settings, order, GetObject());
    root = panel->Root();
    if (layout) layout->AddTo(*root);
    UpdateRenderer();
}

void Document::UpdateRenderer() {
    if (!renderer && panel->IsInWorld()) renderer = GetObject()->Add<PageRenderer>();
    if (!renderer) return;
    renderer->panel = panel;
    renderer->order = order;
}

void Document::SetLayout(Asset<LayoutTemplate> newLayout) {
    layout = std::move(newLayout);
    if (panel) Build();
}

void Document::SetSettings(Asset<PanelSettings> newSettings) {
    settings = std::move(newSettings);
    if (!panel) return;
    panel->SetSettings(settings);
    UpdateRenderer();
}

void Document::SetOrder(int newOrder) {
    order = newOrder;
    if (!panel) return;
    panel->SetOrder(newOrder);
    UpdateRenderer();
}

void Document::Fields(Archive& archive) { EACH_FIELD(archive, layout, settings, order); }
