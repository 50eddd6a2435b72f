// Steps for what's on the screen: page elements, their texts, and switches.

#include "engine/ui/Toggle.h"
#include "tools/play/Shown.h"
#include "tools/play/Steps.h"

#include <fmt/core.h>

#include <algorithm>

static std::string PrintPage(App&, PlayWords&) {
    std::string text;
    for (const Shown& shown : Shown::All()) {
        if (!shown.IsOnScreen()) continue;
        const Rect box = shown.Box();
        const std::string indent(size_t(shown.depth) * 2, ' ');
        text += fmt::format("{}{}  [{:.0f} {:.0f} {:.0f} {:.0f}]\n", indent, shown.Describe(), box.x, box.y,
                            box.width, box.height);
    }
    return text.empty() ? "There are no pages on the screen." : text.substr(0, text.size() - 1);
}

static std::optional<std::string> ElementDiffers(App&, PlayWords& words) {
    std::string name = words.Word("a name");
    for (const Shown& shown : Shown::All()) {
        const bool isMeant = shown.name == name || std::ranges::count(shown.classes, name);
        if (isMeant && shown.IsOnScreen()) return std::nullopt;
    }
    return "no element on the screen has the name or the class '" + name + "'";
}

static std::optional<std::string> TextDiffers(App&, PlayWords& words) {
    const std::string text = words.Word("a text");
    const auto shown = Shown::Texts();
    const bool isSaid = std::ranges::any_of(
        shown, [&](const std::string& each) { return each.find(text) != std::string::npos; });
    return isSaid ? std::nullopt : std::optional(Shown::DescribeTexts(shown));
}

ENUM(SwitchState, Off, On)

static std::optional<std::string> SwitchDiffers(App&, PlayWords& words) {
    const std::string name = words.Word("a switch");
    const auto wanted = words.Choice<SwitchState>("On or Off");
    const auto shown = Shown::Find(name);
    const auto* toggle = shown ? dynamic_cast<Toggle*>(shown->element.Get()) : nullptr;
    if (!toggle) return "there is no switch '" + name + "'";
    const auto state = toggle->IsOn() ? SwitchState::On : SwitchState::Off;
    return state == wanted ? std::nullopt : std::optional("it is " + EnumName(state));
}

static const PlaySteps steps{
    {"page", "- prints the parts of pages and canvases on the screen, with names, classes, texts and boxes",
     &PrintPage},
};
static const PlayFacts facts{
    {"element", "NAME - an element on the screen with that name or class", &ElementDiffers},
    {"text", "TEXT - an element on the screen that says it", &TextDiffers},
    {"switch", "NAME On|Off - what a switch on the screen shows", &SwitchDiffers},
};
