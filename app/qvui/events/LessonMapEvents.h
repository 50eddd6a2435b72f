// LessonMapEvents: the map's bars and tabs, and the pages that open over it. See LessonsMapEvents for its
// world.
#pragma once

#include "engine/base/Event.h"

enum class GrownupGuideAnalyticsLocation : int32_t;
enum class LessonSurveyFollowup : int32_t;
enum class LessonSurveyResponse : int32_t;
enum class LoginAccountType : int32_t;
enum class SideBarButtonType : int32_t;
struct DialogDataModel;
struct ToasterDataModel;

struct LessonMapEvents {
    // --- Buttons, which open what they're named after ---

    static inline Event<> ClickedPlacementAssessmentButton, ClickedGrownupPortalButton,
        ClickedEditEmailButton, ClickedAddEmailButton, ClickedPhysicalBooksButton;
    // Whether to show the grown-up gate first, and where the button is.
    static inline Event<bool, GrownupGuideAnalyticsLocation> ClickedGrownupGuideButton;
    // Raised whenever a tab opens. Adapts the bars to it.
    static inline Event<SideBarButtonType, LoginAccountType> ClickedSideBarButton;

    // --- Requests, even if they sound like reports ---

    static inline Event<> OpenGrownupPortalWithoutGate, OpeningTeacherAdmin;
    static inline Event<ToasterDataModel> ShowingToasterMessage;
    static inline Event<DialogDataModel> OpeningDialog;
    static inline Event<bool> ShowHeaderView, HideHeaderView; // true for an animation

    // --- Reports ---

    static inline Event<> LoadedLessonMap, ClosedPlacementAssessmentModal, FogOfWarDismissed;
    static inline Event<> OpeningGrownupPortal, ClosedGrownupPortal;
    static inline Event<> OpeningBookReading, ClosingBookReading;
    static inline Event<> OpeningGamePortal, ClosingGamePortal;
    static inline Event<> OpeningVideoWatching, ClosingVideoWatching;
    static inline Event<> OpeningPrintableActivity;

    // --- The survey after a lesson ---

    static inline Event<std::function<void()>> OpeningLessonSurvey; // a request; calls back once it's closed
    static inline Event<> ClosingLessonSurvey;                      // a request, too
    static inline Event<> OpenedLessonSurvey, ClosedLessonSurvey;
    // The answer, the next step that the survey suggested, and the one that was chosen.
    static inline Event<LessonSurveyResponse, LessonSurveyFollowup, LessonSurveyFollowup>
        RecordingSurveyResponseAnalytics;
    static inline Event<> LessonSurveyTakeAssessmentButtonClicked, LessonSurveyGoToNextLessonButtonClicked,
        LessonSurveyGoToBooksButtonClicked, LessonSurveyGoToGamesButtonClicked;
};
