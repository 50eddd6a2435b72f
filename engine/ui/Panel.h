// Panel: a tree of elements that is shown as a whole, on the screen, in a texture or in the world.
#pragma once

#include "engine/base/Clock.h"
#include "engine/draw/Painter.h"
#include "engine/scene/Object.h"
#include "engine/ui/Element.h"
#include "engine/ui/PanelSettings.h"

class Panel : public Kept {
public:
    // The object says where it stands, if its settings take it into the world.
    explicit Panel(Asset<PanelSettings> settings = {}, int order = 0, Ref<Object> object = {});

    Ref<Element> Root() const { return root; } // fills the panel and takes no hits
    const Asset<PanelSettings>& Settings() const { return settings; }
    void SetSettings(Asset<PanelSettings> newSettings) { settings = std::move(newSettings); }
    int Order() const { return order; }
    void SetOrder(int newOrder); // on top of those of the same order
    bool IsInWorld() const { return settings && settings->pointsPerUnit > 0 && object; }

    Ref<Element> Focused() const;
    Ref<Element> Holder(int pointer) const; // who has captured it

    // Positions in a panel are points from its top left corner, screen positions device pixels from the
    // bottom left.
    Vector2 Size() const { return size; }
    float PixelsPerPoint() const { return pixelsPerPoint; }
    Sides<float> UnsafeEdges() const; // in points
    Vector2 ToScreen(Vector2 position) const;
    Vector2 FromScreen(Vector2 screenPosition) const;
    Vector2 FromWorld(Vector2 worldPoint) const; // where it stands there
    // How far a way is, in slips of a finger that taps: DragFingers measures so.
    float InSlips(Vector2 way) const;
    // The topmost element there that takes hits.
    Ref<Element> ElementAt(Vector2 position) const;

    // Brings styles and boxes up to date now, as each frame does.
    void Update();
    void Draw(Painter& painter, const Target& into);
    void DrawInWorld(Painter& painter); // in the object's space, with y downwards
    // Call this when something on the panel looks different: otherwise it isn't drawn again.
    void Changed() { changedInFrame = Clock::FrameNumber(); }

protected:
    void Initialize() override;
    void Ended() override;

private:
    friend class Element;
    friend class Panels;
    friend class Pointers;

    Vector2 PixelSize() const; // of the screen, or of the texture
    void FollowSettings();
    void AdvanceTransitions();
    bool LayOut();
    void Restyle(Element& element, const TextLook& inherited, bool displayed, bool inheritsAnew = false);
    Element* Hit(Element& element, Vector2 outside) const;
    void Draw(Painter& painter, Element& element, bool moves);

    Asset<PanelSettings> settings;
    int order;
    Ref<Object> object;
    Held<Element> root;
    std::shared_ptr<StyleSheet> theme; // that the styles are made with
    Vector2 size;
    float pixelsPerPoint = 1;
    std::vector<Ref<Element>> moving; // in transition
    std::vector<Ref<Element>> contentChanged;
    int64_t changedInFrame = 0;
    int64_t drawing = 0; // how often it was drawn, or hidden instead
    Painter::Look look;  // as last drawn
};
