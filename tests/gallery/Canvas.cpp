// Everything a canvas can contain. The `play` step 'canvas' opens a page with these parts.

#include "engine/base/Clock.h"
#include "engine/canvas/CanvasButton.h"
#include "engine/canvas/CanvasSlider.h"
#include "engine/canvas/CanvasText.h"
#include "engine/ui/InlineStyle.h"
#include "engine/ui/TextField.h"
#include "tests/gallery/Exhibit.h"

#include <fmt/core.h>

namespace {

// Fills an object with copies of a template.
class Repeat : public Component {
public:
    void Fields(Archive& archive) override { archive("template", file), archive("times", times); }

private:
    void Created() override {
        for (int i = 0; i < times; ++i) Exhibit::Load<ObjectTemplate>(file)->Instantiate(GetObject());
    }
    std::string file;
    int times = 1;
};
COMPONENT(Repeat)

// Shows how often its button has been tapped.
class Counter : public Script {
    void Started() override {
        GetObject()->Get<CanvasButton>()->Clicked.Add(*this, [this] {
            ++taps;
            if (auto text = GetObject()->GetBelow<CanvasText>())
                text->text = taps == 1 ? "Once" : fmt::format("{} times", taps);
        });
    }
    int taps = 0;
};
COMPONENT(Counter)

class Dance : public Script {
    void LateFrame() override {
        const auto text = GetObject()->Get<CanvasText>();
        for (size_t i = 0; i < text->CharacterCount(); ++i) {
            const float now = float(std::sin(Clock::Time() * 5 + double(i))) * 8;
            text->MoveCharacter(i, {0, now - heights[i]});
            heights[i] = now;
            text->SetCharacterColor(i, i % 2 ? Color{0.75f, 0.25f, 0.25f} : Color{0.12f, 0.4f, 0.59f});
        }
    }
    std::map<size_t, float> heights;
};
COMPONENT(Dance)

// Makes a page as large as the view around it.
class FillsView : public Script {
    void LateFrame() override {
        const Object& view = *GetObject()->Parent()->Parent();
        GetObject()->Get<CanvasRect>()->SetSize(CanvasRect::BoundsOf(view).Size());
    }
};
COMPONENT(FillsView)

class Fills : public Script {
public:
    void Fields(Archive& archive) override { EACH_FIELD(archive, image); }

private:
    void Started() override {
        GetObject()->Get<CanvasSlider>()->Changed.Add(*this, [this](float value) { image->fill = value; });
    }
    Ref<CanvasImage> image;
};
COMPONENT(Fills)

// A document on top of the canvas, with its own text field.
class PageField : public Script {
    void Started() override {
        const auto document = GetObject()->Get<Document>();
        ThemeManager::KeepFittedToScreen(document);
        const auto field = document->Root()->Add<TextField>();
        field->SetName("OnPage");
        field->SetTextWithoutEvent("A field of a page");
        auto style = field->Style();
        style.position = PositionStyle::Absolute;
        style.left = 24, style.right = 24;
        style.bottom = 24;
    }
};
COMPONENT(PageField)

std::string Show(App&, PlayWords& words) {
    Exhibit::ShowPart("tests/gallery/Canvas.xml", words.Word("groups, texts, scroll or form"));
    return "";
}

const PlaySteps steps{
    {"canvas", "NAME - shows groups, texts, scroll or form on a canvas, in place of the scene", &Show},
};

} // namespace
