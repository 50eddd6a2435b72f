#include "older/books/UILessonBook.h"

#include "app/base/ChildDataHelpers.h"
#include "app/base/PrefsUtil.h"
#include "app/user/UserManager.h"
#include "older/books/PageBuilder.h"
#include "older/events/LessonsEvents.h"

COMPONENT(UILessonBook)

const Messages& UILessonBook::Handlers() const {
    static const Messages all{{"CloseBook", &UILessonBook::CloseBook}};
    return all;
}

void UILessonBook::Fields(Archive& archive) {
    EACH_FIELD(archive, book, reader, table, closeButton, spotlight, coreadIntro, sliderTooltipText,
               pageColors);
}

void UILessonBook::SetBook(Asset<BookDataObjectSO> newBook, Ref<CanvasRect> closedRect,
                           bool arePicturesRevealed) {
    data = newBook;
    GetObject()->SetSiblingIndex(GetObject()->Parent()->ChildCount() - 1); // in front of the rest of the page
    book->Opening.Add(*this, [this] { Open(); });
    book->Closed.Add(*this, [this] { Close(); });
    book->SpreadShown.Add(*this, [this](int spread) { Explain(spread); });
    book->TextTapped.Add(*this, [this](const Page& page) { Read(page); });
    spotlight->OnDismiss.Add(*this, [this] { ExplainCoReading(); });
    book->SetPages(Pages(), closedRect, arePicturesRevealed);
}

std::vector<Page> UILessonBook::Pages() const {
    const BookContentsSO& contents = *data->bookContents;
    const std::string childsName = Users().CurrentChild()->childsName;
    std::vector<Page> pages{{.Type = PageType::Cover,
                             .RawChildText = contents.title,
                             .illustration = contents.GetCoverSpriteResourcePath(),
                             .PageColor = data->coverColor()}};
    for (const BookPagePair& pair : contents.pagePairs) {
        pages.push_back({.Type = PageType::Text,
                         .GrownupText = pair.GrownupText,
                         .RawChildText = ChildDataHelpers::InsertChildNameBook(pair.RawChildText, childsName),
                         .PageColor = pageColors.at(pair.PageColorLeft),
                         .grownupScript = pair.GrownupText, // also shown while the child reads line by line
                         .sliderTooltipText = showsSliderTooltip ? sliderTooltipText : ""});
        pages.push_back({.Type = PageType::ScratchOff,
                         .illustration = contents.GetPageIllustrationResourcePath(pair),
                         .PageColor = pageColors.at(pair.PageColorRight)});
    }
    pages.push_back({.Type = PageType::Cover, .PageColor = data->coverColor()});
    return pages;
}

void UILessonBook::Open() {
    table->SetActive(true);
    closeButton->SetActive(true);
    LessonsEvents::BookOpened(data->title());
    Opened();
}

void UILessonBook::Close() {
    table->SetActive(false);
    closeButton->SetActive(false);
    Closed();
}

void UILessonBook::Read(const Page& page) {
    reader->OpenModal();
    reader->Init(page);
}

// --- Explaining new things ---

void UILessonBook::Explain(int spread) {
    if (!ExplainMark(spread)) ExplainCoReading();
}

Ref<TextPageBuilder> UILessonBook::VisibleTextPage() const {
    return book->LeftPage()->GetObject()->Get<TextPageBuilder>();
}

bool UILessonBook::ExplainMark(int spread) {
    const auto found =
        std::ranges::find(punctuationSpotlights, spread, &PunctuationSpotlightData::pageNumber);
    if (found == punctuationSpotlights.end()) return false;
    const PunctuationSpotlightData mark = *found;
    punctuationSpotlights.erase(found);
    const auto worldBounds = VisibleTextPage()->FindCharacter(mark.targetChar);
    if (!worldBounds) return false;
    spotlight->SetSeenState(false);
    spotlight->Panel()->Setup(spotlight->GetObject(), mark, Vector3(worldBounds->Center()),
                              worldBounds->width / GetObject()->Scale().x);
    spotlight->GetObject()->Send("ActivateBookPageMsg");
    return true;
}

void UILessonBook::ExplainCoReading() {
    static const std::string activityName = "UIBookCoreadIntro";
    if (!data->isCoRead() || PrefsUtil::HasActivityBeenViewed(activityName)) return;
    PrefsUtil::RecordActivityViewed(activityName);
    const auto page = VisibleTextPage();
    const Ref<Object> text = page->ChildText()->GetObject();
    const float textScale = text->Scale().x / GetObject()->Scale().x;
    const Vector2 size = page->ChildText()->RenderedSize() * textScale;
    const bool hasGrownupText = !page->ShownPage().GrownupText.empty();
    coreadIntro->Init(GetObject(), text->Position(), /*height*/ size.y, /*width*/ size.x, hasGrownupText);
}
