#include "older/activities/SortingBoard.h"

#include "app/base/HelpersAndExtensions.h"
#include "engine/base/MainLoop.h"
#include "engine/motion/ObjectTweens.h"

COMPONENT(SortingBoard)

const Messages& SortingBoard::Handlers() const {
    static const Messages all{{"OnUndoButtonClicked", &SortingBoard::OnUndoButtonClicked}};
    return all;
}

void SortingBoard::Fields(Archive& archive) {
    EACH_FIELD(archive, dropTargetTemplate, sortingTemplate, dropTargetObjsContainer, sortingObjectsContainer,
               sortingObjectsCanvas, cardShape, correctSequenceClip, inCorrectSequenceClip,
               correctSequenceEffect);
}

void SortingBoard::Created() {
    MainLoop::FocusChanged.Add(*this, [this](bool isGained) {
        const bool isFull = std::ranges::none_of(dropTargetObjects, &UISortingDropTarget::IsFree);
        if (!isGained && !isFull) OnUndoButtonClicked();
    });
}

void SortingBoard::Begin(int places, const std::vector<Card>& cards) {
    for (int i = 0; i < places; ++i) {
        const Ref<Object> place = dropTargetTemplate->Instantiate(dropTargetObjsContainer);
        dropTargetObjects.push_back(place->Get<UISortingDropTarget>());
        dropTargetObjects.back()->Setup(i);
    }
    std::vector<Ref<Object>> homes; // shuffled, so that the cards don't start in the right order
    for (size_t i = 0; i < cards.size(); ++i) {
        homes.push_back(Object::New("Home", sortingObjectsContainer));
        homes.back()->Add<CanvasRect>();
    }
    CollectionExtensions::Shuffle(homes);
    for (size_t i = 0; i < cards.size(); ++i) {
        const Ref<Object> card = sortingTemplate->Instantiate(sortingObjectsCanvas);
        sortingObjects.push_back(card->Get<UISortingObject>());
        sortingObjects.back()->Setup(this, homes[i], cards[i].picture, cards[i].word, int(i));
    }
}

// All places have the same size, the largest that fits. Cards are smaller until they're in a place.
void SortingBoard::LateFrame() {
    const Vector2 boardSize = CanvasRect::BoundsOf(*GetObject()).Size();
    const float columns = float(std::max(sortingObjects.size(), size_t(1)));
    const float maxWidth = (boardSize.x - Spacing * (columns - 1)) / columns;
    // A row of places and a row of the smaller cards share the board's height.
    const float maxHeight = (boardSize.y - Spacing) / (1 + 1 / UISortingObject::LargerSize);
    const Vector2 placeSize = cardShape * std::min(maxWidth / cardShape.x, maxHeight / cardShape.y);
    const Vector2 cardSize = placeSize / UISortingObject::LargerSize;
    for (auto& place : dropTargetObjsContainer->Children()) place->Get<CanvasRect>()->SetSize(placeSize);
    for (auto& home : sortingObjectsContainer->Children()) home->Get<CanvasRect>()->SetSize(cardSize);
    for (auto& card : sortingObjectsCanvas->Children()) card->Get<CanvasRect>()->SetSize(cardSize);
}

Ref<UISortingDropTarget> SortingBoard::FreePlaceAt(Vector2 worldPoint) const {
    for (auto& place : dropTargetObjects)
        if (place->IsFree() && place->GetObject()->Get<CanvasRect>()->Contains(worldPoint)) return place;
    return {};
}

void SortingBoard::CardPlaced() {
    if (std::ranges::any_of(dropTargetObjects, &UISortingDropTarget::IsFree)) return;
    if (!std::ranges::all_of(dropTargetObjects, &UISortingDropTarget::HoldsRightObject)) {
        check = Start(ReleaseWrongCards());
        return;
    }
    GetObject()->Get<SoundSource>()->PlayOnce(correctSequenceClip);
    correctSequenceEffect->Play();
    for (auto& place : dropTargetObjects)
        ObjectTweens::PunchScale(place->OccupyingObject()->GetObject(), {0.12f, 0.12f, 0}, 0.5)
            .SetDelay(0.5); // first, the cards glide in
    Solved();
}

Routine SortingBoard::ReleaseWrongCards() {
    co_await Seconds(0.3);
    GetObject()->Get<SoundSource>()->PlayOnce(inCorrectSequenceClip);
    co_await Seconds(1);
    for (auto& place : dropTargetObjects)
        if (!place->HoldsRightObject()) place->OccupyingObject()->ResetToStart();
}

void SortingBoard::OnUndoButtonClicked() {
    check.Stop();
    for (auto& card : sortingObjects) card->ResetToStart();
}

void SortingBoard::Say(const std::string& clip) {
    if (!clip.empty()) GetObject()->Get<SoundSource>()->PlayOnce(Resources::Load<SoundClip>(clip));
}
