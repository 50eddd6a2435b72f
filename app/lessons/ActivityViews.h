// ActivityViews: maps types of pages to their views. Each view registers itself in its source file:
//
//     ACTIVITY_VIEW(ActivityFakeVideoView, NewLetter, NewSound)
//
// A view's layout is Layouts/Lessons/ plus the name of its class.
#pragma once

#include "app/lessons/ActivityView.h"

class ActivityViews {
public:
    using Maker = Held<ActivityView> (*)(Held<Element> page);
    ActivityViews(const std::string& name, const std::vector<ActivityType>& types, Maker make);

    // Creates the view for a page. If its type has no view, the page is empty.
    static Held<ActivityView> New(const ActivityData& record);

private:
    struct Kind {
        std::string layout;
        Maker make;
    };
    static std::map<ActivityType, Kind>& All();
};

#define ACTIVITY_VIEW(View, ...)                                                                             \
    static const ActivityViews activityView##View(                                                           \
        #View,                                                                                               \
        [] {                                                                                                 \
            using enum ActivityType;                                                                         \
            return std::vector{__VA_ARGS__};                                                                 \
        }(),                                                                                                 \
        [](Held<Element> page) -> Held<ActivityView> { return Make<View>(std::move(page)); });
