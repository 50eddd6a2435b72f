// ActivityComprehensionQuestionView: a question about a book, which can be reopened from here.
#pragma once

#include "app/curriculum/ActivityDataComprehensionQuestion.h"
#include "app/lessons/ActivityView.h"
#include "app/media/Textbox.h"

class ActivityComprehensionQuestionView : public TypedActivityView<ActivityDataComprehensionQuestion> {
public:
    using TypedActivityView::TypedActivityView;

private:
    void SetVisualElements() override;
    void RegisterButtonCallbacks() override;
    void OnDataUpdated() override;

    Held<Textbox> textbox;
};
