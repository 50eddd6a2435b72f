// PageTest: a page of 400 by 300 points with its own style sheet.
#pragma once

#include "engine/draw/Display.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Panels.h"
#include "engine/ui/Pointers.h"
#include "tests/engine/EngineTest.h"

class PageTest : public EngineTest {
protected:
    PageTest() {
        Display::Resize({400, 300});
        settings = std::make_shared<PanelSettings>();
        settings->referenceSize = {400, 300};
        panel = Make<Panel>(settings);
        page = panel->Root();
    }

    void Sheet(std::string_view text) { settings->theme = std::make_shared<StyleSheet>(text, "test.css"); }
    template <class T = Element> Ref<T> Add(std::string_view classes, Ref<Element> parent = {}) {
        Ref<T> added = (parent ? parent : page)->template Add<T>();
        for (size_t at = 0, end; at < classes.size(); at = end + 1) {
            end = std::min(classes.find(' ', at), classes.size());
            added->AddClass(classes.substr(at, end - at));
        }
        return added;
    }
    // Positions are in points from the top left corner.
    void Touch(PointerPhase phase, Vector2 position, int finger = 0) {
        Pointers::Handle(finger, phase, {position.x, 300 - position.y});
    }
    void Tap(Vector2 position) { Touch(PointerPhase::Down, position), Touch(PointerPhase::Up, position); }

    std::shared_ptr<PanelSettings> settings;
    Held<Panel> panel;
    Ref<Element> page;
};
