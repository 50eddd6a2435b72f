#include "app/games/phoneme_isolation/UIGiftboxScoreboard.h"

#include "app/games/phoneme_isolation/FloatAway.h"
#include "app/games/phoneme_isolation/GiftBox.h"
#include "engine/sound/SoundSource.h"

COMPONENT(UIGiftBoxScore)
COMPONENT(UIGiftboxScoreboard)

void UIGiftBoxScore::Fields(Archive& archive) {
    EACH_FIELD(archive, onScoreAwarded, onCollide, onAwarded, giftBoxScoreImage, originalColor);
}

void UIGiftBoxScore::Reset() {
    isAwarded = false;
    giftBoxScoreImage->color = originalColor;
}

static constexpr double FlightDuration = 0.75; // of a box to its place

Routine UIGiftBoxScore::PlayAward(Ref<GiftBox> giftBox) {
    isAwarded = true;
    auto box = giftBox->GetObject();
    // The box shrinks while it flies to its place.
    Sequence()
        .Then(ObjectTweens::Scale(box, {0.5f, 0.5f, 1}, 0.5).SetEase(Ease::OutBack))
        .Then(ObjectTweens::Scale(box, {0.25f, 0.25f, 1}, 0.25).SetEase(Ease::OutBack));
    co_await ObjectTweens::Position(box, GetObject()->Position(), FlightDuration)
        .SetEase(Ease::InBack)
        .Ended();

    auto sound = GetObject()->Get<SoundSource>();
    sound->PlayOnce(onCollide);
    giftBoxScoreImage->color = giftBox->BoxColor();
    box->SetActive(false);
    ObjectTweens::PunchScale(GetObject(), {1, 1, 0}, 0.5);
    co_await ObjectTweens::PunchRotation(GetObject(), 20, 0.5).Ended();
    onScoreAwarded->Play();
    sound->PlayOnce(onAwarded);
}

void UIGiftboxScoreboard::Initialize(int goal) {
    scoreGoal = goal;
    Tweens::Stop(*GetObject());
    GetObject()->localPosition = {};
    for (size_t i = 0; i < scoreBoxes.size(); ++i) {
        scoreBoxes[i]->GetObject()->SetActive(int(i) < scoreGoal);
        scoreBoxes[i]->Reset();
    }
    ActiveStar(); // fades all places, since none has a box yet
}

int UIGiftboxScoreboard::Score() const {
    return int(std::ranges::count_if(scoreBoxes, [](auto& scoreBox) { return scoreBox->IsAwarded(); }));
}

Routine UIGiftboxScoreboard::Score(Ref<GiftBox> giftBox) {
    const auto isEmpty = [](const Ref<UIGiftBoxScore>& scoreBox) { return !scoreBox->IsAwarded(); };
    const auto nextScoreBox = std::ranges::find_if(scoreBoxes, isEmpty);
    if (nextScoreBox == scoreBoxes.end()) co_return;
    ActiveStar();
    co_await (*nextScoreBox)->PlayAward(giftBox);
}

void UIGiftboxScoreboard::ActiveStar() {
    After(FlightDuration, [this] {
        for (auto& scoreBox : scoreBoxes)
            scoreBox->GetObject()->Get<CanvasGroup>()->alpha = scoreBox->IsAwarded() ? 1 : 0.7f;
    });
}

Routine UIGiftboxScoreboard::HoverOut(double duration) {
    co_await FloatAway(GetObject(), HoverOutDistance, duration).SetEase(Ease::InBack).Ended();
}
