#include "older/widgets/SlidesController.h"

#include "engine/base/Log.h"

COMPONENT(SlidesController)

void SlidesController::Fields(Archive& archive) {
    EACH_FIELD(archive, activityMarkersContainer, activityMarkerVFX, scroll, nextButton, previousButton,
               completeButton, exitButton, safeZoneCanvasHelper);
}

void SlidesController::Show() {
    pages.clear();
    currentSlideNumber = 0;
    scroll->keepsButtons = false; // UpdateButtons enables the buttons instead
    scroll->Reset();
    scroll->Settled.RemoveAllOf(*this);
    scroll->Settled.Add(*this, [this](int page) { ChangeSlide(page); });
    BindButtons();
    for (auto& child : scroll->Content()->GetObject()->Children()) AddSlide(child);
    PrepareMarkers();
    if (IsSafeAreaActive()) {
        Log::Info(
            "Questionnaire.Show(): Available screen is wider than the safe area, moving left-side to middle");
        activityMarkersContainer->SetAnchoredPosition(
            {LeftsideOffsetOnOutsideSafeArea, activityMarkersContainer->AnchoredPosition().y});
    }
    GetObject()->SetActive(true);
}

void SlidesController::BindButtons() {
    for (auto& button : {nextButton, previousButton, completeButton, exitButton})
        button->Clicked.RemoveAllOf(*this); // from the last time it was shown
    nextButton->Clicked.Add(*this, [this] { OnNextButtonClicked(currentSlideNumber); });
    previousButton->Clicked.Add(*this, [this] { OnPreviousButtonClicked(currentSlideNumber); });
    completeButton->Clicked.Add(*this, [this] { OnCompleteButtonClicked(currentSlideNumber); });
    exitButton->Clicked.Add(*this, [this] { OnExitButtonClicked(currentSlideNumber); });
}

void SlidesController::PrepareMarkers() {
    size_t page = 0; // gets the next marker
    for (auto& child : activityMarkersContainer->GetObject()->Children()) {
        auto marker = child->Get<UILessonActivityProgressMarker>();
        if (!marker) {
            Log::Error("SlidesController.OnNextButtonClicked: activityProgressDot has no "
                       "UILessonActivityProgressMarker");
            continue;
        }
        const bool isNeeded = page < pages.size();
        marker->SetVisibility(isNeeded);
        if (!isNeeded) continue;
        marker->Init();
        marker->SetAsNotCurrent(/*isFutureActivity*/ page > 0);
        pages[page].marker = marker;
        ++page;
    }
    pages.at(0).marker->SetAsCurrent();
}

void SlidesController::ChangeSlide(int page) {
    if (page < 0 || page >= int(pages.size())) return;
    UpdateMarkers(page);
    const auto& previousMarker = pages[size_t(currentSlideNumber)].marker;
    if (previousMarker && activityMarkerVFX) {
        activityMarkerVFX->GetObject()->SetPosition(previousMarker->GetObject()->Position());
        activityMarkerVFX->Play();
    }
    currentSlideNumber = page;
    UpdateButtons();
    SlideChanged(page);
    GetCurrentSlide()->SetViewed();
}

void SlidesController::UpdateMarkers(int currentPage) {
    for (int i = 0; i < int(pages.size()); ++i) {
        auto& marker = pages[size_t(i)].marker;
        if (!marker) continue;
        if (i == currentPage)
            marker->SetAsCurrent();
        else
            marker->SetAsNotCurrent(i > currentPage);
    }
}

void SlidesController::UpdateButtons() {
    const bool isLast = currentSlideNumber + 1 == int(pages.size());
    SetCompleteButtonActive(isLast);
    if (isLast) SetCompleteButtonInteraction(true);
    SetNextButtonActive(!isLast);
    nextButton->interactable = GetCurrentSlide()->IsNextButtonAvailable;
    previousButton->interactable = currentSlideNumber > 0;
}

int SlidesController::IndexOf(int id) const {
    const auto found = std::ranges::find(pages, id, [](const Page& page) { return page.slide->SlideID; });
    return found == pages.end() ? -1 : int(found - pages.begin());
}

Ref<Slide> SlidesController::GetSlide(int id) const {
    const int index = IndexOf(id);
    return index < 0 ? Ref<Slide>() : SlideAt(index);
}

Ref<Slide> SlidesController::GetPreviousSlide() const {
    return currentSlideNumber > 0 ? SlideAt(currentSlideNumber - 1) : Ref<Slide>();
}

bool SlidesController::IsSlideComplete(int id) const {
    const auto slide = GetSlide(id);
    if (!slide) Log::Info("SlidesController.IsSlideComplete: Slide {} is null.", id);
    return slide && slide->IsComplete();
}

void SlidesController::SetCompletedSlide(int id) {
    const auto slide = GetSlide(id);
    if (!slide) return Log::Info("SlidesController.SetCompleteSlide(): Slide was null");
    slide->SetComplete();
}

void SlidesController::SetIncompleteSlide(int id) {
    const auto slide = GetSlide(id);
    if (!slide) return Log::Info("SlidesController. SetIncompleteSlide(): Slide was null");
    slide->SetIncomplete();
}

bool SlidesController::AddSlide(const Ref<Object>& object) {
    auto slide = object->Get<Slide>();
    if (!slide) return false;
    slide->Begin();
    pages.push_back({slide, {}});
    return true;
}

bool SlidesController::RemoveSlide(int id) { return RemoveSlideAt(IndexOf(id)); }

bool SlidesController::RemoveSlideAt(int index) {
    if (index < 0 || index >= int(pages.size())) return false;
    const Page removed = pages[size_t(index)];
    pages.erase(pages.begin() + index);
    if (removed.marker) removed.marker->SetVisibility(false);
    removed.slide->GetObject()->Destroy();
    // The same slide stays current. If the current slide was removed, the next one takes its place, or else
    // the new last one.
    if (index < currentSlideNumber) --currentSlideNumber;
    const int lastSlideNumber = std::max(int(pages.size()) - 1, 0);
    currentSlideNumber = std::min(currentSlideNumber, lastSlideNumber);
    return true;
}

void SlidesController::SetNextButtonInteraction(bool on) {
    GetCurrentSlide()->IsNextButtonAvailable = on;
    nextButton->interactable = on;
}

void SlidesController::SetNavigationalButtonsInteraction(bool on) {
    SetPreviousButtonInteraction(on);
    SetNextButtonInteraction(on);
    SetCompleteButtonInteraction(on);
}
