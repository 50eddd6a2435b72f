#include "older/map/UIContentShelves.h"

#include "app/user/UserManager.h"
#include "engine/canvas/CanvasImage.h"

void UIContentShelves::Fields(Archive& archive) {
    EACH_FIELD(archive, container, shelfTemplate, thingTemplate, boardColor, boardEdgeColor);
}

void UIContentShelves::Created() {
    FillShelves();
    UserManager::UserUpdated.Add(*this, [this] { RefreshLocks(); });
}

Ref<Object> UIContentShelves::Add() {
    if (count % PerShelf == 0) {
        const auto shelf = shelfTemplate->Instantiate(container);
        shelf->Find("Board")->Get<CanvasImage>()->color = boardColor;
        shelf->Find("Edge")->Get<CanvasImage>()->color = boardEdgeColor;
    }
    const auto shelf = container->Child(container->ChildCount() - 1);
    const auto thing = thingTemplate->Instantiate(shelf->Find("Places")->Child(count % PerShelf));
    thing->Find("Thing")->SetLocalRotation(count % 2 ? 0.7f : -0.7f); // slightly tilted, like on a real shelf
    ++count;
    return thing;
}
