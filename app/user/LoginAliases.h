// LoginAliases: how events and reports name a device and a family. An alias is the same for good and tells
// them apart; with the ids themselves anybody could log in.
#pragma once

#include <string>

class GrownupModel;

struct LoginAliases {
    // The same on all devices of a family; that of a device is Device::Alias.
    static std::string OfFamily(const GrownupModel& grownup);
    static std::string OfGuid(const GrownupModel& grownup);
    // The values that may be sent of an event that an older app has stored: the alias of each id, and any
    // other value as it is.
    static std::string Replace(const std::string& name, const std::string& value);
};
