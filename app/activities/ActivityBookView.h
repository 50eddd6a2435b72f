// ActivityBookView: the place of a book among the pages of a task. The book itself opens over the lesson.
#pragma once

#include "app/curriculum/ActivityDataBook.h"
#include "app/lessons/ActivityView.h"

class ActivityBookView : public TypedActivityView<ActivityDataBook> {
public:
    using TypedActivityView::TypedActivityView;

private:
    void OnDataUpdated() override;
};
