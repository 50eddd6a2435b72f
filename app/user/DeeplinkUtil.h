// DeeplinkUtil: links whose query names a place in the app, or an address that wants to log in:
// "https://…?qvdest=BooksTab&qvindex=3". The last one that was understood waits in TemporaryDataPersistence.
#pragma once

#include "app/base/DeeplinkParseResult.h"
#include "app/base/SceneIndex.h"

#include <optional>
#include <vector>

struct DeeplinkUtil {
    using Parameters = std::vector<std::pair<std::string, std::string>>;

    // Whether the link was understood; else the one before stays.
    static bool SetDeeplinkDestination(const std::string& url) {
        return SetDeeplinkDestination(ParseDeeplink(url));
    }
    static bool SetDeeplinkDestination(const std::optional<Parameters>& parameters);
    static std::optional<Parameters> ParseDeeplink(const std::string& url);
    // Each key has two spellings. If a link has both, the later value is taken.
    static DeeplinkParseResult ParseDeeplinkDictionary(const Parameters& deeplinkDict);

    // The scene for the waiting link. The link is cleared unless that scene reads it itself.
    static SceneIndex GetTargetSceneFromDeepLink();
    static void ResetDeeplinkPersistentData();
};
