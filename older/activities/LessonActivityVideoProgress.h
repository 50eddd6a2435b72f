// LessonActivityVideoProgress: lets its object's slider show how far a film is.
#pragma once

#include "app/media/PagePlayer.h"

class LessonActivityVideoProgress : public PagePlayer {
    void Created() override;
};
