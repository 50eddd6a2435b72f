// Secrets: credentials that are never stored in the clear. The platform keeps the key; on the desktop it is a
// file that only its owner can read.
#pragma once

#include "engine/base/Task.h"

#include <string>
#include <string_view>

class Secrets {
public:
    // For a credential that is stored in a file. Seal throws rather than return it in the clear.
    static std::string Seal(std::string_view text);
    // A text that was never sealed is returned as it is; one that cannot be opened any more reads as "".
    static std::string Open(std::string_view sealed);
    // The same for the same text, with no way back to it.
    static std::string Fingerprint(std::string_view text);

    // One credential that outlasts a reinstall where the platform can. These tasks never fail.
    static Task<std::string> ReadCredential();
    static Task<> WriteCredential(std::string text);
    static Task<> ClearCredential();
};
