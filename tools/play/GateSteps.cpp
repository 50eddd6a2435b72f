// Steps about the gate for grown-ups.

#include "app/grownups/GrownupGateSpawner.h"
#include "app/grownups/GrownupGateUtil.h"
#include "engine/device/Language.h"
#include "engine/ui/Label.h"
#include "tools/play/Steps.h"

#include <fmt/core.h>

static std::string PassGate(App& app, PlayWords&) {
    auto gate = GrownupGateSpawner::I().Gate();
    if (!gate) throw PlayError("no gate is open");
    auto page = gate->GetObject()->Get<Document>()->Root();
    WaitUntil([&] { return !page->Q({}, "grownup-gate--resting"); }, "the gate still rests", 300);
    for (int i = 0; i < GrownupGateView::GrownupGateInputSequenceLength; ++i) {
        std::string word = page->Q<Label>(fmt::format("WordNumberLabel{}", i))->Text();
        auto& spelled = GrownupGateUtil::NumbersSpelled();
        auto number =
            std::ranges::find(spelled, word, [](const std::string& text) { return Language::Upper(text); });
        FollowStep(app, fmt::format("tap {}", number - spelled.begin()));
    }
    RunFor(2);
    return "";
}

static const PlaySteps steps{
    {"gate", "- passes the open gate as a grown-up would", &PassGate},
};
