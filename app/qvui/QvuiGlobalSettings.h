// QvuiGlobalSettings: how long things take on every page; the style sheets say the same.
#pragma once

struct QvuiGlobalSettings {
    static constexpr int ClassUpdatePreDelayDurationInMilliseconds = 10; // a page is laid out before it moves
    static constexpr int TransitionDurationInMilliseconds = 600;
    static constexpr int ButtonAnimationDurationInMilliseconds = 300;
    static constexpr int PageTransitionDurationInMilliseconds = 350;
    static constexpr int ShakeDurationLongInMilliseconds = 100;
    static constexpr int ShakeDurationShortInMilliseconds = 50;
    static constexpr int NumberOfShakes = 5;
};
