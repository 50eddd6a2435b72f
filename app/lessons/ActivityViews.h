// ActivityViews: which view shows which kinds of pages. Each enters itself in its source:
//
//     ACTIVITY_VIEW(ActivityFakeVideoView, NewLetter, NewSound)
//
// A view's layout is Layouts/Lessons/ and the name of its class.
#pragma once

#include "app/lessons/ActivityView.h"

class ActivityViews {
public:
    using Maker = Held<ActivityView> (*)(Held<Element> page);
    ActivityViews(const std::string& name, const std::vector<ActivityType>& types, Maker make);

    // The page with its view; an empty one for kinds that nobody shows.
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
