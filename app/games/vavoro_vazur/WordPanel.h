// WordPanel: a card with the beginning of a word, and then all of it.
#pragma once

#include "engine/canvas/CanvasText.h"
#include "engine/scene/Script.h"

class WordPanel : public Script {
public:
    void ShowLetter(const std::string& word, char letter); // as it was eaten, small or capital
    void ShowRest() { wordText->GetObject()->SetActive(true); }
    void Hide() { GetObject()->SetActive(false); }

    void Fields(Archive& archive) override;

private:
    Ref<CanvasText> wordFirstLetterText, wordText;
};
