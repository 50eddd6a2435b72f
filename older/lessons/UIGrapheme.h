// UIGrapheme: the tile of one letter, or of a few that make one sound, with its marks above and, on sound
// sliders, a pill below: a bar is held, a dot is said fast.
#pragma once

#include "engine/canvas/CanvasImage.h"
#include "engine/canvas/CanvasText.h"
#include "older/lessons/GraphemeSet.h"

class UIGrapheme : public Component {
public:
    void Setup(const GraphemeInfo& info, GraphemeSetType graphemeSetType);
    void SetupGraphemeOnly(GraphemeType type, const std::string& text); // without a pill

    void UpdatePhonemeActiveState(bool active); // lit or dimmed; a silent e keeps sleeping
    int GetNumCharactersInPhoneme() const { return int(phonemeText->CharacterCount()); }

    void Fields(Archive& archive) override;

private:
    static constexpr float SmallerWidth = 390, RegularWidth = 680; // of a letter

    void Write(const std::string& text, GraphemeType type);
    void MoveIconForLowerCase(bool isLowerException);
    void SetWidth(float width);
    void Tint(Color color);

    Ref<CanvasImage> pillImage;
    Ref<CanvasRect> pillObj; // in which the image keeps a distance from all sides
    Ref<CanvasImage> digraph, digraphLarge, longVowel, longVowelDouble, silentE;
    Ref<Object> phonemeObj; // holds all that is seen
    Ref<CanvasText> phonemeText;
    Color textColor, textColorAlpha, normalColor, fastColor; // lit and dimmed letters, bars and dots
    GraphemeType graphemeType = GraphemeType::NORMAL;
};
