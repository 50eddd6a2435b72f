// UIGrapheme: a tile with a letter, or with several letters that make one sound. Marks are above the letters.
// On sound sliders, there's also a pill below: a bar for drawn-out sounds, a dot for quick ones.
#pragma once

#include "engine/canvas/CanvasImage.h"
#include "engine/canvas/CanvasText.h"
#include "older/lessons/GraphemeSet.h"

class UIGrapheme : public Component {
public:
    void Setup(const GraphemeInfo& info, GraphemeSetType graphemeSetType);
    void SetupGraphemeOnly(GraphemeType type, const std::string& text); // without a pill

    void UpdatePhonemeActiveState(bool active); // lit or dimmed; a silent e always stays asleep
    int GetNumCharactersInPhoneme() const { return int(phonemeText->CharacterCount()); }

    void Fields(Archive& archive) override;

private:
    static constexpr float SmallerWidth = 390, RegularWidth = 680; // widths of a letter

    void ShowLetters(const std::string& text, GraphemeType type);
    void ShowPill(const GraphemeInfo& info, GraphemeSetType graphemeSetType, float letterWidth);
    void MoveIconForLowerCase(bool isLowerException); // true for letters almost as tall as a capital
    void SetWidth(float width);
    void Tint(Color color);

    Ref<CanvasImage> pillImage;
    Ref<CanvasRect> pillObj; // includes a margin around the image
    // The marks. longVowel is a bar that's also above a soft c.
    Ref<CanvasImage> digraph, digraphLarge, longVowel, longVowelDouble, silentE;
    Ref<Object> phonemeObj; // contains everything visible
    Ref<CanvasText> phonemeText;
    Color textColor, textColorAlpha, normalColor, fastColor; // lit letters, dimmed letters, bars and dots
    GraphemeType graphemeType = GraphemeType::NORMAL;
};
