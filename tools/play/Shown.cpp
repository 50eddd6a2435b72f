#include "tools/play/Shown.h"

#include "engine/base/Text.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/CanvasGroup.h"
#include "engine/canvas/CanvasText.h"
#include "engine/canvas/CanvasTextField.h"
#include "engine/draw/Camera.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/InlineStyle.h"
#include "engine/ui/Panels.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/TextElement.h"
#include "engine/ui/TextField.h"
#include "tools/play/Hands.h"

#include <fmt/format.h>

#include <algorithm>

Shown Shown::Of(const Ref<Element>& inPage, int atDepth) {
    Shown shown{.name = inPage->Name(),
                .classes = inPage->Classes(),
                .depth = atDepth,
                .key = inPage->textKey,
                .element = inPage};
    if (auto* label = dynamic_cast<TextElement*>(inPage.Get()))
        shown.text = Replace(label->Text(), "\u00A0", " "); // so that steps can use plain spaces
    if (auto* field = dynamic_cast<TextField*>(inPage.Get())) shown.text = field->Text();
    return shown;
}

Shown Shown::Of(const Ref<Object>& onCanvas, int atDepth) {
    Shown shown{.name = onCanvas->name, .depth = atDepth, .object = onCanvas};
    for (auto& component : onCanvas->GetAll<Component>()) shown.classes.push_back(component->KindName());
    if (auto text = onCanvas->Get<CanvasText>()) shown.text = text->text;
    if (auto field = onCanvas->Get<CanvasTextField>()) shown.text = field->Text();
    return shown;
}

Rect Shown::Box() const {
    if (element) {
        const Ref<Panel> panel = element->GetPanel();
        const Rect inPanel = element->PanelBox();
        const Vector2 corner = Hands::Flipped(panel->ToScreen(inPanel.Position()));
        const Vector2 size = inPanel.Size() * panel->PixelsPerPoint();
        return {corner.x, corner.y, size.x, size.y};
    }
    const Ref<Camera> camera = object->GetInParents<Canvas>()->ViewCamera();
    const Rect inWorld = object->ToWorld().Bounds(CanvasRect::BoundsOf(*object));
    // In the world, up is positive, so what a Rect calls its bottom is the upper edge.
    const Vector2 topLeft = Hands::Flipped(camera->WorldToScreen({inWorld.x, inWorld.Bottom()}));
    const Vector2 bottomRight = Hands::Flipped(camera->WorldToScreen({inWorld.Right(), inWorld.y}));
    return {topLeft.x, topLeft.y, bottomRight.x - topLeft.x, bottomRight.y - topLeft.y};
}

static void Add(const Ref<Element>& element, int depth, std::vector<Shown>& all) {
    if (!element->IsDisplayed() || element->Resolved().opacity < 0.01f) return;
    all.push_back(Shown::Of(element, depth));
    for (auto& child : element->Children()) Add(child, depth + 1, all);
}

static void Add(const Ref<Object>& object, int depth, std::vector<Shown>& all) {
    auto canvas = object->Get<Canvas>();
    auto group = object->Get<CanvasGroup>();
    if (!object->IsActiveSelf() || (canvas && !canvas->IsEnabled()) || (group && group->alpha < 0.01f))
        return;
    all.push_back(Shown::Of(object, depth));
    for (auto& child : object->Children()) Add(child, depth + 1, all);
}

std::vector<Shown> Shown::All(bool inTextures) {
    std::vector<Shown> all;
    if (!inTextures)
        for (auto& canvas : Scenes::FindAll<Canvas>()) {
            const bool isOutermost = canvas->Root() == canvas; // Add includes the canvases inside of it
            const bool isVisible = isOutermost && canvas->ViewCamera();
            if (isVisible) Add(canvas->GetObject(), 0, all);
        }
    for (auto& panel : Panels::InOrder()) {
        const bool isInTexture = panel->Settings() && panel->Settings()->target;
        if (isInTexture == inTextures) Add(panel->Root(), 0, all);
    }
    return all;
}

std::optional<Shown> Shown::Find(const std::string& word, Where where) {
    const auto all = All();
    // Searches backwards, since the topmost one comes last.
    const auto found = std::find_if(all.rbegin(), all.rend(), [&](const Shown& each) {
        const bool isMeant = each.name == word || each.key == word || Trim(each.text) == word;
        // Steps search again in every frame, and IsOnScreen is slow, so it's only called for matches.
        return isMeant && (where == Where::Anywhere || each.IsOnScreen());
    });
    return found == all.rend() ? std::nullopt : std::optional(*found);
}

std::vector<std::string> Shown::Texts() {
    std::vector<std::string> texts;
    for (bool inTextures : {false, true})
        for (const Shown& shown : All(inTextures))
            if (!shown.text.empty() && shown.IsOnScreen()) texts.push_back(shown.text);
    return texts;
}

std::string Shown::DescribeTexts(const std::vector<std::string>& texts) {
    if (texts.empty()) return "there are no texts on the screen";
    return fmt::format("the screen says '{}'", fmt::join(texts, "', '"));
}

// The visible part of a page, and the directions in which it scrolls.
struct ScrollWindow {
    Rect visible;
    bool scrollsAcross = false, scrollsDown = false;
};

// Whether the text is clear of the screen's edges and notches, or can be scrolled away from them.
static bool IsInSafeArea(const TextElement& label, const ScrollWindow& window) {
    const Rect box = label.PanelBox();
    const Vector2 panel = label.GetPanel()->Size();
    const auto [left, top, right, bottom] = label.GetPanel()->SafeAreaInsets();
    const bool fitsAcross = box.x > left - 1 && box.Right() < panel.x - right + 1;
    const bool fitsDown = box.y > top - 1 && box.Bottom() < panel.y - bottom + 1;
    return (fitsAcross || window.scrollsAcross) && (fitsDown || window.scrollsDown);
}

static std::optional<std::string> FindCut(const TextElement& label, const ScrollWindow& window) {
    const Rect visible = label.PanelBox().Intersect(window.visible);
    const bool isVisible = visible.width > 1 && visible.height > 1;
    if (isVisible && !IsInSafeArea(label, window))
        return "'" + label.Text() + "' is partly outside the screen";
    const bool canBeScrolledIntoView = window.scrollsAcross || window.scrollsDown;
    if (!isVisible && !canBeScrolledIntoView) return std::nullopt;
    const Vector2 text = label.TextSize();
    // A text that needs another line always looks wrong. One that's a bit too wide hardly does, so it may use
    // the box's padding, and half a letter more.
    const float halfALetter = label.Resolved().text.fontSize / 2;
    if (text.y > label.ContentBox().height + 1) return "'" + label.Text() + "' is longer than its box";
    if (text.x > label.Box().width + halfALetter) return "'" + label.Text() + "' is wider than its box";
    return std::nullopt;
}

static std::optional<std::string> FindCutText(const Ref<Element>& element, ScrollWindow window) {
    if (!element->IsDisplayed() || element->Resolved().opacity < 0.01f) return std::nullopt;
    if (const auto* list = dynamic_cast<ScrollView*>(element.Get())) {
        if (list->IsHorizontal())
            window.scrollsAcross = true;
        else
            window.scrollsDown = true;
    }
    if (const auto* label = dynamic_cast<TextElement*>(element.Get()); label && !label->Text().empty())
        if (auto cut = FindCut(*label, window)) return cut;
    if (element->Resolved().flex.Clips()) window.visible = window.visible.Intersect(element->PanelBox());
    for (auto& child : element->Children())
        if (auto cut = FindCutText(child, window)) return cut;
    return std::nullopt;
}

std::optional<std::string> Shown::FindCutText() {
    for (auto& panel : Panels::InOrder())
        if (auto cut = ::FindCutText(panel->Root(), {.visible = {0, 0, panel->Size().x, panel->Size().y}}))
            return cut;
    return std::nullopt;
}

bool Shown::IsInList() const {
    Ref<Element> parent = element;
    while (parent && !dynamic_cast<ScrollView*>(parent.Get())) parent = parent->Parent();
    return bool(parent);
}

std::string Shown::Describe() const {
    std::string line = name;
    if (!key.empty()) line += " (" + key + ")";
    for (const std::string& kind : classes) line += " ." + kind;
    if (!text.empty()) line += " \"" + text + "\"";
    return line.empty() ? "-" : line;
}
