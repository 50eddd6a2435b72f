#include "engine/ui/Panels.h"

#include "engine/base/MainLoop.h"
#include "engine/draw/Display.h"
#include "engine/draw/WorldHits.h"
#include "engine/ui/Pointers.h"

static const StepHook layOut(Step::Layout, &Panels::Update);
static const DrawHook drawTextures(DrawHook::Textures, [](Painter& painter) { Panels::Draw(painter, true); });
static const DrawHook drawPages(DrawHook::Pages, [](Painter& painter) { Panels::Draw(painter, false); });

void Panels::Place(Panel& panel) {
    std::erase(all, &panel);
    all.insert(std::upper_bound(all.begin(), all.end(), &panel,
                                [](const Panel* a, const Panel* b) { return a->order < b->order; }),
               &panel);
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
    updateAll();
    Pointers::Forget();
}

void Panels::Draw(Painter& painter, bool intoTextures) {
    for (Panel* panel : all) {
        auto target = panel->settings ? panel->settings->target : nullptr;
        if (bool(target) != intoTextures || panel->IsInWorld()) continue;
        if (!panel->root->IsDisplayed()) {
            ++panel->drawing; // counts as drawn, but shows nothing
            continue;
        }
        auto draw = [&painter, panel](const Target& into) { panel->Draw(painter, into); };
        if (target)
            target->Paint(painter, draw);
        else
            draw(Display::Screen());
    }
}

Ref<Element> Panels::ElementAt(Vector2 screenPosition) {
    for (size_t i = all.size(); i-- > 0;) {
        if (all[i]->IsInWorld() || (all[i]->settings && all[i]->settings->target)) continue;
        if (auto hit = all[i]->ElementAt(all[i]->FromScreen(screenPosition))) return hit;
    }
    for (Panel* panel : all)
        if (panel->IsInWorld() && panel->object == WorldHits::Topmost(screenPosition))
            return panel->ElementAt(panel->FromScreen(screenPosition));
    return nullptr;
}

bool Panels::IsOverUi(Vector2 screenPosition) { return bool(ElementAt(screenPosition)); }
