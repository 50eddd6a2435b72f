#include "app/books/BookReport.h"

#include "app/base/LogUtil.h"
#include "app/user/TemporaryDataPersistence.h"
#include "engine/base/Clock.h"
#include "engine/services/CrashReporter.h"

#include <fmt/core.h>

static AnalyticsManager& Analytics() { return AnalyticsManager::I(); }

BookReport::BookReport(const Asset<BookContentsSO>& book, BookAvailability availability, bool isLesson)
    : title(book ? book->title : "<unknown>"), availability(availability), isLesson(isLesson),
      location(HandOver().PendingSuggestedActivityIndex ? BookLocation::SuggestedActivities
               : isLesson                               ? BookLocation::Lesson
                                                        : BookLocation::Library),
      buildBookRealtime(Clock::UnscaledTime()) {
    LeaveBookBreadcrumb("book.build_started");
}

void BookReport::Built() const {
    Analytics().BookLandingViewed(availability, title, location);
    LeaveBookBreadcrumb("book.build_complete");
}

void BookReport::TableTapped(bool isFlipped) const {
    LeaveBookBreadcrumb("book.table_tapped", {{"flipped", fmt::format("{}", isFlipped)}});
}

void BookReport::OpeningStarted() {
    hasTappedTableOpen = true;
    LeaveBookBreadcrumb("book.open_animation_started");
}

void BookReport::Opened() {
    hasFiredFirstPageShown = true;
    LeaveBookBreadcrumb("book.first_page_shown");
}

void BookReport::PageShown(int page) const {
    Analytics().BookPageShown(availability, title, location, page + 1);
}

void BookReport::SlidersOpened(int page) const {
    Analytics().BookPageZoomed(availability, title, location, page + 1);
    LeaveBookBreadcrumb("book.slider_reading_opened", {{"page", std::to_string(page + 1)}});
}

void BookReport::PictureRevealed(int page) const {
    Analytics().BookPageIllustrationRevealed(availability, title, location, page + 1);
    LeaveBookBreadcrumb("book.scratch_cleared", {{"page", std::to_string(page + 1)}});
}

void BookReport::Completed() const { Analytics().BookCompleted(availability, title, location); }

void BookReport::Left(int highestPageViewed) const {
    Analytics().BookExit(availability, title, location);
    const double elapsedSeconds = Clock::UnscaledTime() - buildBookRealtime;
    ReportSilentLibraryOpenFailureIfNeeded(
        elapsedSeconds,
        LeaveBookBreadcrumb("book.destroyed",
                            {{"elapsed_seconds", fmt::format("{:.1f}", elapsedSeconds)},
                             {"tapped_table_open", fmt::format("{}", hasTappedTableOpen)},
                             {"first_page_shown", fmt::format("{}", hasFiredFirstPageShown)},
                             {"highest_page_viewed", fmt::format("{}", highestPageViewed + 1)}}));
}

BookReport::Metadata BookReport::LeaveBookBreadcrumb(const std::string& message, const Metadata& more) const {
    Metadata metadata = more;
    metadata.insert({{"book", title}, {"location", isLesson ? "lesson" : "library"}});
    LogUtil::Log(message + " " + LogUtil::FormatDictionaryAsString({metadata.begin(), metadata.end()}),
                 LogContext::Books);
    CrashReporter::LeaveBreadcrumb(message, metadata);
    return metadata;
}

void BookReport::ReportSilentLibraryOpenFailureIfNeeded(double elapsedSeconds,
                                                        const Metadata& metadata) const {
    if (isLesson || !hasTappedTableOpen || hasFiredFirstPageShown || elapsedSeconds >= 30) return;
    CrashReporter::Notify({.name = "Library book opened but first page never shown",
                           .message = "Library book opened but first page never shown",
                           .sections = {{"book", metadata}},
                           .severity = Severity::Info});
}
