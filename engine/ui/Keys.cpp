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
    const Vector2 lowerLeft = panel->ToScreen({box.x, box.Bottom()});
    const Vector2 upperRight = panel->ToScreen({box.Right(), box.y});
    return {lowerLeft.x, lowerLeft.y, upperRight.x - lowerLeft.x, upperRight.y - lowerLeft.y};
}

// A button can also be tapped on its contents, such as its icon. Other elements have to be tapped where their
// contents don't cover them: a tap next to a dialog closes it, but a tap on the dialog doesn't.
std::optional<Vector2> FindTapPoint(const Ref<Element>& element) {
    if (!element->IsDisplayed() || !element->IsEnabledInTree()) return std::nullopt;
    const bool isButton = dynamic_cast<Button*>(element.Get());
    return KeyTaps::FindFreePoint(OnScreen(*element), [&](Vector2 at) {
        const auto hit = Panels::ElementAt(at);
        if (isButton) return hit && hit->IsInside(element);
        return hit == element;
    });
}

namespace {

std::optional<Vector2> FindTapPointFor(std::string_view key) {
    for (const auto& panel : Panels::InOrder() | std::views::reverse)
        for (const auto& element : panel->Root()->QAll() | std::views::reverse) {
            if (element->tapKey != key) continue;
            if (const auto point = FindTapPoint(element)) return point;
        }
    return std::nullopt;
}
const KeyTaps taps(PointerLayer::Pages, &FindTapPointFor);

// False if the element is off the screen, or completely covered by anything but its siblings.
bool IsOnTop(const Element& element) {
    const auto isHit = [parent = element.Parent()](Vector2 at) {
        const auto hit = Panels::ElementAt(at);
        return hit && hit->IsInside(parent);
    };
    return KeyTaps::FindFreePoint(OnScreen(element), isHit).has_value();
}

bool IsWithinReach(const Element& field) {
    if (!field.IsFocusable() || !field.IsEnabledInTree() || !field.IsDisplayed()) return false;
    if (IsOnTop(field)) return true;
    // A list around the field can scroll it into view.
    for (Ref<Element> ancestor = field.Parent(); ancestor; ancestor = ancestor->Parent()) {
        const bool isList = dynamic_cast<ScrollView*>(ancestor.Get());
        if (isList && IsOnTop(*ancestor)) return true;
    }
    return false;
}

// After the last field, nothing has the focus, so Return reaches the page. After that comes the first field.
void GoToNextField(bool backwards) {
    std::vector<Ref<Element>> stops = {nullptr}; // null is the stop without a field
    for (const auto& panel : Panels::InOrder())
        for (const auto& field : panel->Root()->QAll<TextField>())
            if (IsWithinReach(*field)) stops.emplace_back(field);
    const auto focused = std::ranges::find(stops, Pointers::Focused());
    if (focused == stops.end()) return; // something other than a field has the focus
    const size_t index = size_t(focused - stops.begin());
    const size_t steps = backwards ? stops.size() - 1 : 1; // the stops form a circle
    Pointers::SetFocus(stops[(index + steps) % stops.size()].Get());
}

const HandlerId listening = Input::KeyPressed.Add([](const Key& key) {
    if (key.name == "Tab" && !key.control) GoToNextField(key.shift);
});

} // namespace
