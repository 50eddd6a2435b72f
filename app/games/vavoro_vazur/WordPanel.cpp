#include "app/games/vavoro_vazur/WordPanel.h"

COMPONENT(WordPanel)

void WordPanel::Fields(Archive& archive) { EACH_FIELD(archive, wordFirstLetterText, wordText); }

void WordPanel::ShowLetter(const std::string& word, char letter) {
    wordFirstLetterText->text = std::string(1, letter);
    wordText->text = word.substr(1);
    wordText->GetObject()->SetActive(false);
    GetObject()->SetActive(true);
}
