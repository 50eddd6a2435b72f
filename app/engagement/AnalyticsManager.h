// AnalyticsManager: what happens in the app, as events in the order in which they happened.
#pragma once

#include "engine/base/Singletons.h"

#include <string>
#include <utility>
#include <vector>

class AnalyticsManager {
public:
    static AnalyticsManager& I() { return Single<AnalyticsManager>(); }

    // Until the start of the app sets it, upgrades of the curriculum wait with the migrations.
    bool AnalyticsManagerReady = false;

    void RecordCurriculumVersionUpgrade(int versionFrom, int versionTo, const std::string& childsId);
    void RatingsPromptShown() { Add("ratings_prompt_shown"); }
    void RecordLogout() { Add("log_out_completed"); }
    void ChildProfileSwitched() { Add("learner_profile_switched"); }
    void RecordNewLoginCompleted(bool isTeacher, bool isDeeplink);

    struct Event {
        std::string name;
        std::vector<std::pair<std::string, std::string>> fields;
    };
    const std::vector<Event>& Queue() const { return queue; }

private:
    void Add(std::string name, std::vector<std::pair<std::string, std::string>> fields = {}) {
        queue.push_back({std::move(name), std::move(fields)});
    }
    std::vector<Event> queue;
};
