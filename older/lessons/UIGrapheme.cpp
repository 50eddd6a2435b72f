#include "older/lessons/UIGrapheme.h"

#include "engine/canvas/CanvasLayout.h"
#include "engine/device/Language.h"
#include "older/widgets/UIHelpers.h"

COMPONENT(UIGrapheme)

void UIGrapheme::Fields(Archive& archive) {
    EACH_FIELD(archive, pillImage, pillObj, digraph, digraphLarge, longVowel, longVowelDouble, silentE,
               phonemeObj, phonemeText, textColor, textColorAlpha, normalColor, fastColor);
}

void UIGrapheme::Setup(const GraphemeInfo& info, GraphemeSetType graphemeSetType) {
    // These letters are closer together than usual.
    static const std::map<std::string, std::string> tightened{{"tch", "t<space=-30>ch"},
                                                              {"all", "a<space=-30>l<space=-30>l"}};
    const std::string letters = Language::JoinAccents(info.grapheme);
    ShowLetters(letters, info.graphemeType);
    if (const auto tight = tightened.find(letters); tight != tightened.end())
        phonemeText->text = tight->second;

    const bool isIsolated = graphemeSetType == GraphemeSetType::ISOLATED;
    float width = RegularWidth * float(Language::CodePoints(letters).size());
    // An i or l is narrower than other letters. If it's sounded out on its own, it still has a regular tile.
    if (letters == "ai" || letters == "al") {
        width = SmallerWidth + RegularWidth;
        phonemeText->style.spacing = -25 / phonemeText->style.size;
        phonemeObj->localPosition.x = 70;
    } else if (!isIsolated && (letters == "i" || letters == "l")) {
        width = SmallerWidth;
    }
    SetWidth(width);
    ShowPill(info, graphemeSetType, width);
    Tint(isIsolated ? textColorAlpha : textColor);
}

void UIGrapheme::ShowPill(const GraphemeInfo& info, GraphemeSetType graphemeSetType, float letterWidth) {
    static constexpr float PillHeight = 256;
    const bool isIsolated = graphemeSetType == GraphemeSetType::ISOLATED;
    const bool isDot = info.phonemeType == PhonemeType::FAST;
    // In a word that's read as a whole, letters added to it keep their own sound, such as the s in
    // "[friend]s".
    const bool isAdded =
        graphemeSetType == GraphemeSetType::SIGHT_WORD && info.phonemeType != PhonemeType::NONE;
    const bool hasPill = (isIsolated || isAdded) && info.graphemeType != GraphemeType::SILENT_E;
    pillObj->GetObject()->SetActive(hasPill);
    pillObj->SetSize({isDot ? PillHeight : letterWidth, PillHeight});
    pillImage->color = isDot ? fastColor : normalColor;
}

void UIGrapheme::SetupGraphemeOnly(GraphemeType type, const std::string& text) {
    ShowLetters(text, type);
    const bool isDouble = type == GraphemeType::DIGRAPH || type == GraphemeType::DOUBLE;
    SetWidth(isDouble ? 2 * RegularWidth : RegularWidth);
    pillObj->GetObject()->SetActive(false);
    Tint(textColor);
}

void UIGrapheme::ShowLetters(const std::string& text, GraphemeType type) {
    using enum GraphemeType;
    graphemeType = type;
    phonemeText->text = text;
    const std::u32string letters = Language::CodePoints(text);
    const bool needsLargeMark = letters.size() > 2;
    UIHelpers::Show(digraph, type == DIGRAPH && !needsLargeMark);
    UIHelpers::Show(digraphLarge, type == DIGRAPH && needsLargeMark);
    UIHelpers::Show(longVowel, type == LONG_VOWEL || type == SOFT_C);
    UIHelpers::Show(longVowelDouble, type == LONG_VOWEL_DOUBLE);
    UIHelpers::Show(silentE, type == SILENT_E);
    // Of the lowercase letters that can have a mark, only these are tall. A t only has one as part of "th".
    const bool hasTallLetter = text.find_first_of("hilk") != text.npos;
    if (std::ranges::none_of(letters, Language::IsCapital)) MoveIconForLowerCase(hasTallLetter);
}

// Marks sit directly above their letters. In the template, they're at the right height for a capital.
void UIGrapheme::MoveIconForLowerCase(bool isLowerException) {
    for (auto& mark : {digraph, digraphLarge, longVowel, longVowelDouble, silentE})
        mark->GetObject()->localPosition.y -= isLowerException ? 10 : 200;
}

void UIGrapheme::SetWidth(float width) {
    const auto item = GetObject()->Get<CanvasItem>();
    item->minSize.x = item->preferredSize.x = width;
}

void UIGrapheme::UpdatePhonemeActiveState(bool active) {
    if (graphemeType != GraphemeType::SILENT_E) Tint(active ? textColor : textColorAlpha);
}

void UIGrapheme::Tint(Color color) {
    phonemeText->color = color;
    for (auto& mark : {digraph, digraphLarge, longVowel, longVowelDouble}) mark->color = color;
}
