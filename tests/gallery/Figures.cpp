// Figures on stage: a single figure with everything it can do, the stages of a move, or many figures at once.
// Use the `play` steps 'figure', 'moments' and 'crowd'.

#include "engine/draw/Camera.h"
#include "engine/motion/Figure.h"
#include "engine/motion/ObjectTweens.h"
#include "engine/ui/Button.h"
#include "engine/ui/InlineStyle.h"
#include "tests/gallery/Exhibit.h"

#include <fmt/core.h>

#include <set>

namespace {

Asset<FigureDrawing> drawing; // the figure on stage
std::string look;

Ref<Object> OpenStage() {
    ClearScene();
    return Exhibit::Load<ObjectTemplate>("tests/gallery/Figures.xml")->Instantiate();
}

Ref<Figure> Dress(const Ref<Figure>& figure, const std::string& inLook) {
    figure->SetDrawing(drawing);
    figure->SetLook(inLook);
    return figure;
}

// A page with a figure, and a button for each of its moves, switches and looks.
class FigureStage : public Script {
    void Created() override {
        auto document = GetObject()->Get<Document>();
        ThemeManager::KeepFittedToScreen(document);
        auto root = document->Root();
        auto page = root->Add<Element>();
        page->AddClass("fullscreen");
        page->SetTakesHits(false);
        page->Style().justifyContent = FlexAlign::SpaceBetween;
        auto picture = page->Add<Element>();
        picture->SetName("Picture");
        picture->AddClass("card");
        picture->Style().width = 220;
        picture->Style().height = 240;
        row = page->Add<Element>();
        row->AddClass("row");
        row->Style().flexWrap = FlexWrap::Wrap;

        figure = GetObject()->Parent()->GetBelow<Figure>();
        for (auto& layer : drawing->layers)
            for (auto& state : layer.states)
                if (!state.on.empty()) Offer(state.on, [this, name = state.on] { Act(name); });
        std::set<std::string> switches; // a set, since parts can share a switch
        for (auto& one : drawing->switches) switches.insert(one.name);
        for (auto& name : switches) Offer(name, [this, name] { figure->SetSwitch(name, isOn = !isOn); });
        for (auto& one : drawing->looks) Offer(one.name, [this, name = one.name] { figure->SetLook(name); });
    }
    void Offer(const std::string& name, std::function<void()> action) {
        auto button = row->Add<Button>(name);
        button->AddClass("small");
        button->Style().marginRight = 16, button->Style().marginTop = 8;
        button->SetName(name);
        button->Clicked.Add(*this, std::move(action));
    }
    // After a jump, the figure is on the other side.
    void Act(const std::string& trigger) {
        figure->Fire(trigger);
        auto object = figure->GetObject();
        Tweens::Stop(*object);
        object->localPosition = {-6, 0, 0};
        if (trigger.find("Jump") == std::string::npos) return;
        Tweens::Between(
            0.f, 1, [object](float t) { object->localPosition = {12 * t - 6, std::sin(Pi * t) * 3, 0}; }, 0.5)
            .SetDelay(0.5)
            .SetOwner(*object);
    }

    Ref<Figure> figure;
    Ref<Element> row;
    bool isOn = false;
};

std::string ShowFigure(App&, PlayWords& words) {
    const std::string path = words.Word("a figure, such as Figures/Jumper");
    drawing = Resources::Load<FigureDrawing>(path);
    if (!drawing) throw PlayError("there is no figure '" + path + "'");
    look = words.IsEmpty() ? "" : words.Word("a look");
    auto stage = OpenStage();
    Dress(stage->GetBelow<Figure>(), look);
    auto alone = stage->Find("Alone");
    alone->Add<FigureStage>();
    alone->SetActive(true);
    RunFor(1);
    return "";
}

// Shows a figure for each moment of a move, frozen in place.
std::string ShowMoments(App&, PlayWords& words) {
    if (!drawing) throw PlayError("no figure was shown yet");
    const std::string trigger = words.Word("a trigger, such as triggerJump000");
    const double seconds = words.IsEmpty() ? 1.8 : words.Number("seconds");
    auto stage = OpenStage();
    stage->GetBelow<Figure>()->GetObject()->Destroy();
    constexpr int columns = 6, count = 18;
    const Vector2 size = drawing->size * 0.9f;
    auto camera = stage->GetBelow<Camera>();
    camera->halfHeight = std::max(size.y * 1.5f, size.x * columns / 2 / camera->Aspect());
    std::vector<Ref<Figure>> figures;
    for (int i = 0; i < count; ++i) {
        auto figure = Dress(Object::New("Moment", stage)->Add<Figure>(), look);
        figure->GetObject()->localPosition = {(float(i % columns) - 2.5f) * size.x,
                                              3 - drawing->center.y + (1 - float(i / columns)) * size.y, 0};
        figures.push_back(figure);
    }
    RunFor(0.5);
    for (auto& figure : figures) figure->Fire(trigger);
    for (auto& figure : figures) {
        RunFor(seconds / count);
        figure->speed = 0;
    }
    return "";
}

std::string ShowCrowd(App&, PlayWords& words) {
    if (!drawing) throw PlayError("no figure was shown yet");
    const int count = int(words.Number("how many"));
    auto stage = OpenStage();
    stage->GetBelow<Figure>()->GetObject()->Destroy();
    const int columns = int(std::ceil(std::sqrt(float(count))));
    const Vector2 place = drawing->size * (24 / (float(columns) * drawing->size.y)); // space for each figure
    for (int i = 0; i < count; ++i) {
        auto figure = Dress(Object::New("One", stage)->Add<Figure>(),
                            drawing->looks[size_t(i) % drawing->looks.size()].name);
        figure->GetObject()->localScale = Vector3(1, 1, 1) * (place.y / drawing->size.y);
        figure->GetObject()->localPosition = {(float(i % columns) - float(columns - 1) / 2) * place.x,
                                              14 - float(i / columns + 1) * place.y, 0};
    }
    RunFor(0.5);
    return "";
}

const PlaySteps steps{
    {"figure", "PATH [LOOK] - shows a figure in the world and on a page, with a button for each of its moves",
     &ShowFigure},
    {"moments", "TRIGGER [SECONDS] - shows 18 moments of a move of that figure", &ShowMoments},
    {"crowd", "COUNT - shows that figure many times", &ShowCrowd},
};

} // namespace
