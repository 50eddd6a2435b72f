#include "app/map_pages/SideTabView.h"

#include "app/qvui/ElementExtensions.h"
#include "app/qvui/events/MapTabEvents.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/ui/InlineStyle.h"
#include "engine/ui/Panels.h"
#include "engine/ui/ParticleElement.h"

using Motion = UIElementTweenExtensions;

static constexpr const char *ActiveClass = "map-tab--active", *PressedClass = "map-tab--pressed";

void SideTabView::SetVisualElements() {
    tabs = TopElement->Q("TabList")->QAll("Tab");
    tabs.front()->AddClass(ActiveClass);
}

void SideTabView::RegisterButtonCallbacks() {
    for (const Ref<Element>& tab : tabs) {
        tab->On<PointerDown>(*this, [this, tab](PointerDown& event) { Press(tab, event.pointer); });
        tab->On<PointerUp>(*this, [this, tab](PointerUp& event) {
            if (tab == pressedTab && event.pointer == capturedPointerId) Release(event);
        });
        tab->On<PointerLeave>(*this, [tab](PointerLeave&) { tab->RemoveClass(PressedClass); });
        // A tab also loses its finger when a book or film covers the tabs.
        tab->On<CaptureLost>(*this, [this, tab](CaptureLost& event) {
            if (tab == pressedTab && event.pointer == capturedPointerId) ClearPressedState();
        });
    }
    MapTabEvents::HideTabs.Add(*this, [this](bool) { ClearPressedState(); }); // a thumb may be on a tab
}

void SideTabView::Press(const Ref<Element>& tab, int pointer) {
    if (!inputEnabled || pressedTab || tab->HasClass(ActiveClass)) return;
    pressedTab = tab;
    capturedPointerId = pointer;
    tab->AddClass(PressedClass);
    tab->CapturePointer(pointer);
}

void SideTabView::Release(const PointerUp& event) {
    const Ref<Element> tab = pressedTab;
    ClearPressedState();
    // Another finger may have opened a page that covers the tab.
    auto topmost = Panels::ElementAt(tab->GetPanel()->ToScreen(event.position));
    if (!topmost || !topmost->IsInside(tab)) return;
    if (auto name = FindEnum<MapTab>(tab->textKey)) return MapTabEvents::TabPressed(*name);
    Log::Warning("Unknown tab name: {}", tab->textKey);
}

void SideTabView::ClearPressedState() {
    if (!pressedTab) return;
    pressedTab->RemoveClass(PressedClass);
    // Reset first, so that the CaptureLost event of this release is ignored.
    const auto tab = std::exchange(pressedTab, {});
    const int pointer = std::exchange(capturedPointerId, -1);
    tab->ReleasePointer(pointer);
}

void SideTabView::SetInputEnabled(bool on) {
    inputEnabled = on;
    if (!on) ClearPressedState();
}

Ref<Element> SideTabView::FindTab(MapTab tab) const {
    for (const Ref<Element>& each : tabs)
        if (each->textKey == EnumName(tab)) return each;
    Log::Warning("Tab with name '{}' not found", EnumName(tab));
    return {};
}

void SideTabView::SetButtonActive(MapTab tab) {
    auto found = FindTab(tab);
    if (!found) return;
    for (const Ref<Element>& each : tabs) {
        const std::string& tabName = each->textKey; // such as "Games"
        each->SetClass(ActiveClass, each == found);
        TopElement->SetClass("tab-container--" + LowerAscii(tabName), each == found);
    }
}

void SideTabView::PulseTab(MapTab tab) {
    auto found = FindTab(tab);
    if (!found) return;
    swelling.Stop();
    swelling = Sequence()
                   .Then(Motion::TweenScale(found, 1.25f, 0.15).SetEase(Ease::OutBack))
                   .Then(Motion::TweenScale(found, 1, 0.15).SetEase(Ease::OutBack))
                   .SetOwner(*this);
    wiggling.Stop();
    found->Style().rotate = 0;
    wiggling = Sequence()
                   .Then(Motion::TweenRotate(found, 8, 0.08))
                   .Then(Motion::TweenRotate(found, -8, 0.16).SetEase(Ease::InOutQuad))
                   .Then(Motion::TweenRotate(found, 0, 0.08))
                   .SetOwner(*this);
    if (auto stars = found->Q<ParticleElement>()) stars->Play();
}
