// Slide: a page of a SlidesController, with events for what happens on it.
#pragma once

#include "engine/scene/Script.h"

class Slide : public Script {
public:
    int SlideID = 0; // its id in the controller
    std::string Name;
    bool IsNextButtonAvailable = true;
    Event<> OnFirstTimeViewed, OnViewed, OnComplete, OnIncomplete, OnPassed;

    bool IsFirstTimeViewed() const { return wasViewed; } // whether it has been viewed since Begin
    bool IsComplete() const { return isComplete; }

    void Begin() { wasViewed = isComplete = false; }
    void SetViewed();
    void SetComplete();
    void SetIncomplete();
    void SetPassed() { OnPassed(); }

    void Fields(Archive& archive) override;

private:
    bool wasViewed = false, isComplete = false;
};
