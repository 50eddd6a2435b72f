// UILetterRows: large letters, those of a word side by side.
#pragma once

#include "older/lessons/UILetterDisplayLetter.h"

class UILetterRows : public Script {
public:
    void Fill(const std::vector<std::vector<LetterDisplayData>>& words);
    // Lets the letters stand out one after the other.
    void Emphasize(double delay, double delayOfNext, const std::string& tweenId);

    void Fields(Archive& archive) override;

private:
    Ref<Object> holder;
    std::string letterTemplate;
    std::vector<Ref<UILetterDisplayLetter>> letters;
};
