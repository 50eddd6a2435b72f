// FilmPageView: the base of all pages with a film, whether a real one or a slide show. The page is done when
// the film ends or is closed. Skipping a film needs confirmation, unless one of its kind has been skipped
// before.
#pragma once

#include "app/lessons/ActivityView.h"
#include "app/media/LessonUserData.h"
#include "app/media/VideoPlayerView.h"
#include "app/qvui/DialogText.h"
#include "engine/base/Event.h"

class FilmPageView : public ActivityView {
public:
    using ActivityView::ActivityView;
    static void ShowErrorDialog(); // says that the film can't be played
    // If a film of this kind has been skipped before, Next is enabled from the start.
    void TriggerEvents(double transitionSeconds) override;

protected:
    // What happens when a film of some kind is skipped.
    struct SkipKind {
        bool LessonUserData::* skipped; // whether a film of this kind has been skipped before
        const char* analyticsName;
        // Texts of the dialog that asks whether to skip it.
        const char* title;
        DialogText message;
        const char *play = "Play video", *skip = "Skip video";
        // What RaiseSkipped raises for a slide show of this kind; null if this kind only has real films.
        const Event<>* slideShowSkipped = nullptr;
    };
    static const SkipKind AlphabetSong, SoundStory, NewLetter, BlendingLetters, SoundSliders,
        SoundingOutWords;
    virtual const SkipKind& Kind() const = 0;
    virtual void RaiseSkipped() = 0; // tells the lesson that this film has been skipped

    // Creates videoPlayer with a new managerId, and raises the event, which requests a player for that id.
    void SetUpVideoPlayer(const Event<int>& requestPlayer);

    Held<VideoPlayerView> videoPlayer;
    int managerId = 0; // the id that the page shares with its player

private:
    bool IsSkipped() const;
    void OnSkipButtonPressed();
    void ConfirmSkip();
    void CancelSkip();
};
