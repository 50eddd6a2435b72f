// Element: a box on a page, and everything in it.
//
//     Ref<Element> row = page->Add<Element>();
//     row->AddClass("row");
//     row->Add<Label>("Hello")->Style().color = Color::White();
//     page->Q<Button>("Close")->On<Click>(*this, [this](Click&) { Close(); });
//
// An element lives as long as its parent or a view holds it; everything else has a Ref. Without a panel, it
// can be read and changed but isn't shown.
#pragma once

#include "engine/base/Affine.h"
#include "engine/base/Event.h"
#include "engine/draw/Texture.h"
#include "engine/ui/Events.h"
#include "engine/ui/Flex.h"
#include "engine/ui/Schedule.h"
#include "engine/ui/Symbol.h"

#include <any>
#include <string>

class Archive;
class Painter;
class Panel;
class RuleList;
struct ElementStyle;
struct PartialStyle;
struct TextLook;
union InlineStyle;
template <Property> class InlineValue;
template <class T> class Task;

class Element : public Kept {
public:
    Element();
    ~Element() override;

    // --- The tree. Later siblings are on top. ---

    template <class T, class... A> Ref<T> Add(A&&... arguments) { // creates a new element
        Held<T> made = Make<T>(std::forward<A>(arguments)...);
        Add(made);
        return made;
    }
    void Add(Held<Element> child) { Insert(children.size(), std::move(child)); } // leaves its old parent
    void Insert(size_t index, Held<Element> child);
    void RemoveFromParent();
    void Clear(); // removes all children
    void BringToFront();
    void SendToBack();

    Ref<Element> Parent() const;
    std::vector<Ref<Element>> Children() const;
    size_t ChildCount() const { return children.size(); }
    Ref<Element> Child(size_t index) const;
    size_t SiblingIndex() const;
    bool IsInside(const Ref<Element>& ancestor) const; // also true for the ancestor itself
    Ref<Panel> GetPanel() const;                       // null if it isn't in one
    Ref<Element> PanelRoot() const;

    // Finds the first match in document order, which may be the element itself. Null if there's none.
    template <class T = Element> Ref<T> Q(std::string_view name = {}, std::string_view ofClass = {}) const {
        T* found = nullptr;
        Search(name, ofClass, [&](Element& element) {
            found = dynamic_cast<T*>(&element);
            return found != nullptr; // true ends the search
        });
        if (!found) RecordNotFound(name.empty() ? ofClass : name);
        return found;
    }
    // Finds all matches in document order, including the element itself.
    template <class T = Element>
    std::vector<Ref<T>> QAll(std::string_view name = {}, std::string_view ofClass = {}) const {
        std::vector<Ref<T>> all;
        Search(name, ofClass, [&](Element& element) {
            if (T* match = dynamic_cast<T*>(&element)) all.emplace_back(match);
            return false; // continues the search
        });
        return all;
    }

    // --- Identity ---

    const std::string& Name() const { return *ownName; }
    void SetName(std::string_view name);

    void AddClass(std::string_view name);
    void RemoveClass(std::string_view name);
    void SetClass(std::string_view name, bool on) {
        if (on)
            AddClass(name);
        else
            RemoveClass(name);
    }
    bool HasClass(std::string_view name) const;
    std::vector<std::string> Classes() const;

    std::string textKey; // tells elements with the same name apart, such as tabs
    std::string tapKey;  // a key that taps the element if a finger could
    std::any value;      // anything that code wants to attach to the element

    // A disabled element and everything in it get no pointer events, clicks or focus.
    void SetEnabled(bool on);
    bool IsEnabled() const { return isEnabled; }
    bool IsEnabledInTree() const { return !(states & Disabled); } // it and all its parents are enabled

    // If off, hits pass through the element to whatever is behind it, but its children still take them.
    void SetTakesHits(bool on) { takesHits = on; }
    void SetTakesHitsInTree(bool on); // also applies to everything currently in it
    bool TakesHits() const { return takesHits; }

    // --- Appearance ---

    InlineStyle Style(); // requires engine/ui/InlineStyle.h
    // The style as currently shown, even in the middle of a transition, plus any changes code has made since.
    // Display and background already have their final values.
    ElementStyle Resolved() const;
    // Shows it or removes it from the layout, regardless of the style sheets.
    void SetDisplayed(bool on);
    bool IsDisplayed() const; // it and all its parents are displayed

    // Added to the style's translation and rotation, for shakes and scattered cards.
    void SetOffset(Vector3 points);
    Vector3 Offset() const { return offset; }
    void SetRotation(float degrees);
    float Rotation() const { return rotation; }

    // Waits for the next style pass, which starts the transitions, and then until the element's own
    // transitions are done. A limit above 0 ends the wait in any case.
    Task<void> TransitionsDone(double limitInMilliseconds = 0) const;

    // --- Events ---

    // A handler is removed with its owner, or earlier by its id, even from inside the handler.
    template <class E>
    HandlerId On(Owner owner, std::function<void(E&)> handler, Phase phase = E::DefaultPhase) {
        return AddHandler(
            EventKind<E>(), phase, std::move(owner),
            [handler = std::move(handler)](UiEvent& event) { handler(static_cast<E&>(event)); });
    }
    template <class E>
    HandlerId Once(Owner owner, std::function<void(E&)> handler, Phase phase = E::DefaultPhase) {
        auto id = std::make_shared<HandlerId>();
        auto handleOnce = [this, id, handler = std::move(handler)](E& event) {
            Off(*id); // the event keeps this lambda until it returns, so `handler` still exists
            handler(event);
        };
        *id = On<E>(std::move(owner), std::move(handleOnce), phase);
        return *id;
    }
    void Off(HandlerId id);
    template <class E> void Send(E& event) { Send(EventKind<E>(), event); }

    // All later events for a captured pointer go to the element that captured it, wherever the finger is.
    void CapturePointer(int pointer);
    void StealPointer(int pointer); // also ends a press that started elsewhere, so no click follows
    void ReleasePointer(int pointer);
    bool HoldsPointer(int pointer) const;

    void SetFocusable(bool on) { isFocusable = on; }
    bool IsFocusable() const { return isFocusable; }
    void Focus();
    void Blur();
    bool HasFocus() const;

    // Runs a step after the next style and layout pass, or after a delay.
    ScheduledStep Schedule(Owner owner, std::function<void()> step, double afterMilliseconds = 0);
    // Runs a step after the next pass, then repeatedly until the condition is true: every frame at an
    // interval of 0.
    ScheduledStep ScheduleEvery(Owner owner, double milliseconds, std::function<void()> step,
                                std::function<bool()> until = {});

    // --- Position ---

    const Rect& Box() const { return node.Box(); } // in its parent, ignoring translation, scale and rotation
    Rect PanelBox() const;                         // in the panel, including them
    Rect ContentBox() const;                       // in the element itself, excluding borders and padding
    Vector2 ToPanel(Vector2 point) const { return PanelTransform()(point); }
    Vector2 FromPanel(Vector2 point) const { return PanelTransform().Inverse()(point); }
    Vector2 To(const Ref<Element>& other, Vector2 point) const { return other->FromPanel(ToPanel(point)); }
    bool Contains(Vector2 point) const { return Rect{0, 0, Box().width, Box().height}.Contains(point); }

    // --- For subclasses ---

    // Lists the attributes that a layout can set. Overrides start by calling Base::Fields(archive).
    virtual void Fields(Archive& archive);
    // The element that receives the contents of this one's tag in a layout.
    virtual Element& ContentElement() { return *this; }

protected:
    // For elements with their own content, such as text, whose size the layout needs to know.
    explicit Element(FlexNode::Measure measure);
    void ContentChanged();                              // call when its size may have changed
    void SetChecked(bool on) { SetState(Checked, on); } // for :checked in style sheets
    // Raises ValueChanged. If a handler changes the value again, another event follows once it returns.
    template <class T> void RaiseValueChanged(T previousValue, const auto& getValue) {
        if (isRaising) return;
        Held<Element> self(this); // a handler may close the page
        isRaising = true;
        T newValue = getValue();
        while (newValue != previousValue) {
            ValueChanged<T> event;
            event.previousValue = previousValue;
            event.newValue = newValue;
            Send(event);
            previousValue = newValue;
            newValue = getValue();
        }
        isRaising = false;
    }

    const ElementStyle& ShownStyle() const; // as last drawn
    TextLook WantedText() const;            // as it will be after the next pass
    virtual void LaidOut() {}               // called when its box or its own content has changed
    // None of these are allowed to change the tree.
    virtual void Restyled() {}     // called when ShownStyle() has changed
    virtual void PanelChanged() {} // called when it has entered or left a panel
    // Draws its content from its top left corner, in front of the background and behind the children.
    virtual void Draw(Painter&) {}

    void Ended() override;

private:
    friend class Panel;
    friend class Panels;
    friend class StyleSheet;
    friend class LayoutTemplate;
    friend class Pointers;
    template <Property> friend class InlineValue;

    enum StylePart : uint8_t { Rules = 1, Values = 2 }; // the rules that match the element, and their result
    enum State : uint8_t { Hover = 1, Active = 2, Focused = 4, Checked = 8, Disabled = 16 };
    // The handlers for one kind of event in one phase.
    struct HandlerList {
        const void* kind;
        Phase phase;
        Event<UiEvent&> handlers;
    };
    struct Transitions;

    // Identifies a type of event by the address of a variable that each type has its own copy of.
    template <class E> static const void* EventKind() {
        static const char kind = 0;
        return &kind;
    }
    HandlerId AddHandler(const void* kind, Phase phase, Owner owner, std::function<void(UiEvent&)> handler);
    void Send(const void* kind, UiEvent& event);
    void Raise(const void* kind, Phase phase, UiEvent& event);
    void RaiseGeometryChanged();

    using Visitor = std::function<bool(Element&)>; // returns true to stop the search
    // Visits all matching elements in document order. An empty name or class matches all.
    bool Search(std::string_view name, std::string_view ofClass, const Visitor& visit) const;
    void RecordNotFound(std::string_view wanted) const; // for the error if code uses the null Ref
    void EachInTree(const auto& visit) {                // starting with the element itself
        visit(*this);
        for (auto& child : children) child->EachInTree(visit);
    }

    Symbol Kind() const; // its class name, as used by type selectors
    void SetState(State state, bool on);
    void FeatureChanged(Symbol feature); // a class, name or state that selectors may use
    void UpdateEnabledInTree();
    void Invalidate(StylePart part);
    bool IsStyleOutdated() const { return outdatedParts != 0; } // until the next pass
    void Detach();
    void SetPanel(Panel* panel);
    std::shared_ptr<const ElementStyle> WantedStyle(const TextLook& inherited) const;
    void CopyInlineChanges(ElementStyle& target) const;
    void ChangeStyle(std::shared_ptr<const ElementStyle> wanted, bool isDisplayed);
    void UpdateTransitions(const ElementStyle& wanted);
    void ApplyShownStyle();
    PartialStyle& Inlined();
    void InlineChanged(Property property);
    void Moved();
    Affine Transform() const; // to its parent's coordinates
    Affine PanelTransform() const;

    Element* parent = nullptr;
    Panel* panel = nullptr;
    std::vector<Held<Element>> children;
    std::vector<Element*> childrenToUpdate; // their style, or that of an element in them, is outdated
    FlexNode node;

    Symbol layoutFile = nullptr; // where its tag is; null if code created the element
    int layoutLine = 0;
    Symbol ownName;
    mutable Symbol kind = nullptr;
    std::vector<Symbol> classes;
    uint8_t states = 0;
    uint8_t outdatedParts = Rules | Values; // of its style; the next pass finds them again
    bool isListedForUpdate = false;         // it's in its parent's `childrenToUpdate`
    bool isEnabled = true, takesHits = true, isFocusable = false;
    bool hasStyle = false;  // it already has a style in this panel, from which transitions can start
    bool isRaising = false; // RaiseValueChanged is running

    const RuleList* rules = nullptr;
    std::unique_ptr<PartialStyle> inlined;
    std::shared_ptr<const ElementStyle> style; // as requested by sheets and code
    std::unique_ptr<Transitions> transitions;  // from the previous style to this one
    Sprite picture;            // as drawn: the style's background, or the previous one until that has loaded
    int64_t lastDrawCount = 0; // the panel's `drawCount` when this element was last drawn
    std::vector<HandlerList> handlerLists;
    Vector3 offset;
    float rotation = 0;
    int64_t movedInFrame = -10; // the latest frame in which it moved; at first, one that's long past
};
