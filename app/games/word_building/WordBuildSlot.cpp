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
    const char letter = hasLanded ? occupyingTile->Letter() : anchoredLetter;
    return char(std::tolower(letter));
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
    if (on == isHighlighted) return;
    isHighlighted = on;
    Tweens::Stop(*highlightSprite);
    ObjectTweens::Fade(highlightSprite, on ? 1 : 0, 0.15);
    ScaleForHighlight(outlineSprite->GetObject());
    if (occupyingTile) ScaleForHighlight(occupyingTile->GetObject());
}

void WordBuildSlot::ScaleForHighlight(const Ref<Object>& object) const {
    constexpr const char* id = "SlotHighlight";
    const float scale = isHighlighted ? 0.95f : 1;
    const Ease ease = isHighlighted ? Ease::InOutQuad : Ease::OutQuad;
    Tweens::Stop(*object, id);
    ObjectTweens::Scale(object, {scale, scale, 1}, 0.2).SetEase(ease).SetId(id);
}

void WordBuildSlot::PlayShake() {
    auto holder = monkey->GetObject();
    Tweens::Stop(*holder);
    Sequence shake;
    const auto addSwing = [&](float angle, double share) {
        shake.Then(
            ObjectTweens::LocalRotation(holder, angle, share * ShakeDuration).SetEase(Ease::InOutQuad));
    };
    addSwing(-8.6f, 0.2);
    addSwing(8.6f, 0.25);
    addSwing(-6.9f, 0.25);
    addSwing(6.9f, 0.3);
    constexpr double settleSeconds = 0.3; // in addition to ShakeDuration
    shake.Then(ObjectTweens::LocalRotation(holder, 0, settleSeconds)).SetOwner(*holder);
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
