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
    static inline Event<> LoadedLessonMap, ClickedPlacementAssessmentButton, ClosedPlacementAssessmentModal,
        ClickedGrownupPortalButton, ClickedEditEmailButton, ClickedAddEmailButton,
        OpenGrownupPortalWithoutGate, OpeningGrownupPortal, ClosedGrownupPortal, OpeningTeacherAdmin,
        OpeningBookReading, ClosingBookReading, OpeningGamePortal, ClosingGamePortal, OpeningVideoWatching,
        ClosingVideoWatching, OpeningPrintableActivity;
    static inline Event<SideBarButtonType, LoginAccountType> ClickedSideBarButton;
    static inline Event<bool, GrownupGuideAnalyticsLocation> ClickedGrownupGuideButton;
    static inline Event<> ClickedPhysicalBooksButton;
    static inline Event<std::function<void()>> OpeningLessonSurvey;
    static inline Event<> OpenedLessonSurvey, ClosingLessonSurvey, ClosedLessonSurvey;
    static inline Event<LessonSurveyResponse, LessonSurveyFollowup, LessonSurveyFollowup>
        RecordingSurveyResponseAnalytics;
    static inline Event<> LessonSurveyTakeAssessmentButtonClicked, LessonSurveyGoToNextLessonButtonClicked,
        LessonSurveyGoToBooksButtonClicked, LessonSurveyGoToGamesButtonClicked;
    static inline Event<ToasterDataModel> ShowingToasterMessage;
    static inline Event<DialogDataModel> OpeningDialog;
    static inline Event<bool> ShowHeaderView, HideHeaderView;
    static inline Event<> FogOfWarDismissed;
};
