#include "older/activities/UILessonActivityBook.h"

COMPONENT(UILessonActivityBook)
COMPONENT(UILessonActivityComprehensionQuestion)

void UILessonActivityBook::Fields(Archive& archive) {
    UILessonActivity::Fields(archive);
    EACH_FIELD(archive, lessonBook, closedRoom);
}

void UILessonActivityBook::Setup(Ref<Object> activityOwner, Ref<LessonActivityInfo> activityInfo) {
    UILessonActivity::Setup(activityOwner, activityInfo);
    const auto& info = Info<LessonActivityBook>();
    lessonBook->punctuationSpotlights = info.PunctuationSpotlights;
    lessonBook->showsSliderTooltip = info.ShouldShowSoundSliderTooltip;
    ShowBook(info.Book, /*wasReadBefore*/ false);
}

void UILessonActivityBook::ShowBook(const Asset<BookDataObjectSO>& book, bool wasReadBefore) {
    lessonBook->Opened.Add(*this, [this] {
        SendToPanel("ActivityNeedsFullscreenMsg");
        SendToPanel("ActivityFullscreenTakeoverMsg");
    });
    lessonBook->Closed.Add(*this, [this] { SendToPanel("ResetFullscreenTakeover"); });
    lessonBook->SetBook(book, closedRoom, wasReadBefore);
}

void UILessonActivityComprehensionQuestion::Fields(Archive& archive) {
    UILessonActivityBook::Fields(archive);
    EACH_FIELD(archive, question);
}

void UILessonActivityComprehensionQuestion::Setup(Ref<Object> activityOwner,
                                                  Ref<LessonActivityInfo> activityInfo) {
    UILessonActivity::Setup(activityOwner, activityInfo);
    const auto& info = Info<LessonActivityComprehensionQuestion>();
    question.Fill(info.Question);
    ShowBook(info.Book, /*wasReadBefore*/ true);
}
