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

#include <typeindex>
#include <typeinfo>

Element::Element() : Element(nullptr) {}
Element::Element(FlexNode::Measure measure) : node(this, measure), ownName(Intern("")) {}
Element::~Element() = default;

void Element::Ended() {
    Join(nullptr);
    Clear();
    handlers.clear();
}

// --- The tree ---

void Element::Insert(size_t index, Held<Element> child) {
    Element& added = *child;
    if (IsInside(&added)) throw std::logic_error("An element can't be put into itself");
    if (added.parent) {
        if (added.parent == this && added.SiblingIndex() < index) --index;
        added.Detach();
    }
    index = std::min(index, children.size());
    node.Insert(added.node, index < children.size() ? &children[index]->node : nullptr);
    children.insert(children.begin() + long(index), std::move(child));
    added.parent = this;
    if (panel) panel->Changed();
    added.FollowEnabled();
    added.Join(panel);
    if (panel) added.EachBelow([](Element& element) { element.Require(Rules); });
}

// Removes it from the parent, but not from the panel yet.
void Element::Detach() {
    if (panel) panel->Changed();
    node.Remove();
    if (std::exchange(isWaiting, false)) std::erase(parent->waiting, this);
    size_t index = SiblingIndex();
    auto& siblings = std::exchange(parent, nullptr)->children;
    siblings.erase(siblings.begin() + long(index));
}

void Element::RemoveFromParent() {
    if (!parent) return;
    Held<Element> self(this);
    Detach();
    FollowEnabled();
    Join(nullptr);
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
    size_t index = parent->children.size(); // from the end, since most elements that move are there
    while (parent->children[--index] != this) {}
    return index;
}

bool Element::IsInside(const Ref<Element>& ancestor) const {
    for (const Element* at = this; at; at = at->parent)
        if (at == ancestor.Get()) return true;
    return false;
}

Ref<Panel> Element::GetPanel() const { return panel; }
Ref<Element> Element::PanelRoot() const { return panel ? panel->Root() : nullptr; }

void Element::Join(Panel* newPanel) {
    if (panel == newPanel) return;
    EachBelow([newPanel](Element& element) {
        element.panel = newPanel;
        element.rules = nullptr;
        element.styled = false;
        element.transitions.reset();
        element.needs |= Rules | Values;
        element.PanelChanged();
    });
    if (!newPanel) Pointers::Forget();
}

bool Element::Search(std::string_view ofName, std::string_view ofClass, const See& see) const {
    if ((ofName.empty() || *ownName == ofName) && (ofClass.empty() || HasClass(ofClass)) &&
        see(const_cast<Element&>(*this)))
        return true;
    for (auto& child : children)
        if (child->Search(ofName, ofClass, see)) return true;
    return false;
}

// Only recorded, since callers often just want to know whether an element exists.
static struct {
    Symbol layout = nullptr;
    int line = 0;
    std::string name;
} unfound;

void Element::NoteUnfound(std::string_view wanted) const {
    const Element* written = this;
    while (written->parent && !written->layout) written = written->parent;
    // A panel's root doesn't come from a layout, but the page in it does.
    if (!written->layout && !written->children.empty()) written = written->children[0].Get();
    unfound = {written->layout, written->line, std::string(wanted)};
    hintForMissing = [] {
        return unfound.layout
                   ? fmt::format("; {}:{} has no '{}'", *unfound.layout, unfound.line, unfound.name)
                   : "";
    };
}

// --- Identity ---

void Element::SetName(std::string_view newName) {
    Symbol before = std::exchange(ownName, Intern(newName));
    if (before == ownName) return;
    FeatureChanged(before);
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

// The last part of the class name: "IconButton" for QVUI::Controls::IconButton.
Symbol Element::Kind() const {
    static std::unordered_map<std::type_index, Symbol> kinds;
    if (kind) return kind;
    Symbol& known = kinds[typeid(*this)];
    if (!known) {
        const std::string full = TypeName(typeid(*this));
        known = Intern(full.substr(full.rfind(':') + 1));
    }
    return kind = known;
}

void Element::SetState(State state, bool on) {
    if (bool(states & state) == on) return;
    states ^= state;
    FeatureChanged(StateSymbol(size_t(std::countr_zero(unsigned(state)))));
}

void Element::FeatureChanged(Symbol feature) {
    if (panel && panel->theme) panel->theme->FeatureChanged(*this, feature);
}

void Element::SetEnabled(bool on) {
    enabled = on;
    FollowEnabled();
    Pointers::Forget();
}

// Call this when its own flag or its parent's state has changed.
void Element::FollowEnabled() {
    bool off = !enabled || (parent && !parent->IsEnabledInTree());
    if (off == !IsEnabledInTree()) return;
    SetState(Disabled, off);
    for (auto& child : children) child->FollowEnabled();
}

void Element::SetTakesHitsInTree(bool on) {
    EachBelow([on](Element& element) { element.takesHits = on; });
}

// --- Appearance ---

void Element::Require(Need need) {
    needs |= need;
    for (Element* at = this; at->parent && !at->isWaiting; at = at->parent) {
        at->isWaiting = true;
        at->parent->waiting.push_back(at);
    }
}

void Element::ContentChanged() {
    node.MarkDirty();
    if (panel) panel->contentChanged.emplace_back(this);
}

InlineStyle Element::Style() { return InlineStyle(this); }

void Element::SetDisplayed(bool on) { Style().display = on ? DisplayStyle::Flex : DisplayStyle::None; }

PartialStyle& Element::Inlined() {
    if (!inlined) inlined = std::make_unique<PartialStyle>();
    return *inlined;
}

void Element::InlineChanged(Property property) {
    Require(Values);
    if (property == Property::translate || property == Property::scale || property == Property::rotate)
        Moved();
}

void Element::Moved() {
    movedInFrame = Clock::FrameNumber();
    if (panel) panel->Changed();
}

const ElementStyle& Element::Shown() const {
    return transitions ? transitions->shown : style ? *style : InitialStyle();
}

// The style that sheets and code now ask for, to be shown after the next pass.
std::shared_ptr<const ElementStyle> Element::Wanted(const TextLook& inherited) const {
    auto wanted = (rules && !(needs & Rules) ? *rules : panel->theme->Match(*this)).Style(inherited);
    if (!inlined || inlined->set.none()) return wanted;
    auto own = std::make_shared<ElementStyle>(*wanted);
    inlined->ApplyTo(*own);
    return own;
}

void Element::Become(std::shared_ptr<const ElementStyle> wanted, bool displayed) {
    if (wanted == style && styled) return;
    bool hasTimes = !wanted->transitionDuration.empty() || !wanted->transitionDelay.empty();
    if (styled && displayed && (transitions || hasTimes)) {
        const bool wasMoving = bool(transitions);
        if (!wasMoving) transitions.reset(new Transitions{{}, *style});
        transitions->Follow(*this, *wanted);
        transitions->Show(*wanted, Clock::UnscaledTime());
        if (transitions->runs.empty())
            transitions.reset();
        else if (!wasMoving)
            panel->moving.emplace_back(this);
    } else {
        transitions.reset();
    }
    style = std::move(wanted);
    styled = true;
    FollowStyle();
}

void Element::FollowStyle() {
    if (node.SetStyle(Shown().flex)) ContentChanged(); // its text may move even if the box doesn't
    Restyled();
}

TextLook Element::WantedText() const {
    TextLook inherited = parent ? parent->WantedText() : InitialStyle().text;
    return panel ? Wanted(inherited)->text : Shown().text;
}

ElementStyle Element::Resolved() const {
    ElementStyle resolved = Shown();
    if (!(needs & (Rules | Values))) return resolved;
    if (inlined) // values already in the style may be in the middle of a transition
        Each(inlined->set, [&](Property property) {
            const PropertyKind& known = KindOf(property);
            if (!style || !known.equal(*style, inlined->values)) known.copy(resolved, inlined->values);
        });
    if (panel) {
        auto wanted = Wanted(resolved.text);
        resolved.flex.display = wanted->flex.display;
        resolved.backgroundColor = wanted->backgroundColor;
        resolved.backgroundImage = wanted->backgroundImage;
    }
    return resolved;
}

bool Element::IsDisplayed() const {
    for (const Element* at = this; at; at = at->parent) {
        bool isChanging = at->needs & (Rules | Values);
        if ((isChanging ? at->Resolved().flex : at->Shown().flex).IsHidden()) return false;
    }
    return panel;
}

Task<> Element::TransitionsDone(double limitInMilliseconds) const {
    int64_t pass = Panels::PassCount();
    auto areDone = [this, pass] { return !panel || (Panels::PassCount() > pass && !transitions); };
    co_await Wait{.milliseconds = limitInMilliseconds, .until = areDone};
}

// --- Events ---

HandlerId Element::AddHandler(const void* eventKind, Phase phase, Owner owner,
                              std::function<void(UiEvent&)> handler) {
    auto list = std::find_if(handlers.begin(), handlers.end(), [&](Handlers& known) {
        return known.kind == eventKind && known.phase == phase;
    });
    if (list == handlers.end()) list = handlers.insert(list, Handlers{eventKind, phase, {}});
    return list->event.Add(std::move(owner), [handler = std::move(handler)](UiEvent& event) {
        if (!event.IsStopped()) handler(event);
    });
}

void Element::Off(HandlerId id) {
    for (Handlers& list : handlers) list.event.Remove(id);
}

void Element::Raise(const void* eventKind, Phase phase, UiEvent& event) {
    for (size_t i = 0; i < handlers.size(); ++i) {
        if (handlers[i].kind != eventKind || handlers[i].phase != phase) continue;
        event.current = this;
        return handlers[i].event(event); // handlers may add to the list, so stop here
    }
}

void Element::Send(const void* eventKind, UiEvent& event) {
    std::vector<Held<Element>> path; // handlers may change the tree
    for (Element* at = this; at; at = at->parent) path.emplace_back(at);
    event.target = this;
    for (size_t i = path.size(); i-- > 0;) path[i]->Raise(eventKind, Phase::Down, event);
    Raise(eventKind, Phase::Target, event);
    for (auto& element : path) element->Raise(eventKind, Phase::Up, event);
}

ScheduledStep Element::Schedule(Owner owner, std::function<void()> step, double afterMilliseconds) {
    return ScheduledStep::Add(
        {this, std::move(owner), std::move(step), Clock::UnscaledTime() + afterMilliseconds / 1000});
}

ScheduledStep Element::ScheduleEvery(Owner owner, double milliseconds, std::function<void()> step,
                                     std::function<bool()> until) {
    return ScheduledStep::Add({this, std::move(owner), std::move(step), Clock::UnscaledTime(),
                               milliseconds / 1000, std::move(until)});
}

// --- Position ---

Affine Element::Transform() const {
    const ElementStyle& shown = Shown();
    const Vector2 size = Box().Size();
    auto resolve = [size](const Translation& t) { return Vector2{t.x.Of(size.x), t.y.Of(size.y)}; };
    Vector2 place = Box().Position() + resolve(shown.translate) + offset.Flat();
    float turn = shown.rotate + rotation;
    if (turn == 0 && shown.scale == Magnification()) return Affine::Move(place);
    Vector2 origin = resolve(shown.transformOrigin);
    return Affine::Move(place + origin) * Affine::Turn(turn) * Affine::Scale({shown.scale.x, shown.scale.y}) *
           Affine::Move(-origin);
}

Affine Element::PanelTransform() const {
    return parent ? parent->PanelTransform() * Transform() : Transform();
}

Rect Element::PanelBox() const { return PanelTransform().Bounds({0, 0, Box().width, Box().height}); }

Rect Element::ContentBox() const {
    const Sides<float>&padding = node.Padding(), border = node.Style().border;
    float left = border.left + padding.left, top = border.top + padding.top;
    return {left, top, Box().width - left - padding.right - border.right,
            Box().height - top - padding.bottom - border.bottom};
}

void Element::Fields(Archive& archive) {
    Set(archive, "name", this, &Element::SetName);
    std::string classNames;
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
void Element::TakePointer(int pointer) {
    Use use(this); // a handler for the end of the press may close the page
    Pointers::EndPress(pointer);
    CapturePointer(pointer);
}
void Element::ReleasePointer(int pointer) {
    if (HoldsPointer(pointer)) Pointers::Capture(pointer, nullptr);
}
bool Element::HoldsPointer(int pointer) const { return Pointers::HolderOf(pointer) == this; }

void Element::Focus() {
    if (panel && focusable && IsEnabledInTree()) Pointers::SetFocus(this);
}
void Element::Blur() {
    if (HasFocus()) Pointers::SetFocus(nullptr);
}
bool Element::HasFocus() const { return Pointers::Focused() == this; }
