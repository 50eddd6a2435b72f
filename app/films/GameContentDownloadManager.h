// GameContentDownloadManager: downloads games that don't come with the app, one at a time. A game's key
// is the name of its content package.
#pragma once

#include "engine/base/Singletons.h"
#include "engine/base/Task.h"

#include <deque>
#include <map>
#include <memory>

class GameContentDownloadManager : public Kept {
public:
    using Progress = std::function<void(float)>; // from 0 to 1

    static GameContentDownloadManager& Instance() { return Single<GameContentDownloadManager>(); }

    Task<> InitializeAsync();                 // only needed before CheckForCatalogUpdatesAsync
    Task<bool> CheckForCatalogUpdatesAsync(); // applies them; returns whether there were any

    // How many bytes are left to download: 0 if the game is on the device, -1 after an error.
    Task<int64_t> GetDownloadSizeAsync(std::string key, CancellationToken token = {});
    // Whether the game was on the device when its size was last requested, or has been downloaded since.
    // False after a catalog update, until its size is requested again.
    bool IsGameCached(const std::string& key) const;

    // Returns whether the game is on the device afterwards. A second request for the same game joins the
    // first; one for another game cancels it.
    Task<bool> DownloadGameAsync(std::string key, Progress progress, CancellationToken token);
    void CancelDownload();
    bool IsDownloading() const { return bool(active); }
    std::string ActiveDownloadKey() const { return active ? active->key : ""; }

    // Downloads a game before a child asks for it, over Wi-Fi or a wired connection only.
    void PreFetchIfNeeded(const std::string& key, CancellationToken token);

    Event<const std::string&, float> DownloadProgressChanged;
    Event<const std::string&, bool> DownloadFinished;

private:
    static constexpr int ProgressPollIntervalMs = 100;

    struct Request {
        std::string key;
        CancellationToken token;
    };
    struct Download {
        std::string key;
        CancellationSource source;
        Progress progress;
        Promise<bool> completion = {}; // whether the game is on the device
    };

    Task<> Run(std::shared_ptr<Download> download);
    Task<bool> Fetch(std::shared_ptr<Download> download);
    void Report(const Download& download, float progress);
    Task<> RunPrefetchWorker();

    bool isInitialized = false;
    std::shared_ptr<Download> active;
    std::map<std::string, int64_t> cachedDownloadSizes;
    std::deque<Request> prefetchQueue;
    bool prefetchWorkerRunning = false;
};
