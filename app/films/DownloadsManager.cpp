#include "app/films/DownloadsManager.h"

#include "app/base/LogUtil.h"
#include "app/base/PrefsUtil.h"
#include "app/base/WebUtils.h"
#include "app/curriculum/LessonDataManager.h"
#include "app/user/ChildModel.h"
#include "app/user/UserManager.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/store/Files.h"

#include <algorithm>
#include <fmt/chrono.h>

COMPONENT(DownloadsManager)

namespace fs = std::filesystem;

void DownloadsManager::Fields(Archive& archive) {
    Singleton::Fields(archive);
    EACH_FIELD(archive, bundledFallbackVideos, firstVideosToDownload, simulateDebugResult,
               simulatedResultStatus);
}

// --- Files on the device ---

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

static void ForgetEmptyFile(const fs::path& path) {
    Log::Warning("Found 0-byte file for {}, treating as not downloaded", path.filename().string());
    DownloadsManager::DeleteVideoFile(path);
    PrefsUtil::RemoveFileDownloaded(path.filename());
}

bool DownloadsManager::IsFileDownloaded(const fs::path& path) {
    std::error_code error;
    if (path.empty() || !PrefsUtil::HasFileBeenDownloaded(path.filename()) || !exists(path, error))
        return false;
    const bool isEmpty = file_size(path, error) == 0;
    if (isEmpty) ForgetEmptyFile(path);
    return !isEmpty;
}

void DownloadsManager::DeleteVideoFile(const fs::path& path) {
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

// --- Downloading ---

DownloadsManager::SharedDownload DownloadsManager::DownloadVideo(VideoNameKey name) {
    const auto fileName = GetVideoFileName(name);
    return fileName ? DownloadFile(QvVideosUrl + *fileName, Files::DataFolder(), *fileName) : nullptr;
}

DownloadsManager::SharedDownload
DownloadsManager::DownloadFile(const std::string& url, const fs::path& folder, const std::string& fileName) {
    if (IsFileDownloaded(folder / fileName)) return nullptr;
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

Task<> DownloadsManager::HandleDownload(SharedDownload download) {
    const DownloadStatus status = StatusOf(co_await Transfer(download));
    if (status == DownloadStatus::Success) {
        co_await Delay(FileSettleDelayMs); // the file may still be on its way to the disk
        PrefsUtil::RecordFileDownloaded(download->fileName);
    }
    download->status = status;
    std::erase(currentDownloads, download);
    LogUtil::Log(download->ToString(), LogContext::Downloads);
    DownloadFinished(*download);
}

Task<std::optional<WebReply>> DownloadsManager::Transfer(SharedDownload download) const {
    if (simulateDebugResult) return SimulateWebRequest(download);
    return WebUtils::DownloadFile(download->fileURL, download->downloadPath / download->fileName,
                                  download->cancellationSource.Token(),
                                  [download](int percent) { download->currentProgress = percent; });
}

Task<std::optional<WebReply>> DownloadsManager::SimulateWebRequest(SharedDownload download) const {
    for (int i = 0; i < 10; ++i) {
        download->currentProgress = i * 6; // stops short of 100, since the download may fail
        co_await Delay(100);
    }
    if (simulatedResultStatus == DownloadStatus::Success)
        co_return WebReply{.outcome = WebOutcome::Success, .code = 200};
    // A real download fails with the same text if the disk is full.
    if (simulatedResultStatus == DownloadStatus::DiskWriteError)
        co_return WebReply{
            .outcome = WebOutcome::ConnectionError, .code = 200, .error = "Failure to write file to disk"};
    co_return WebReply{.outcome = WebOutcome::ConnectionError}; // for every other status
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
    const bool hasTimedOut = code == 408 || code == 504 || code == 522;
    const bool isUnavailable = code == 0 || code == 503;
    if (hasTimedOut || isUnavailable) return ConnectionError;
    if (code >= 500) return ServerError;
    if (code >= 400) return ClientError;
    if (code != 200) return UnknownError;
    if (reply->outcome == WebOutcome::Success) return Success;

    // The server has sent the file, but it didn't arrive or couldn't be stored.
    const std::string error = LowerAscii(reply->error);
    const bool isAboutDisk =
        error.find("write") != std::string::npos || error.find("disk") != std::string::npos;
    if (isAboutDisk) return DiskWriteError;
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

void DownloadsManager::CancelAllExcept(const std::vector<VideoNameKey>& names) {
    std::vector<std::optional<std::string>> keptFiles;
    for (VideoNameKey name : names) keptFiles.push_back(GetVideoFileName(name));
    for (auto& download : currentDownloads) {
        const bool isKept = std::ranges::find(keptFiles, download->fileName) != keptFiles.end();
        if (!isKept) download->cancellationSource.Cancel();
    }
}

void DownloadsManager::TestDownload() {
    DownloadAllVideosForLesson(LessonDataManager::I()->LessonSequence()->GetLesson(1));
}

// --- Downloading what the child needs next ---

std::vector<VideoNameKey> DownloadsManager::GetNextRequiredVideos() {
    std::vector<VideoNameKey> names;
    const auto child = Child();
    const auto sequence = LessonDataManager::I()->LessonSequence();
    if (!child || !sequence || sequence->LessonCount() == 0) return names;
    // After the last lesson, GetLesson returns the last one again. Its films are still only downloaded once.
    for (int i = 0; i < RequiredLessons; ++i)
        for (VideoNameKey name : sequence->GetLesson(child->CurrentLessonIndex() + i).downloadedVideos)
            names.push_back(name);
    return names;
}

Task<DownloadsManager::DownloadStatus> DownloadsManager::DownloadInTurn(std::vector<VideoNameKey> names) {
    for (VideoNameKey name : names) {
        const SharedDownload download = DownloadVideo(name);
        if (!download) continue; // already downloaded
        co_await Until([download] { return download->IsDone(); });
        if (download->status != DownloadStatus::Success) co_return download->status;
    }
    co_return DownloadStatus::Success;
}

Task<> DownloadsManager::DownloadCurrentlyNeededVideos(bool resetAttemptCount) {
    if (resetAttemptCount) neededVideosDownloadAttemptCount = 0;
    while (IsActive() && neededVideosDownloadAttemptCount < DownloadNeededVideosAttemptsLimit) {
        ++neededVideosDownloadAttemptCount;
        // Each attempt chooses the films again, since the child may need others by now.
        std::vector<VideoNameKey> needed = firstVideosToDownload;
        for (VideoNameKey name : GetNextRequiredVideos()) needed.push_back(name);
        const DownloadStatus status = co_await DownloadInTurn(needed);
        if (status == DownloadStatus::Success || status == DownloadStatus::Canceled) co_return;
        co_await Delay(DownloadNeededVideosRetryDelay);
    }
}
