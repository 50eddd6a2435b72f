// PlacementAssessmentEvents: the assessment that finds a child's first lesson.
#pragma once

#include "engine/base/Event.h"

struct PlacementAssessmentEvents {
    // On the map, IntroSkipped follows IntroCancel once the grown-up confirms skipping the assessment.
    static inline Event<> OpeningPlacementAssessmentIntroSheet, LoadPlacementAssessment, IntroContinue,
        IntroCancel, IntroSkipped, ShowExitEarlyWarning;
    static inline Event<int, bool> OpenEndScreen; // the question's index, and whether the answer was yes
    static inline Event<> GotoNextMainSlide, MainBackButtonPressed, MainCloseButtonPressed;
    static inline Event<int> MainSlideShown, EndSlideShown;
    static inline Event<> EndScreenBackButtonPressed, EndScreenCloseButtonPressed, AcceptPlacement,
        RejectPlacement;
};
