// SideTabView: the tabs beside the map, for lessons, books, films and games. A tap raises
// MapTabEvents::TabPressed, which everything that belongs to a tab listens to.
#pragma once

#include "app/qvui/UIView.h"
#include "engine/motion/Tween.h"

enum class MapTab : int32_t;

class SideTabView : public UIView {
public:
    using UIView::UIView;

    void SetButtonActive(MapTab tab);
    void PulseTab(MapTab tab); // shows that a gift has flown into the tab
    void SetInputEnabled(bool on);
    Ref<Element> FindTab(MapTab tab) const; // null if there is no such tab

protected:
    void SetVisualElements() override;
    void RegisterButtonCallbacks() override;

private:
    void Press(const Ref<Element>& tab, int pointer);
    void Release(const PointerUp& event);
    void ClearPressedState();

    std::vector<Ref<Element>> tabs;
    Ref<Element> pressedTab;
    int capturedPointerId = -1;
    bool inputEnabled = true;
    Tween swelling, wiggling;
};
