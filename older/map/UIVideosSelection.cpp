#include "older/map/UIVideosSelection.h"

#include "app/base/HelpersAndExtensions.h"
#include "app/engagement/AnalyticsManager.h"
#include "app/grownups/GrownupGateSpawner.h"
#include "app/qvui/events/LessonMapEvents.h"
#include "engine/base/WhileAlive.h"

COMPONENT(UIVideosSelection)

const Messages& UIVideosSelection::Handlers() const {
    static const Messages all(UIContentShelves::Handlers(),
                              {{"OnBackButtonClicked", &UIVideosSelection::OnBackButtonClicked}});
    return all;
}

void UIVideosSelection::Fields(Archive& archive) {
    UIContentShelves::Fields(archive);
    EACH_FIELD(archive, videoWatching, downloadInfoModal);
}

void UIVideosSelection::FillShelves() {
    for (auto& [lesson, film] : LessonDataManager::I()->VideosCurriculum()->All<VideoDataObjectSO>()) {
        if (!film->displayedOnVideoListing || !Resources::Find(film->thumbnail, ".png")) continue;
        soundStoryButtons.push_back(Add()->Get<UISoundStoryButton>());
        soundStoryButtons.back()->Init(this, film, lesson);
    }
}

void UIVideosSelection::RefreshLocks() {
    for (auto& button : soundStoryButtons) button->UpdateState();
}

void UIVideosSelection::ShowVideo(Ref<UISoundStoryButton> button) {
    if (IsShowingVideo()) return;
    for (auto& other : soundStoryButtons) other->VideoShownWhileLoading = true;
    const VideoNameKey film = button->VideoName();
    const LessonLock lock = button->Lock();
    AnalyticsManager::I().VideoOpen({film, VideoLocation::Library, !lock.IsLocked});
    if (!lock.IsLocked) return videoWatching->Show(film, /*isVideoUnlocked*/ true);
    const auto open = WhileAlive(*this, [this, film] {
        if (IsActive()) return videoWatching->Show(film, /*isVideoUnlocked*/ false);
        LessonMapEvents::ClosingVideoWatching(); // no film was opened, but this brings the tabs back
    });
    GrownupGateSpawner::I().SpawnGrownupGateWithVideoPreview(
        open, GrownupGateAnalyticsDestination::VideoUnlock, lock.UnlockLessonNumber - 1, button->Thumbnail(),
        HelpersAndExtensions::InsertSpacesInPascalCaseString(EnumName(film)));
}
