#include "engine/ui/Flex.h"
#include "tests/engine/ui/LayoutCases.h"

#include <gtest/gtest.h>
#include <map>
#include <memory>
#include <random>

// Each tree tests one rule.
TEST(Flex, PlacesBoxesAsABrowserDoes) {
    std::vector<LayoutCase> cases = CheckLayoutCases("tests/engine/ui/layout_cases.json");
    EXPECT_GE(cases.size(), 40u);
    for (const LayoutCase& tree : cases) EXPECT_EQ(tree.difference, "") << tree.name;
}

namespace {

// A page with texts made of words, each 20 wide and 10 high.
struct Page {
    struct Element {
        explicit Element(int words_) : words(words_), node(this, words ? Measure : nullptr) {}
        static Vector2 Measure(void* owner, float width) {
            auto* self = static_cast<Element*>(owner);
            self->measured++;
            int perLine = std::clamp(int(std::min(width, 1000.f) / 20), 1, self->words);
            return {20.f * float(perLine), 10 * std::ceil(float(self->words) / float(perLine))};
        }
        int words, measured = 0;
        FlexNode node;
    };

    Element& Add(const FlexStyle& style = {}, FlexNode* parent = nullptr, int words = 0) {
        elements.push_back(std::make_unique<Element>(words));
        elements.back()->node.SetStyle(style);
        if (parent) parent->Insert(elements.back()->node);
        return *elements.back();
    }
    // Returns the nodes that were moved or resized by this pass.
    std::vector<FlexNode*> Layout(float width = 400, float height = 300) {
        std::vector<FlexNode*> changed;
        ::Layout(elements.front()->node, width, height, changed);
        return changed;
    }

    std::vector<std::unique_ptr<Element>> elements;
};

Length AnyLength(std::mt19937& random) {
    switch (random() % 5) {
    case 0:
        return Length(float(random() % 120));
    case 1:
        return Length::Percent(float(random() % 5) * 25);
    default:
        return {};
    }
}

FlexStyle AnyStyle(std::mt19937& random) {
    FlexStyle style;
    style.width = AnyLength(random);
    style.height = AnyLength(random);
    style.flexBasis = AnyLength(random);
    if (random() % 4 == 0) style.minHeight = float(random() % 60);
    if (random() % 4 == 0) style.maxWidth = AnyLength(random);
    if (random() % 8 == 0) style.aspectRatio = 1.5f;
    if (random() % 3 == 0) style.padding.left = style.margin.top = AnyLength(random);
    if (random() % 6 == 0) style.inset.right = AnyLength(random);
    style.flexGrow = float(random() % 3);
    if (random() % 16 == 0) style.display = DisplayStyle::None;
    if (random() % 8 == 0) style.position = PositionStyle::Absolute;
    style.flexDirection = FlexDirection(random() % 4);
    style.flexWrap = FlexWrap(random() % 3);
    style.alignItems = FlexAlign(1 + random() % 4);
    style.justifyContent = FlexAlign(2 + random() % 6);
    return style;
}

} // namespace

TEST(Flex, LaysOutAChangeAsIfAllWereNew) {
    std::mt19937 random(5);
    Page page;
    page.Add({}, &page.Add().node);
    for (int step = 0; step < 6000; step++) {
        size_t count = page.elements.size();
        Page::Element& some = *page.elements[1 + random() % (count - 1)];
        Page::Element& other = *page.elements[random() % count];
        bool inside = false;
        for (FlexNode* node = &other.node; node; node = node->Parent()) inside = inside || node == &some.node;
        switch (random() % 4) {
        case 0:
            if (count < 60 && !other.words)
                page.Add(AnyStyle(random), &other.node, int(random() % 2 * (1 + random() % 9)));
            break;
        case 1:
            if (!inside && !other.words) other.node.Insert(some.node, other.node.FirstChild());
            break;
        case 2:
            some.node.SetStyle(AnyStyle(random));
            break;
        case 3:
            if (some.words) some.words = 1 + int(random() % 9);
            some.node.MarkDirty();
            break;
        }

        if (random() % 3 == 0) continue; // combines several changes
        float width = float(200 + 100 * (random() % 3));

        std::map<FlexNode*, Rect> before;
        for (auto& element : page.elements) before[&element->node] = element->node.Box();
        std::vector<FlexNode*> changed = page.Layout(width);
        for (auto& element : page.elements) {
            FlexNode* node = &element->node;
            EXPECT_EQ(std::count(changed.begin(), changed.end(), node), before[node] != node->Box());
        }

        // Marking everything dirty makes the next layout start from scratch.
        if (random() % 4) continue;
        for (auto& element : page.elements) element->node.MarkDirty();
        ASSERT_EQ(page.Layout(width).size(), 0u) << "after step " << step;
    }
}

TEST(Flex, MeasuresATextOnceUntilItChanges) {
    Page page;
    FlexStyle row;
    row.flexDirection = FlexDirection::Row;
    row.flexWrap = FlexWrap::Wrap;
    FlexNode* root = &page.Add(row).node;
    for (int i = 0; i < 20; i++) page.Add({}, &page.Add({}, root).node, 3);
    page.Layout();
    Page::Element& text = *page.elements[2];
    EXPECT_EQ(text.measured, 1);
    EXPECT_EQ(text.node.Box(), (Rect{0, 0, 60, 10}));

    text.words = 4;
    text.node.MarkDirty();
    page.Layout();
    EXPECT_EQ(text.node.Box(), (Rect{0, 0, 80, 10}));
    page.Layout(300);
    for (auto& element : page.elements)
        if (element->words) EXPECT_EQ(element->measured, element.get() == &text ? 2 : 1);
}
