#include "app/lessons/ActivityViews.h"

#include "engine/base/Log.h"
#include "engine/ui/LayoutTemplate.h"

std::map<ActivityType, ActivityViews::Kind>& ActivityViews::All() {
    static std::map<ActivityType, Kind> all;
    return all;
}

ActivityViews::ActivityViews(const std::string& name, const std::vector<ActivityType>& types, Maker make) {
    for (ActivityType type : types) All()[type] = {"Layouts/Lessons/" + name, make};
}

Held<ActivityView> ActivityViews::New(const ActivityData& record) {
    const auto found = All().find(record.Type());
    if (found == All().end()) {
        Log::Error("No ACTIVITY_VIEW shows pages of the kind {}", EnumName(record.Type()));
        return Make<ActivityView>(Make<Element>());
    }
    const Kind& kind = found->second;
    const std::string& layout = record.activityTemplate.empty() ? kind.layout : record.activityTemplate;
    return kind.make(Resources::Load<LayoutTemplate>(layout)->Instantiate());
}
