// Secrets: credentials that are never stored in the clear. The platform keeps the key; on the desktop, it's a
// file that only its owner can read.
#pragma once

#include "engine/base/Task.h"

#include <string>
#include <string_view>

class Secrets {
public:
    // For credentials stored in a file. Seal throws rather than return one in the clear.
    static std::string Seal(std::string_view text);
    // Text that was never sealed is returned as is. Text that can no longer be opened gives "".
    static std::string Open(std::string_view stored);
    // A one-way hash of the text.
    static std::string Fingerprint(std::string_view text);

    // One credential that survives a reinstall if the platform allows it. A phone takes a while to look it up
    // or store it, so each call is a task. None of them fails.
    static Task<std::string> ReadCredential();
    static Task<> WriteCredential(std::string text);
    static Task<> ClearCredential();
};
