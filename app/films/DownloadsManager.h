// DownloadsManager: the films of lessons. They don't come with the app: each is fetched into the folder for
// what lasts before a child comes to it, and stays there. A few are also built in, as clips.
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
    // One transfer, which everybody shares who wants its file.
    struct Download {
        DownloadStatus status = DownloadStatus::InProgress;
        int currentProgress = 0; // in percent
        std::string fileURL, fileName;
        std::filesystem::path downloadPath; // the folder in which the file will lie
        Calendar::LocalTime startDateTime = Calendar::Now();
        CancellationSource cancellationSource;

        bool IsDone() const { return status != DownloadStatus::InProgress; }
        std::string ToString() const;
    };
    using SharedDownload = std::shared_ptr<Download>;

    static inline std::string QvVideosUrl; // where films are fetched; ends in "/"
    Event<const Download&> DownloadFinished;

    // --- What is there ---

    // A film has a file only if it is part of the curriculum.
    static std::optional<std::string> GetVideoFileName(VideoNameKey name);
    static std::filesystem::path GetVideoDownloadPath(VideoNameKey name); // empty without a file
    static bool IsFileDownloaded(const std::filesystem::path& path);
    static bool IsVideoDownloaded(VideoNameKey name) { return IsFileDownloaded(GetVideoDownloadPath(name)); }
    static void DeleteVideoFile(const std::filesystem::path& path);
    static void DeleteVideoFile(VideoNameKey name) { DeleteVideoFile(GetVideoDownloadPath(name)); }
    static bool DoesVideoHaveFallbackFile(VideoNameKey name); // the film is built in
    static Asset<VideoClip> GetVideoFallbackFile(VideoNameKey name);
    static bool IsAvailable(VideoNameKey name) {
        return IsVideoDownloaded(name) || DoesVideoHaveFallbackFile(name);
    }

    // --- Fetching. None if the file is there; one that is on its way is shared ---

    SharedDownload DownloadVideo(VideoNameKey name);
    SharedDownload DownloadFile(const std::string& url, const std::filesystem::path& folder,
                                const std::string& fileName);
    std::vector<SharedDownload> DownloadAllVideosForLesson(const Lesson& lesson); // those that are missing
    SharedDownload TryGetDownloadingVideo(VideoNameKey name) const;
    void CancelAllExcept(const std::vector<VideoNameKey>& names);
    void CancelAllDownloads() { CancelAllExcept({}); }

    // --- What the child needs next: one film after the other, in three attempts ---

    void StartDownloads() { DownloadCurrentlyNeededVideos(true).BindTo(*this).Forget(); }
    Task<> DownloadCurrentlyNeededVideos(bool resetAttemptCount);
    static std::vector<VideoNameKey> GetNextRequiredVideos(); // of the child's lesson and the two after it

    void TestDownload(); // of the second lesson's films

    void Fields(Archive& archive) override;

private:
    static constexpr int DownloadNeededVideosRetryDelay = 5000, DownloadNeededVideosAttemptsLimit = 3,
                         FileSettleDelayMs = 300, LessonsAhead = 3;

    void Disabled() override { CancelAllDownloads(); }
    Task<> HandleDownload(SharedDownload download);
    Task<std::optional<WebReply>> SimulateWebRequest(SharedDownload download) const;
    static DownloadStatus StatusOf(const std::optional<WebReply>& reply);

    std::vector<VideoNameKey> bundledFallbackVideos, firstVideosToDownload;
    // To see what pages make of a failure: nothing is fetched, and every download ends with the simulated
    // status.
    bool simulateDebugResult = false;
    DownloadStatus simulatedResultStatus = DownloadStatus::Success;
    std::vector<SharedDownload> currentDownloads;
    int neededVideosDownloadAttemptCount = 0;
};
