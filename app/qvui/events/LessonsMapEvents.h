// LessonsMapEvents: the map's world, with its stones, gifts, letters and friends. See LessonMapEvents for the
// pages over it.
#pragma once

#include "engine/base/Event.h"

#include <string>

class RewardsGiftbox;
enum class StoneState : int32_t;

struct LessonsMapEvents {
    static inline Event<int, StoneState, int, std::string> StoneClicked; // lesson index, number, availability
    static inline Event<Ref<RewardsGiftbox>> GiftboxOpened;
    static inline Event<int> RevealCharacter, RevealLetter;
    static inline Event<> RewardsStarted, RewardsComplete, RewardsGiftboxesOpened, SkipAheadStarted,
        SkipAheadComplete;
    static inline Event<> RequestFogOfWarDismissal, BringBackFogOfWar, ResetFogOfWarSkipFlag,
        GrownupPanelClosed, PrereaderOverlayDismissed;
    static inline Event<float, float> CameraResized; // half the view's width and half its height
    static inline Event<int> SignpostClicked;
    static inline Event<> IntroVideoComplete, PostLessonSequenceComplete;
};
