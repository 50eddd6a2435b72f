#include "engine/ui/Panel.h"

#include "engine/device/Screen.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Display.h"
#include "engine/input/Input.h"
#include "engine/ui/Panels.h"
#include "engine/ui/Pointers.h"
#include "engine/ui/Properties.h"
#include "engine/ui/Transitions.h"

DATA_ASSET(PanelSettings)

Panel::Panel(Asset<PanelSettings> s, int o, Ref<Object> at)
    : settings(std::move(s)), order(o), object(std::move(at)) {}

void Panel::Initialize() {
    root = Make<Element>();
    root->SetTakesHits(false);
    FollowSettings();
    root->Join(this);
    Panels::Place(*this);
}

void Panel::Ended() {
    Panels::Remove(*this);
    root->Join(nullptr);
}

void Panel::SetOrder(int newOrder) {
    order = newOrder;
    Panels::Place(*this);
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
        auto camera = Camera::Main();
        return camera ? camera->WorldToScreen(object->ToWorld()({units.x, -units.y})) : Vector2();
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

float Panel::InSlips(Vector2 way) const { return way.Length() * pixelsPerPoint / Input::LongestSlip(); }

Vector2 Panel::FromWorld(Vector2 worldPoint) const {
    const Vector2 units = object->ToLocal(worldPoint);
    return Vector2{units.x, -units.y} * settings->pointsPerUnit + size / 2;
}

Ref<Element> Panel::ElementAt(Vector2 position) const { return Hit(*root, position); }

Element* Panel::Hit(Element& element, Vector2 outside) const {
    const ElementStyle& style = element.Shown();
    const Affine transform = element.Transform();
    if (style.flex.IsHidden() || transform.Determinant() == 0) return nullptr; // hidden, or shrunk to nothing
    Vector2 point = transform.Inverse()(outside);
    // An element that shrinks while pressed still counts as touched at its original edge.
    const Vector2 middle = element.Box().Size() / 2, unshrunk = outside - transform(middle) + middle;
    const bool isPressed = element.states & Element::Active;
    const bool isInside = element.Contains(point) || (isPressed && element.Contains(unshrunk));
    if (!isInside && style.flex.Clips()) return nullptr;
    for (size_t i = element.children.size(); i-- > 0;)
        if (Element* hit = Hit(*element.children[i], point)) return hit;
    return isInside && element.takesHits ? &element : nullptr;
}

// --- Styles and layout ---

void Panel::FollowSettings() {
    static const auto plain = std::make_shared<StyleSheet>("", "");
    auto wanted = settings && settings->theme ? settings->theme.Shared() : plain;
    if (theme != wanted) {
        theme = std::move(wanted);
        root->EachBelow([](Element& element) {
            element.rules = nullptr;
            element.Require(Element::Rules);
        });
    }
    if (IsInWorld()) {
        size = settings->referenceSize;
        pixelsPerPoint = std::abs(ToScreen({0, 1}).y - ToScreen({}).y);
        return;
    }
    Vector2 pixels = PixelSize();
    pixelsPerPoint = 1;
    if (settings) {
        Vector2 factors = pixels / settings->referenceSize;
        pixelsPerPoint = std::pow(factors.x, 1 - settings->match) * std::pow(factors.y, settings->match);
    }
    size = pixels / pixelsPerPoint;
}

void Panel::Update() {
    Use use(this); // a handler may close the page
    FollowSettings();
    AdvanceTransitions();
    for (int round = 0; round < 8 && IsAlive() && LayOut(); ++round) Changed();
}

// The properties that change how an element looks, but not where it is.
static const PropertySet Paint =
    PropertiesNamed({"opacity", "color", "background-color", "border-color", "tint"});

void Panel::AdvanceTransitions() {
    struct Arrival {
        Ref<Element> element;
        Property property;
    };
    std::vector<Arrival> arrivals;
    if (!moving.empty()) Changed();
    std::erase_if(moving, [&](const Ref<Element>& ref) {
        if (!ref || !ref->transitions) return true;
        Element& element = *ref;
        const TextLook before = element.Shown().text;
        auto& transitions = *element.transitions;
        if (!element.IsDisplayed()) transitions.runs.clear(); // hidden elements skip to the end
        if (std::ranges::any_of(transitions.runs, [](auto& run) { return !Paint[size_t(run.property)]; }))
            element.Moved();
        for (Property property : transitions.Show(*element.style, Clock::UnscaledTime()))
            arrivals.push_back({ref, property});
        bool isDone = transitions.runs.empty();
        if (isDone) element.transitions.reset();
        element.FollowStyle();
        if (element.Shown().text != before)
            for (auto& child : element.children) child->Require(Element::Values);
        return isDone;
    });
    for (auto& [element, property] : arrivals) {
        if (!element) continue;
        TransitionEnd event;
        event.property = property;
        element->Send(event);
    }
}

// One pass of styles, layout and their events. Returns whether the events may have changed anything.
bool Panel::LayOut() {
    Panels::passCount++;
    const bool restyles = root->needs || !root->waiting.empty();
    if (restyles) Restyle(*root, InitialStyle().text, true);
    std::vector<FlexNode*> changed;
    Layout(root->node, size.x, size.y, changed);

    // Handlers may remove the changed elements.
    std::vector<Ref<Element>> moved, refreshed = std::exchange(contentChanged, {});
    for (FlexNode* node : changed) moved.emplace_back(static_cast<Element*>(node->owner));
    auto isHere = [this](const Ref<Element>& element) { return element && element->panel == this; };
    for (auto& element : refreshed)
        if (isHere(element)) element->LaidOut();
    for (auto& element : moved) {
        if (isHere(element)) element->LaidOut();
        if (!isHere(element) || element->handlers.empty()) continue;
        GeometryChanged event;
        event.target = element;
        event.box = element->Box();
        element->Raise(Element::EventKind<GeometryChanged>(), Phase::Target, event);
    }
    return restyles || !changed.empty() || !refreshed.empty();
}

void Panel::Restyle(Element& element, const TextLook& inherited, bool displayed, bool inheritsAnew) {
    const uint8_t needs = std::exchange(element.needs, 0);
    element.isWaiting = false;
    const std::vector<Element*> waiting = std::exchange(element.waiting, {});
    bool changesText = false;
    if (inheritsAnew || needs & (Element::Rules | Element::Values)) {
        const TextLook before = element.Shown().text;
        if (needs & Element::Rules || !element.rules) element.rules = &theme->Match(element);
        auto wanted = element.Wanted(inherited);
        displayed = displayed && !wanted->flex.IsHidden();
        element.Become(std::move(wanted), displayed);
        changesText = element.Shown().text != before;
    } else {
        displayed = displayed && !element.Shown().flex.IsHidden();
    }
    auto restyle = [&](Element& child) { Restyle(child, element.Shown().text, displayed, changesText); };
    if (changesText)
        for (auto& child : element.children) restyle(*child);
    else
        for (Element* child : waiting) restyle(*child);
}

// --- Drawing ---

void Panel::Draw(Painter& painter, const Target& into) {
    // Elements that have moved snap to whole pixels two frames later.
    if (Clock::FrameNumber() > changedInFrame + 2 && painter.Remains(look, into)) return;
    painter.Begin(into, pixelsPerPoint);
    ++drawing;
    Draw(painter, *root, false);
    look = painter.End();
}

void Panel::DrawInWorld(Painter& painter) {
    painter.PushTransform(Affine::Scale(Vector2{1, 1} / settings->pointsPerUnit) * Affine::Move(-size / 2));
    ++drawing;
    Draw(painter, *root, true);
    painter.PopTransform();
}

static Corners InPoints(const CornerStyle& radii, Vector2 size) {
    float side = std::min(size.x, size.y);
    return {radii.topLeft.Of(side), radii.topRight.Of(side), radii.bottomRight.Of(side),
            radii.bottomLeft.Of(side)};
}

void Panel::Draw(Painter& painter, Element& element, bool moves) {
    const ElementStyle& style = element.Shown();
    if (style.flex.IsHidden() || style.opacity <= 0) return;
    moves = moves || element.movedInFrame + 1 >= Clock::FrameNumber();
    painter.PushTransform(element.Transform());
    if (style.opacity < 1) painter.PushOpacity(style.opacity);

    const Rect area{0, 0, element.Box().width, element.Box().height};
    const bool wasOnShow = std::exchange(element.drawing, drawing) == drawing - 1;
    if (!wasOnShow || !painter.IsSeen(area)) element.picture = {}; // no old picture after being out of view
    element.picture.ChangeTo(style.backgroundImage);
    if (element.picture != style.backgroundImage) Changed();

    Box box{.rect = area,
            .radii = InPoints(style.radii, element.Box().Size()),
            .color = style.backgroundColor,
            .picture = element.picture ? &element.picture : nullptr,
            .fit = style.backgroundSize,
            .tint = style.tint,
            .border = style.flex.border,
            .borderColor = style.borderColor};
    if (!moves) painter.Snap(box);
    if (box.color.a > 0 || box.picture || box.border != Sides<float>()) painter.Draw(box);
    element.Draw(painter);

    if (style.flex.Clips()) painter.PushClip(box.rect, box.radii, box.border);
    for (auto& child : element.children) Draw(painter, *child, moves);
    if (style.flex.Clips()) painter.PopClip();
    if (style.opacity < 1) painter.PopOpacity();
    painter.PopTransform();
}
