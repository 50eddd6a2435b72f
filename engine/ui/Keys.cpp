#include "engine/ui/Keys.h"

#include "engine/input/Input.h"
#include "engine/input/KeyTaps.h"
#include "engine/ui/Button.h"
#include "engine/ui/Panels.h"
#include "engine/ui/Pointers.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/TextField.h"

#include <ranges>

static Rect OnScreen(const Element& element) {
    const Rect box = element.PanelBox();
    const auto panel = element.GetPanel();
    const Vector2 lower = panel->ToScreen({box.x, box.Bottom()}),
                  upper = panel->ToScreen({box.Right(), box.y});
    return {lower.x, lower.y, upper.x - lower.x, upper.y - lower.y};
}

// A button's contents, such as its icon, count as part of it. Other elements have to be tapped outside their
// contents: tapping a dialog itself doesn't close it.
std::optional<Vector2> PlaceToTap(const Ref<Element>& element) {
    if (!element->IsDisplayed() || !element->IsEnabledInTree()) return std::nullopt;
    const bool isButton = dynamic_cast<Button*>(element.Get());
    return KeyTaps::PlaceIn(OnScreen(*element), [&](Vector2 at) {
        const auto hit = Panels::ElementAt(at);
        return hit == element || (isButton && hit && hit->IsInside(element));
    });
}

namespace {

const KeyTaps taps(PointerLayer::Pages, [](std::string_view key) -> std::optional<Vector2> {
    for (const auto& panel : Panels::InOrder() | std::views::reverse)
        for (const auto& element : panel->Root()->QAll() | std::views::reverse)
            if (const auto place = element->tapKey == key ? PlaceToTap(element) : std::nullopt) return place;
    return std::nullopt;
});

// False if another page covers it or its own page is off screen.
bool IsOnTop(const Element& element) {
    const auto isHit = [around = element.Parent()](Vector2 at) {
        const auto hit = Panels::ElementAt(at);
        return hit && hit->IsInside(around);
    };
    return KeyTaps::PlaceIn(OnScreen(element), isHit).has_value();
}

// Some fields have to be scrolled into view first.
bool IsWithinReach(const Element& field) {
    if (!field.IsFocusable() || !field.IsEnabledInTree() || !field.IsDisplayed()) return false;
    if (IsOnTop(field)) return true;
    for (Ref<Element> around = field.Parent(); around; around = around->Parent())
        if (dynamic_cast<ScrollView*>(around.Get()) && IsOnTop(*around)) return true;
    return false;
}

// After the last field, nothing has the focus, so Return reaches the page. After that comes the first field.
void GoToNextField(bool backwards) {
    std::vector<Ref<Element>> fields(1);
    for (const auto& panel : Panels::InOrder())
        for (const auto& field : panel->Root()->QAll<TextField>())
            if (IsWithinReach(*field)) fields.emplace_back(field);
    const auto focused = std::ranges::find(fields, Pointers::Focused());
    if (focused == fields.end()) return;
    const size_t step = backwards ? fields.size() - 1 : 1;
    const auto& next = fields[(size_t(focused - fields.begin()) + step) % fields.size()];
    Pointers::SetFocus(next.Get());
}

const HandlerId listening = Input::KeyPressed.Add([](const Key& key) {
    if (key.name == "Tab" && !key.control) GoToNextField(key.shift);
});

} // namespace
