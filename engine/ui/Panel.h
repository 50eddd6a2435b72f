// Panel: a tree of elements shown as a whole, on the screen, in a texture or in the world.
#pragma once

#include "engine/base/Clock.h"
#include "engine/draw/Painter.h"
#include "engine/scene/Object.h"
#include "engine/ui/Element.h"
#include "engine/ui/PanelSettings.h"

class Panel : public Kept {
public:
    // The object determines its position in the world, if its settings put it there.
    explicit Panel(Asset<PanelSettings> settings = {}, int order = 0, Ref<Object> object = {});

    Ref<Element> Root() const { return root; } // fills the panel and takes no hits
    const Asset<PanelSettings>& Settings() const { return settings; }
    void SetSettings(Asset<PanelSettings> newSettings) { settings = std::move(newSettings); }
    int Order() const { return order; }
    void SetOrder(int newOrder); // also puts it on top of others with the same order
    bool IsInWorld() const { return settings && settings->pointsPerUnit > 0 && object; }

    Ref<Element> Focused() const;
    Ref<Element> Holder(int pointer) const; // the element that has captured it

    // Positions in a panel are in points from its top left corner. Screen positions are in device pixels from
    // the bottom left.
    Vector2 Size() const { return size; }
    float PixelsPerPoint() const { return pixelsPerPoint; }
    Sides<float> SafeAreaInsets() const; // in points
    Vector2 ToScreen(Vector2 position) const;
    Vector2 FromScreen(Vector2 screenPosition) const;
    Vector2 FromWorld(Vector2 worldPoint) const; // only for a panel in the world
    // Converts a movement to slips, as DragFingers needs it: 1 is the farthest a tap may move.
    float InSlips(Vector2 movement) const;
    // The topmost element at this point that takes hits.
    Ref<Element> ElementAt(Vector2 position) const;

    // Updates styles and boxes now. Every frame does this anyway.
    void Update();
    void Draw(Painter& painter, const Target& into);
    void DrawInWorld(Painter& painter); // in the object's space, with y down
    // Call this when something on the panel looks different. Otherwise, it won't be redrawn.
    void RequestRedraw() { changedInFrame = Clock::FrameNumber(); }

protected:
    void Initialize() override;
    void Ended() override;

private:
    friend class Element;
    friend class Panels;
    friend class Pointers;

    enum class Edges { WholePixels, Exact }; // only exact ones move smoothly
    // What an element's style takes over from its parent.
    struct Inherited {
        const TextLook& text;
        bool hasTextChanged = false;
        bool isDisplayed = true; // the parent and everything around it
    };

    Vector2 PixelSize() const; // of the screen, or of the texture
    void ApplySettings();
    void ApplyTheme();
    void AdvanceTransitions();
    std::vector<Property> AdvanceTransitionsOf(Element& element);
    bool LayOut();
    void NotifyElements(const std::vector<FlexNode*>& changedBoxes,
                        const std::vector<Ref<Element>>& withNewContent);
    void Restyle(Element& element, const Inherited& inherited);
    void UpdateStyleOf(Element& element, const Inherited& inherited);
    Element* Hit(Element& element, Vector2 pointInParent) const;
    void Draw(Painter& painter, Element& element, Edges edges);
    void UpdatePicture(const Painter& painter, Element& element);
    void SkipDrawing() { ++drawCount; } // so that elements can tell that they weren't drawn

    Asset<PanelSettings> settings;
    int order;
    Ref<Object> object;
    Held<Element> root;
    std::shared_ptr<StyleSheet> theme; // where the styles come from
    Vector2 size;
    float pixelsPerPoint = 1;
    std::vector<Ref<Element>> inTransition;
    std::vector<Ref<Element>> elementsWithNewContent;
    int64_t changedInFrame = 0; // the latest frame in which something on the panel looked different
    int64_t drawCount = 0;      // how many times it was drawn, or wasn't because it was hidden
    Painter::FinishedPage lastPage;
};
