#include "app/map_pages/BooksTab.h"

#include "app/base/PrefsUtil.h"
#include "app/base/Website.h"
#include "app/books/BookManager.h"
#include "app/engagement/RemoteConfigManager.h"
#include "app/grownups/GrownupGateSpawner.h"
#include "app/qvui/events/BookEvents.h"
#include "app/qvui/events/LessonMapEvents.h"
#include "app/user/SuggestedActivityCompletionService.h"
#include "app/user/TemporaryDataPersistence.h"
#include "app/user/UserManager.h"
#include "engine/base/Log.h"
#include "engine/base/WhileAlive.h"
#include "engine/device/Device.h"
#include "engine/draw/Picture.h"

#include <algorithm>

COMPONENT(BooksTab)

using Destination = GrownupGateAnalyticsDestination;

static void OpenPhysicalBooksPage() {
    AnalyticsManager::I().RecordExternalLinkClicked("physical_books_amazon");
    GrownupGateSpawner::I().SpawnGrownupGate([] { Device::I().OpenUrl(Website::PhysicalBooks); },
                                             Destination::PhysicalBooksWebpageAccess,
                                             /*fireCallbackEarly*/ false);
}

void BooksTab::Created() {
    document = GetObject()->Get<Document>();
    auto root = document->Root()->Q("BooksSection");
    section = Make<SectionView>(root, MapTab::Books);
    callout = Make<PhysicalBooksCalloutView>(root->Q("PhysicalBooksCalloutContainer"), /*hideOnAwake*/ true);
    for (auto& [lesson, book] : LessonDataManager::I()->BooksCurriculum()->All<BookDataObjectSO>())
        books.push_back({lesson, book, Make<BookView>(section->Shelf(), book->bookContents)});
    RefreshCells();
    Subscribe();
}

void BooksTab::Subscribe() {
    using Contents = Asset<BookContentsSO>;
    UserManager::UserUpdated.Add(*this, [this] { RefreshCells(); });
    MapTabEvents::TabPressed.Add(*this, [this](MapTab tab) { OnTabPressed(tab); });
    MapTabEvents::BookCellTapped.Add(
        *this, [this](const Contents& contents) { OpenBook(Find(contents), BookAvailability::Unlocked); });
    MapTabEvents::LockedBookCellTapped.Add(
        *this, [this](const Contents& contents) { OnLockedBookCellTapped(Find(contents)); });
    MapTabEvents::OpenBook.Add(*this, [this](int bookId) { OnOpenBook(bookId); }); // a suggested book
    BookEvents::ExitButtonTapped.Add(*this, [this] { CompleteBookViewerExit(); });
    LessonMapEvents::ClickedPhysicalBooksButton.Add(*this, &OpenPhysicalBooksPage);
    MapTabEvents::PhysicalBooksCalloutShowMeTapped.Add(*this, [this] {
        MarkPhysicalBooksCalloutAsSeen();
        OpenPhysicalBooksPage();
    });
    MapTabEvents::PhysicalBooksCalloutDismissed.Add(*this, [this] { MarkPhysicalBooksCalloutAsSeen(); });
}

void BooksTab::RefreshCells() {
    for (auto& book : books) book.cell->SetLock(LessonDataManager::I()->GetLock(book.lesson));
}

void BooksTab::OnTabPressed(MapTab tab) {
    if (tab != MapTab::Books) return callout->Hide();
    // Loads the pictures around a book, such as its table, or the first book would open without them. The
    // delay lets the covers on the shelf load first.
    After(0.2, [] {
        for (auto& [name, picture] : Resources::LoadAll<Picture>("BookReader")) picture->Prepare();
    });
    if (RemoteConfigManager::I().IsPhysicalBooksUiEnabled() &&
        !PrefsUtil::HasSeenPhysicalBooksCallout(Users().Grownup().GrownupId()))
        callout->AnimateIn();
}

// --- Reading ---

const BooksTab::Book& BooksTab::Find(const Asset<BookContentsSO>& contents) const {
    return *std::ranges::find(books, contents, [](const Book& book) { return book.data->bookContents; });
}

void BooksTab::OnLockedBookCellTapped(const Book& book) {
    auto open = WhileAlive(*this, [this, &book] { OpenBook(book, BookAvailability::Locked); });
    const int unlockLessonIndex = LessonDataManager::I()->GetLock(book.lesson).UnlockLessonNumber - 1;
    GrownupGateSpawner::I().SpawnGrownupGateWithBookPreview(open, Destination::BookUnlock, unlockLessonIndex,
                                                            book.data);
}

void BooksTab::OnOpenBook(int bookId) {
    MapTabEvents::TabPressed(MapTab::Books);
    auto book = std::ranges::find(books, bookId, [](const Book& each) { return each.data->id; });
    if (book == books.end()) return Log::Error("[BooksTab] Could not find book with ID {}", bookId);
    const bool isLocked = LessonDataManager::I()->GetLock(book->lesson).IsLocked;
    OpenBook(*book, isLocked ? BookAvailability::Locked : BookAvailability::Unlocked);
}

void BooksTab::OpenBook(const Book& book, BookAvailability availability) {
    CompleteBookViewerExit(); // another book may still be open
    const auto location = TemporaryData().OpenedFrom(BookLocation::Library);
    AnalyticsManager::I().BookOpen({availability, book.data->title(), location});
    bookViewerInstance = bookPrefab->Instantiate();
    try {
        bookViewerInstance->GetBelow<BookManager>()->BuildBook(book.data->bookContents, availability);
    } catch (...) {
        bookViewerInstance->Destroy(); // half a book would cover the map
        throw;
    }
    TemporaryData().LastOpenedBookNumber = book.data->id;
    document->Root()->SetDisplayed(false);
    LessonMapEvents::OpeningBookReading();
    cover = Make<MapCover>(/*isAnimated*/ false);
}

void BooksTab::CompleteBookViewerExit() {
    if (!bookViewerInstance) return;
    bookViewerInstance->Destroy();
    document->Root()->SetDisplayed(true);
    LessonMapEvents::ClosingBookReading();
    cover = nullptr;
    const auto bookNumber = std::exchange(TemporaryData().LastOpenedBookNumber, std::nullopt);
    if (bookNumber) SuggestedActivityCompletionService::TryMarkBookCompleted(*bookNumber);
}

// --- Printed books ---

void BooksTab::MarkPhysicalBooksCalloutAsSeen() {
    callout->AnimateOut();
    PrefsUtil::SetHasSeenPhysicalBooksCallout(Users().Grownup().GrownupId());
}
