#include "app/films/GameContentDownloadManager.h"

#include "app/base/LogUtil.h"
#include "engine/device/Device.h"
#include "engine/packages/ContentPackages.h"

#include <fmt/format.h>

namespace {

// Log entries start with the name of this class.
template <class... T> std::string LogText(fmt::format_string<T...> text, const T&... values) {
    return "[GameContentDownloadManager] " + fmt::vformat(text, fmt::make_format_args(values...));
}
template <class... T> void LogError(fmt::format_string<T...> text, const T&... values) {
    Log::Error("{}", LogText(text, values...));
}

} // namespace

// --- Catalog and sizes ---

Task<> GameContentDownloadManager::InitializeAsync() {
    if (isInitialized) co_return;
    try {
        co_await ContentPackages::I().Open();
        isInitialized = true;
        co_await CheckForCatalogUpdatesAsync();
    } catch (const std::runtime_error& error) { LogError("Initialization failed: {}", error.what()); }
}

Task<bool> GameContentDownloadManager::CheckForCatalogUpdatesAsync() {
    if (!isInitialized) {
        Log::Warning("{}", LogText("Not initialized. Call InitializeAsync first."));
        co_return false;
    }
    try {
        const auto catalogues = co_await ContentPackages::I().FindUpdates();
        if (catalogues.empty()) co_return false;
        LogUtil::Log(LogText("Found {} catalog update(s). Applying...", catalogues.size()),
                     LogContext::Downloads);
        co_await ContentPackages::I().Update(catalogues);
        cachedDownloadSizes.clear();
        co_return true;
    } catch (const std::runtime_error& error) {
        LogError("Catalog update check failed: {}", error.what());
        co_return false;
    }
}

Task<int64_t> GameContentDownloadManager::GetDownloadSizeAsync(std::string key, CancellationToken token) {
    co_await InitializeAsync();
    token.ThrowIfCancelled();
    try {
        const int64_t size = ContentPackages::I().BytesToFetch(key);
        cachedDownloadSizes[key] = size;
        co_return size;
    } catch (const std::runtime_error& error) {
        LogError("GetDownloadSizeAsync failed for '{}': {}", key, error.what());
        co_return -1; // the size is unknown
    }
}

bool GameContentDownloadManager::IsGameCached(const std::string& key) const {
    auto known = cachedDownloadSizes.find(key);
    return known != cachedDownloadSizes.end() && known->second == 0;
}

// --- Downloads ---

Task<bool> GameContentDownloadManager::DownloadGameAsync(std::string key, Progress progress,
                                                         CancellationToken token) {
    const auto running = active; // a copy, since Run clears `active` when the download ends
    const bool isSameGame = running && running->key == key;
    if (isSameGame && !running->source.IsCancelled()) {
        // Joins the running download, which this caller's token can't cancel.
        if (progress) running->progress = progress; // any earlier caller gets no more reports
        co_return co_await running->completion.Result();
    }
    if (running) running->source.Cancel();
    const auto download = std::make_shared<Download>(
        Download{.key = key, .source = CancellationSource({token}), .progress = std::move(progress)});
    active = download;
    Run(download).Forget();
    co_return co_await download->completion.Result();
}

void GameContentDownloadManager::CancelDownload() {
    if (active) active->source.Cancel();
}

Task<> GameContentDownloadManager::Run(std::shared_ptr<Download> download) {
    bool isOnDevice = false;
    try {
        isOnDevice = co_await Fetch(download);
    } catch (const Cancelled&) {
        LogUtil::Log(LogText("Download canceled for '{}'", download->key), LogContext::Downloads);
    } catch (const std::runtime_error& error) {
        LogError("Download failed for '{}': {}", download->key, error.what());
    }
    if (active == download) active = nullptr; // unless a newer download has replaced this one
    DownloadFinished(download->key, isOnDevice);
    download->completion.Complete(isOnDevice);
}

Task<bool> GameContentDownloadManager::Fetch(std::shared_ptr<Download> download) {
    const std::string key = download->key;
    const CancellationToken token = download->source.Token();
    const int64_t size = co_await GetDownloadSizeAsync(key, token);
    if (size < 0) co_return false; // the error is already logged
    if (size == 0) {               // the game is already on the device
        // Report would also raise DownloadProgressChanged, but nothing is being downloaded.
        if (download->progress) download->progress(1);
        co_return true;
    }

    // Shared, because the download may still report progress for a moment after this task is cancelled.
    const auto progress = std::make_shared<double>(0);
    const Task<> fetching =
        ContentPackages::I().Download(key, [progress](double value) { *progress = value; }, token);
    while (!fetching.IsOver()) {
        Report(*download, float(*progress));
        co_await Delay(ProgressPollIntervalMs, token);
    }
    co_await fetching;
    cachedDownloadSizes[key] = 0; // the game is on the device now
    Report(*download, 1);
    co_return true;
}

void GameContentDownloadManager::Report(const Download& download, float progress) {
    if (download.progress) download.progress(progress);
    DownloadProgressChanged(download.key, progress);
}

// --- Prefetching ---

void GameContentDownloadManager::PreFetchIfNeeded(const std::string& key, CancellationToken token) {
    if (Device::I().Network() != NetworkKind::LocalNetwork) return;
    prefetchQueue.push_back({key, std::move(token)});
    if (prefetchWorkerRunning) return;
    prefetchWorkerRunning = true;
    RunPrefetchWorker().Forget();
}

Task<> GameContentDownloadManager::RunPrefetchWorker() {
    while (!prefetchQueue.empty()) {
        const Request next = prefetchQueue.front();
        prefetchQueue.pop_front();
        if (next.token.IsCancelled()) continue;
        try {
            const int64_t size = co_await GetDownloadSizeAsync(next.key, next.token);
            if (size <= 0) continue;
            LogUtil::Log(LogText("Pre-fetching '{}' ({} bytes)", next.key, size), LogContext::Downloads);
            co_await DownloadGameAsync(next.key, {}, next.token);
        } catch (const Cancelled&) { // continues with the next game
        } catch (const std::runtime_error& error) {
            LogError("Prefetch failed for '{}': {}", next.key, error.what());
        }
    }
    prefetchWorkerRunning = false;
}
