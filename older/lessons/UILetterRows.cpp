#include "older/lessons/UILetterRows.h"

#include "engine/canvas/CanvasLayout.h"
#include "engine/motion/Tween.h"
#include "engine/scene/ObjectTemplate.h"

COMPONENT(UILetterRows)

void UILetterRows::Fields(Archive& archive) { EACH_FIELD(archive, holder, letterTemplate); }

void UILetterRows::Fill(const std::vector<std::vector<LetterDisplayData>>& words) {
    const auto letter = Resources::Load<ObjectTemplate>(letterTemplate);
    for (auto& word : words) {
        const Ref<Object> row = Object::New("Word", holder);
        const auto line = row->Add<CanvasRow>();
        line->width.controlsSize = line->height.controlsSize = true;
        for (const LetterDisplayData& data : word) {
            letters.push_back(letter->Instantiate(row)->Get<UILetterDisplayLetter>());
            letters.back()->Setup(data);
        }
    }
}

void UILetterRows::Emphasize(double delay, double delayOfNext, const std::string& tweenId) {
    for (const auto& letter : letters) {
        Tweens::After(delay, [letter] { letter->EmphasizeLetter(); }).SetOwner(*letter).SetId(tweenId);
        delay += delayOfNext;
    }
}
