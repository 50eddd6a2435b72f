#include "app/map_pages/FooterView.h"

#include "app/base/ChildDataHelpers.h"
#include "app/qvui/events/LessonMapEvents.h"
#include "engine/draw/Picture.h"
#include "engine/ui/Button.h"
#include "engine/ui/InlineStyle.h"
#include "engine/ui/Label.h"

void FooterView::SetVisualElements() {
    originalPlacementAssessmentText = TopElement->Q<Label>("SkipAheadText")->Text();
}

void FooterView::RegisterButtonCallbacks() {
    TopElement->Q<Button>("PlacementAssessmentButton")->Clicked.Add(*this, [] {
        LessonMapEvents::ClickedPlacementAssessmentButton();
    });
}

void FooterView::RenderContent(const std::string& childName, const Asset<Picture>& avatar, bool showFooter) {
    TopElement->Q<Label>("SkipAheadText")
        ->SetText(ChildDataHelpers::InsertChildData(originalPlacementAssessmentText, childName, ""));
    TopElement->Q("AvatarImage")->Style().backgroundImage = avatar;
    TopElement->Q("PlacementAssessmentPrompt")->SetDisplayed(showFooter);
}
