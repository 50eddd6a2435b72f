// Measures pages, using a wall of cards with nine elements each: loading, layout and changes. Also measures
// the world, with objects that fall and pile up.
#include "engine/base/Clock.h"
#include "engine/base/MainLoop.h"
#include "engine/base/Task.h"
#include "engine/draw/Display.h"
#include "engine/draw/Font.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/ui/InlineStyle.h"
#include "engine/ui/Label.h"
#include "engine/ui/LayoutTemplate.h"
#include "engine/ui/Panels.h"

#include <benchmark/benchmark.h>
#include <fmt/format.h>

static constexpr const char* Sheet = R"(
    .wall { flex-direction: row; flex-wrap: wrap; width: 1280px; height: 800px; overflow: hidden; align-content: flex-start }
    .card { width: 200px; padding: 8px; margin: 6px; background-color: #fff; border-width: 2px; flex-shrink: 0 }
    .row { flex-direction: row; justify-content: space-between }
    .icon { width: 32px; height: 32px; background-color: #f80 }
    .grow { flex: 1 }
    .title { font-size: 20px }
    .wall .on { padding: 12px; background-color: #08f }
    .on .title { font-size: 22px }
    .wall .blue { background-color: #08f }
)";

static std::string WallMarkup(int64_t cardCount) {
    std::string text = "<Element class=\"wall\">";
    for (int64_t i = 0; i < cardCount; ++i)
        text +=
            fmt::format(R"(<Element class="card" name="Card {0}"><Element class="row"><Element class="icon"/>
<Label class="grow title" text="Lesson {0}"/><Element class="icon"/></Element><Element class="row">
<Label text="New letter"/><Label text="sounds"/></Element><Label class="grow" text="Read the word with me"/></Element>)",
                        i);
    return text + "</Element>";
}

namespace {
struct Page {
    explicit Page(int64_t cardCount) : markup(WallMarkup(cardCount)) {
        Display::Resize({1280, 800});
        auto settings = std::make_shared<PanelSettings>();
        settings->referenceSize = {1280, 800};
        settings->theme = std::make_shared<StyleSheet>(Sheet, "wall.css");
        panel = Make<Panel>(settings);
        panel->Update();
    }
    void Load() { // not part of the constructor, since LoadPage measures it
        LayoutTemplate(*ParseXml(markup, "wall.xml"), "wall.xml").AddTo(*panel->Root());
        panel->Update();
    }

    std::string markup;
    Held<Panel> panel;
};
} // namespace

static void LoadPage(benchmark::State& state) {
    Page page(state.range(0));
    for (auto _ : state) {
        page.Load();
        state.PauseTiming();
        page.panel->Root()->Clear();
        state.ResumeTiming();
    }
}
BENCHMARK(LoadPage)->Arg(200)->Arg(2000)->Unit(benchmark::kMillisecond);

// Makes one change after another to a single card, each followed by styling and layout.
static void Change(benchmark::State& state, const std::function<void(Element& card, bool odd)>& change) {
    Page page(state.range(0));
    page.Load();
    Ref<Element> card = page.panel->Root()->Q("Card 7");
    bool odd = false;
    for (auto _ : state) {
        odd = !odd;
        change(*card, odd);
        page.panel->Update();
    }
}
#define CHANGE(name, ...)                                                                                    \
    static void name(benchmark::State& state) {                                                              \
        Change(state, [](Element& card, bool odd) { __VA_ARGS__; });                                         \
    }                                                                                                        \
    BENCHMARK(name)->Arg(200)->Arg(2000)->Unit(benchmark::kMicrosecond);

CHANGE(ChangeClass, card.SetClass("on", odd))
CHANGE(ChangeColor, card.SetClass("blue", odd))
CHANGE(ChangeText, card.Q<Label>()->SetText(odd ? "Lesson done" : "Lesson 7"))
CHANGE(Move, card.Style().translate = Vector2(odd, 0))
CHANGE(Rest, static_cast<void>(card), static_cast<void>(odd)) // changes nothing

// The cost of a whole frame in an idle window, including drawing.
static void FrameAtRest(benchmark::State& state) {
    Display::Open("Rest", Window::Kind::Headless, {1280, 800});
    {
        Page page(state.range(0));
        page.Load();
        Display::Draw(); // not measured, since the first picture takes longer: it also renders the letters
        for (auto _ : state) {
            MainLoop::RunFrame();
            Display::Draw();
        }
        state.counters["draw calls"] = Display::DrawCalls();
    }
    Display::Close();
}
BENCHMARK(FrameAtRest)->Arg(0)->Arg(200)->Unit(benchmark::kMicrosecond);

// The CPU load of all threads, in percent of one core, once the first pictures have been drawn.
static Task<> MeasureLoad(double* percent) {
    co_await Delay(1000);
    const clock_t before = clock();
    co_await Delay(5000);
    *percent = double(clock() - before) / CLOCKS_PER_SEC / 5 * 100;
    MainLoop::Quit();
}

// The cost of the app in a window with an empty page.
static void WindowAtRest(benchmark::State& state) {
    Clock::UseRealTime();
    MainLoop::SetTargetFrameRate(144); // same as in the app; the screen limits it further
    try {
        Display::Open("Rest", Window::Kind::Visible, {1280, 800});
    } catch (const std::exception& error) { return state.SkipWithError(error.what()); }
    {
        Page page(0);
        page.Load();
        for (auto _ : state) {
            double percent = 0;
            MeasureLoad(&percent).Forget();
            MainLoop::Run(); // until MeasureLoad ends it
            state.counters["% of a core"] = percent;
        }
    }
    MainLoop::Close();
    Display::Close();
    Clock::UseSteps();
}
BENCHMARK(WindowAtRest)->Iterations(1)->Unit(benchmark::kSecond);

// The cost of each frame during ten seconds in which balls and boxes fall into a bin and settle.
static void PileUp(benchmark::State& state) {
    auto addBox = [](Vector2 position, Vector2 size) {
        auto box = Object::New("Thing");
        box->localPosition = position;
        box->Add<BoxCollider>()->size = size;
        return box;
    };
    addBox({0, -1}, {24, 2}); // the bin's floor and walls
    for (float x : {-11.f, 11.f}) addBox({x, 20}, {2, 40});
    for (int i = 0; i < state.range(0); ++i) {
        const int row = i / 20, column = i % 20;
        const float rowShift = row % 2 == 0 ? 0 : 0.25f; // so that things don't stack up neatly
        const Vector2 position{float(column) - 9.5f + rowShift, 2 + float(row) * 1.2f};
        if (i % 2) {
            addBox(position, {0.8f, 0.8f})->Add<Body>();
        } else {
            auto ball = Object::New("Ball");
            ball->localPosition = position;
            ball->Add<CircleCollider>()->radius = 0.4f;
            ball->Add<Body>();
        }
    }
    double longest = 0;
    for (auto _ : state) {
        const clock_t before = clock();
        MainLoop::RunFrame();
        longest = std::max(longest, double(clock() - before) / CLOCKS_PER_SEC * 1000);
    }
    state.counters["longest ms"] = longest;
    MainLoop::Close();
}
BENCHMARK(PileUp)->Arg(500)->Iterations(600)->Unit(benchmark::kMillisecond);

int main(int count, char** arguments) {
    Clock::UseSteps();
    Font::Load(std::filesystem::read_symlink("/proc/self/exe").parent_path() / "content/Fonts");
    benchmark::Initialize(&count, arguments);
    benchmark::RunSpecifiedBenchmarks();
}
