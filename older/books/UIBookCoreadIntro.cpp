#include "older/books/UIBookCoreadIntro.h"

COMPONENT(UIBookCoreadIntro)

const Messages& UIBookCoreadIntro::Handlers() const {
    static const Messages all{{"OnCompleteButtonClicked", &UIBookCoreadIntro::OnCompleteButtonClicked}};
    return all;
}

void UIBookCoreadIntro::Fields(Archive& archive) { EACH_FIELD(archive, overlay, grownupTooltip); }

void UIBookCoreadIntro::Init(Ref<Object> introOwner, Vector3 position, float height, float width,
                             bool showGrownup) {
    owner = introOwner;
    grownupTooltip->SetActive(showGrownup);
    GetObject()->SetActive(true);
    SetSpotlightPositionAndSize(position, height, width);
}

void UIBookCoreadIntro::SetSpotlightPositionAndSize(Vector3 position, float height, float width) {
    overlay->SetSize(Vector2{width, height} + SpotlightPadding);
    overlay->GetObject()->SetPosition(position);
}

void UIBookCoreadIntro::OnCompleteButtonClicked() {
    if (owner) owner->Send("PunctuationSpotlightDeactivatedMsg");
    GetObject()->SetActive(false);
}
