// Element: a box on a page, with all that lies in it.
//
//     Ref<Element> row = page->Add<Element>();
//     row->AddClass("row");
//     row->Add<Label>("Hello")->Style().color = Color::White();
//     page->Q<Button>("Close")->On<Click>(*this, [this](Click&) { Close(); });
//
// An element lives as long as its parent or a view holds it; everybody else has a Ref. Without a panel it can
// be read and changed, and nothing shows.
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

    // --- The tree. Later siblings lie on top. ---

    template <class T, class... A> Ref<T> Add(A&&... arguments) { // a new one
        Held<T> made = Make<T>(std::forward<A>(arguments)...);
        Add(made);
        return made;
    }
    void Add(Held<Element> child) { Insert(children.size(), std::move(child)); } // leaves its former parent
    void Insert(size_t index, Held<Element> child);
    void RemoveFromParent();
    void Clear(); // of all children
    void BringToFront();
    void SendToBack();

    Ref<Element> Parent() const;
    std::vector<Ref<Element>> Children() const;
    size_t ChildCount() const { return children.size(); }
    Ref<Element> Child(size_t index) const;
    size_t SiblingIndex() const;
    bool IsInside(const Ref<Element>& ancestor) const; // or the ancestor itself
    Ref<Panel> GetPanel() const;                       // none outside of one
    Ref<Element> PanelRoot() const;

    // The first match in document order, or all. The element itself is a candidate.
    template <class T = Element> Ref<T> Q(std::string_view name = {}, std::string_view ofClass = {}) const {
        T* found = nullptr;
        Search(name, ofClass,
               [&](Element& element) { return (found = dynamic_cast<T*>(&element)) != nullptr; });
        if (!found) NoteUnfound(name.empty() ? ofClass : name);
        return found;
    }
    template <class T = Element>
    std::vector<Ref<T>> QAll(std::string_view name = {}, std::string_view ofClass = {}) const {
        std::vector<Ref<T>> all;
        Search(name, ofClass, [&](Element& element) {
            if (T* match = dynamic_cast<T*>(&element)) all.emplace_back(match);
            return false;
        });
        return all;
    }

    // --- What it is ---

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

    std::string textKey; // a name for code, such as that of a tab
    std::string tapKey;  // on the keyboard: it taps the element where a finger could
    std::any value;      // whatever code wants to find again with the element

    // A disabled element and everything in it gets no pointer, click or focus.
    void SetEnabled(bool on);
    bool IsEnabled() const { return enabled; }
    bool IsEnabledInTree() const { return !(states & Disabled); } // with all its parents

    // An element that takes no hits lets them through to what lies below, while its children still take them.
    void SetTakesHits(bool on) { takesHits = on; }
    void SetTakesHitsInTree(bool on); // with all that is in it now
    bool TakesHits() const { return takesHits; }

    // --- How it looks ---

    InlineStyle Style(); // whoever uses it includes engine/ui/InlineStyle.h
    // The style that is on show, also amid a transition, with what code has set since; display and background
    // as they are going to be.
    ElementStyle Resolved() const;
    // Shows it, or takes it and its place out of the layout, whatever the style sheets say.
    void SetDisplayed(bool on);
    bool IsDisplayed() const; // with all its parents

    // Added to the style's translation and rotation, for shakes and scattered cards.
    void SetOffset(Vector3 points) { offset = points, Moved(); }
    Vector3 Offset() const { return offset; }
    void SetRotation(float degrees) { rotation = degrees, Moved(); }
    float Rotation() const { return rotation; }

    // Ends when none of its own transitions runs after the next style pass, or at the limit if there is one.
    Task<void> TransitionsDone(double limitInMilliseconds = 0) const;

    // --- What happens to it ---

    // A handler ends with its owner. It can be taken off by its id, also from inside itself.
    template <class E> HandlerId On(Owner owner, std::function<void(E&)> handler, Phase phase = E::Heard) {
        return AddHandler(
            EventKind<E>(), phase, std::move(owner),
            [handler = std::move(handler)](UiEvent& event) { handler(static_cast<E&>(event)); });
    }
    template <class E> HandlerId Once(Owner owner, std::function<void(E&)> handler, Phase phase = E::Heard) {
        auto id = std::make_shared<HandlerId>();
        return *id = On<E>(
                   std::move(owner),
                   [this, id, handler = std::move(handler)](E& event) {
                       Off(*id);
                       handler(event);
                   },
                   phase);
    }
    void Off(HandlerId id);
    template <class E> void Send(E& event) { Send(EventKind<E>(), event); }

    // All later events of the pointer come to the element that holds it, wherever the finger is.
    void CapturePointer(int pointer);
    void TakePointer(int pointer); // and ends the press that has begun elsewhere: no click follows
    void ReleasePointer(int pointer);
    bool HoldsPointer(int pointer) const;

    void SetFocusable(bool on) { focusable = on; }
    bool IsFocusable() const { return focusable; }
    void Focus();
    void Blur();
    bool HasFocus() const;

    // Runs a step after the next pass of styles and layout, or after a time.
    ScheduledStep Schedule(Owner owner, std::function<void()> step, double afterMilliseconds = 0);
    // Runs it after the next pass, and then again and again until the condition holds.
    ScheduledStep ScheduleEvery(Owner owner, double milliseconds, std::function<void()> step,
                                std::function<bool()> until = {});

    // --- Where it is ---

    const Rect& Box() const { return node.Box(); } // in its parent, without translation, scale and rotation
    Rect PanelBox() const;                         // in the panel, with them
    Rect ContentBox() const;                       // in itself, without borders and paddings
    Vector2 ToPanel(Vector2 point) const { return PanelTransform()(point); }
    Vector2 FromPanel(Vector2 point) const { return PanelTransform().Inverse()(point); }
    Vector2 To(const Ref<Element>& other, Vector2 point) const { return other->FromPanel(ToPanel(point)); }
    bool Contains(Vector2 point) const { return Rect{0, 0, Box().width, Box().height}.Contains(point); }

    // --- For kinds of elements ---

    // Names the attributes that a layout can set. Begin with Base::Fields(archive).
    virtual void Fields(Archive& archive);
    // The element that takes what a layout puts into its tag.
    virtual Element& Inside() { return *this; }

protected:
    // For elements with content of their own, such as a text, whose size the layout has to know.
    explicit Element(FlexNode::Measure measure);
    void ContentChanged();                              // its size may be another now
    void SetChecked(bool on) { SetState(Checked, on); } // for the :checked of style sheets
    // Raises ValueChanged. What a handler makes of the value in turn is told when that handler has returned.
    template <class T> void TellChange(T before, const auto& current) {
        if (isTelling) return;
        Held<Element> self(this); // a handler may close the page
        isTelling = true;
        for (T now = current(); now != before; now = current()) {
            ValueChanged<T> event;
            event.before = std::exchange(before, now);
            event.now = now;
            Send(event);
        }
        isTelling = false;
    }

    const ElementStyle& Shown() const; // as last drawn
    TextLook WantedText() const;       // as it is going to be
    virtual void LaidOut() {}          // its box or its own content has changed
    // None of these may change the tree.
    virtual void Restyled() {}     // Shown() has changed
    virtual void PanelChanged() {} // it has come into a panel or left one
    // Over the background, below the children, from its top left corner.
    virtual void Draw(Painter&) {}

    void Ended() override;

private:
    friend class Panel;
    friend class Panels;
    friend class StyleSheet;
    friend class LayoutTemplate;
    friend class Pointers;
    template <Property> friend class InlineValue;

    enum Need : uint8_t { Rules = 1, Values = 2 };
    enum State : uint8_t { Hover = 1, Active = 2, Focused = 4, Checked = 8, Disabled = 16 };
    struct Handlers {
        const void* kind;
        Phase phase;
        Event<UiEvent&> event;
    };
    struct Transitions;

    template <class E> static const void* EventKind() {
        static const char kind = 0;
        return &kind;
    }
    HandlerId AddHandler(const void* kind, Phase phase, Owner owner, std::function<void(UiEvent&)> handler);
    void Send(const void* kind, UiEvent& event);
    void Raise(const void* kind, Phase phase, UiEvent& event);

    using See = std::function<bool(Element&)>; // true ends the search
    bool Search(std::string_view name, std::string_view ofClass, const See& see) const;
    void NoteUnfound(std::string_view wanted) const; // whoever misses it is told its name and this layout
    void EachBelow(const auto& visit) { // itself first
        visit(*this);
        for (auto& child : children) child->EachBelow(visit);
    }

    Symbol Kind() const; // its class, as type selectors name it
    void SetState(State state, bool on);
    void FeatureChanged(Symbol feature); // a class, name or state that style sheets may ask for
    void FollowEnabled();
    void Require(Need need);
    void Detach();
    void Join(Panel* panel);
    std::shared_ptr<const ElementStyle> Wanted(const TextLook& inherited) const;
    void Become(std::shared_ptr<const ElementStyle> wanted, bool displayed);
    void FollowStyle();
    PartialStyle& Inlined();
    void InlineChanged(Property property);
    void Moved();
    Affine Transform() const; // into its parent
    Affine PanelTransform() const;

    Element* parent = nullptr;
    Panel* panel = nullptr;
    std::vector<Held<Element>> children;
    std::vector<Element*> waiting; // children that need something, or wait for others below them
    FlexNode node;

    Symbol layout = nullptr; // the file in which it was written, and the line there
    int line = 0;
    Symbol ownName;
    mutable Symbol kind = nullptr;
    std::vector<Symbol> classes;
    uint8_t states = 0;
    uint8_t needs = Rules | Values;
    bool isWaiting = false; // stands in its parent's list
    bool enabled = true, takesHits = true, focusable = false;
    bool styled = false;    // has had a style in this panel, from which the next one can animate
    bool isTelling = false; // TellChange is running

    const RuleList* rules = nullptr;
    std::unique_ptr<PartialStyle> inlined;
    std::shared_ptr<const ElementStyle> style; // as sheets and code want it
    std::unique_ptr<Transitions> transitions;  // between the style before and this one
    Sprite picture;                            // on show, until the style's one is there
    int64_t drawing = 0;                       // the panel's last one in which it was on show
    std::vector<Handlers> handlers;
    Vector3 offset;
    float rotation = 0;
    int64_t movedInFrame = -10;
};
