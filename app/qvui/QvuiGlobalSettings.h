// QvuiGlobalSettings: animation timings for all pages. The style sheets use the same values.
#pragma once

struct QvuiGlobalSettings {
    static constexpr int ClassUpdatePreDelayDurationInMilliseconds = 10; // for layout, before a page moves
    static constexpr int TransitionDurationInMilliseconds = 600;
    static constexpr int ButtonAnimationDurationInMilliseconds = 300;
    static constexpr int PageTransitionDurationInMilliseconds = 350;
    static constexpr int ShakeDurationLongInMilliseconds = 100;
    static constexpr int ShakeDurationShortInMilliseconds = 50;
    static constexpr int NumberOfShakes = 5;
};
