// VideoNameKey: the key of every lesson video.
#pragma once

#include "engine/base/Enum.h"

// clang-format off
ENUM(VideoNameKey,
     AbcSong, SoundStoryM, SoundStoryShortA, SoundStoryS, SoundStoryT, SoundStoryR, SoundStoryShortI,
     SoundStoryN, SoundStoryD, SoundStoryF, SoundStoryShortO, SoundStoryP, SoundStoryC, SoundStoryH,
     SoundStoryShortE, SoundStoryG, SoundStoryL, SoundStoryB, SoundStoryShortU, SoundStoryW, SoundStoryK,
     SoundStoryE, SoundStoryJ, SoundStoryV, SoundStoryLongA, SoundStoryY, SoundStoryQ, SoundStoryLongO,
     SoundStoryX, SoundStoryZ, SoundStoryLongI, SoundStoryNG, SoundStoryLongU, SoundStorySH, SoundStoryCH,
     SoundStoryAR, SoundStoryER, SoundStoryTH, SoundStoryOO, SoundStoryOW, SoundStoryAL, SoundStoryAW,
     SoundStory42, SoundStory43, SoundStory44, SoundStory45, SoundStory46, SoundStory47, SoundStory48,
     SoundSlidersIntro, IntroVideo, SliderTutorialOne, SliderTutorialTwo, FtuePhonicsSlider, None) // None is not 0: a field left at 0 means the alphabet song
// clang-format on
