// LessonsMapEvents: the map's world, with its stones, gifts, letters and friends. See LessonMapEvents for the
// pages over it.
#pragma once

#include "engine/base/Event.h"

#include <string>

class RewardsGiftbox;
enum class StoneState : int32_t;

struct LessonsMapEvents {
    // The lesson's index, the stone's state and number, and the availability to report in analytics.
    static inline Event<int, StoneState, int, std::string> StoneClicked;
    static inline Event<Ref<RewardsGiftbox>> GiftboxOpened;
    static inline Event<int> RevealCharacter, RevealLetter;
    // SkipAhead is the jump to a new stone after a placement.
    static inline Event<> RewardsStarted, RewardsComplete, RewardsGiftboxesOpened, SkipAheadStarted,
        SkipAheadComplete;
    // BringBackFogOfWar shows dismissed fog again at once, ResetFogOfWarSkipFlag when the map is next built.
    static inline Event<> RequestFogOfWarDismissal, BringBackFogOfWar, ResetFogOfWarSkipFlag,
        GrownupPanelClosed, PrereaderOverlayDismissed;
    static inline Event<float, float> CameraResized; // half the view's width and half its height
    static inline Event<int> SignpostClicked;
    static inline Event<> IntroVideoComplete, PostLessonSequenceComplete;
};
