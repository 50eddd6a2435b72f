#include "app/engagement/AttributionManager.h"

#include "app/base/HelpersAndExtensions.h"
#include "app/base/Masked.h"
#include "app/user/DeeplinkUtil.h"
#include "engine/base/Log.h"
#include "engine/base/Singletons.h"
#include "engine/device/Device.h"
#include "engine/services/AttributionService.h"

namespace {

class Listeners : public Kept {
    void Initialize() override {
        // The service also reports which link or ad brought the family to the app.
        const auto logAttribution = [](const AttributionService::Data& data) {
            std::string text = "Conversion Success: ";
            for (auto& [name, value] : data) text += name + " => " + value.text + "\n";
            Log::Write(LogKind::Info, text);
        };
        AttributionService::Listen(&AttributionManager::OnDeeplinkReceived, logAttribution);
        Device::LinkOpened.Add(this, &AttributionManager::OnDeeplinkReceived);
    }
};

} // namespace

void AttributionManager::SetupAttributionListeners() { Single<Listeners>(); }

void AttributionManager::OnDeeplinkReceived(const std::string& deeplinkUrl) {
    Log::Info("Deeplink received: {}", Masked(deeplinkUrl));
    if (DeeplinkUtil::SetDeeplinkDestination(deeplinkUrl)) OnSuccessfulDeeplink();
}

void AttributionEvents::RecordRegistrationComplete() {
    const std::map<std::string, std::string> parameters{{"registration_method", "email"}};
    Log::Info("Event: ab_complete_registration\nParameters:\n{}",
              DictionaryExtensions::ToStringExtended(parameters));
    AttributionService::Record("ab_complete_registration", parameters);
}
