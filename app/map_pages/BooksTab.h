// BooksTab: the shelf of books beside the map, and the book being read. A grown-up can open a book that the
// child hasn't earned yet.
#pragma once

#include "app/engagement/AnalyticsManager.h"
#include "app/map_pages/BookView.h"
#include "app/map_pages/MapCover.h"
#include "app/map_pages/PhysicalBooksCalloutView.h"
#include "app/map_pages/SectionView.h"
#include "engine/scene/ObjectTemplate.h"
#include "engine/scene/Script.h"
#include "engine/ui/Document.h"

class BooksTab : public Script {
public:
    // Closes the note that the books are also available in print. This grown-up won't see it again.
    void MarkPhysicalBooksCalloutAsSeen();

    void Fields(Archive& archive) override { EACH_FIELD(archive, bookPrefab); }

private:
    using BookAvailability = AnalyticsManager::BookAvailability;
    struct Book {
        int lesson; // its index in the default sequence
        Asset<BookDataObjectSO> data;
        Held<BookView> cell;
    };

    void Created() override;
    void Subscribe();
    void RefreshCells();
    void OnTabPressed(MapTab tab);

    const Book& Find(const Asset<BookContentsSO>& contents) const;
    void OnLockedBookCellTapped(const Book& book);
    void OnOpenBook(int bookId);
    void OpenBook(const Book& book, BookAvailability availability);
    void CompleteBookViewerExit();

    Asset<ObjectTemplate> bookPrefab; // the viewer, which can show any book
    Ref<Document> document;
    Held<SectionView> section;
    std::vector<Book> books;
    Held<PhysicalBooksCalloutView> callout;
    Ref<Object> bookViewerInstance;
    Held<MapCover> cover; // held while a book is open
};
