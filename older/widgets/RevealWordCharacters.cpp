#include "older/widgets/RevealWordCharacters.h"

#include "engine/device/Language.h"
#include "engine/device/Screen.h"

COMPONENT(RevealWordCharacters)
COMPONENT(FontResizer)

void RevealWordCharacters::Fields(Archive& archive) {
    EACH_FIELD(archive, wordToReveal, leftMostEffect, rightMostEffect, reverseReveal, revealCharacterDelay);
}

void RevealWordCharacters::Enabled() {
    word = wordToReveal->text;
    wordToReveal->text.clear();
    Start(Reveal());
}

void RevealWordCharacters::Disabled() {
    if (wordToReveal) wordToReveal->text = word;
}

Routine RevealWordCharacters::Reveal() {
    const std::u32string letters = Language::CodePoints(word);
    for (size_t shown = 1; shown <= letters.size(); ++shown) {
        co_await Seconds(revealCharacterDelay);
        const size_t first = reverseReveal ? letters.size() - shown : 0;
        wordToReveal->text = Language::FromCodePoints(letters.substr(first, shown));
    }
    for (auto& effect : {leftMostEffect, rightMostEffect})
        if (effect) effect->Play();
}

// On a screen with half as many pixels, the text is about 17% larger. It never grows by more than half.
void FontResizer::Started() {
    auto text = GetObject()->Get<CanvasText>();
    if (!text) return;
    constexpr float TabletArea = 2732 * 2048; // in pixels, on the tablet that the text's size was chosen for
    const float area = Screen::Size().x * Screen::Size().y;
    const float averageArea = (TabletArea + area) * 0.5f;
    const float growth = (TabletArea - area) / averageArea * 0.25f;
    text->style.size = std::nearbyint(text->style.size + growth * text->style.size);
}
