// The Return key taps a page's main button, the sun-colored one, if a finger could tap it. Nothing happens
// if there are two main buttons or a question: a child hitting keys at random must not answer it.

#include "app/qvui/StyleClassConsts.h"
#include "engine/input/KeyTaps.h"
#include "engine/ui/Keys.h"
#include "engine/ui/Panels.h"

#include <algorithm>

using Classes = StyleClassConsts;

static bool IsMainButton(const Element& button) {
    static constexpr const char* others[] = {Classes::ButtonOutline, Classes::ButtonOutlineWhite,
                                             Classes::ButtonDetailed, Classes::ButtonAnswer,
                                             Classes::TextLink};
    return std::ranges::none_of(others, [&](const char* look) { return button.HasClass(look); });
}

static std::optional<Vector2> FindTapPointForKey(std::string_view key) {
    if (key != "Return") return std::nullopt; // other keys don't tap main buttons
    std::optional<Vector2> found;
    for (const auto& panel : Panels::InOrder())
        for (const auto& button : panel->Root()->QAll({}, "button")) {
            if (!IsMainButton(*button)) continue;
            const auto position = FindTapPoint(button);
            if (!position) continue;
            if (found) return std::nullopt; // there are two main buttons
            found = position;
        }
    return found;
}

static const KeyTaps returnKeyTaps(PointerLayer::Pages, &FindTapPointForKey);
