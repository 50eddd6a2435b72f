#include "tests/engine/ui/PageTest.h"

using namespace testing;

namespace {
class StylesTest : public PageTest {};
} // namespace

// Each selector is weighed against the one before it; the width tells which of them won.
TEST_F(StylesTest, TheMoreASelectorAsksForTheStrongerItIs) {
    struct Case {
        const char* rules;
        float width;
    };
    for (auto& [rules, width] : std::initializer_list<Case>{
             {"Label { width: 1px } .a { width: 2px }", 2},
             {".a { width: 2px } Label { width: 1px }", 2},
             {".a { width: 1px } .b { width: 2px }", 2},
             {".b { width: 2px } .a { width: 1px }", 1},
             {".a.b { width: 2px } .b { width: 1px }", 2},
             {"#Title { width: 3px } .a.b.a { width: 1px }", 3},
             {".outer .a { width: 2px } .b { width: 1px }", 2},
             {".outer > .a { width: 2px } .a { width: 1px }", 1}, // a grandchild
             {".inner > .a { width: 2px } .a { width: 1px }", 2},
             {".outer > .inner .a { width: 2px }", 2},
             {".inner .outer .a { width: 2px } * { width: 1px }", 1},
             {"Button { width: 2px } .a, .none { width: 1px }", 1},
             {".a { width: 2px; width: 3px }", 3},
             {":root { --w: 4px; } .a { width: var(--w) }", 4},
             {".a { width: var(--none, 5px) }", 5},
             {":root { --w: var(--v); } .a { width: var(--w) } :root { --v: 6px; }", 6},
         }) {
        page->Clear();
        Sheet(rules);
        auto label = Add<Label>("a b", Add("inner", Add("outer")));
        label->SetName("Title");
        Frames(1);
        EXPECT_EQ(label->Box().width, width) << rules;
    }
    EXPECT_THAT(log, IsEmpty());
}
