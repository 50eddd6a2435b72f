// Steps for the grown-ups' gate.

#include "app/grownups/GrownupGateSpawner.h"
#include "app/grownups/GrownupGateUtil.h"
#include "engine/device/Language.h"
#include "engine/ui/Label.h"
#include "tools/play/Steps.h"

#include <fmt/core.h>

static std::string PassGate(App& app, PlayWords&) {
    WaitUntil([] { return bool(GrownupGateSpawner::I().Gate()); }, "no gate is open");
    auto page = GrownupGateSpawner::I().Gate()->GetObject()->Get<Document>()->Root();
    RunFor(2); // time to read
    if (!GrownupGateSpawner::I().Gate()) throw PlayError("the gate has closed");
    for (int i = 0; i < GrownupGateView::GrownupGateInputSequenceLength; ++i) {
        const std::string word = page->Q<Label>(fmt::format("WordNumberLabel{}", i))->Text();
        auto& words = GrownupGateUtil::NumbersSpelled();
        const auto found =
            std::ranges::find(words, word, [](const std::string& each) { return Language::Upper(each); });
        const auto number = found - words.begin();
        FollowStep(app, fmt::format("poke {}", number));
    }
    RunFor(2);
    return "";
}

static const PlaySteps steps{
    {"gate", "- passes the gate as a grown-up would", &PassGate},
};
