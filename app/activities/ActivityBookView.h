// ActivityBookView: stands in for a book among a task's pages. The book itself opens on top of the lesson.
#pragma once

#include "app/curriculum/ActivityDataBook.h"
#include "app/lessons/ActivityView.h"

class ActivityBookView : public TypedActivityView<ActivityDataBook> {
public:
    using TypedActivityView::TypedActivityView;

private:
    void OnDataUpdated() override;
};
