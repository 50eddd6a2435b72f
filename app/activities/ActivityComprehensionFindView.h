// ActivityComprehensionFindView: something to find in the book that was just read.
#pragma once

#include "app/activities/ActivityTextboxView.h"

class ActivityComprehensionFindView : public ActivityTextboxView {
public:
    using ActivityTextboxView::ActivityTextboxView;

private:
    void OnDataUpdated() override;
};
