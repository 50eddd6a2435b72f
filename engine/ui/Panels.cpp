#include "engine/ui/Panels.h"

#include "engine/base/MainLoop.h"
#include "engine/draw/Display.h"
#include "engine/draw/WorldHits.h"
#include "engine/ui/Pointers.h"

#include <algorithm>
#include <ranges>

static const StepHook layOut(Step::Layout, &Panels::Update);
static const DrawHook drawTextures(DrawHook::Textures, &Panels::DrawTextures);
static const DrawHook drawPages(DrawHook::Pages, &Panels::DrawPages);

// The texture that shows the panel. Null if it's on the screen or in the world.
static std::shared_ptr<RenderTexture> TextureOf(const Panel& panel) {
    if (panel.IsInWorld() || !panel.Settings()) return nullptr;
    return panel.Settings()->target;
}

void Panels::Insert(Panel& panel) {
    std::erase(all, &panel);
    const auto firstAbove =
        std::ranges::find_if(all, [&](const Panel* candidate) { return candidate->order > panel.order; });
    all.insert(firstAbove, &panel);
}

void Panels::Remove(Panel& panel) { std::erase(all, &panel); }

std::vector<Ref<Panel>> Panels::InOrder() { return {all.begin(), all.end()}; }

void Panels::Update() {
    auto updateAll = [] {
        for (auto& panel : InOrder())
            if (panel) panel->Update();
    };
    updateAll();
    ScheduledStep::RunAll();
    updateAll(); // again, so that this frame already shows what the steps have changed
    Pointers::ReleaseLost();
}

void Panels::DrawTextures(Painter& painter) {
    for (Panel* panel : all) {
        const auto texture = TextureOf(*panel);
        if (!texture) continue;
        if (panel->root->IsDisplayed())
            texture->Paint(painter, [&painter, panel](const Target& into) { panel->Draw(painter, into); });
        else
            panel->SkipDrawing();
    }
}

void Panels::DrawPages(Painter& painter) {
    for (Panel* panel : all) {
        if (TextureOf(*panel) || panel->IsInWorld()) continue;
        if (panel->root->IsDisplayed())
            panel->Draw(painter, Display::Screen());
        else
            panel->SkipDrawing();
    }
}

Ref<Element> Panels::ElementAt(Vector2 screenPosition) {
    for (Panel* panel : all | std::views::reverse) {
        if (TextureOf(*panel) || panel->IsInWorld()) continue;
        if (auto hit = panel->ElementAt(panel->FromScreen(screenPosition))) return hit;
    }
    // Panels in the world are behind those on the screen.
    for (Panel* panel : all)
        if (panel->IsInWorld() && panel->object == WorldHits::Topmost(screenPosition))
            return panel->ElementAt(panel->FromScreen(screenPosition));
    return nullptr;
}

bool Panels::IsOverUi(Vector2 screenPosition) { return bool(ElementAt(screenPosition)); }
