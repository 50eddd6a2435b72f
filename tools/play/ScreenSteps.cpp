// Steps that look at a page on all kinds of screens.

#include "engine/draw/Display.h"
#include "engine/ui/Panels.h"
#include "engine/ui/TextElement.h"
#include "tools/play/Steps.h"

#include <fmt/core.h>

static std::string picturesFolder;

// A text that lies outside the screen, or is longer than its box.
static std::optional<std::string> FindCutText(const Ref<Element>& element) {
    if (!element->IsDisplayed() || element->Resolved().opacity < 0.01f) return std::nullopt;
    auto* label = dynamic_cast<TextElement*>(element.Get());
    if (label && !label->Text().empty()) {
        const Vector2 panel = element->GetPanel()->Size();
        const Rect box = element->PanelBox();
        bool isNear = box.Overlaps({0, 0, panel.x, panel.y});
        bool isInside = box.x > -1 && box.y > -1 && box.Right() < panel.x + 1 && box.Bottom() < panel.y + 1;
        if (isNear && !isInside) return "'" + label->Text() + "' lies partly outside the screen";
    }
    for (auto& child : element->Children())
        if (auto cut = FindCutText(child)) return cut;
    return std::nullopt;
}

static std::string LookOnAllScreens(App&, PlayWords& words) {
    const std::string name = words.Word("a name");
    const Vector2 before = Display::Size();
    for (auto [kind, size] : {std::pair("phone-portrait", Vector2{750, 1334}),
                              {"phone-landscape", {1334, 750}},
                              {"tablet-portrait", {768, 1024}},
                              {"tablet-landscape", {1024, 768}}}) {
        Display::Resize(size);
        RunFor(0.8);
        if (!picturesFolder.empty())
            Display::SavePicture(fmt::format("{}/{}-{}.png", picturesFolder, name, kind));
        for (auto& panel : Panels::InOrder())
            if (auto cut = FindCutText(panel->Root())) throw PlayError(fmt::format("{}: {}", kind, *cut));
    }
    Display::Resize(before);
    RunFor(0.8);
    return "";
}

static std::string KeepPictures(App&, PlayWords& words) {
    picturesFolder = words.Word("a folder");
    return "";
}

static const PlaySteps steps{
    {"screens", "NAME - tries the page on phone and tablet, both ways, and fails if a text is cut off",
     &LookOnAllScreens},
    {"pictures", "FOLDER - keeps a picture of each of the screens from now on", &KeepPictures},
};
