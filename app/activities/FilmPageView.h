// FilmPageView: the base of all pages with a film, whether a real one or a slide show. The page is done when
// the film ends or is closed. Skipping a film needs confirmation, unless one of its kind has been skipped
// before.
#pragma once

#include "app/lessons/ActivityView.h"
#include "app/media/LessonUserData.h"
#include "app/media/VideoPlayerView.h"
#include "app/qvui/DialogText.h"

class FilmPageView : public ActivityView {
public:
    using ActivityView::ActivityView;
    static void ShowErrorDialog(); // says that the film can't be played
    // Once a film of this kind has been skipped, Next is enabled from the start.
    void TriggerEvents(double transitionSeconds) override;

protected:
    struct SkipKind {
        bool LessonUserData::* skipped; // whether a film of this kind has been skipped before
        const char* analyticsName;
        // Texts of the dialog that asks whether to skip it.
        const char* title;
        DialogText message;
        const char *play = "Play video", *skip = "Skip video";
    };
    static const SkipKind Sliders, SoundingOut;
    virtual const SkipKind& Kind() const = 0;
    virtual void RaiseSkipped() = 0; // raises the lesson's event for this kind of film

    void AddFilm(const Event<int>& playerRequest);

    Held<VideoPlayerView> videoPlayer;
    int managerId = 0;

private:
    bool IsSkipped() const;
    void OnSkipButtonPressed();
    void ConfirmSkip();
    void CancelSkip();
};
