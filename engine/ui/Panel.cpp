#include "engine/ui/Panel.h"

#include "engine/device/Screen.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Display.h"
#include "engine/input/Input.h"
#include "engine/ui/Panels.h"
#include "engine/ui/Pointers.h"
#include "engine/ui/Properties.h"
#include "engine/ui/Transitions.h"

#include <algorithm>
#include <ranges>

DATA_ASSET(PanelSettings)

Panel::Panel(Asset<PanelSettings> settings, int order, Ref<Object> object)
    : settings(std::move(settings)), order(order), object(std::move(object)) {}

void Panel::Initialize() {
    root = Make<Element>();
    root->SetTakesHits(false);
    ApplySettings();
    root->SetPanel(this);
    Panels::Insert(*this);
}

void Panel::Ended() {
    Panels::Remove(*this);
    root->SetPanel(nullptr);
}

void Panel::SetOrder(int newOrder) {
    order = newOrder;
    Panels::Insert(*this);
}

Ref<Element> Panel::Focused() const {
    Ref<Element> focused = Pointers::Focused();
    return focused && focused->panel == this ? focused : nullptr;
}

Ref<Element> Panel::Holder(int pointer) const {
    Ref<Element> holder = Pointers::HolderOf(pointer);
    return holder && holder->panel == this ? holder : nullptr;
}

Vector2 Panel::PixelSize() const {
    return settings && settings->target ? settings->target->Size() : Display::Size();
}

Sides<float> Panel::SafeAreaInsets() const {
    if (IsInWorld()) return {};
    const auto [left, top, right, bottom] =
        settings && settings->target ? settings->safeAreaInsets : Screen::SafeAreaInsets();
    return {left / pixelsPerPoint, top / pixelsPerPoint, right / pixelsPerPoint, bottom / pixelsPerPoint};
}

Vector2 Panel::ToScreen(Vector2 position) const {
    if (IsInWorld()) {
        const Vector2 units = (position - size / 2) / settings->pointsPerUnit;
        const Vector2 pointInObject{units.x, -units.y}; // y points up in the world
        auto camera = Camera::Main();
        return camera ? camera->WorldToScreen(object->ToWorld()(pointInObject)) : Vector2();
    }
    Vector2 pixels = position * pixelsPerPoint;
    return {pixels.x, PixelSize().y - pixels.y};
}

Vector2 Panel::FromScreen(Vector2 screenPosition) const {
    if (IsInWorld()) {
        auto camera = Camera::Main();
        return camera ? FromWorld(camera->ScreenToWorld(screenPosition).Flat()) : Vector2();
    }
    return Vector2{screenPosition.x, PixelSize().y - screenPosition.y} / pixelsPerPoint;
}

float Panel::InSlips(Vector2 movement) const { return movement.Length() * pixelsPerPoint / Input::MaxSlip(); }

Vector2 Panel::FromWorld(Vector2 worldPoint) const {
    const Vector2 pointInObject = object->ToLocal(worldPoint);
    const Vector2 units{pointInObject.x, -pointInObject.y}; // y points down in a panel
    return units * settings->pointsPerUnit + size / 2;
}

Ref<Element> Panel::ElementAt(Vector2 position) const { return Hit(*root, position); }

// Whether the point would be in the element if its style didn't change its size.
static bool ContainsAtFullSize(const Element& element, const Affine& transform, Vector2 pointInParent) {
    const Vector2 middle = element.Box().Size() / 2;
    const Vector2 fromMiddle = pointInParent - transform(middle);
    return element.Contains(middle + fromMiddle);
}

// The topmost element that takes hits at this point: this one or something in it.
Element* Panel::Hit(Element& element, Vector2 pointInParent) const {
    const ElementStyle& style = element.ShownStyle();
    const Affine transform = element.Transform();
    const bool isShrunkToNothing = transform.Determinant() == 0;
    if (style.flex.IsHidden() || isShrunkToNothing) return nullptr;

    const Vector2 point = transform.Inverse()(pointInParent);
    bool isInside = element.Contains(point);
    // Buttons shrink while they're pressed. A finger at the original edge still touches them.
    const bool isPressed = element.states & Element::Active;
    if (isPressed && !isInside) isInside = ContainsAtFullSize(element, transform, pointInParent);

    if (!isInside && style.flex.Clips()) return nullptr;
    for (auto& child : element.children | std::views::reverse)
        if (Element* hit = Hit(*child, point)) return hit;
    return isInside && element.takesHits ? &element : nullptr;
}

// --- Styles and layout ---

void Panel::ApplyTheme() {
    static const auto emptySheet = std::make_shared<StyleSheet>("", "");
    auto newTheme = settings && settings->theme ? settings->theme.Shared() : emptySheet;
    if (theme == newTheme) return;
    theme = std::move(newTheme);
    root->EachInTree([](Element& element) {
        element.rules = nullptr;
        element.Invalidate(Element::Rules);
    });
}

void Panel::ApplySettings() {
    ApplyTheme();
    if (IsInWorld()) {
        size = settings->referenceSize;
        const Vector2 top = ToScreen({0, 0}), onePointBelow = ToScreen({0, 1});
        pixelsPerPoint = std::abs(onePointBelow.y - top.y);
        return;
    }
    const Vector2 pixels = PixelSize();
    pixelsPerPoint = 1;
    if (settings) {
        // If `match` is 0, the width in points stays the same on all screens; if it's 1, the height does.
        const Vector2 factors = pixels / settings->referenceSize;
        pixelsPerPoint = std::pow(factors.x, 1 - settings->match) * std::pow(factors.y, settings->match);
    }
    size = pixels / pixelsPerPoint;
}

void Panel::Update() {
    // Handlers of layout events may change the page again. This limit stops those that do so every time.
    constexpr int maxRounds = 8;
    Use use(this); // a handler may close the page
    ApplySettings();
    AdvanceTransitions();
    for (int round = 0; round < maxRounds && IsAlive(); ++round) {
        const bool hadChanges = LayOut();
        if (!hadChanges) break; // no events were sent either, so no handler has changed anything
        RequestRedraw();
    }
}

void Panel::AdvanceTransitions() {
    if (inTransition.empty()) return;
    RequestRedraw();
    struct EndedTransition {
        Ref<Element> element;
        Property property;
    };
    std::vector<EndedTransition> ended;
    for (const Ref<Element>& element : inTransition) {
        if (!element || !element->transitions) continue;
        for (Property property : AdvanceTransitionsOf(*element)) ended.push_back({element, property});
    }
    std::erase_if(inTransition,
                  [](const Ref<Element>& element) { return !element || !element->transitions; });

    // Events come last: their handlers may call Update(), which changes `inTransition`.
    for (auto& [element, property] : ended) {
        if (!element) continue; // a handler has removed it
        TransitionEnd event;
        event.property = property;
        element->Send(event);
    }
}

// These properties change how an element looks, but not where it is.
static const PropertySet PaintProperties =
    PropertiesNamed({"opacity", "color", "background-color", "border-color", "tint"});

// Returns the properties that have reached their new value.
std::vector<Property> Panel::AdvanceTransitionsOf(Element& element) {
    const TextLook textBefore = element.ShownStyle().text;
    auto& transitions = *element.transitions;
    if (!element.IsDisplayed()) transitions.runs.clear(); // hidden elements skip to the end, without an event
    // Runs that end now still move the element one last time, so they're checked before Advance drops them.
    const auto mayMoveElement = [](const auto& run) { return !PaintProperties[size_t(run.property)]; };
    if (std::ranges::any_of(transitions.runs, mayMoveElement)) element.Moved();
    std::vector<Property> ended = transitions.Advance(*element.style, Clock::UnscaledTime());
    if (transitions.runs.empty()) element.transitions.reset();

    element.ApplyShownStyle();
    const bool hasTextChanged = element.ShownStyle().text != textBefore;
    if (hasTextChanged) // the children inherit it
        for (auto& child : element.children) child->Invalidate(Element::Values);
    return ended;
}

// One pass of styles, layout and their events. Returns false if there was nothing to update.
bool Panel::LayOut() {
    ++Panels::passCount;
    const bool needsStyles = root->IsStyleOutdated() || !root->childrenToUpdate.empty();
    if (needsStyles) {
        const Inherited fromNoParent{.text = InitialStyle().text};
        Restyle(*root, fromNoParent);
    }
    std::vector<FlexNode*> changedBoxes;
    Layout(root->node, size.x, size.y, changedBoxes);
    const std::vector<Ref<Element>> withNewContent = std::exchange(elementsWithNewContent, {});
    NotifyElements(changedBoxes, withNewContent);
    return needsStyles || !changedBoxes.empty() || !withNewContent.empty();
}

// Calls LaidOut for all of these elements, and raises GeometryChanged for those with a new box.
void Panel::NotifyElements(const std::vector<FlexNode*>& changedBoxes,
                           const std::vector<Ref<Element>>& withNewContent) {
    std::vector<Ref<Element>> withNewBox; // references, since handlers may remove some of these elements
    for (FlexNode* node : changedBoxes) withNewBox.emplace_back(static_cast<Element*>(node->owner));
    const auto isStillHere = [this](const Ref<Element>& element) {
        return element && element->panel == this;
    };

    // New content comes first, so that handlers of GeometryChanged can already ask for a new text's size.
    for (const auto& element : withNewContent)
        if (isStillHere(element)) element->LaidOut();
    for (const auto& element : withNewBox) {
        if (isStillHere(element)) element->LaidOut();
        if (isStillHere(element)) element->RaiseGeometryChanged();
    }
}

// Updates the styles of the element and of everything in it that needs it.
void Panel::Restyle(Element& element, const Inherited& inherited) {
    // What's outdated is reset first, since any changes from here on need another pass.
    const uint8_t outdatedParts = std::exchange(element.outdatedParts, 0);
    const std::vector<Element*> childrenToUpdate = std::exchange(element.childrenToUpdate, {});
    element.isListedForUpdate = false; // the parent has emptied its own list, too

    const TextLook textBefore = element.ShownStyle().text;
    if (outdatedParts & Element::Rules) element.rules = nullptr; // UpdateStyleOf matches them again
    if (outdatedParts || inherited.hasTextChanged) UpdateStyleOf(element, inherited);

    const ElementStyle& shown = element.ShownStyle();
    const Inherited forChildren{.text = shown.text,
                                .hasTextChanged = shown.text != textBefore,
                                .isDisplayed = inherited.isDisplayed && !shown.flex.IsHidden()};
    // All children inherit a new text style. But `isDisplayed` only matters for those whose style changes,
    // since it decides whether the change is animated.
    if (forChildren.hasTextChanged)
        for (auto& child : element.children) Restyle(*child, forChildren);
    else
        for (Element* child : childrenToUpdate) Restyle(*child, forChildren);
}

void Panel::UpdateStyleOf(Element& element, const Inherited& inherited) {
    if (!element.rules) element.rules = &theme->Match(element);
    auto wanted = element.WantedStyle(inherited.text);
    const bool isDisplayed = inherited.isDisplayed && !wanted->flex.IsHidden();
    element.ChangeStyle(std::move(wanted), isDisplayed);
}

// --- Drawing ---

void Panel::Draw(Painter& painter, const Target& into) {
    // An element that has moved snaps to whole pixels two frames later, so that frame has to be drawn, too.
    const bool isAtRest = Clock::FrameNumber() > changedInFrame + 2;
    if (isAtRest && painter.TryReuse(lastPage, into)) return;
    painter.Begin(into, pixelsPerPoint);
    ++drawCount;
    Draw(painter, *root, Edges::WholePixels);
    lastPage = painter.End();
}

void Panel::DrawInWorld(Painter& painter) {
    painter.PushTransform(Affine::Scale(Vector2{1, 1} / settings->pointsPerUnit) * Affine::Move(-size / 2));
    ++drawCount;
    Draw(painter, *root, Edges::Exact);
    painter.PopTransform();
}

static Corners InPoints(const CornerStyle& radii, Vector2 size) {
    float side = std::min(size.x, size.y);
    return {radii.topLeft.Of(side), radii.topRight.Of(side), radii.bottomRight.Of(side),
            radii.bottomLeft.Of(side)};
}

void Panel::Draw(Painter& painter, Element& element, Edges edges) {
    const ElementStyle& style = element.ShownStyle();
    if (style.flex.IsHidden() || style.opacity <= 0) return;
    // While an element moves, neither its own edges nor its children's snap to whole pixels, or it would
    // judder. One frame without movement isn't rest yet: an element that moves every other frame would snap
    // in between.
    const bool isMoving = element.movedInFrame + 1 >= Clock::FrameNumber();
    if (isMoving) edges = Edges::Exact;
    painter.PushTransform(element.Transform());
    if (style.opacity < 1) painter.PushOpacity(style.opacity);

    UpdatePicture(painter, element);
    Box box{.rect = {0, 0, element.Box().width, element.Box().height},
            .radii = InPoints(style.radii, element.Box().Size()),
            .color = style.backgroundColor,
            .picture = element.picture ? &element.picture : nullptr,
            .fit = style.backgroundSize,
            .tint = style.tint,
            .border = style.flex.border,
            .borderColor = style.borderColor};
    if (edges == Edges::WholePixels) painter.Snap(box);
    const bool hasBorder = box.border != Sides<float>();
    if (box.color.a > 0 || box.picture || hasBorder) painter.Draw(box);
    element.Draw(painter);

    if (style.flex.Clips()) painter.PushClip(box.rect, box.radii, box.border);
    for (auto& child : element.children) Draw(painter, *child, edges);
    if (style.flex.Clips()) painter.PopClip();
    if (style.opacity < 1) painter.PopOpacity();
    painter.PopTransform();
}

// The previous picture stays until the new one has loaded, unless the element has been out of view.
void Panel::UpdatePicture(const Painter& painter, Element& element) {
    const Sprite& wanted = element.ShownStyle().backgroundImage;
    const bool wasDrawnLastTime = element.lastDrawCount == drawCount - 1;
    element.lastDrawCount = drawCount;
    const bool isInView = painter.IsSeen({0, 0, element.Box().width, element.Box().height});
    if (!wasDrawnLastTime || !isInView) element.picture = {};
    element.picture.ChangeWhenLoaded(wanted);
    const bool isLoading = element.picture != wanted;
    if (isLoading) RequestRedraw(); // until the picture is there
}
