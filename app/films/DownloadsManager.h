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

#include <map>
#include <optional>

struct Lesson;
class ChildModel;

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
    // How the last attempt at a film ended that isn't here. None if it is still to be made.
    std::optional<DownloadStatus> FailureOf(VideoNameKey name) const;
    void DiscardUnplayable(VideoNameKey name);
    // The file is damaged, but plays: it stays until another copy has come. If that one is no better, the
    // film is made so.
    static void Replace(VideoNameKey name);
    void CancelAllExcept(const std::vector<VideoNameKey>& names);
    void CancelAllDownloads() { CancelAllExcept({}); }

    // --- What the child needs next: one film after the other, with a few more attempts ---

    void StartDownloads();
    static std::vector<VideoNameKey> GetNextRequiredVideos(); // of the child's lesson and the two after it
    // For a film that somebody has gone on without: it comes after those that are needed.
    static void FetchLater(VideoNameKey name);

    void TestDownload(); // of the second lesson's films

    void Fields(Archive& archive) override;

private:
    static constexpr int DownloadNeededVideosRetryDelay = 5000, DownloadNeededVideosAttemptsLimit = 3,
                         FileSettleDelayMs = 300, LessonsAhead = 3;

    void Created() override;
    void Disabled() override { CancelAllDownloads(); }
    static void MakeRoom(bool& hasRoom);
    static bool DropFilmThatNobodyNeeds(VideoNameKey newcomer = VideoNameKey::None);
    Task<> DownloadCurrentlyNeededVideos();
    Task<DownloadStatus> Fetch(VideoNameKey name);
    static std::vector<VideoNameKey> RequiredBy(const ChildModel& child);
    Task<> HandleDownload(SharedDownload download);
    Task<std::optional<WebReply>> SimulateWebRequest(SharedDownload download) const;
    static DownloadStatus StatusOf(const std::optional<WebReply>& reply);

    std::vector<VideoNameKey> bundledFallbackVideos, firstVideosToDownload;
    // To see what pages make of a failure: nothing is fetched, and every download ends with the simulated
    // status.
    bool simulateDebugResult = false;
    DownloadStatus simulatedResultStatus = DownloadStatus::Success;
    std::vector<SharedDownload> currentDownloads;
    std::map<std::string, DownloadStatus> failures; // by the file's name
    TaskHandle round;
};
