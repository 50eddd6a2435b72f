// BookReport: reports to analytics how a book is read, and leaves a trail for the crash reporter. Pages are
// numbered from 0.
#pragma once

#include "app/curriculum/BookContentsSO.h"
#include "app/engagement/AnalyticsManager.h"

class BookReport {
public:
    using BookAvailability = AnalyticsManager::BookAvailability;

    BookReport(const Asset<BookContentsSO>& contents, BookAvailability availability, bool isLesson);

    void Built() const;
    void TableTapped(bool showsBackCover) const;
    void OpeningStarted();
    void Opened();
    void PageShown(int page) const;
    void SlidersOpened(int page) const;
    void PictureRevealed(int page) const;
    void Completed() const;
    void Exited(int highestPageViewed) const;

private:
    using Metadata = std::map<std::string, std::string>;
    Metadata LeaveBookBreadcrumb(const std::string& message, const Metadata& more = {}) const;
    void ReportSilentLibraryOpenFailureIfNeeded(double elapsedSeconds, const Metadata& metadata) const;

    const AnalyticsManager::OpenedBook book;
    const bool isLesson;
    const double buildBookRealtime;
    bool hasTappedTableOpen = false;     // the child tapped the book on the table, and it started to open
    bool hasFiredFirstPageShown = false; // the book has opened, so the child has seen its first page
};
