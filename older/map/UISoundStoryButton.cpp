#include "older/map/UISoundStoryButton.h"

#include "app/media/GraphemeData.h"
#include "engine/base/Text.h"
#include "engine/motion/ObjectTweens.h"
#include "older/map/UIVideosSelection.h"

COMPONENT(UISoundStoryButton)

const Messages& UISoundStoryButton::Handlers() const {
    static const Messages all{{"OnButtonClicked", &UISoundStoryButton::OnButtonClicked},
                              {"RequestedContentFinished", &UISoundStoryButton::RequestedContentFinished}};
    return all;
}

void UISoundStoryButton::Fields(Archive& archive) {
    EACH_FIELD(archive, backgroundImg, backingImg, antennaImg, lockedObj, playObj, lockedText, lettersText,
               downloadingIndicator, backingColors);
}

// If a sound has two spellings, they're shown side by side.
static std::string Letters(const std::string& digraph) {
    std::string letters;
    for (auto spelling : Split(digraph, '/')) {
        if (!letters.empty()) letters += "  ";
        for (auto& grapheme : GraphemeData::ParseGraphemesFromString(spelling)) letters += grapheme.letter;
    }
    return letters;
}

void UISoundStoryButton::Init(Ref<UIVideosSelection> parent, Asset<VideoDataObjectSO> shown, int lesson) {
    parentObj = parent;
    film = shown;
    unlockLesson = lesson;
    backgroundImg->sprite = Sprite(Thumbnail().Shared());
    backingImg->color = antennaImg->color = backingColors.at(size_t(film->videoActorType));
    lettersText->text = Letters(film->digraph);
    lettersText->GetObject()->Parent()->SetActive(!lettersText->text.empty()); // songs don't have letters
    UpdateState();
}

void UISoundStoryButton::UpdateState() {
    const LessonLock lock = Lock();
    lockedObj->SetActive(lock.IsLocked);
    playObj->SetActive(!lock.IsLocked);
    lockedText->text = lock.Line();
}

// --- A tap ---

void UISoundStoryButton::OnButtonClicked() {
    if (videoDownload) return downloadingIndicator->PulseIcon();
    if (DownloadsManager::IsAvailable(VideoName())) return parentObj->ShowVideo(this);
    DownloadsManager::I()->CancelAllExcept({VideoName()});
    videoDownload = DownloadsManager::I()->DownloadVideo(VideoName());
    if (videoDownload) Start(ShowWhenDownloaded());
}

Routine UISoundStoryButton::ShowWhenDownloaded() {
    VideoShownWhileLoading = false;
    ShowDownloadingIndicator();
    co_await Until([this] { return videoDownload->IsDone(); });
    const auto download = std::exchange(videoDownload, nullptr);
    HideDownloadIndicator();
    if (parentObj->IsShowingVideo()) co_return;
    if (download->status != DownloadsManager::DownloadStatus::Success)
        parentObj->SoundStoryDownloadFailed(*download);
    else if (!VideoShownWhileLoading)
        parentObj->ShowVideo(this);
}

// The film continues to download, but won't open on its own.
void UISoundStoryButton::Disabled() {
    if (!videoDownload) return;
    videoDownload = nullptr;
    HideDownloadIndicator();
}

void UISoundStoryButton::ShowDownloadingIndicator() {
    ObjectTweens::Tint(backgroundImg, {0.5f, 0.5f, 0.5f, 1}, GreySeconds).SetOwner(*this);
    lockedObj->SetActive(false);
    playObj->SetActive(false);
    downloadingIndicator->Show(videoDownload);
}

void UISoundStoryButton::RequestedContentFinished() {
    if (!downloadingIndicator->IsActive()) return;
    downloadingIndicator->PulseIcon();
    Tweens::Stop(*this);
    ObjectTweens::Tint(backgroundImg, Color::White(), ColorsBackSeconds).SetOwner(*this).OnComplete([this] {
        HideDownloadIndicator();
    });
}

void UISoundStoryButton::HideDownloadIndicator() {
    Tweens::Stop(*this);
    backgroundImg->color = Color::White();
    downloadingIndicator->Hide();
    UpdateState();
}
