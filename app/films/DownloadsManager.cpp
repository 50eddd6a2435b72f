#include "app/films/DownloadsManager.h"

#include "app/base/LogUtil.h"
#include "app/base/PrefsUtil.h"
#include "app/base/WebUtils.h"
#include "app/curriculum/LessonDataManager.h"
#include "app/user/ChildModel.h"
#include "app/user/UserManager.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/device/Device.h"
#include "engine/net/PartFile.h"
#include "engine/store/DiskSpace.h"
#include "engine/store/Files.h"

#include <algorithm>
#include <fmt/chrono.h>
#include <set>

COMPONENT(DownloadsManager)

namespace fs = std::filesystem;

void DownloadsManager::Fields(Archive& archive) {
    Singleton::Fields(archive);
    EACH_FIELD(archive, bundledFallbackVideos, firstVideosToDownload, simulateDebugResult,
               simulatedResultStatus);
}

void DownloadsManager::Created() {
    Singleton::Created();
    if (IsCurrentInstance()) DiskSpace::RanOut.Add(*this, &MakeRoom);
}

// --- What is there ---

std::optional<std::string> DownloadsManager::GetVideoFileName(VideoNameKey name) {
    const auto lessons = LessonDataManager::I();
    if (!lessons || !lessons->VideosCurriculum()) {
        Log::Error("VideosCurriculum is null!");
        return std::nullopt;
    }
    for (auto& [lesson, video] : lessons->VideosCurriculum()->All<VideoDataObjectSO>())
        if (video->videoNameKey == name) return video->videoFileName;
    Log::Error("Video not found for {}", EnumName(name));
    return std::nullopt;
}

fs::path DownloadsManager::GetVideoDownloadPath(VideoNameKey name) {
    const auto fileName = GetVideoFileName(name);
    return fileName ? Files::DataFolder() / *fileName : fs::path();
}

// Which copy of a film is here, by the file's name.
ENUM(Copy, First, Damaged, Second)
static std::string CopyKey(const std::string& fileName) { return "Copy_" + fileName; }
static bool IsDamaged(const std::string& fileName) {
    return Preferences::Get(CopyKey(fileName), Copy::First) == Copy::Damaged;
}

bool DownloadsManager::IsFileDownloaded(const fs::path& path) {
    std::error_code error;
    if (path.empty() || !PrefsUtil::HasFileBeenDownloaded(path.filename()) || !exists(path, error))
        return false;
    const int whole = PrefsUtil::GetDownloadedFileSize(path.filename());
    const auto size = int64_t(file_size(path, error));
    const bool mayDiffer = whole == 1 || IsDamaged(path.filename()); // another copy may just have come
    if (size == whole || (mayDiffer && size > 0)) return true;
    Log::Warning("Found {}-byte file for {}, treating as not downloaded", size, path.filename().string());
    DeleteVideoFile(path);
    return false;
}

void DownloadsManager::DeleteVideoFile(const fs::path& path) {
    if (path.empty()) return;
    Preferences::Delete(CopyKey(path.filename()));
    PartFile::Forget(path);
    PrefsUtil::RemoveFileDownloaded(path.filename());
    std::error_code error;
    remove(path, error);
    if (error) Log::Error("Failed to delete corrupted file: {}", error.message());
}

bool DownloadsManager::DoesVideoHaveFallbackFile(VideoNameKey name) {
    return I() && std::ranges::find(I()->bundledFallbackVideos, name) != I()->bundledFallbackVideos.end();
}

Asset<VideoClip> DownloadsManager::GetVideoFallbackFile(VideoNameKey name) {
    const std::string path = "Videos/" + EnumName(name);
    LogUtil::Log("Built-in film: " + path, LogContext::Downloads);
    return Resources::Load<VideoClip>(path);
}

// --- Fetching ---

DownloadsManager::SharedDownload DownloadsManager::DownloadVideo(VideoNameKey name) {
    const auto fileName = GetVideoFileName(name);
    return fileName ? DownloadFile(QvVideosUrl + *fileName, Files::DataFolder(), *fileName) : nullptr;
}

DownloadsManager::SharedDownload
DownloadsManager::DownloadFile(const std::string& url, const fs::path& folder, const std::string& fileName) {
    if (IsFileDownloaded(folder / fileName) && !IsDamaged(fileName)) return nullptr;
    for (auto& download : currentDownloads)
        if (download->fileName == fileName && !download->IsDone()) return download;
    auto download = std::make_shared<Download>();
    download->fileURL = url;
    download->downloadPath = folder;
    download->fileName = fileName;
    currentDownloads.push_back(download);
    HandleDownload(download).Forget();
    return download;
}

// The networks of hotels and cafés answer with a page of their own.
static bool IsFilm(std::string_view beginning) { // which may be only a few bytes
    const auto mark = beginning.substr(std::min<size_t>(4, beginning.size()), 4);
    return !beginning.empty() && std::string_view("ftyp").starts_with(mark);
}

Task<> DownloadsManager::HandleDownload(SharedDownload download) {
    auto transfer = simulateDebugResult
                        ? SimulateWebRequest(download)
                        : WebUtils::DownloadFile(
                              download->fileURL, download->downloadPath / download->fileName,
                              download->cancellationSource.Token(),
                              [download](int percent) { download->currentProgress = percent; }, &IsFilm);
    const auto reply = co_await transfer;
    const DownloadStatus status = StatusOf(reply);
    if (status == DownloadStatus::Success) {
        co_await Delay(FileSettleDelayMs);
        std::error_code missing; // if it was only simulated
        const auto size = file_size(download->downloadPath / download->fileName, missing);
        PrefsUtil::RecordFileDownloaded(download->fileName, int(size));
        if (IsDamaged(download->fileName)) Preferences::Set(CopyKey(download->fileName), Copy::Second);
    }
    download->status = status;
    if (status == DownloadStatus::Success)
        failures.erase(download->fileName);
    else if (status != DownloadStatus::Canceled)
        failures[download->fileName] = status;
    std::erase(currentDownloads, download);
    LogUtil::Log(download->ToString(), LogContext::Downloads);
    DownloadFinished(*download);
}

Task<std::optional<WebReply>> DownloadsManager::SimulateWebRequest(SharedDownload download) const {
    for (int i = 0; i < 10; ++i) {
        download->currentProgress = i * 6;
        co_await Delay(100);
    }
    if (simulatedResultStatus == DownloadStatus::Success)
        co_return WebReply{.outcome = WebOutcome::Success, .code = 200};
    if (simulatedResultStatus == DownloadStatus::DiskWriteError)
        co_return WebReply{
            .outcome = WebOutcome::ConnectionError, .code = 200, .error = "Failure to write file to disk"};
    co_return WebReply{.outcome = WebOutcome::ConnectionError};
}

std::string DownloadsManager::Download::ToString() const {
    return fmt::format(
        "File Name: {},\n Status: {},\n IsDone: {},\n Progress: {},\n URL: {},\n Path: {},\n "
        "Start Time: {:%F %T}",
        fileName, EnumName(status), IsDone(), currentProgress, fileURL, downloadPath.string(),
        std::chrono::sys_seconds(floor<std::chrono::seconds>(startDateTime.time_since_epoch())));
}

DownloadsManager::DownloadStatus DownloadsManager::StatusOf(const std::optional<WebReply>& reply) {
    using enum DownloadStatus;
    if (!reply) return Canceled;
    const auto code = reply->code;
    const std::string error = LowerAscii(reply->error);
    if (code == 0 || code == 408 || code == 503 || code == 504 || code == 522) return ConnectionError;
    if (code >= 500) return ServerError;
    if (code >= 400) return ClientError;
    if (code != 200 && code != 206) return UnknownError;
    if (reply->outcome == WebOutcome::Success) return Success;
    if (error.find("write") != std::string::npos || error.find("disk") != std::string::npos)
        return DiskWriteError;
    return reply->outcome == WebOutcome::ConnectionError ? ConnectionError : UnknownError;
}

std::vector<DownloadsManager::SharedDownload>
DownloadsManager::DownloadAllVideosForLesson(const Lesson& lesson) {
    std::vector<SharedDownload> downloads;
    for (VideoNameKey name : lesson.downloadedVideos)
        if (auto download = DownloadVideo(name)) downloads.push_back(download);
    return downloads;
}

DownloadsManager::SharedDownload DownloadsManager::TryGetDownloadingVideo(VideoNameKey name) const {
    const auto fileName = GetVideoFileName(name);
    auto found = std::ranges::find_if(currentDownloads,
                                      [&](auto& download) { return download->fileName == fileName; });
    return found == currentDownloads.end() ? nullptr : *found;
}

std::optional<DownloadsManager::DownloadStatus> DownloadsManager::FailureOf(VideoNameKey name) const {
    const auto failure = failures.find(GetVideoFileName(name).value_or(""));
    if (failure == failures.end() || TryGetDownloadingVideo(name)) return std::nullopt;
    return failure->second;
}

void DownloadsManager::DiscardUnplayable(VideoNameKey name) {
    const auto fileName = GetVideoFileName(name);
    if (!fileName) return;
    DeleteVideoFile(GetVideoDownloadPath(name));
    failures[*fileName] = DownloadStatus::UnknownError;
}

void DownloadsManager::Replace(VideoNameKey name) {
    const auto fileName = GetVideoFileName(name);
    if (!fileName || !IsVideoDownloaded(name) || Preferences::Has(CopyKey(*fileName))) return;
    Preferences::Set(CopyKey(*fileName), Copy::Damaged);
    FetchLater(name);
}

void DownloadsManager::CancelAllExcept(const std::vector<VideoNameKey>& names) {
    std::vector<std::optional<std::string>> kept;
    for (VideoNameKey name : names) kept.push_back(GetVideoFileName(name));
    for (auto& download : std::vector(currentDownloads))
        if (std::ranges::find(kept, download->fileName) == kept.end()) download->cancellationSource.Cancel();
}

void DownloadsManager::TestDownload() {
    DownloadAllVideosForLesson(LessonDataManager::I()->LessonSequence()->GetLesson(1));
}

// --- What the child needs next ---

std::vector<VideoNameKey> DownloadsManager::RequiredBy(const ChildModel& child) {
    std::vector<VideoNameKey> names;
    const auto sequence = LessonDataManager::I()->LessonSequence();
    if (!sequence || sequence->LessonCount() == 0) return names;
    for (int i = 0; i < LessonsAhead; ++i)
        for (VideoNameKey name : sequence->GetLesson(child.CurrentLessonIndex() + i).downloadedVideos)
            names.push_back(name);
    return names;
}

std::vector<VideoNameKey> DownloadsManager::GetNextRequiredVideos() {
    const auto child = Child();
    return child ? RequiredBy(*child) : std::vector<VideoNameKey>();
}

static constexpr const char* LaterKey = "FilmsToFetchLater";

// The newest comes first. On a full device older ones make room for it, and it stays.
void DownloadsManager::FetchLater(VideoNameKey name) {
    auto names = Preferences::Get<std::vector<VideoNameKey>>(LaterKey);
    if (std::ranges::find(names, name) != names.end()) return;
    names.insert(names.begin(), name);
    Preferences::Set(LaterKey, names);
}

static std::vector<VideoNameKey> StillToFetchLater() {
    auto names = Preferences::Get<std::vector<VideoNameKey>>(LaterKey);
    const auto isHere = [](VideoNameKey name) {
        return DownloadsManager::IsAvailable(name) &&
               !IsDamaged(DownloadsManager::GetVideoFileName(name).value_or(""));
    };
    if (std::erase_if(names, isHere) > 0) Preferences::Set(LaterKey, names);
    return names;
}

// One film goes in any case: a quota can be used up on a disk that shows room.
void DownloadsManager::MakeRoom(bool& hasRoom) {
    while (DropFilmThatNobodyNeeds()) {
        hasRoom = true;
        if (DiskSpace::Fits(Files::DataFolder() / "film", 0)) return;
    }
}

// Deletes the oldest film that no child here needs next, and returns false if there is none. A newcomer that
// nobody needs replaces only older ones, so that films don't push one another out by turns.
bool DownloadsManager::DropFilmThatNobodyNeeds(VideoNameKey newcomer) {
    std::set<VideoNameKey> needed;
    for (auto& child : Users().Children())
        for (VideoNameKey name : RequiredBy(*child)) needed.insert(name);
    for (auto& [lesson, film] : LessonDataManager::I()->VideosCurriculum()->All<VideoDataObjectSO>()) {
        const fs::path file = Files::DataFolder() / film->videoFileName;
        if (needed.contains(film->videoNameKey)) continue;
        if (film->videoNameKey == newcomer) return false;
        if (!(PartFile::Forget(file) || exists(file))) continue;
        DeleteVideoFile(file);
        if (!exists(file)) return true; // otherwise the folder lets nothing go
    }
    return false;
}

// Whatever has failed is worth another attempt. The round that is under way ends: the new one knows what is
// due by now, and joins the transfer that has begun.
void DownloadsManager::StartDownloads() {
    failures.clear();
    round.Stop();
    round = DownloadCurrentlyNeededVideos();
}

Task<> DownloadsManager::DownloadCurrentlyNeededVideos() {
    std::vector<VideoNameKey> needed = firstVideosToDownload;
    for (VideoNameKey name : GetNextRequiredVideos()) needed.push_back(name);
    for (VideoNameKey name : StillToFetchLater()) needed.push_back(name);
    int attemptsLeft = DownloadNeededVideosAttemptsLimit;
    for (auto film = needed.begin(); film != needed.end();) {
        using enum DownloadStatus;
        if (!IsActive() || Device::I().Network() == NetworkKind::None) co_return;
        const fs::path file = GetVideoDownloadPath(*film);
        const int64_t before = PartFile::BytesKept(file);
        const DownloadStatus status = co_await Fetch(*film);
        if (status == Canceled) co_return;
        // A film that the server doesn't know, or that doesn't fit, must not keep the others from coming.
        if (status == Success || status == ClientError || status == DiskWriteError) {
            ++film;
            continue;
        }
        const bool hasGotFurther = PartFile::BytesKept(file) > before; // on a poor line: worth more attempts
        attemptsLeft = hasGotFurther ? DownloadNeededVideosAttemptsLimit : attemptsLeft - 1;
        if (attemptsLeft == 0) co_return;
        co_await Delay(DownloadNeededVideosRetryDelay);
    }
}

// On a full device it takes the place of a film that has had its day.
Task<DownloadsManager::DownloadStatus> DownloadsManager::Fetch(VideoNameKey name) {
    for (;;) {
        const SharedDownload download = DownloadVideo(name);
        if (!download) co_return DownloadStatus::Success; // it is there
        co_await Until([download] { return download->IsDone(); });
        if (download->status != DownloadStatus::DiskWriteError || !DropFilmThatNobodyNeeds(name))
            co_return download->status;
    }
}
