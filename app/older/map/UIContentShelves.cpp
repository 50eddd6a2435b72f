#include "app/older/map/UIContentShelves.h"

#include "app/user/UserManager.h"
#include "engine/canvas/CanvasImage.h"

const Messages& UIContentShelves::Handlers() const {
    static const Messages all{{"Show", &UIContentShelves::Show},
                              {"Hide", &UIContentShelves::Hide},
                              {"OnCloseButtonClicked", &UIContentShelves::OnCloseButtonClicked}};
    return all;
}

void UIContentShelves::Fields(Archive& archive) {
    static const FieldNames names("container, shelfTemplate, thingTemplate, boardColor, boardEdgeColor");
    archive.Each(names, container, shelfTemplate, thingTemplate, boardColor, boardEdgeColor);
}

void UIContentShelves::Created() {
    FillShelves();
    UserManager::UserUpdated.Add(*this, [this] { RefreshLocks(); });
}

void UIContentShelves::Show(Ref<Object> owner) {
    panelOwner = owner;
    GetObject()->SetActive(true);
}

void UIContentShelves::OnCloseButtonClicked() {
    if (panelOwner) panelOwner->Send("OverlayPanelClosedMsg", 0);
    Hide();
}

Ref<Object> UIContentShelves::Add() {
    if (count % PerShelf == 0) {
        const auto shelf = shelfTemplate->Instantiate(container);
        shelf->Find("Board")->Get<CanvasImage>()->color = boardColor;
        shelf->Find("Edge")->Get<CanvasImage>()->color = boardEdgeColor;
    }
    const auto shelf = container->Child(container->ChildCount() - 1);
    const auto thing = thingTemplate->Instantiate(shelf->Find("Places")->Child(count % PerShelf));
    thing->Find("Thing")->SetLocalRotation(count % 2 ? 0.7f
                                                     : -0.7f); // nobody puts things down quite straight
    ++count;
    return thing;
}
