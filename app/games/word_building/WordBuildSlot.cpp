#include "app/games/word_building/WordBuildSlot.h"

#include "app/games/word_building/WordBuildLetterTile.h"
#include "engine/motion/ObjectTweens.h"

#include <cctype>

COMPONENT(WordBuildSlot)

void WordBuildSlot::Fields(Archive& archive) {
    EACH_FIELD(archive, outlineSprite, highlightSprite, anchoredLetterTile, anchoredLetterText, monkey,
               cardParent);
}

void WordBuildSlot::Initialize(int index, const SlotDefinition& definition,
                               WordBuildEnvironment environment) {
    slotIndex = index;
    anchoredLetter = definition.anchoredLetter;
    if (IsAnchored()) anchoredLetterText->text = anchoredLetter;
    anchoredLetterTile->SetActive(IsAnchored());
    outlineSprite->GetObject()->SetActive(!IsAnchored());
    highlightSprite->color.a = 0;
    monkey->Hold(cardParent, environment);
}

char WordBuildSlot::GetLetter() const {
    const bool hasLanded = occupyingTile && occupyingTile->State() == WordBuildLetterTile::TileState::Slotted;
    return char(std::tolower(hasLanded ? occupyingTile->Letter() : anchoredLetter));
}

void WordBuildSlot::ReceiveTile(Ref<WordBuildLetterTile> tile) {
    SetHighlight(false);
    occupyingTile = tile;
}

void WordBuildSlot::PlaceTile() { outlineSprite->GetObject()->SetActive(false); }

Ref<WordBuildLetterTile> WordBuildSlot::RemoveTile(bool isIncorrect) {
    if (!occupyingTile) return nullptr;
    outlineSprite->GetObject()->SetActive(true);
    if (isIncorrect) monkey->PlayDropping();
    return std::exchange(occupyingTile, {});
}

void WordBuildSlot::SetHighlight(bool on) {
    static constexpr const char* id = "SlotHighlight";
    if (std::exchange(isHighlighted, on) == on) return;
    Tweens::Stop(*highlightSprite);
    ObjectTweens::Fade(highlightSprite, on ? 1 : 0, 0.15);
    const float scale = on ? 0.95f : 1;
    auto shrink = [&](const Ref<Object>& object) {
        Tweens::Stop(*object, id);
        ObjectTweens::Scale(object, {scale, scale, 1}, 0.2)
            .SetEase(on ? Ease::InOutQuad : Ease::OutQuad)
            .SetId(id);
    };
    shrink(outlineSprite->GetObject());
    if (occupyingTile) shrink(occupyingTile->GetObject());
}

void WordBuildSlot::PlayShake() {
    auto holder = monkey->GetObject();
    Tweens::Stop(*holder);
    Sequence shake;
    for (auto& [angle, share] : {std::pair(-8.6f, 0.2), {8.6f, 0.25}, {-6.9f, 0.25}, {6.9f, 0.3}})
        shake.Then(
            ObjectTweens::LocalRotation(holder, angle, share * ShakeDuration).SetEase(Ease::InOutQuad));
    shake.Then(ObjectTweens::LocalRotation(holder, 0, 0.3)).SetOwner(*holder);
}

void WordBuildSlot::PlayCelebration(double delay) {
    monkey->PlayCelebration();
    for (auto& object : {monkey->GetObject(), cardParent}) {
        Tweens::Stop(*object);
        Sequence()
            .Wait(delay)
            .Then(ObjectTweens::Scale(object, {1.1f, 1.1f, 1}, 0.15))
            .Then(ObjectTweens::Scale(object, {1, 1, 1}, 0.2))
            .SetOwner(*object);
    }
}
