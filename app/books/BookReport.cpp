#include "app/books/BookReport.h"

#include "app/base/LogUtil.h"
#include "app/user/TemporaryDataPersistence.h"
#include "engine/base/Clock.h"
#include "engine/services/CrashReporter.h"

#include <fmt/core.h>

static AnalyticsManager& Analytics() { return AnalyticsManager::I(); }

static BookLocation Location(bool isLesson) {
    return TemporaryData().OpenedFrom(isLesson ? BookLocation::Lesson : BookLocation::Library);
}

BookReport::BookReport(const Asset<BookContentsSO>& contents, BookAvailability availability, bool isLesson)
    : book{availability, contents ? contents->title : "<unknown>", Location(isLesson)}, isLesson(isLesson),
      buildBookRealtime(Clock::UnscaledTime()) {
    LeaveBookBreadcrumb("book.build_started");
}

void BookReport::Built() const {
    Analytics().BookLandingViewed(book);
    LeaveBookBreadcrumb("book.build_complete");
}

void BookReport::TableTapped(bool showsBackCover) const {
    LeaveBookBreadcrumb("book.table_tapped", {{"flipped", fmt::format("{}", showsBackCover)}});
}

void BookReport::OpeningStarted() {
    hasTappedTableOpen = true;
    LeaveBookBreadcrumb("book.open_animation_started");
}

void BookReport::Opened() {
    hasFiredFirstPageShown = true;
    LeaveBookBreadcrumb("book.first_page_shown");
}

void BookReport::PageShown(int page) const { Analytics().BookPageShown(book, page + 1); }

void BookReport::SlidersOpened(int page) const {
    Analytics().BookPageZoomed(book, page + 1);
    LeaveBookBreadcrumb("book.slider_reading_opened", {{"page", std::to_string(page + 1)}});
}

void BookReport::PictureRevealed(int page) const {
    Analytics().BookPageIllustrationRevealed(book, page + 1);
    LeaveBookBreadcrumb("book.scratch_cleared", {{"page", std::to_string(page + 1)}});
}

void BookReport::Completed() const { Analytics().BookCompleted(book); }

void BookReport::Exited(int highestPageViewed) const {
    Analytics().BookExit(book);
    const double elapsedSeconds = Clock::UnscaledTime() - buildBookRealtime;
    const Metadata metadata = LeaveBookBreadcrumb(
        "book.destroyed", {{"elapsed_seconds", fmt::format("{:.1f}", elapsedSeconds)},
                           {"tapped_table_open", fmt::format("{}", hasTappedTableOpen)},
                           {"first_page_shown", fmt::format("{}", hasFiredFirstPageShown)},
                           {"highest_page_viewed", fmt::format("{}", highestPageViewed + 1)}});
    ReportSilentLibraryOpenFailureIfNeeded(elapsedSeconds, metadata);
}

BookReport::Metadata BookReport::LeaveBookBreadcrumb(const std::string& message, const Metadata& more) const {
    Metadata metadata = more;
    metadata.insert({{"book", book.title}, {"location", isLesson ? "lesson" : "library"}});
    LogUtil::Log(message + " " + LogUtil::FormatDictionaryAsString({metadata.begin(), metadata.end()}),
                 LogContext::Books);
    CrashReporter::LeaveBreadcrumb(message, metadata);
    return metadata;
}

// Reports a library book that the child tapped open, but soon left without having seen its first page.
void BookReport::ReportSilentLibraryOpenFailureIfNeeded(double elapsedSeconds,
                                                        const Metadata& metadata) const {
    static constexpr double QuickExitSeconds = 30;
    const bool wasOpenedInLibrary = !isLesson && hasTappedTableOpen;
    if (!wasOpenedInLibrary || hasFiredFirstPageShown || elapsedSeconds >= QuickExitSeconds) return;
    CrashReporter::Notify({.name = "Library book opened but first page never shown",
                           .message = "Library book opened but first page never shown",
                           .sections = {{"book", metadata}},
                           .severity = Severity::Info});
}
