// WordPanel: a card that first shows the start of a word, then the whole word.
#pragma once

#include "engine/canvas/CanvasText.h"
#include "engine/scene/Script.h"

class WordPanel : public Script {
public:
    void ShowLetter(const std::string& word, char letter); // the letter may be in upper or lower case
    void ShowRest() { wordText->GetObject()->SetActive(true); }
    void Hide() { GetObject()->SetActive(false); }

    void Fields(Archive& archive) override;

private:
    Ref<CanvasText> wordFirstLetterText, wordText;
};
