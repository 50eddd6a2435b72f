#include "app/user/LoginAliases.h"

#include "app/user/UserManager.h"
#include "engine/device/Device.h"
#include "engine/store/Secrets.h"

std::string LoginAliases::OfFamily(const GrownupModel& grownup) {
    // The id is a small number: whoever tried them all would find the one behind its fingerprint.
    return grownup.loginHash.empty() ? OfGuid(grownup) : Secrets::Fingerprint(grownup.loginHash);
}

std::string LoginAliases::OfGuid(const GrownupModel& grownup) {
    return Secrets::Fingerprint(grownup.grownupGuid);
}

std::string LoginAliases::Replace(const std::string& name, const std::string& value) {
    const bool isAlias = value.ends_with("=="); // no id ends so
    if (isAlias) return value;
    if (name == "user_id" || name == "grownupId") {
        const GrownupModel& grownup = Users().Grownup();
        // Of a family that has left, this device knows no more than the number.
        return value == std::to_string(grownup.GrownupId()) ? OfFamily(grownup)
                                                            : Secrets::Fingerprint(Device::I().Id() + value);
    }
    for (const char* id : {"device_id", "deviceId", "guid", "grownup"})
        if (name == id) return Secrets::Fingerprint(value);
    return value;
}
