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
    static inline Event<bool> AnimationDebounce;
    static inline Event<> LessonExitButtonPressed, ExitLesson;
    static inline Event<int, bool> OpenedTask; // its index, and whether the map suggested it
    static inline Event<int> ActivityBackButtonPressed;
    static inline Event<> ActivityPreviousButtonPressed, ActivityNextButtonPressed,
        MultiPageActivityReachedLastPage;
    static inline Event<int> MultiPageActivityChangedPage;
    static inline Event<> PageNavigated, ShowTransitionAnimation, HideTransitionAnimation,
        ActivitiesFinishedRendering, CompletedTaskOpenTransition, CompletedTaskCloseTransition,
        ClosingLessonCompleteTransition;
    static inline Event<int> MovedToActivity;
    static inline Event<> ActivityCompleted;
    static inline Event<bool> SetNextButtonEnabled;
    static inline Event<int> TaskCompleted, RollbackToTask;
    static inline Event<DialogDataModel> OpenDialog;
    static inline Event<SoundFileType> PlayOneShot;
    static inline Event<Asset<SoundClip>> PlayOneShotClip;
    static inline Event<TaskType> PlayTaskTitleVoiceOver;
    static inline Event<> PlayLessonCompleteMusic, PlayTaskCompleteMusic, PlayCompletionVoiceOver;
    static inline Event<int> RequestInstantiateVideoPlayer, RequestInstantiateFakeVideoPlayer;
    static inline Event<BookRequest> RequestInstantiateBookViewer;
    static inline Event<> RequestDestroyBookViewer, OpenedCanvasBookLessonActivity,
        OpenedCanvasBookInReferenceMode, ClosedCanvasBookInReferenceMode,
        RequestInstantiateTracingAndWritingManager, RequestDestroyTracingAndWritingManager, ShowTaskInfo;
    static inline Event<Ref<LessonTask>> ShowTaskTips;
    static inline Event<> HideInfoModal;
    static inline Event<float, VideoNameKey> SkippedVideo; // how much of it was watched, from 0 to 1
    static inline Event<> SkippedNewLetter, SkippedBlendingLetters, SkippedSoundSlider,
        TriggerNextActivityParticles;
    static inline Event<float> InitiatingConfettiParticles; // duration in seconds
    static inline Event<> InitiatingLessonCompleteParticles;
    static inline Event<float> InitiatingDialogConfettiParticles;
    static inline Event<TooltipRequest> ShowTooltip;
    static inline Event<> AllTooltipsViewed, DismissCurrentTooltip;
    static inline Event<int> TooltipIndexShown; // its index in the request
    static inline Event<> ExitLessonPreview;
    static inline Event<TooltipType, Ref<ActivityView>> RequestTooltipForActivityView;
    static inline Event<TooltipType> RecordTooltipSeen;
    static inline Event<int> PreloadVideoCancelled, ShowDownloadNotFinishedDialog;
    static inline Event<> VideoErrorReceived;
    // These pass the skipped film's name in analytics.
    static inline Event<std::string> VideoSkipWarningDisplayed, VideoSkipWarningConfirmed,
        VideoSkipWarningCancelled;
    static inline Event<> LessonPreviewContinueButtonPressed, SkipTaskVideoNotDownloaded,
        AnalyticsLogVideoError, AnalyticsLogVideoRetry;
    static inline Event<LessonHapticType> HapticRequested;
};
