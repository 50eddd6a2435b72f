// DownloadsManager: manages lesson films. They don't come with the app: each is downloaded to the data folder
// before a child needs it, and stays there. A few are also built in as clips.
//
//     if (auto download = DownloadsManager::I()->DownloadVideo(VideoNameKey::SoundStoryM))
//         co_await Until([download] { return download->IsDone(); });
#pragma once

#include "app/base/Singleton.h"
#include "app/base/VideoNameKey.h"
#include "engine/device/Calendar.h"
#include "engine/net/WebRequest.h"
#include "engine/video/VideoPlayer.h"

#include <optional>

struct Lesson;

class DownloadsManager : public Singleton<DownloadsManager> {
public:
    MEMBER_ENUM(DownloadStatus, UnknownError, InProgress, Success, ConnectionError, DiskWriteError,
                ClientError, ServerError, Canceled)
    // A single transfer, shared by everyone who requests the file.
    struct Download {
        DownloadStatus status = DownloadStatus::InProgress;
        int currentProgress = 0; // in percent
        std::string fileURL, fileName;
        std::filesystem::path downloadPath; // the destination folder
        Calendar::LocalTime startDateTime = Calendar::Now();
        CancellationSource cancellationSource;

        bool IsDone() const { return status != DownloadStatus::InProgress; }
        std::string ToString() const;
    };
    using SharedDownload = std::shared_ptr<Download>;

    static inline std::string QvVideosUrl; // where films are fetched from; ends in "/"
    Event<const Download&> DownloadFinished;

    // --- Files on the device ---

    // Only films in the curriculum have a file.
    static std::optional<std::string> GetVideoFileName(VideoNameKey name);
    static std::filesystem::path GetVideoDownloadPath(VideoNameKey name); // empty if it has no file
    // Deletes the file if it's empty, so that it's downloaded again.
    static bool IsFileDownloaded(const std::filesystem::path& path);
    static bool IsVideoDownloaded(VideoNameKey name) { return IsFileDownloaded(GetVideoDownloadPath(name)); }
    static void DeleteVideoFile(const std::filesystem::path& path);
    static void DeleteVideoFile(VideoNameKey name) { DeleteVideoFile(GetVideoDownloadPath(name)); }
    static bool DoesVideoHaveFallbackFile(VideoNameKey name); // whether the film is built in
    static Asset<VideoClip> GetVideoFallbackFile(VideoNameKey name);
    static bool IsAvailable(VideoNameKey name) {
        return IsVideoDownloaded(name) || DoesVideoHaveFallbackFile(name);
    }

    // --- Downloading. Returns null if the file is already there; running downloads are shared. ---

    SharedDownload DownloadVideo(VideoNameKey name);
    SharedDownload DownloadFile(const std::string& url, const std::filesystem::path& folder,
                                const std::string& fileName);
    std::vector<SharedDownload> DownloadAllVideosForLesson(const Lesson& lesson); // only the missing ones
    SharedDownload TryGetDownloadingVideo(VideoNameKey name) const;
    void CancelAllExcept(const std::vector<VideoNameKey>& names);
    void CancelAllDownloads() { CancelAllExcept({}); }

    // --- Downloading what the child needs next: one film at a time, with up to three attempts ---

    void StartDownloads() { DownloadCurrentlyNeededVideos(true).BindTo(*this).Forget(); }
    Task<> DownloadCurrentlyNeededVideos(bool resetAttemptCount);
    static std::vector<VideoNameKey> GetNextRequiredVideos(); // for the child's lesson and the next two

    void TestDownload(); // downloads the second lesson's films

    void Fields(Archive& archive) override;

private:
    static constexpr int DownloadNeededVideosRetryDelay = 5000, DownloadNeededVideosAttemptsLimit = 3,
                         FileSettleDelayMs = 300, RequiredLessons = 3;

    void Disabled() override { CancelAllDownloads(); }
    Task<> HandleDownload(SharedDownload download);
    Task<std::optional<WebReply>> Transfer(SharedDownload download) const; // no reply if it was cancelled
    Task<std::optional<WebReply>> SimulateWebRequest(SharedDownload download) const;
    static DownloadStatus StatusOf(const std::optional<WebReply>& reply);

    // Downloads one film after another until one fails. Returns that one's status, otherwise Success.
    Task<DownloadStatus> DownloadInTurn(std::vector<VideoNameKey> names);

    std::vector<VideoNameKey> bundledFallbackVideos, firstVideosToDownload;
    // For testing how pages handle failures: nothing is downloaded, and every download ends with
    // Success, DiskWriteError or, for any other simulated status, ConnectionError.
    bool simulateDebugResult = false;
    DownloadStatus simulatedResultStatus = DownloadStatus::Success;
    std::vector<SharedDownload> currentDownloads;
    int neededVideosDownloadAttemptCount = 0;
};
