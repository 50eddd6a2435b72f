// UILetterRows: rows of large letters. The letters of a word are next to each other.
#pragma once

#include "older/lessons/UILetterDisplayLetter.h"

class UILetterRows : public Script {
public:
    void Fill(const std::vector<std::vector<LetterDisplayData>>& words);
    // Highlights one letter after another.
    void Emphasize(double delay, double delayOfNext, const std::string& tweenId);

    void Fields(Archive& archive) override;

private:
    Ref<Object> holder;
    std::string letterTemplate;
    std::vector<Ref<UILetterDisplayLetter>> letters;
};
