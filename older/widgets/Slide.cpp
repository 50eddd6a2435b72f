#include "older/widgets/Slide.h"

COMPONENT(Slide)

void Slide::Fields(Archive& archive) {
    static const FieldNames names("slideID, name, isNextButtonAvailable");
    archive.Each(names, SlideID, Name, IsNextButtonAvailable);
}

void Slide::SetViewed() {
    if (!wasViewed) {
        wasViewed = true;
        OnFirstTimeViewed();
    }
    OnViewed();
}

void Slide::SetComplete() {
    if (isComplete) return;
    isComplete = true;
    OnComplete();
}

void Slide::SetIncomplete() {
    isComplete = false;
    OnIncomplete();
}
