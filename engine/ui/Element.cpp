#include "engine/ui/Element.h"

#include "engine/base/Clock.h"
#include "engine/base/Fields.h"
#include "engine/base/Task.h"
#include "engine/base/Text.h"
#include "engine/ui/InlineStyle.h"
#include "engine/ui/LayoutTemplate.h"
#include "engine/ui/Panels.h"
#include "engine/ui/Pointers.h"
#include "engine/ui/Properties.h"
#include "engine/ui/StyleRule.h"
#include "engine/ui/Transitions.h"

#include <fmt/core.h>

#include <ranges>
#include <typeindex>
#include <typeinfo>

Element::Element() : Element(nullptr) {}
Element::Element(FlexNode::Measure measure) : node(this, measure), ownName(Intern("")) {}
Element::~Element() = default;

void Element::Ended() {
    SetPanel(nullptr);
    Clear();
    handlerLists.clear();
}

// --- The tree ---

void Element::Insert(size_t index, Held<Element> child) {
    Element& added = *child;
    if (IsInside(&added)) throw std::logic_error("An element can't be put into itself");
    if (added.parent) {
        // Detaching an earlier sibling moves the others up by one.
        const bool isEarlierSibling = added.parent == this && added.SiblingIndex() < index;
        if (isEarlierSibling) --index;
        added.Detach();
    }
    index = std::min(index, children.size());
    FlexNode* const nextNode = index < children.size() ? &children[index]->node : nullptr;
    node.Insert(added.node, nextNode);
    children.insert(children.begin() + long(index), std::move(child));
    added.parent = this;
    if (panel) panel->RequestRedraw();
    added.UpdateEnabledInTree();
    added.SetPanel(panel);
    // In the new place, other rules may apply to the element, even if it was already in the panel.
    if (panel) added.EachInTree([](Element& element) { element.Invalidate(Rules); });
}

// Removes the element from its parent, but not from the panel yet. The caller must hold the element, since
// the parent may be its last holder.
void Element::Detach() {
    if (panel) panel->RequestRedraw();
    node.Remove();
    if (isListedForUpdate) std::erase(parent->childrenToUpdate, this);
    isListedForUpdate = false;
    parent->children.erase(parent->children.begin() + long(SiblingIndex()));
    parent = nullptr;
}

void Element::RemoveFromParent() {
    if (!parent) return;
    Held<Element> self(this);
    Detach();
    UpdateEnabledInTree();
    SetPanel(nullptr);
}

void Element::Clear() {
    Use use(this); // if a child loses focus, a handler may close the page
    while (!children.empty()) children.back()->RemoveFromParent();
}

void Element::BringToFront() {
    if (parent) parent->Add(Held<Element>(this));
}
void Element::SendToBack() {
    if (parent) parent->Insert(0, Held<Element>(this));
}

Ref<Element> Element::Parent() const { return parent; }

std::vector<Ref<Element>> Element::Children() const { return {children.begin(), children.end()}; }

Ref<Element> Element::Child(size_t index) const {
    return index < children.size() ? Ref<Element>(children[index]) : nullptr;
}

size_t Element::SiblingIndex() const {
    if (!parent) return 0;
    size_t index = parent->children.size() - 1; // from the end, since Clear removes the last child first
    while (parent->children[index] != this) --index;
    return index;
}

bool Element::IsInside(const Ref<Element>& ancestor) const {
    for (const Element* element = this; element; element = element->parent)
        if (element == ancestor.Get()) return true;
    return false;
}

Ref<Panel> Element::GetPanel() const { return panel; }
Ref<Element> Element::PanelRoot() const { return panel ? panel->Root() : nullptr; }

void Element::SetPanel(Panel* newPanel) {
    if (panel == newPanel) return;
    EachInTree([newPanel](Element& element) {
        element.panel = newPanel;
        element.rules = nullptr; // the new panel may have another theme
        // The first style in the new panel is shown at once, not in a transition from the old one.
        element.hasStyle = false;
        element.transitions.reset();
        element.outdatedParts |= Rules | Values;
        element.PanelChanged();
    });
    if (!newPanel) Pointers::ReleaseLost(); // a removed element may have held a finger or the focus
}

// Returns whether `visit` has stopped the search. Searching changes nothing, so this is const. But callers
// may change the elements that they find, including this one, so `visit` gets them without const.
bool Element::Search(std::string_view ofName, std::string_view ofClass, const Visitor& visit) const {
    const bool matchesName = ofName.empty() || *ownName == ofName;
    const bool matchesClass = ofClass.empty() || HasClass(ofClass);
    if (matchesName && matchesClass && visit(const_cast<Element&>(*this))) return true;
    for (auto& child : children)
        if (child->Search(ofName, ofClass, visit)) return true;
    return false;
}

// The last element that Q didn't find. That's no error yet, since callers often just want to know whether it
// exists. But if they use the null Ref, the error names it.
static struct {
    Symbol layoutFile = nullptr;
    int layoutLine = 0;
    std::string name;
} lastNotFound;

static std::string DescribeLastNotFound() {
    const auto& [file, line, name] = lastNotFound;
    return file ? fmt::format("; {}:{} has no '{}'", *file, line, name) : "";
}

void Element::RecordNotFound(std::string_view wanted) const {
    const Element* source = this;
    while (source->parent && !source->layoutFile) source = source->parent;
    // A panel's root doesn't come from a layout, but the page in it does.
    if (!source->layoutFile && !source->children.empty()) source = source->children[0].Get();
    lastNotFound = {source->layoutFile, source->layoutLine, std::string(wanted)};
    // Q now returns a null Ref. Using that throws an error, and this hint is the end of its message.
    hintForMissing = &DescribeLastNotFound;
}

// --- Identity ---

void Element::SetName(std::string_view newName) {
    const Symbol previousName = ownName;
    ownName = Intern(newName);
    if (ownName == previousName) return;
    FeatureChanged(previousName);
    FeatureChanged(ownName);
}

void Element::AddClass(std::string_view className) {
    Symbol added = Intern(className);
    if (std::find(classes.begin(), classes.end(), added) != classes.end()) return;
    classes.push_back(added);
    FeatureChanged(added);
}

void Element::RemoveClass(std::string_view className) {
    Symbol removed = Intern(className);
    if (std::erase(classes, removed)) FeatureChanged(removed);
}

bool Element::HasClass(std::string_view className) const {
    return std::any_of(classes.begin(), classes.end(), [&](Symbol own) { return *own == className; });
}

std::vector<std::string> Element::Classes() const {
    std::vector<std::string> all;
    for (Symbol own : classes) all.push_back(*own);
    return all;
}

// The class name without its namespaces.
static Symbol ShortClassName(const std::type_info& type) {
    static std::unordered_map<std::type_index, Symbol> cachedNames;
    Symbol& name = cachedNames[type];
    if (!name) {
        const std::string fullName = TypeName(type);
        name = Intern(fullName.substr(fullName.rfind(':') + 1));
    }
    return name;
}

Symbol Element::Kind() const {
    if (!kind) kind = ShortClassName(typeid(*this));
    return kind;
}

void Element::SetState(State state, bool on) {
    const bool isOn = states & state;
    if (isOn == on) return;
    states ^= state;
    const int bit = std::countr_zero(unsigned(state));
    FeatureChanged(StateSymbol(size_t(bit)));
}

void Element::FeatureChanged(Symbol feature) {
    if (panel && panel->theme) panel->theme->FeatureChanged(*this, feature);
}

void Element::SetEnabled(bool on) {
    isEnabled = on;
    UpdateEnabledInTree();
    Pointers::ReleaseLost();
}

// Call this when `isEnabled`, the parent, or the parent's own state has changed.
void Element::UpdateEnabledInTree() {
    const bool wasEnabled = IsEnabledInTree();
    const bool isEnabledNow = isEnabled && (!parent || parent->IsEnabledInTree());
    if (isEnabledNow == wasEnabled) return;
    SetState(Disabled, !isEnabledNow);
    for (auto& child : children) child->UpdateEnabledInTree();
}

void Element::SetTakesHitsInTree(bool on) {
    EachInTree([on](Element& element) { element.takesHits = on; });
}

// --- Appearance ---

// The next pass starts at the root and follows `childrenToUpdate`. So the element and those around it are
// added to their parents' lists, up to the first one that's already there.
void Element::Invalidate(StylePart part) {
    outdatedParts |= part;
    for (Element* element = this; element->parent && !element->isListedForUpdate; element = element->parent) {
        element->isListedForUpdate = true;
        element->parent->childrenToUpdate.push_back(element);
    }
}

void Element::ContentChanged() {
    node.MarkDirty();
    if (panel) panel->elementsWithNewContent.emplace_back(this);
}

InlineStyle Element::Style() { return InlineStyle(this); }

void Element::SetDisplayed(bool on) { Style().display = on ? DisplayStyle::Flex : DisplayStyle::None; }

void Element::SetOffset(Vector3 points) {
    offset = points;
    Moved();
}

void Element::SetRotation(float degrees) {
    rotation = degrees;
    Moved();
}

PartialStyle& Element::Inlined() {
    if (!inlined) inlined = std::make_unique<PartialStyle>();
    return *inlined;
}

void Element::InlineChanged(Property property) {
    Invalidate(Values);
    if (property == Property::translate || property == Property::scale || property == Property::rotate)
        Moved();
}

void Element::Moved() {
    movedInFrame = Clock::FrameNumber();
    if (panel) panel->RequestRedraw();
}

const ElementStyle& Element::ShownStyle() const {
    if (transitions) return transitions->shown;
    return style ? *style : InitialStyle();
}

// The style that sheets and code now ask for, to be shown after the next pass.
std::shared_ptr<const ElementStyle> Element::WantedStyle(const TextLook& inherited) const {
    const bool areRulesCurrent = rules && !(outdatedParts & Rules);
    const RuleList& currentRules = areRulesCurrent ? *rules : panel->theme->Match(*this);
    auto sheetStyle = currentRules.Style(inherited);
    if (!inlined || inlined->properties.none()) return sheetStyle;
    auto ownStyle = std::make_shared<ElementStyle>(*sheetStyle);
    inlined->ApplyTo(*ownStyle);
    return ownStyle;
}

void Element::ChangeStyle(std::shared_ptr<const ElementStyle> wanted, bool isDisplayed) {
    if (hasStyle && wanted == style) return;
    const bool wantsTransition = !wanted->transitionDuration.empty() || !wanted->transitionDelay.empty();
    const bool isInTransition = transitions != nullptr;
    const bool canAnimate = hasStyle && isDisplayed; // if it's new here or hidden, it changes at once
    if (canAnimate && (wantsTransition || isInTransition))
        UpdateTransitions(*wanted);
    else
        transitions.reset();
    style = std::move(wanted);
    hasStyle = true;
    ApplyShownStyle();
}

// New transitions start from what's currently shown, so call this before `style` changes.
void Element::UpdateTransitions(const ElementStyle& wanted) {
    const bool wereRunning = transitions != nullptr;
    if (!wereRunning) transitions = std::make_unique<Transitions>(Transitions{.runs = {}, .shown = *style});
    transitions->UpdateRuns(*this, wanted);
    transitions->Advance(wanted, Clock::UnscaledTime());
    if (transitions->runs.empty())
        transitions.reset();
    else if (!wereRunning)
        panel->inTransition.emplace_back(this);
}

void Element::ApplyShownStyle() {
    if (node.SetStyle(ShownStyle().flex)) ContentChanged(); // its text may move even if the box doesn't
    Restyled();
}

TextLook Element::WantedText() const {
    TextLook inherited = parent ? parent->WantedText() : InitialStyle().text;
    return panel ? WantedStyle(inherited)->text : ShownStyle().text;
}

ElementStyle Element::Resolved() const {
    ElementStyle resolved = ShownStyle();
    if (!IsStyleOutdated()) return resolved;
    if (inlined) CopyInlineChanges(resolved);
    // Code may ask for the display and the background right after changing a class. Everything else that
    // style sheets change waits for the next pass.
    if (panel) {
        const TextLook& inherited = resolved.text; // only affects text properties, which aren't copied here
        auto wanted = WantedStyle(inherited);
        resolved.flex.display = wanted->flex.display;
        resolved.backgroundColor = wanted->backgroundColor;
        resolved.backgroundImage = wanted->backgroundImage;
    }
    return resolved;
}

// Copies the values that code has set since the last pass. The others may be in the middle of a transition.
void Element::CopyInlineChanges(ElementStyle& target) const {
    Each(inlined->properties, [&](Property property) {
        const PropertyKind& propertyKind = KindOf(property);
        const bool isInStyle = style && propertyKind.equal(*style, inlined->values);
        if (!isInStyle) propertyKind.copy(target, inlined->values);
    });
}

bool Element::IsDisplayed() const {
    for (const Element* element = this; element; element = element->parent) {
        // Resolving copies the style, so only do that if there's something new in it.
        const bool isHidden = element->IsStyleOutdated() ? element->Resolved().flex.IsHidden()
                                                         : element->ShownStyle().flex.IsHidden();
        if (isHidden) return false;
    }
    return panel != nullptr;
}

Task<> Element::TransitionsDone(double limitInMilliseconds) const {
    const int64_t passAtStart = Panels::PassCount();
    auto areDone = [this, passAtStart] {
        if (!panel) return true;
        const bool hadPass = Panels::PassCount() > passAtStart; // the pass starts the transitions
        return hadPass && !transitions;
    };
    co_await Wait{.milliseconds = limitInMilliseconds, .until = areDone};
}

// --- Events ---

HandlerId Element::AddHandler(const void* eventKind, Phase phase, Owner owner,
                              std::function<void(UiEvent&)> handler) {
    auto list = std::find_if(handlerLists.begin(), handlerLists.end(), [&](HandlerList& known) {
        return known.kind == eventKind && known.phase == phase;
    });
    if (list == handlerLists.end()) list = handlerLists.insert(list, HandlerList{eventKind, phase, {}});
    return list->handlers.Add(std::move(owner), [handler = std::move(handler)](UiEvent& event) {
        if (!event.IsStopped()) handler(event);
    });
}

void Element::Off(HandlerId id) {
    for (HandlerList& list : handlerLists) list.handlers.Remove(id);
}

void Element::Raise(const void* eventKind, Phase phase, UiEvent& event) {
    for (const HandlerList& list : handlerLists) {
        if (list.kind != eventKind || list.phase != phase) continue;
        event.current = this;
        list.handlers.Raise(event);
        return; // no other list matches, and the handlers may have changed `handlerLists`
    }
}

// Raises GeometryChanged for this element alone, without sending the event down and up the tree.
void Element::RaiseGeometryChanged() {
    if (handlerLists.empty()) return;
    GeometryChanged event;
    event.target = this;
    event.box = Box();
    Raise(EventKind<GeometryChanged>(), Phase::Target, event);
}

// The target gets the event in all three phases, and the elements around it on the way down and up. If a
// handler stops the event, the remaining handlers ignore it: see AddHandler.
void Element::Send(const void* eventKind, UiEvent& event) {
    std::vector<Held<Element>> path; // handlers may change the tree
    for (Element* element = this; element; element = element->parent) path.emplace_back(element);
    event.target = this;
    for (auto& element : path | std::views::reverse) element->Raise(eventKind, Phase::Down, event);
    Raise(eventKind, Phase::Target, event);
    for (auto& element : path) element->Raise(eventKind, Phase::Up, event);
}

ScheduledStep Element::Schedule(Owner owner, std::function<void()> step, double afterMilliseconds) {
    return ScheduledStep::Add({.element = this,
                               .owner = std::move(owner),
                               .work = std::move(step),
                               .due = Clock::UnscaledTime() + afterMilliseconds / 1000});
}

ScheduledStep Element::ScheduleEvery(Owner owner, double milliseconds, std::function<void()> step,
                                     std::function<bool()> until) {
    return ScheduledStep::Add({.element = this,
                               .owner = std::move(owner),
                               .work = std::move(step),
                               .due = Clock::UnscaledTime(),
                               .interval = milliseconds / 1000,
                               .until = std::move(until)});
}

// --- Position ---

Affine Element::Transform() const {
    const ElementStyle& shown = ShownStyle();
    const Vector2 size = Box().Size();
    auto resolve = [size](const Translation& t) { return Vector2{t.x.Of(size.x), t.y.Of(size.y)}; };
    // Code may have moved and turned the element in addition to its style.
    const Vector2 position = Box().Position() + resolve(shown.translate) + offset.Flat();
    const float angle = shown.rotate + rotation;
    if (angle == 0 && shown.scale == Magnification()) return Affine::Move(position);
    const Vector2 origin = resolve(shown.transformOrigin); // it turns and scales around this point
    return Affine::Move(position + origin) * Affine::Turn(angle) *
           Affine::Scale({shown.scale.x, shown.scale.y}) * Affine::Move(-origin);
}

Affine Element::PanelTransform() const {
    return parent ? parent->PanelTransform() * Transform() : Transform();
}

Rect Element::PanelBox() const { return PanelTransform().Bounds({0, 0, Box().width, Box().height}); }

Rect Element::ContentBox() const {
    const Sides<float>& padding = node.Padding();
    const Sides<float>& border = node.Style().border;
    const float left = border.left + padding.left, top = border.top + padding.top;
    return {left, top, Box().width - left - padding.right - border.right,
            Box().height - top - padding.bottom - border.bottom};
}

void Element::Fields(Archive& archive) {
    Set(archive, "name", this, &Element::SetName);
    std::string classNames; // starts empty, since elements are only read from layouts, never written
    archive("class", classNames);
    for (auto word : Words(classNames)) AddClass(word);
    EACH_FIELD(archive, textKey, tapKey);
    Set(archive, "enabled", this, &Element::SetEnabled);
    Set(archive, "takesHits", this, &Element::SetTakesHits);
}

// --- Pointers and focus ---

void Element::CapturePointer(int pointer) {
    if (panel && IsEnabledInTree()) Pointers::Capture(pointer, this);
}
void Element::StealPointer(int pointer) {
    Use use(this); // a handler for the end of the press may close the page
    Pointers::EndPress(pointer);
    CapturePointer(pointer);
}
void Element::ReleasePointer(int pointer) {
    if (HoldsPointer(pointer)) Pointers::Capture(pointer, nullptr);
}
bool Element::HoldsPointer(int pointer) const { return Pointers::HolderOf(pointer) == this; }

void Element::Focus() {
    if (panel && isFocusable && IsEnabledInTree()) Pointers::SetFocus(this);
}
void Element::Blur() {
    if (HasFocus()) Pointers::SetFocus(nullptr);
}
bool Element::HasFocus() const { return Pointers::Focused() == this; }
