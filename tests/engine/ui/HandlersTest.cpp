#include "engine/base/Random.h"
#include "engine/input/Input.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Slider.h"
#include "engine/ui/TextField.h"
#include "engine/ui/Toggle.h"
#include "tests/engine/ui/PageTest.h"

// Event handlers that make arbitrary changes to the page while it's busy. The sanitizers report any errors.
class HandlersTest : public PageTest {
protected:
    Ref<Element> Any() {
        auto all = page->QAll();
        std::erase_if(all, [](auto& element) { // excludes parts of controls
            for (auto& name : element->Classes())
                if (name.find("__") != name.npos) return true;
            return false;
        });
        return all[size_t(Random::Range(0, int(all.size())))];
    }
    template <class... E> void Listen(const Ref<Element>& element) {
        (element->On<E>({},
                        [this](E& event) {
                            if (Random::Range(0, 4) == 0) Act();
                            if (Random::Range(0, 30) == 0) event.Stop();
                        }),
         ...);
    }
    void Make(const Ref<Element>& parent) {
        const std::function<Ref<Element>()> kinds[] = {
            [&] { return parent->Add<Button>("Go"); }, [&] { return parent->Add<Toggle>(); },
            [&] { return parent->Add<Slider>(); },     [&] { return parent->Add<ScrollView>(); },
            [&] { return parent->Add<TextField>(); },  [&] { return parent->Add<Label>("a few words"); },
        };
        Ref<Element> made = kinds[Random::Range(0, int(std::size(kinds)))]();
        made->SetFocusable(true);
        Listen<PointerDown, PointerMove, PointerUp, PointerLeave, PointerCancel, CaptureGained, CaptureLost,
               Click, FocusIn, FocusOut, GeometryChanged, TextLaidOut, TransitionEnd, ValueChanged<bool>,
               ValueChanged<float>, ValueChanged<std::string>>(made);
    }
    void Act() {
        if (depth > 3) return;
        ++depth;
        Ref<Element> one = Any(), other = Any();
        const std::string name(1, char('a' + Random::Range(0, 3)));
        const int finger = Random::Range(0, 3);
        const std::function<void()> deeds[] = {
            [&] { one->SetClass(name, !one->HasClass(name)); },
            [&] { one->SetEnabled(!one->IsEnabled()); },
            [&] { one->CapturePointer(finger); },
            [&] { one->StealPointer(finger); },
            [&] { one->Focus(); },
            [&] { one->Blur(); },
            [&] { one->Schedule({}, [this] { Act(); }, 20); },
            [&] { one->RemoveFromParent(); },
            [&] {
                if (Random::Range(0, 5) == 0) one->Clear();
            },
            [&] {
                if (!other->IsInside(one)) other->Add(Held<Element>(one));
            },
        };
        if (page->QAll().size() < 60) Make(other);
        if (one != page) deeds[Random::Range(0, int(std::size(deeds)))]();
        --depth;
    }
    int depth = 0;
};

TEST_F(HandlersTest, MayDoAnythingAtAnyTime) {
    Sheet("* { min-height: 20px } .a { translate: 10px 0; transition: all 50ms } .b { opacity: 0.5 }"
          ".c { display: none } .b .c { display: flex } :hover { width: 50px } :active { scale: 0.9 }"
          ":focus { height: 40px } :disabled { margin: 5px } :checked { font-size: 20px }");
    for (int step = 0; step < 2000; ++step) {
        Act();
        const Vector2 place{Random::Range(0.f, 400.f), Random::Range(0.f, 300.f)};
        Input::AddFingerEvent(Random::Range(0, 3), PointerPhase(Random::Range(0, 5)), place);
        if (step % 5 == 0) Input::Type("x");
        Frames(1);
    }
    depth = 100; // stops further changes
    page->Clear();
}
