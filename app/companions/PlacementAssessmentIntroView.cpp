#include "app/companions/PlacementAssessmentIntroView.h"

#include "app/base/ChildDataHelpers.h"
#include "app/qvui/events/PlacementAssessmentEvents.h"
#include "engine/draw/Picture.h"
#include "engine/ui/Button.h"
#include "engine/ui/InlineStyle.h"
#include "engine/ui/Label.h"

using Events = PlacementAssessmentEvents;

void PlacementAssessmentIntroView::SetVisualElements() {
    fadingElement = TopElement->Q("Background");
    for (auto& label : {TopElement->Q<Label>("Title2"), TopElement->Q<Label>("Subtitle"),
                        TopElement->Q("ContinueButton")->Q<Label>()})
        texts.emplace_back(label, label->Text());
}

void PlacementAssessmentIntroView::RegisterButtonCallbacks() {
    TopElement->Q<Button>("ContinueButton")->Clicked.Add(*this, [] { Events::IntroContinue(); });
    TopElement->Q<Button>("CancelButton")->Clicked.Add(*this, [] { Events::IntroCancel(); });
}

void PlacementAssessmentIntroView::SetChildData(const std::string& name, const Asset<Picture>& avatar) {
    TopElement->Q("AvatarImage")->Style().backgroundImage = Sprite(avatar.Shared());
    for (auto& [label, text] : texts)
        label->SetText(ChildDataHelpers::InsertChildData(text, name, /*gender*/ ""));
}
