// SlidesController: slides in a pager, with a row of dots below and buttons to go back and forth. The slides
// are all children of the pager's content that have a Slide.
//
//     slides->GetSlide(Welcome)->OnViewed.Add(*this, [this] { Sing(); });
#pragma once

#include "engine/canvas/CanvasButton.h"
#include "engine/canvas/CanvasPager.h"
#include "engine/draw/ParticleSystem.h"
#include "older/widgets/CanvasHelper.h"
#include "older/widgets/Slide.h"
#include "older/widgets/UILessonActivityProgressMarker.h"

class SlidesController : public Script {
public:
    Event<int> SlideChanged; // has the slide's number

    virtual void Show();
    virtual void Hide() { GetObject()->SetActive(false); }

    Ref<Slide> GetSlide(int id) const; // null if no slide has this id
    Ref<Slide> GetCurrentSlide() const { return SlideAt(currentSlideNumber); }
    Ref<Slide> GetPreviousSlide() const; // null on the first slide
    std::string GetCurrentSlideName() const { return GetCurrentSlide()->Name; }
    std::string GetPreviousSlideName() const { return GetPreviousSlide() ? GetPreviousSlide()->Name : ""; }
    bool IsCurrentSlide(int id) const { return GetCurrentSlide()->SlideID == id; }
    bool IsPreviousSlide(int id) const { return GetPreviousSlide() && GetPreviousSlide()->SlideID == id; }
    bool IsSlideComplete(int id) const;
    bool IsCurrentSlideAlreadyViewed() const { return GetCurrentSlide()->IsFirstTimeViewed(); }
    void SetCompletedSlide(int id);
    void SetIncompleteSlide(int id);
    bool IsSafeAreaActive() const { return safeZoneCanvasHelper && CanvasHelper::IsSafeAreaActive(); }

    bool AddSlide(const Ref<Object>& object); // returns false if the object has no Slide
    bool RemoveSlide(int id);
    bool RemoveSlideAt(int index);

    void ClickNextButton() { nextButton->Clicked(); }
    void ClickPreviousButton() { previousButton->Clicked(); }
    void ClickCompleteButton() { completeButton->Clicked(); }
    void SlideNext() { scroll->GoToNext(); }
    void SetNextButtonSlideability(bool on) { scroll->movesOn = on; }
    void SetNextButtonInteraction(bool on); // remembered by the slide
    void SetPreviousButtonInteraction(bool on) { previousButton->interactable = on; }
    void SetCompleteButtonInteraction(bool on) { completeButton->interactable = on; }
    void SetExitButtonInteraction(bool on) { exitButton->interactable = on; }
    void SetNavigationalButtonsInteraction(bool on);
    void SetNextButtonActive(bool on) { nextButton->GetObject()->SetActive(on); }
    void SetPreviousButtonActive(bool on) { previousButton->GetObject()->SetActive(on); }
    void SetCompleteButtonActive(bool on) { completeButton->GetObject()->SetActive(on); }
    void SetExitButton(bool on) { exitButton->GetObject()->SetActive(on); }

    void Fields(Archive& archive) override;

protected:
    virtual void OnNextButtonClicked(int currentPage) { SlideAt(currentPage)->SetPassed(); }
    virtual void OnPreviousButtonClicked(int) {}
    virtual void OnCompleteButtonClicked(int) {}
    virtual void OnExitButtonClicked(int) {}

private:
    static constexpr float LeftsideOffsetOnOutsideSafeArea = 64;

    struct Page {
        Ref<Slide> slide;
        Ref<UILessonActivityProgressMarker> marker; // null if there aren't enough dots
    };
    Ref<Slide> SlideAt(int page) const { return pages.at(size_t(page)).slide; }
    int IndexOf(int id) const; // -1 if not found
    void BindButtons();
    void PrepareMarkers();
    void ChangeSlide(int page);
    void UpdateMarkers(int currentPage);
    void UpdateButtons();

    Ref<CanvasRect> activityMarkersContainer;
    Ref<ParticleSystem> activityMarkerVFX;
    Ref<CanvasPager> scroll;
    Ref<CanvasButton> nextButton, previousButton, completeButton, exitButton;
    Ref<CanvasHelper> safeZoneCanvasHelper; // optional
    std::vector<Page> pages;
    int currentSlideNumber = 0;
};
