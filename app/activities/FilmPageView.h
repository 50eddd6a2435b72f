// FilmPageView: what all pages with a film share, real films and slide shows. Such a page is done when the
// film ends or somebody closes it. Whoever skips one for the first time is asked to watch it after all.
#pragma once

#include "app/lessons/ActivityView.h"
#include "app/media/LessonUserData.h"
#include "app/media/VideoPlayerView.h"
#include "app/qvui/DialogText.h"

class FilmPageView : public ActivityView {
public:
    using ActivityView::ActivityView;
    static void ShowErrorDialog(); // the film cannot be played
    // After a film of this kind was skipped once, Next is open at once.
    void TriggerEvents(double transitionSeconds) override;

protected:
    struct SkipKind {
        bool LessonUserData::* skipped;
        const char *analyticsName, *title;
        DialogText message;
        const char *play = "Play video", *skip = "Skip video";
    };
    static const SkipKind Sliders, SoundingOut;
    virtual const SkipKind& Kind() const = 0;
    virtual void TellSkipped() = 0; // by the lesson's event for its kind

    void AddFilm(const Event<int>& playerRequest);

    Held<VideoPlayerView> videoPlayer;
    int managerId = 0;

private:
    bool IsSkipped() const { return (*Record->UserData).*Kind().skipped; }
    void OnSkipButtonPressed();
    void ConfirmSkip();
    void CancelSkip();
};
