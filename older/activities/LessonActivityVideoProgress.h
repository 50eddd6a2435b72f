// LessonActivityVideoProgress: shows a film's progress on its object's slider.
#pragma once

#include "app/media/PagePlayer.h"

class LessonActivityVideoProgress : public PagePlayer {
    void Created() override;
};
