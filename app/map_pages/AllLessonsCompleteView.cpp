#include "app/map_pages/AllLessonsCompleteView.h"

#include "app/qvui/events/AllLessonsCompleteEvents.h"
#include "engine/device/Language.h"
#include "engine/draw/Markup.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"

#include <fmt/core.h>

static constexpr std::string_view LowLetters = "acegmnopqrsuvwxyz"; // on which the eyes sit lower
static constexpr int FadeDuration = 600;                      // in milliseconds, as the style sheet says
static constexpr double HopDuration = 0.45, HopOffset = 0.12; // in seconds

void AllLessonsCompleteView::SetVisualElements() { nameRow = TopElement->Q("Name"); }

void AllLessonsCompleteView::RegisterButtonCallbacks() {
    TopElement->Q<Button>("FinishButton")->Clicked.Add(*this, [this] { Hide(); });
    // A long name dances smaller.
    nameRow->On<GeometryChanged>(*this, [this](GeometryChanged& event) {
        nameRow->Style().scale =
            std::min(1.f, TopElement->Box().width * 0.9f / std::max(event.box.width, 1.f));
    });
}

void AllLessonsCompleteView::SpellName(const std::string& name) {
    nameRow->Clear();
    std::string rest = name;
    for (int place = 0; !rest.empty(); ++place) {
        const std::string letter = Language::Cut(rest, 1);
        AddLetter(letter, place);
        rest.erase(0, letter.size());
    }
}

void AllLessonsCompleteView::AddLetter(const std::string& letter, int place) {
    static constexpr const char* hues[] = {"coral", "violet", "leaf", "sun", "sky"};
    auto box = nameRow->Add<Element>();
    box->AddClass("party__letter");
    box->AddClass(fmt::format("party__letter--{}", hues[place % 5]));
    box->SetClass("party__letter--low", LowLetters.find(letter) != std::string_view::npos);
    box->Add<Label>(Literal(letter))->AddClass("party__shape");
    if (letter == " ") return;
    for (const char* part : {"party__lids", "party__eyes"}) box->Add<Element>()->AddClass(part);
    Tweens::Between(
        0.f, -26.f,
        [box](float height) {
            box->Style().translate = Vector2{0, height};
        },
        HopDuration)
        .SetEase(Ease::OutQuad)
        .SetDelay(place * HopOffset)
        .SetLoops(Tween::Endless, Tween::Loop::BackAndForth)
        .SetOwner(*box);
}

void AllLessonsCompleteView::ShowToaster() { TopElement->Q("Container")->AddClass("pseudo-toaster--active"); }

void AllLessonsCompleteView::Hide() { FadeOut().Forget(); }

Task<> AllLessonsCompleteView::FadeOut() {
    if (std::exchange(isClosing, true)) co_return;
    TopElement->AddClass(StyleClassConsts::FadeOut);
    co_await Delay(FadeDuration);
    if (!IsAlive()) co_return;
    UIView::Hide();
    AllLessonsCompleteEvents::Closed();
}
