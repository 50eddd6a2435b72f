// LessonEvents: events in the lesson scene, including its tasks, pages, sounds and tooltips.
#pragma once

#include "engine/assets/Asset.h"
#include "engine/base/Enum.h"
#include "engine/base/Event.h"

#include <string>

class ActivityView;
class LessonTask;
class SoundClip;
enum class SoundFileType : int32_t;
enum class TaskType : int32_t;
enum class TooltipType : int32_t;
enum class VideoNameKey : int32_t;
struct BookRequest;
struct DialogDataModel;
struct TooltipRequest;

ENUM(LessonHapticType, LightTap, MediumTap, Success, Warning)

struct LessonEvents {
    // --- Leaving the lesson ---

    static inline Event<> LessonExitButtonPressed; // leaves, but may ask first
    static inline Event<> ExitLesson, ExitLessonPreview;
    static inline Event<> ClosingLessonCompleteTransition; // leaves the completed lesson

    // --- Tasks ---

    static inline Event<int, bool> OpenedTask;          // its index, and whether the map suggested it
    static inline Event<int> ActivityBackButtonPressed; // leaves the task; the index of its open page
    static inline Event<int> TaskCompleted;             // the index of its last activity
    static inline Event<int> RollbackToTask;            // the index of the task to repeat, with all after it
    static inline Event<> ShowTaskInfo;
    static inline Event<Ref<LessonTask>> ShowTaskTips;
    static inline Event<> HideInfoModal; // closes the info or the tips
    static inline Event<> LessonPreviewContinueButtonPressed;
    // The animations before and after a task have ended.
    static inline Event<> CompletedTaskOpenTransition, CompletedTaskCloseTransition;

    // --- Activities: the pages of a task. Some have several pages themselves ---

    static inline Event<> ActivitiesFinishedRendering;
    static inline Event<> ActivityPreviousButtonPressed, ActivityNextButtonPressed;
    static inline Event<bool> AnimationDebounce; // whether to ignore buttons, while something moves
    static inline Event<int> MovedToActivity;    // the activity's index
    static inline Event<> PageNavigated;         // to another activity, or within one
    static inline Event<> ActivityCompleted;     // enables the next button
    // Raised by activities that turn their own pages. The value is the index within the activity.
    static inline Event<int> MultiPageActivityChangedPage;
    static inline Event<> MultiPageActivityReachedLastPage; // and Next was pressed there

    // --- Requests for objects in the scene. An int is the id that a player shares with its view ---

    static inline Event<int> RequestInstantiateVideoPlayer, RequestInstantiateFakeVideoPlayer;
    static inline Event<BookRequest> RequestInstantiateBookViewer;
    static inline Event<> RequestDestroyBookViewer;
    static inline Event<> RequestInstantiateTracingAndWritingManager, RequestDestroyTracingAndWritingManager;

    // --- Books: a task of their own, or opened from another page (in reference mode) ---

    static inline Event<> OpenedCanvasBookLessonActivity;
    static inline Event<> OpenedCanvasBookInReferenceMode, ClosedCanvasBookInReferenceMode;

    // --- Films ---

    static inline Event<float, VideoNameKey> SkippedVideo; // how much of it was watched, from 0 to 1
    static inline Event<> SkippedNewLetter, SkippedBlendingLetters, SkippedSoundSlider; // slide shows
    // These pass the warning's name in analytics, such as "skip_abc".
    static inline Event<std::string> VideoSkipWarningDisplayed, VideoSkipWarningConfirmed,
        VideoSkipWarningCancelled;
    // The index of a task whose film wasn't downloaded in time, or is still missing when the task is tapped.
    static inline Event<int> PreloadVideoCancelled, ShowDownloadNotFinishedDialog;
    static inline Event<> VideoErrorReceived;         // tries again to download missing films
    static inline Event<> SkipTaskVideoNotDownloaded; // skips the open task
    static inline Event<> AnalyticsLogVideoError, AnalyticsLogVideoRetry;

    // --- Tooltips and dialogs ---

    static inline Event<TooltipRequest> ShowTooltip;
    static inline Event<int> TooltipIndexShown; // its index in the request
    static inline Event<> AllTooltipsViewed, DismissCurrentTooltip;
    // Adds the texts of this type to the activity, unless the grown-up has already seen them.
    static inline Event<TooltipType, Ref<ActivityView>> RequestTooltipForActivityView;
    static inline Event<TooltipType> RecordTooltipSeen;
    static inline Event<DialogDataModel> OpenDialog;

    // --- Requests for sounds, particles and haptics ---

    static inline Event<SoundFileType> PlayOneShot;
    static inline Event<Asset<SoundClip>> PlayOneShotClip;
    static inline Event<TaskType> PlayTaskTitleVoiceOver;
    static inline Event<> PlayLessonCompleteMusic, PlayTaskCompleteMusic, PlayCompletionVoiceOver;
    static inline Event<> TriggerNextActivityParticles, InitiatingLessonCompleteParticles;
    static inline Event<float> InitiatingConfettiParticles, InitiatingDialogConfettiParticles; // in seconds
    static inline Event<LessonHapticType> HapticRequested;

    // --- Not raised yet ---

    static inline Event<bool> SetNextButtonEnabled;
    static inline Event<> ShowTransitionAnimation, HideTransitionAnimation;
};
