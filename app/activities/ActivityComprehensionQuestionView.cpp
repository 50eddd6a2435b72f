#include "app/activities/ActivityComprehensionQuestionView.h"

#include "app/books/BookRequest.h"
#include "app/curriculum/LessonRewards.h"
#include "app/lessons/ActivityViews.h"
#include "app/qvui/events/LessonEvents.h"
#include "engine/base/Log.h"
#include "engine/draw/Picture.h"
#include "engine/ui/Button.h"
#include "engine/ui/InlineStyle.h"

ACTIVITY_VIEW(ActivityComprehensionQuestionView, ComprehensionQuestion)

static constexpr float MinWidth = 500, Height = 200;

void ActivityComprehensionQuestionView::SetVisualElements() {
    textbox = Make<Textbox>(TopElement->Q("Textbox"));
}

void ActivityComprehensionQuestionView::RegisterButtonCallbacks() {
    TopElement->Q<Button>("BookButton")->Clicked.Add(*this, [this] {
        LessonEvents::RequestInstantiateBookViewer(
            {.book = Data().bookData->bookContents, .isReferenceMode = true});
    });
}

void ActivityComprehensionQuestionView::OnDataUpdated() {
    ScaleToFit(MinWidth, Height);
    textbox->BuildTextbox(Data().questionText);
    const BookContentsSO& book = *Data().bookData->bookContents;
    TopElement->Q("BookButton")->AddClass(BookColors::ConvertCoverColorEnumToClassName(book.coverColor));
    const auto cover = Resources::Load<Picture>(book.GetCoverSpriteResourcePath());
    if (!cover) Log::Error("Failed to load cover of book {}", book.title);
    TopElement->Q("BookCoverImage")->Style().backgroundImage = cover;
}
