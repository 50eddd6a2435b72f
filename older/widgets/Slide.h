// Slide: one page of a SlidesController, and what happens on it.
#pragma once

#include "engine/scene/Script.h"

class Slide : public Script {
public:
    int SlideID = 0; // by which its controller finds it
    std::string Name;
    bool IsNextButtonAvailable = true;
    Event<> OnFirstTimeViewed, OnViewed, OnComplete, OnIncomplete, OnPassed;

    bool IsFirstTimeViewed() const { return wasViewed; } // whether that has happened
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
