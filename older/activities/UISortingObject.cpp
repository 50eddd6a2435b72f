#include "older/activities/UISortingObject.h"

#include "engine/motion/ObjectTweens.h"
#include "older/activities/SortingBoard.h"
#include "older/books/GraphemeTextData.h"
#include "older/widgets/UIFades.h"
#include "older/widgets/UIHelpers.h"

COMPONENT(UISortingObject)

void UISortingObject::Fields(Archive& archive) { EACH_FIELD(archive, sortingImage, sortingWord); }

void UISortingObject::Setup(Ref<SortingBoard> owner, Ref<Object> home, const Sprite& picture,
                            const std::string& word, int sortOrder) {
    board = owner;
    homePosition = home;
    sortedPosition = sortOrder;
    UIHelpers::Show(sortingImage, bool(picture));
    UIHelpers::Show(sortingWord, !word.empty());
    sortingImage->sprite = picture;
    sortingWord->text = GraphemeTextData::StripPhoneticSyntax(word);
}

// Follows the card's place or home, which may still be moving with its row.
void UISortingObject::LateFrame() {
    if (IsDragged()) return;
    const Ref<Object> target = targetPlace ? targetPlace->GetObject() : homePosition;
    GetObject()->SetPosition(LerpUnclamped(glideStart, target->Position(), glideProgress));
}

void UISortingObject::Glide(double seconds) {
    glide.Stop();
    glideStart = GetObject()->Position();
    glide = Tweens::Between(
                0.f, 1, [this](float value) { glideProgress = value; }, seconds)
                .SetEase(Ease::OutSine)
                .SetOwner(*this);
}

void UISortingObject::UpdateLook(bool isHeld) {
    const float size = isHeld || targetPlace ? LargerSize : 1;
    ObjectTweens::Scale(GetObject(), {size, size, 1}, 0.15);
    ObjectTweens::LocalRotation(GetObject(), IsDragged() ? DragRotate : 0, 0.15);
    UIFades::Fade(GetObject()->Get<CanvasGroup>(), IsDragged() ? DragAlpha : 1, 0.15);
}

void UISortingObject::HoverOver(const Ref<UISortingDropTarget>& place) {
    if (place == targetPlace) return;
    if (targetPlace) targetPlace->SetHighlighted(false);
    targetPlace = place;
    if (targetPlace) targetPlace->SetHighlighted(true);
}

void UISortingObject::DragBegan(const WorldPointer& pointer) {
    if (IsDragged()) return;
    touchFingerID = pointer.id;
    if (targetPlace) {
        targetPlace->Release(this);
        targetPlace = {};
        board->CardRemoved();
    }
    GetObject()->SetSiblingIndex(GetObject()->Parent()->ChildCount() - 1); // in front of the other cards
    UpdateLook(/*isHeld*/ true);
}

void UISortingObject::Dragged(const WorldPointer& pointer) {
    if (pointer.id != touchFingerID) return;
    GetObject()->SetPosition({pointer.world, GetObject()->Position().z});
    HoverOver(board->FreePlaceAt(pointer.world));
}

void UISortingObject::DragEnded(const WorldPointer& pointer) {
    if (pointer.id != touchFingerID) return;
    touchFingerID = NoFinger;
    // Another finger may have dropped a card in this place while this card was above it.
    if (targetPlace && !targetPlace->IsFree()) targetPlace = {};
    UpdateLook(/*isHeld*/ false);
    if (!targetPlace) return Glide(ResetTime);
    Glide(LockInTime);
    targetPlace->Hold(this);
    board->CardPlaced();
}

void UISortingObject::ResetToStart() {
    touchFingerID = NoFinger;
    if (targetPlace) targetPlace->Release(this);
    targetPlace = {};
    UpdateLook(/*isHeld*/ false);
    Glide(ResetTime);
}
