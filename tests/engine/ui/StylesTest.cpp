#include "engine/ui/InlineStyle.h"
#include "tests/engine/ui/PageTest.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {
class StylesTest : public PageTest {};
} // namespace

// Each selector competes with the one before it. The width shows which of them won.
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
             {".outer > .a { width: 2px } .a { width: 1px }", 1}, // .a is only a grandchild
             {".inner > .a { width: 2px } .a { width: 1px }", 2},
             {".outer > .inner .a { width: 2px }", 2},
             {".inner .outer .a { width: 2px } * { width: 1px }", 1},
             {"Button { width: 2px } .a, .none { width: 1px }", 1},
             {".a { width: 2px } .ä { width: 1px }", 2},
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

TEST_F(StylesTest, WhatIsWrongIsReportedOnceAndTheRestApplies) {
    Sheet(R"(/* a
comment */ .a { colour: red; width: 5px; height: wide }
.a ! .b, *abc, .b { height: 7px }
@media print { .a { width: 9px } }
.b { flex-grow 1; min-width: var(--lost); max-width: 20px; }
.a { --x: 1px } }
.a { margin: 4px; margin: 1px wide; padding: -1px }
:root { --y: var(--z) var(--z); --z: var(--y) var(--y) } .a { width: var(--y) }
.a { opacity: 0.5;)");
    EXPECT_THAT(
        log, ElementsAre("test.css:3: '.a ! .b' isn't a selector", "test.css:3: '*abc' isn't a selector",
                         "test.css:4: '@media print' is not known",
                         "test.css:5: expected 'property: value', found 'flex-grow 1'",
                         "test.css:6: variables belong in a :root rule",
                         "test.css:6: this '}' closes nothing", "test.css:9: expected '}'",
                         "test.css:2: there is no property 'colour'", "test.css:2: 'height' can't be 'wide'",
                         "test.css:5: 'var(--lost)' uses a variable that doesn't exist",
                         "test.css:7: 'margin' can't be '1px wide'", "test.css:7: 'padding' can't be '-1px'",
                         "test.css:8: 'var(--y)' uses a variable that doesn't exist"));
    auto both = Add("a b");
    Frames(1);
    EXPECT_EQ(both->Box(), (Rect{4, 4, 5, 7}));
    EXPECT_EQ(both->Resolved().opacity, 0.5f);
}

TEST_F(StylesTest, AClassReachesWhatSelectorsSayAndNothingElse) {
    Sheet(".on { width: 10px } .on .title { width: 20px } .on > .title { height: 5px } "
          ".card:disabled .title { width: 30px }");
    auto card = Add("card"), inner = Add("", card), title = Add("title", inner), direct = Add("title", card);
    Frames(1);
    card->AddClass("on");
    Frames(1);
    EXPECT_EQ(card->Box().width, 10);
    EXPECT_EQ(title->Box().Size(), (Vector2{20, 0}));
    EXPECT_EQ(direct->Box().Size(), (Vector2{20, 5}));
    card->SetEnabled(false);
    Frames(1);
    EXPECT_EQ(title->Box().width, 30);
    card->SetEnabled(true);
    page->Add(direct); // moves it out of the card
    card->RemoveClass("on");
    Frames(1);
    EXPECT_EQ(title->Box().width, 400);
    EXPECT_EQ(direct->Box().height, 0);
}

TEST_F(StylesTest, InlineValuesWinUntilTheyAreGivenBack) {
    Sheet(".a { width: 10px; color: #ff0000; font-size: 20px; }");
    auto outer = Add("a"), inner = Add("", outer);
    outer->Style().width = Length::Percent(50);
    outer->Style().fontSize = 30;
    Frames(1);
    EXPECT_EQ(outer->Box().width, 200);
    EXPECT_EQ(inner->Resolved().text.fontSize, 30);
    EXPECT_EQ(inner->Resolved().text.color, (Color{1, 0, 0, 1}));
    outer->Style().width.Unset();
    outer->Style().fontSize.Unset();
    EXPECT_TRUE(outer->Style().width.Get().IsAuto()) << "reading tells what code has set";
    Frames(1);
    EXPECT_EQ(outer->Box().width, 10);
    EXPECT_EQ(inner->Resolved().text.fontSize, 20);
}

TEST_F(StylesTest, DisplayAndBackgroundAreRightAtOnce) {
    Sheet(".page { display: none } .page--shown { display: flex; background-color: #ff0000; width: 9px }");
    auto shown = Add("page"), below = Add("", shown);
    Frames(1);
    EXPECT_FALSE(below->IsDisplayed());
    shown->AddClass("page--shown");
    EXPECT_TRUE(below->IsDisplayed());
    EXPECT_EQ(shown->Resolved().backgroundColor, (Color{1, 0, 0, 1}));
    EXPECT_TRUE(shown->Resolved().flex.width.IsAuto()) << "the rest is what was last shown";
}

TEST_F(StylesTest, TextsAreMeasuredAsTheyAreGoingToLook) {
    Sheet(".big { font-size: 40px; font-weight: bold }");
    Frames(1);
    auto label = Add<Label>("", Add("big"));
    label->SetText("Hello");
    Vector2 size = label->MeasureText("Hello"), small = label->MeasureText("Hello", 20);
    Frames(1);
    EXPECT_EQ(label->Box().height, size.y);
    label->Style().alignSelf = FlexAlign::FlexStart;
    Frames(1);
    EXPECT_NEAR(label->Box().width, size.x, 0.05f);
    EXPECT_NEAR(small.x * 2, size.x, 0.01f);
}

// Only elements affected by a change are restyled, but the page must look as if everything had been.
TEST_F(StylesTest, AChangedPageLooksLikeANewOne) {
    Sheet(".a { width: 10px } .b > .a { width: 20px } .c .a.b { height: 5px } #N .c { width: 30px; color: "
          "#f00 } "
          ".a:disabled { height: 7px } .b .c > .d { width: 40px } .d:disabled .a { opacity: 0.5 } "
          "#N.b { font-size: 20px } .c.d .b { min-height: 9px } .d > .d { font-size: 30px; opacity: 0.2 }");
    auto copy = [](auto& self, const Ref<Element>& from, const Ref<Element>& to) -> void {
        to->SetName(from->Name());
        to->SetEnabled(from->IsEnabled());
        for (auto& name : from->Classes()) to->AddClass(name);
        for (auto& child : from->Children()) self(self, child, to->Add<Element>());
    };
    std::vector<Ref<Element>> all = {Add("a")};
    for (int step = 0; step < 400; ++step) {
        auto any = [&] { return all[size_t(Random::Range(0, int(all.size())))]; };
        const std::string name(1, char('a' + Random::Range(0, 4)));
        Ref<Element> changed = any(), other = any();
        switch (Random::Range(0, 6)) {
        case 0:
            if (all.size() < 40) all.push_back(Add(name, changed));
            break;
        case 1:
            changed->SetName(changed->Name().empty() ? "N" : "");
            break;
        case 2:
            changed->SetEnabled(!changed->IsEnabled());
            break;
        case 3:
            if (!other->IsInside(changed)) other->Insert(0, changed);
            break;
        default:
            changed->SetClass(name, !changed->HasClass(name));
        }
        Frames(1);
        auto fresh = Make<Panel>(settings);
        copy(copy, page, fresh->Root());
        Frames(1);
        auto old = page->QAll(), made = fresh->Root()->QAll();
        for (size_t i = 0; i < old.size(); ++i) {
            ASSERT_EQ(old[i]->Box(), made[i]->Box()) << "after step " << step;
            ASSERT_EQ(old[i]->Resolved().opacity, made[i]->Resolved().opacity) << "after step " << step;
            ASSERT_EQ(old[i]->Resolved().text, made[i]->Resolved().text) << "after step " << step;
        }
    }
}
