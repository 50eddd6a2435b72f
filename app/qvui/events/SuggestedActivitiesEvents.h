// SuggestedActivitiesEvents: activities to do after a lesson.
#pragma once

#include "engine/base/Event.h"

#include <string>

enum class SoundFileType : int32_t;
enum class SuggestedActivityType : int32_t;

struct SuggestedActivitiesEvents {
    // Opening and Closing are requests; Opened and Closed are reports.
    static inline Event<> OpeningSuggestedActivities, OpenedSuggestedActivities, ClosingSuggestedActivities,
        ClosedSuggestedActivities;
    static inline Event<SuggestedActivityType> CardTapped;
    // These pass the activity's index, and then what it opens: a book's number, a name, or the indices of a
    // lesson and its task.
    static inline Event<int, int> ClickedSuggestedActivityBookButton;
    static inline Event<int, std::string> ClickedSuggestedActivityPrintableButton,
        ClickedSuggestedActivityGameButton;
    static inline Event<int, int, int> ClickedSuggestedActivityTaskButton;
    static inline Event<std::string> SayActivity;   // the text on the card
    static inline Event<SoundFileType> PlayOneShot; // the sound the activity is about, played after the text
};
