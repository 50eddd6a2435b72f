#include "app/activities/ActivityComprehensionFindView.h"

#include "app/lessons/ActivityViews.h"

ACTIVITY_VIEW(ActivityComprehensionFindView, ComprehensionFind)

void ActivityComprehensionFindView::OnDataUpdated() {
    ActivityTextboxView::OnDataUpdated();
    Textbox->SetExtraPadding(true);
    Textbox->SetIconHidden(true);
    Textbox->SetLargeText(true);
}
